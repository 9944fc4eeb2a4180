using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>A button of the battle page that is there while it leads to something, with a dot when something waits there.</summary>
public abstract class SideButton : PartBase
{
    public required Button button;
    public required Node hint;

    protected override float RefreshInterval => 1;

    protected abstract bool IsOpen { get; }

    protected abstract bool HasHint { get; }

    protected abstract void Press();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(button, Press);
    }

    protected override void Refresh()
    {
        var isOpen = IsOpen;
        button.Node.SetActive(isOpen);
        hint.SetActive(isOpen && HasHint);
    }
}
