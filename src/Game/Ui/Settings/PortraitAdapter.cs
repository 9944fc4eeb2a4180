using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>Pictures of players or guilds to choose from. One of them is marked.</summary>
public sealed class PortraitAdapter : PartBase
{
    public required PortraitItem portraitItem;

    private IReadOnlyList<KTableHeadPortrait.Entry> portraits = [];

    public int SelectedId { get; private set; }

    /// <summary>Hears each picture that was picked, also the one that already was.</summary>
    public List<Action<int>> OnSelectChanged { get; } = [];

    public void Show(IReadOnlyList<KTableHeadPortrait.Entry> choice, int selectedId)
    {
        (portraits, SelectedId) = (choice, selectedId);
        Redraw();
    }

    protected override void Refresh() => GameUtils.CreateWithTemplate(
        portraits, portraitItem, Node, (portrait, item, _) =>
        {
            item.imgIcon.Address = portrait.IconResource;
            item.selected.SetActive(portrait.Id == SelectedId);
            GameUtils.SetListener(item.Node.Get<Button>()!, () => Select(portrait.Id));
        });

    private void Select(int id)
    {
        Show(portraits, id);
        OnSelectChanged.ForEach(hear => hear(id));
    }
}

/// <summary>A picture to choose.</summary>
public sealed class PortraitItem : View
{
    public required Image imgIcon;
    public required Node selected;
}
