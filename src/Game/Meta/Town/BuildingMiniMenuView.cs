using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>What a button about a building does. Lessons name them.</summary>
public enum BuildingMiniMenuType
{
    FORGE,
    IRON,
    PART,
    COIN,
    UPGRADE,
    MORE,
    LEARN,
    SPEED_UP_UPGRADE,
    INVAILD,
}

/// <summary>A button about a building. The menu goes before it acts.</summary>
public sealed record MiniMenuItem(BuildingMiniMenuType Type, Action Act)
{
    /// <summary>A line under the name that follows the clock, such as a price.</summary>
    public Func<string>? Note { get; init; }
}

/// <summary>The arc of buttons at the building that the player has chosen, with its name over it.</summary>
public sealed class BuildingMiniMenuView : PartBase
{
    private static readonly Dictionary<BuildingMiniMenuType, (string Icon, string Title)> Looks = new()
    {
        [BuildingMiniMenuType.FORGE] = ("ui/icon-tab-workshop", "TID_UI_FORGE"),
        [BuildingMiniMenuType.IRON] = ("ui/icon-iron", "TID_UI_COLLECT"),
        [BuildingMiniMenuType.PART] = ("ui/icon-parts", "TID_UI_COLLECT"),
        [BuildingMiniMenuType.COIN] = ("ui/icon-coin", "TID_UI_COLLECT"),
        [BuildingMiniMenuType.UPGRADE] = ("ui/icon-point", "TID_UI_UPGRADE"),
        [BuildingMiniMenuType.MORE] = ("ui/icon-info", "TID_UI_MORE"),
        [BuildingMiniMenuType.LEARN] = ("ui/icon-lens", "TID_UI_WORKSHOP"),
        [BuildingMiniMenuType.SPEED_UP_UPGRADE] = ("ui/icon-clock", "TID_UI_ACCELERATE"),
    };

    /// <summary>Way of the buttons below the foot, with and without a bar between.</summary>
    private const float BelowBar = -185;
    private const float BelowFoot = -123;

    /// <summary>Way of the name over the roof, and what a bubble between takes.</summary>
    private const float NameGap = 20;
    private const float BubbleRoom = 160;

    public required Node nameRoot;
    public required Text buildingName;
    public required Node content;
    public required MiniMenuBtn tempalte;

    /// <summary>The chosen building's id; null while the menu is closed.</summary>
    public int? Binding { get; private set; }

    public bool IsShowing => Binding != null;

    /// <summary>The buttons as they stand, from left to right.</summary>
    public List<MiniMenuBtn> AllBtns => content.FindAll<MiniMenuBtn>();

    protected override float RefreshInterval => 0.5f;

    private static CitadelDialog Town => CitadelDialog.GetCurrent()!;

    /// <summary>Way of a button from the middle of the arc, upward positive.</summary>
    public static Vector2 PlaceOf(int total, int index)
    {
        var half = total / 2;
        if (total % 2 == 1)
            return new Vector2((index - half) * 120, index == half ? 12 : Math.Abs(index - half) * 40);

        // the two in the middle stand closer, and those beside them as if there were one between
        var fromMiddle = index < half ? index - (half - 1) : index - half;
        return fromMiddle == 0
            ? new Vector2(index < half ? -65 : 65, 16)
            : new Vector2(fromMiddle * 120, Math.Abs(fromMiddle) * 40);
    }

    /// <summary>Opens over a building, and leaves the one before.</summary>
    public void BindBuilding(int id)
    {
        if (Binding == id || Town.FindPlace(Building.Of(id)!.Data.Pos) is not { } place)
            return;

        Binding = id;
        Node.Rect!.AnchoredPosition = place.Node.Rect!.AnchoredPosition;
        Node.SetActive(true);
        Redraw();
        KAudio.Instance.PlayButtonSound();
        Node.Get<ClipPlayer>()?.Play("buildingbutton_bgopen");
        Town.Redraw();
    }

    public void Hide()
    {
        if (Binding == null)
            return;

        Binding = null;
        Node.SetActive(false);
        Town.Redraw();
    }

    protected override void Refresh()
    {
        if (Binding is not { } id)
            return;

        if (Building.Of(id) is not { } building)
        {
            Binding = null;
            Node.SetActive(false);
            return;
        }

        buildingName.Value = GameUtils.Localization(building.Config.BuildingName);
        var place = Town.FindPlace(building.Data.Pos)!;
        var bubble = place.bubble.Node.ActiveSelf || CitadelDailyTipsBubble.IsAt(id) ? BubbleRoom : 0;
        nameRoot.Rect!.AnchoredPosition = new Vector2(0, (place.Height / Node.Scale.X) + bubble + NameGap);
        content.Rect!.AnchoredPosition = new Vector2(0, building.Progress == null ? BelowFoot : BelowBar);
        var items = building.Menu.ToList();
        GameUtils.CreateWithTemplate(items, tempalte, content, (item, button, index) =>
        {
            button.Node.Rect!.AnchoredPosition = PlaceOf(items.Count, index);
            var (icon, title) = Looks[item.Type];
            button.Show(item, icon, GameUtils.Localization(title), Hide);
        });
    }
}

/// <summary>A button of the <see cref="BuildingMiniMenuView"/>.</summary>
public sealed class MiniMenuBtn : View
{
    public required Button button;
    public required Image icon;
    public required Text title, subDesc;

    /// <summary>The button with what is written below it, for lessons.</summary>
    public required Node light;

    public BuildingMiniMenuType Type { get; private set; } = BuildingMiniMenuType.INVAILD;

    public void Show(MiniMenuItem item, string picture, string name, Action leave)
    {
        Type = item.Type;
        (icon.Address, title.Value) = (picture, name);
        subDesc.Node.SetActive(item.Note != null);
        subDesc.Value = item.Note?.Invoke() ?? "";
        GameUtils.SetListener(button, () =>
        {
            leave();
            item.Act();
        });
    }
}
