using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Widgets;

/// <summary>One of a group: its colour tells its state.</summary>
public sealed class KToggleButton : Component
{
    private static readonly Colour Grey = new(128, 128, 128);
    private static readonly Colour Green = new(0, 255, 0);

    /// <summary>What it is called within its group; the name of its node unless somebody says otherwise.</summary>
    public string Id { get => field ?? Node.Name; set; }

    public KToggleButtonGroup.ButtonState State { get; private set; }

    public void SetButtonStatus(KToggleButtonGroup.ButtonState state)
    {
        if (Node.Get<Image>() is not { } image)
            return;

        State = state;
        image.Colour = state switch
        {
            KToggleButtonGroup.ButtonState.Disabled => Grey,
            KToggleButtonGroup.ButtonState.Selected => Green,
            _ => Colour.White,
        };
    }
}

/// <summary>Buttons of which the clicked one is marked. It gathers those below it.</summary>
public sealed class KToggleButtonGroup : Component
{
    public enum ButtonState
    {
        Normal,
        Selected,
        Disabled,
    }

    public IReadOnlyList<KToggleButton> Buttons { get; private set; } = [];

    /// <summary>Called with the id of a button that was selected.</summary>
    public List<Action<string>> OnClick { get; } = [];

    /// <summary>Looks for buttons again, and selects the first one.</summary>
    public void Refresh()
    {
        Buttons = Node.FindAll<KToggleButton>();
        foreach (var one in Buttons)
            GameUtils.SetListener(one.Node.GetOrAdd<Button>(), () => Select(one.Id));
        if (Buttons.Count > 0)
            Select(Buttons[0].Id);
    }

    /// <summary>Marks the buttons of an id and frees all others. One that is disabled stays so.</summary>
    /// <param name="invoke">Tell whoever listens.</param>
    public void Select(string id, bool invoke = true)
    {
        foreach (var one in Buttons.Where(one => one.State != ButtonState.Disabled))
        {
            var isChosen = one.Id == id;
            one.SetButtonStatus(isChosen ? ButtonState.Selected : ButtonState.Normal);
            if (isChosen && invoke)
                OnClick.ForEach(heard => heard(id));
        }
    }
}
