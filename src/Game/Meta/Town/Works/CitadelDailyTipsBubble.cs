using System.Collections;
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Town.Works;

/// <summary>Hangs where the event of the day waits for an answer: over a building, or at the gate.</summary>
public sealed class CitadelDailyTipsBubble : PartBase
{
    /// <summary>Seconds between two looks whether a new day has brought something.</summary>
    private const float WatchInterval = 10;

    /// <summary>Who calls at the outer gate comes so far down the road that he is always seen.</summary>
    private const float WayToMeetPlayer = 500;

    private CitadelDialog town = null!;

    public required SignInSight sign;
    public required Node bubble;
    public required Image icon;

    protected override float RefreshInterval => 0.5f;

    private static TownEvents Events => UserData.Current.TownEvents;

    private static KTableDailyEvent.Entry? Today =>
        Events.TryGetRunningCitadelDaily(out var id, out _) ? KTableManager.GetDailyEventByID(id) : null;

    /// <summary>Whether the event waits at this building, whose own bubble then makes room.</summary>
    public static bool IsAt(int building) => Events.TryGetRunningCitadelDaily(out _, out var place) && place == building;

    public void Init(CitadelDialog screen)
    {
        town = screen;
        sign.Reach = WayToMeetPlayer;
        Redraw();
    }

    public bool Inside(Vector2 point) => bubble.IsActive && bubble.Rect!.Contains(point);

    public void Open()
    {
        if (Today is { } row)
            new MainDailyEventDialog(row).Open();
    }

    protected override void OnEnable() => StartRoutine(Watch());

    protected override void Refresh()
    {
        if (town == null)
            return;

        var today = Today;
        bubble.SetActive(today != null && town.ShowBubble);
        if (today == null)
            return;

        icon.Address = today.EventImage;
        Events.TryGetRunningCitadelDaily(out _, out var id);
        Node.Rect!.AnchoredPosition = Building.Of(id) is { } building && town.FindPlace(building.Data.Pos) is { } place
            ? place.Place + new Vector2(0, place.Height)
            : town.Wall.VisitorPlace;
    }

    private static IEnumerator Watch()
    {
        while (true)
        {
            Events.GetCitadelDaily(out _, out _);
            yield return Wait.Seconds(WatchInterval);
        }
    }
}
