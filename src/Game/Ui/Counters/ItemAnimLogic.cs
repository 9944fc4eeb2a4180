/*
 * Launches reward icons towards the counters, prompted by callbacks of the player record and by
 * two events. SendFlyEvent turns an item reward into a SceneFlight, while a ready-made flight goes
 * straight to Fly. Fly starts one routine per icon, FlyOne along a curve or Burst for a scatter
 * first, and all of them report to one arrival callback. A counter told to pause holds its number
 * until the resume sent from here, on the first arrival or at once when nothing can fly.
 */
using System.Collections;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui.Counters;

/// <summary>Lets rewards fly as icons from where they were shown to their counters.</summary>
public sealed class ItemAnimLogic : KLogicBase
{
    private const int MAX_FLYSCENEOBJECT_COUNT = 5;
    private const int MAX_COLLECT_OBJECT_COUNT = 16;
    private const float FlightTime = 0.7f;
    private const float Interval = 0.04f;

    private const float BurstDelay = 0.4f;
    private const float BurstTime = 0.65f;
    private const float StayTime = 0.05f;
    private const float CollectTime = 0.5f;
    private const float NearestBurst = 60;

    private static KCommonPromptLayer Layer => KUIManager.Instance.PromptLayer!;

    public override void OnGameStart()
    {
        var player = UserData.Current;
        player.OnPauseItemSync += itemId => GetEventComp().Send(GameEvents.UserResSyncPause.Create(itemId));
        // FlyTargetPosition is more than a lookup: it slides in a counter that the present dialog
        // doesn't show. Its null for an item without a counter is handled in SendFlyEvent.
        player.OnFlyItemAnim += (itemId, count, origin, curve) => SendFlyEvent(
            count, itemId, new Vector2(origin.X, origin.Y), Layer.resBar.FlyTargetPosition(itemId), curve);
    }

    /// <summary>
    /// Flies icons of an item and lets its counter run when the first arrives; at once when there is nowhere to fly.
    /// </summary>
    /// <param name="isFadeAway">The icons shrink on their way.</param>
    /// <returns>Seconds until the last one arrives.</returns>
    public float SendFlyEvent(
        int count, int itemId, Vector2 start, Vector2? end, FlyCurveType curve, bool isFadeAway = false)
    {
        var type = (Reusable)itemId;
        if (end is not { } target || !ReusePool.Instance.isCurrency(type))
        {
            Host.Log.Info("reward", $"cannot find fly target for {itemId}");
            // A paused counter would go on ignoring changes without this resume. The 0 makes it
            // jump to the total instead of counting up.
            GetEventComp().Send(GameEvents.UserResSyncResume.Create(itemId, 0));
            return 0;
        }

        var icons = Math.Min(count, MAX_COLLECT_OBJECT_COUNT);
        // On a curve, 5 icons give the counter (5 + 1) * 0.04 = 0.24 seconds to count, so it still
        // runs when the last icon lands 0.16 seconds after the first.
        Fly(new SceneFlight
        {
            fetcher = () => FetchIcon(type),
            recycler = ReusePool.Instance.Recycle,
            beginPos = start,
            endPos = target,
            count = icons,
            duration = FlightTime,
            interval = Interval,
            curveType = curve,
            isFadeAway = isFadeAway,
            onFirstArrive = () => GetEventComp().Send(
                GameEvents.UserResSyncResume.Create(itemId, (icons + 1) * Interval)),
        });
        return FlightTime + (icons - 1) * Interval;
    }

    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.FlySceneObject>(wish => Fly(wish.flight));
        events.Listen<GameEvents.PlayFlyItem>(wish =>
            SendFlyEvent(wish.count, wish.itemId, wish.startPos, wish.endPos, wish.curve, wish.isFadeAway));
    }

    private static Node FetchIcon(Reusable type)
    {
        // A pooled icon may still be shrunk by a fading flight or turned by a burst, so both are
        // reset.
        var icon = ReusePool.Instance.Fetch(type)!;
        icon.SetParent(Layer.effect);
        (icon.Scale, icon.Rotation) = (Vector3.One, Quaternion.Identity);
        return icon;
    }

    private void Fly(SceneFlight flight)
    {
        var isBurst = flight.curveType == FlyCurveType.RandomCircle;
        // A count of 0 or less still sends one icon, because the resume of the counter hangs on an
        // arrival.
        var count = Math.Clamp(flight.count, 1, isBurst ? MAX_COLLECT_OBJECT_COUNT : MAX_FLYSCENEOBJECT_COUNT);
        // Shared by the callbacks of all routines of this flight.
        var left = count;
        // A burst is reckoned with its longest random delay: 0.4 + 0.65 + 0.05 + 0.5 = 1.6
        // seconds.
        Layer.ExpectRewards(isBurst
            ? BurstDelay + BurstTime + StayTime + CollectTime
            : flight.duration + (count * flight.interval));
        for (var i = 0; i < count; i++)
            StartRoutine(isBurst ? Burst(flight, OnArrive) : FlyOne(flight, i * flight.interval, OnArrive));

        void OnArrive(Node arrived)
        {
            flight.recycler(arrived);
            // Compares before it decrements, so it holds for the first arrival only. With a single
            // icon, both callbacks run in the same call.
            if (left-- == count)
                flight.onFirstArrive?.Invoke();
            if (left == 0)
                flight.onAllFinish?.Invoke();
        }
    }

    private static IEnumerator FlyOne(SceneFlight flight, float delay, Action<Node> arrived)
    {
        yield return Wait.Seconds(delay);
        // Fetched only after the delay, so that no icon is visible before its turn.
        var (flying, seconds) = (flight.fetcher(), flight.duration);
        // UnitZ takes the width and height to 0 and leaves the depth scale at 1.
        if (flight.isFadeAway)
            Tween.Of(flying.Scale, Vector3.UnitZ, seconds, scale => flying.Scale = scale).Run(flying.Rect!);
        Tween.Of(0f, 1, seconds, part => flying.WorldPosition = flight.At(part), EaseType.CubicIn)
            .Run(flying.Rect!).Then(() => arrived(flying));
    }

    /// <summary>The thing jumps out of the reward, hesitates, and is collected.</summary>
    private static IEnumerator Burst(SceneFlight flight, Action<Node> arrived)
    {
        // Each icon draws its own delay, so a burst has no fixed order of arrival; the flight's
        // duration, interval and isFadeAway play no part here.
        yield return Wait.Seconds(GameUtils.NextFloatRange(GameUtils.Rng, 0, BurstDelay));
        var flying = flight.fetcher();
        flying.WorldPosition = new Vector3(flight.beginPos, 0);
        flying.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, DrawAngle());
        var (sin, cos) = MathF.SinCos(DrawAngle());
        // The icon lands 60 to 120 units from beginPos, in a direction drawn separately from its
        // rotation.
        var way = new Vector2(cos, sin) * GameUtils.NextFloatRange(GameUtils.Rng, NearestBurst, 2 * NearestBurst);
        Move(flying, flight.beginPos + way, BurstTime, EaseType.BackOut);
        // The jump must be over before the second move starts, or two tweens would set the same
        // position.
        yield return Wait.Seconds(BurstTime + StayTime);

        Move(flying, flight.endPos, CollectTime, EaseType.CubicIn).Then(() => arrived(flying));
    }

    private static float DrawAngle() => GameUtils.NextFloatRange(GameUtils.Rng, 0, MathF.Tau);

    private static Tween Move(Node flying, Vector2 to, float seconds, EaseType ease) => Tween.Of(
        flying.WorldPosition, new Vector3(to, 0), seconds, place => flying.WorldPosition = place, ease).Run(flying.Rect!);
}
