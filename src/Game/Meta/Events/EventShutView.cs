using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>Stands in the place of an event that is not open, and tells when it is: layout <c>events/shut</c>.</summary>
public sealed class EventShutView : View
{
    public required Text txtWhen;

    public void Show(GameMode mode, bool isOpen)
    {
        var row = isOpen ? null : KTableManager.GetEvent().FindByMode(mode).FirstOrDefault();
        Node.SetActive(row != null);
        if (row == null)
            return;

        txtWhen.Value = UserData.Current.SecondsToEvent(row.Id) is { } wait
            ? GameUtils.Localization("TID_UI_BOSSES_AWAY", DateUtils.FormatFixedDuration(wait))
            : GameUtils.Localization(
                "TID_CODE_EVENT_UNLOCK_TIPS", GameUtils.Localization(KTableManager.GetChapterByID(row.Chapter)?.ChapterName ?? ""));
    }
}
