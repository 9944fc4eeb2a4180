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
        var player = KGameRuntime.Instance.UserData;
        player.OnPauseItemSync += itemId => GetEventComp().Send(GameEvents.UserResSyncPause.Create(itemId));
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
        if (end is not { } target || !ReusePool.Instance.isCurrency((Reusable)itemId))
        {
            Host.Log.Info("reward", $"cannot find fly target for {itemId}");
            GetEventComp().Send(GameEvents.UserResSyncResume.Create(itemId, 0));
            return 0;
        }

        var icons = Math.Min(count, MAX_COLLECT_OBJECT_COUNT);
        var flight = new Flight((Reusable)itemId, start, target, curve, isFadeAway);
        var isBurst = curve == FlyCurveType.RandomCircle;
        var shown = Math.Clamp(icons, 1, isBurst ? MAX_COLLECT_OBJECT_COUNT : MAX_FLYSCENEOBJECT_COUNT);
        for (var i = 0; i < shown; i++)
            StartRoutine(isBurst ? Burst(flight, OnArrive) : Fly(flight, i * Interval, OnArrive));
        return FlightTime + (icons - 1) * Interval;

        void OnArrive()
        {
            if (!flight.HasArrived)
                GetEventComp().Send(GameEvents.UserResSyncResume.Create(itemId, (icons + 1) * Interval));
            flight.HasArrived = true;
        }
    }

    protected override void registerEvents() => GetEventComp().Listen<GameEvents.PlayFlyItem>(wish =>
        SendFlyEvent(wish.count, wish.itemId, wish.startPos, wish.endPos, wish.curve, wish.isFadeAway));

    private static IEnumerator Fly(Flight flight, float delay, Action arrived)
    {
        yield return Wait.Seconds(delay);
        var icon = Fetch(flight);
        Tween.Of(0f, 1, FlightTime, part => icon.WorldPosition = flight.At(part), EaseType.CubicIn).Run(icon.Rect!);
        if (flight.IsFadeAway)
            Tween.Of(Vector3.One, Vector3.UnitZ, FlightTime, scale => icon.Scale = scale).Run(icon.Rect!);
        yield return Wait.Seconds(FlightTime);
        arrived();
        ReusePool.Instance.Recycle(icon);
    }

    /// <summary>The icon jumps out of the reward, hesitates, and is collected.</summary>
    private static IEnumerator Burst(Flight flight, Action arrived)
    {
        yield return Wait.Seconds(GameUtils.NextFloatRange(GameUtils.Rng, 0, BurstDelay));
        var icon = Fetch(flight);
        var (sin, cos) = MathF.SinCos(GameUtils.NextFloatRange(GameUtils.Rng, 0, MathF.Tau));
        var way = new Vector2(cos, sin) * GameUtils.NextFloatRange(GameUtils.Rng, NearestBurst, 2 * NearestBurst);
        Move(icon, flight.Start + way, BurstTime, EaseType.BackOut);
        yield return Wait.Seconds(BurstTime + StayTime);

        Move(icon, flight.End, CollectTime, EaseType.CubicIn);
        yield return Wait.Seconds(CollectTime);
        arrived();
        ReusePool.Instance.Recycle(icon);
    }

    private static Node Fetch(Flight flight)
    {
        var icon = ReusePool.Instance.Fetch(flight.Type)!;
        icon.SetParent(Layer.effect);
        icon.Scale = Vector3.One;
        icon.WorldPosition = flight.At(0);
        return icon;
    }

    private static void Move(Node icon, Vector2 to, float seconds, EaseType ease) => Tween.Of(
        icon.WorldPosition, new Vector3(to, 0), seconds, place => icon.WorldPosition = place, ease).Run(icon.Rect!);

    private sealed record Flight(Reusable Type, Vector2 Start, Vector2 End, FlyCurveType Curve, bool IsFadeAway)
    {
        public bool HasArrived { get; set; }

        public Vector3 At(float part) => BezierTool.CalculateCubicBezierPoint(
            part, new Vector3(Start, 0), new Vector3(Control, 0), new Vector3(End, 0));

        private Vector2 Control
        {
            get
            {
                var way = End - Start;
                return Curve switch
                {
                    FlyCurveType.Bezier => new Vector2(End.X, Start.Y),
                    FlyCurveType.BezierUp => Start + (way + new Vector2(way.Y, way.X)) / 2,
                    _ => Start + way / 2,
                };
            }
        }
    }
}
