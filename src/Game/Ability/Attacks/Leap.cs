using System.Numerics;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// Carries an attacker through the air, where nothing touches him, from one moment of his action to a later one. The action
/// is stretched to the time that the leap takes.
/// </summary>
internal sealed class Leap(Attack attack, float height, float seconds)
{
    private ActionTimeline? timeline;
    private Vector3 from;
    private Vector3 to;
    private float elapsed;
    private float duration;

    public bool IsInAir { get; private set; }

    /// <param name="timeline">The running action.</param>
    /// <param name="start">Number of its moment that has come.</param>
    /// <param name="end">That of the landing. Where there is none the attacker arrives at once.</param>
    public void Begin(ActionTimeline? timeline, int start, int end, Vector3 target)
    {
        (from, to, elapsed, this.timeline) = (attack.Owner.Position, target with { Y = attack.Owner.Position.Y }, 0, timeline);
        duration = timeline == null || end > start ? seconds : 0;
        if (timeline != null && duration > 0)
            timeline.SetSpeed((timeline.Triggers[end].Time - timeline.Triggers[start].Time) * timeline.Duration / duration);
        IsInAir = true;
        SetTouchable(attack.Owner, false);
    }

    /// <summary>True when it lands in this tick.</summary>
    public bool Step(float time)
    {
        if (!IsInAir)
            return false;

        elapsed += time;
        var t = duration > 0 ? MathF.Min(1, elapsed / duration) : 1;
        var place = Vector3.Lerp(from, to, t);
        attack.Owner.MoveTo(place + new Vector3(0, height * 4 * t * (1 - t), 0), keepOnGround: false);
        if (t < 1)
            return false;

        Land();
        return true;
    }

    /// <summary>Brings him down wherever he is.</summary>
    public void Land()
    {
        if (!IsInAir)
            return;

        IsInAir = false;
        timeline?.SetSpeed(1);
        attack.Owner.KeepOnGround();
        SetTouchable(attack.Owner, true);
    }

    /// <summary>Whether somebody can be hit, and stands in others' way.</summary>
    public static void SetTouchable(BattleObject leaper, bool touchable)
    {
        leaper.SetTriggerEnable(touchable);
        if (leaper.View.Body is { } body)
            body.Enabled = touchable;
    }
}
