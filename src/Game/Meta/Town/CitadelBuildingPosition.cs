using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>A place of the map with what stands on it now: a building, or a plot for one. Its origin is the building's foot.</summary>
public sealed class CitadelBuildingPosition : PartBase
{
    /// <summary>Buildings are drawn larger than they stand here, so that they stay sharp when the map comes near.</summary>
    private const float PictureScale = 0.733f;
    private const float MainPictureScale = 0.806f;

    private static readonly Vector2 PadSize = new(330, 147);
    private static readonly Vector2 MainPadSize = new(420, 187);

    private CitadelDialog town = null!;
    private string? preview;

    public required Image pad, plot, picture, scaffold;

    /// <summary>The building with what is written at its foot, for lessons.</summary>
    public required Node light;

    /// <summary>All that hangs on a building: it goes while the picture is about something else.</summary>
    public required Node signs;
    public required Node levelNode, lvUpHint, newMark;
    public required Text level;

    /// <summary>Where the bubble hangs.</summary>
    public required Node roof;
    public required SignInSight call;
    public required CollectableBubble bubble;
    public required BuildingProgessBar produceProgress;

    /// <summary>What could be done here now.</summary>
    public required Node hint;
    public required Text txtHint;

    /// <summary>The number by which the record names the place.</summary>
    public uint Position { get; private set; }

    public int AreaPos { get; private set; }

    /// <summary>On the map, from its middle.</summary>
    public Vector2 Place => Node.Rect!.LocalPosition;

    /// <summary>The middle of what stands here, on the canvas.</summary>
    public Vector2 Centre => Body.Rect.GetCentre();

    /// <summary>From the foot to the roof, on the map.</summary>
    public float Height => picture.Rect.OffsetMax.Y;

    /// <summary>What stands here; null: nothing yet.</summary>
    public Building? Building => Building.At(Position);

    public bool IsOpen => Player.IsAreaOpened(AreaPos);

    protected override float RefreshInterval => 0.5f;

    private static UserData Player => UserData.Current;

    private Image Body => Building == null ? plot : picture;

    /// <param name="above">Where its signs hang: over all that stands and walks on the ground.</param>
    public void Init(CitadelDialog screen, int area, MapPlace place, Node above)
    {
        (town, AreaPos, Position) = (screen, area, place.Pos);
        signs.SetParent(above);
        Node.Rect!.AnchoredPosition = signs.Rect!.AnchoredPosition = new Vector2(place.X, -place.Y);
        Redraw();
    }

    /// <summary>Whether a finger on the canvas touches what stands here.</summary>
    public bool Inside(Vector2 point) => IsOpen && Body.Rect.Contains(point);

    /// <summary>Keeps signs readable while the map is far or near.</summary>
    public void Scale(float inverse) =>
        roof.Scale = produceProgress.Node.Scale = hint.Scale = new Vector3(inverse, inverse, 1);

    public void Show() => Redraw();

    /// <summary>Shows what could stand here; null: what does.</summary>
    public void ShowPreview(string? model)
    {
        preview = model;
        Redraw();
    }

    /// <summary>In the player's hand, or back on the ground.</summary>
    public void SetLifted(bool isLifted) => Play(isLifted ? "lift" : "drop");

    /// <summary>Somebody has finished a level here.</summary>
    public void Celebrate() => Play("finished");

    protected override void Refresh()
    {
        var building = Building;
        var isMain = building is BuildingMain;
        pad.Address = town.IsLit(this) ? "ui/town/pad-lit" : "ui/town/pad";
        pad.Rect.Size = isMain ? MainPadSize : PadSize;
        plot.Node.SetActive(building == null && preview == null);
        picture.Node.SetActive(building != null || preview != null);
        signs.SetActive(building != null && town.ShowBubble);
        var whatCanBeDone = building?.Hint;
        hint.SetActive(whatCanBeDone != null && town.ShowBubble && !town.MiniMenu.IsShowing);
        txtHint.Value = GameUtils.Localization(whatCanBeDone ?? "");
        newMark.SetActive(building == null && town.ShowBubble && town.IsNewSpace(this));
        scaffold.Node.SetActive(building is { IsUpgrading: true, Level: > 0 });
        picture.Address = building?.Picture ?? preview ?? "";
        picture.IsGrey = building is { IsAsleep: true };
        picture.Rect.Size = picture.PreferredSize * (isMain ? MainPictureScale : PictureScale);
        if (building == null)
            return;

        scaffold.Address = building.Config.ModelUpgrading;
        levelNode.SetActive(building is { IsUpgrading: false, Level: > 0 } and not BuildingBar);
        level.Value = $"{building.Level}";
        lvUpHint.SetActive(building.CanLvUpNow);
        bubble.Show(CitadelDailyTipsBubble.IsAt(building.Id) ? null : building.Bubble);
        roof.Rect!.AnchoredPosition = new Vector2(0, Height);
        produceProgress.Show(building.Progress);
    }

    private void Play(string clip) => Node.Get<ClipPlayer>()!.Play(clip);
}

/// <summary>What a building has for the player.</summary>
public sealed class CollectableBubble : View
{
    public required Image bg, icon;
    public required Text text;

    /// <summary>In place of the icon while the player has to wait: it fills until then.</summary>
    public required Node dial;
    public required Image clock;
    public required Node hourHand;

    public bool Inside(Vector2 point) => Node.IsActive && bg.Rect.Contains(point);

    public void Show(BuildingBubble? news)
    {
        Node.SetActive(news != null);
        if (news == null)
            return;

        icon.Address = news.Icon;
        bg.Address = news.IsFull ? "ui/town/bubble-event" : "ui/town/bubble-collect";
        text.Value = news.Text;
        icon.Node.SetActive(news.Waited == null);
        dial.SetActive(news.Waited != null);
        clock.Fill = news.Waited ?? 0;
        hourHand.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -clock.Fill * MathF.Tau);
    }
}

/// <summary>How far the work of a building is.</summary>
public sealed class BuildingProgessBar : View
{
    public required Image progress;
    public required Text time;
    public required Image stateIcon;

    public void Show(BuildingWork? work)
    {
        Node.SetActive(work != null);
        if (work == null)
            return;

        progress.Fill = work.Done;
        time.Value = DateUtils.FormatChangingDuration(work.SecondsLeft);
        stateIcon.Address = work.Icon;
        stateIcon.Node.SetActive(work.Icon != "");
    }
}
