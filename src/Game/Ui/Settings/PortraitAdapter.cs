using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>Pictures of players or guilds to choose from. One of them is marked.</summary>
public sealed class PortraitAdapter : PartBase
{
    public required PortraitItem portraitItem;

    private int type;

    public int SelectedId { get; private set; }

    /// <summary>Hears each picture that was picked, also the one that already was.</summary>
    public List<Action<int>> OnSelectChanged { get; } = [];

    public void Show(int portraitType, int selectedId)
    {
        (type, SelectedId) = (portraitType, selectedId);
        Redraw();
    }

    protected override void Refresh() => GameUtils.CreateWithTemplate(
        KTableManager.GetHeadPortrait().GetEntryByType(type), portraitItem, Node, (portrait, item, _) =>
        {
            item.imgIcon.Address = portrait.IconResource;
            item.selected.SetActive(portrait.Id == SelectedId);
            GameUtils.SetListener(item.Node.Get<Button>()!, () => Select(portrait.Id));
        });

    private void Select(int id)
    {
        Show(type, id);
        OnSelectChanged.ForEach(hear => hear(id));
    }
}

/// <summary>A picture to choose.</summary>
public sealed class PortraitItem : View
{
    public required Image imgIcon;
    public required Node selected;
}
