using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Keeps the place of a page that is not built yet.</summary>
public sealed class PageToCome(MainPageType type) : MainDialogPageBase
{
    public override MainPageType PageType => type;

    public override bool CanBecomeActivePage(bool byClick)
    {
        if (byClick)
            GameUtils.Prompt("TID_TIPS_BUILDING_UNLOCK");
        return false;
    }
}
