using System.Numerics;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Util;

namespace Varrowmede.Battle.Entity;

/// <summary>Plays a figure's clips, and knows how long its actions take with the owner's numbers.</summary>
public sealed class CreatureAnimator(ModelView model)
{
    private const string IdleClip = "Idle";
    private const string WalkClip = "Walk";
    private const string HitClip = "Hit";
    private const string CheerClip = "Cheer";
    private const string RandomClip = "Random";
    private const float JoltWay = 0.15f;
    private const float ButtWay = 0.35f;

    /// <summary>In degrees; tall figures lean less.</summary>
    private const float JoltTilt = BattleDefines.DAMAGE_LEAN_BACK_ANGLE;
    private const float FullFlashHeight = 1.5f;

    private readonly Dictionary<string, ActionTimeline?> actionTimelines = [];
    private float moveSpeed = 1;
    private float actionSpeed = 1;
    private bool isActing;

    /// <summary>Where a repeating clip begins, so that a crowd does not move as one.</summary>
    private static float AnyMoment => (float)GameUtils.Rng.NextDouble();

    private float WalkSeconds => model.Model.Stride / MathF.Max(moveSpeed, 0.01f);

    /// <summary>The figure was changed, as for another weapon.</summary>
    public void ReloadConfig() => actionTimelines.Clear();

    /// <summary>The course of an action; null, and a line in the log, when the figure lacks it.</summary>
    public ActionTimeline? GetTimeline(string action)
    {
        if (action == "")
            return null;
        if (actionTimelines.TryGetValue(action, out var known))
            return known;

        if (model.Model.Actions.TryGetValue(action, out var found))
            return actionTimelines[action] = new ActionTimeline(found, this);

        Host.Current.Log.Error("battle", $"{model.Model.Address}: No animation {action}");
        return actionTimelines[action] = null;
    }

    /// <summary>Begins an action, as fast as its owner attacks.</summary>
    public void PlayAction(ActionTimeline timeline, BattleProperty owner)
    {
        var seconds = DurationOf(timeline.Action, owner);
        timeline.Begin(seconds);
        model.Play(timeline.Action, seconds);
        (isActing, actionSpeed) = (true, model.Speed);
    }

    /// <summary>Seconds that an action would take now.</summary>
    public static float DurationOf(ModelAction action, BattleProperty owner)
    {
        if (action.IsFixed)
            return action.Length;

        if (owner.AttackSpeed > 0)
            return 1 / owner.AttackSpeed;

        var share = 1 - owner.GetFloat(PName.AttackSpeedPct);
        return share > 0 ? share * action.Length : action.Length;
    }

    public void Idle() => Go(IdleClip, 0, AnyMoment);

    /// <summary>Walks; the steps fit the speed.</summary>
    public void Move()
    {
        if (model.Playing != WalkClip)
            Go(WalkClip, WalkSeconds, AnyMoment);
    }

    /// <summary>Takes the speed of its steps, in units a second.</summary>
    public void SetMoveSpeed(float speed)
    {
        if (MathF.Abs(speed - moveSpeed) <= 0.01f)
            return;

        moveSpeed = speed;
        if (model.Playing == WalkClip)
            model.Speed = model.Length * model.Speed / WalkSeconds;
    }

    /// <summary>Appears, falls or does something else that has a clip, and answers how long that takes.</summary>
    public float Play(string clip) => Go(clip, 0);

    /// <summary>Does one of the small things for which the model has clips named Random1, Random2 and so on.</summary>
    public void PlayRandomAction()
    {
        var count = 0;
        while (model.Model.Clip($"{RandomClip}{count + 1}") != null)
            count++;
        if (count > 0)
            model.PlayOver($"{RandomClip}{GameUtils.Rng.Next(count) + 1}");
    }

    /// <summary>Is glad, whatever else it does.</summary>
    public void Cheer() => model.PlayOver(CheerClip);

    /// <summary>Lights up under a blow. Large figures take many of them and would dazzle the player.</summary>
    public void Flash() => model.Flash(MathF.Min(1, FullFlashHeight / model.Model.Height));

    /// <summary>Gives way under a blow, whatever else it does.</summary>
    public void Jolt(KnockBackType type, Vector3 direction)
    {
        model.PlayOver(HitClip);
        if (type == KnockBackType.BackForward)
            model.Throw((direction with { Y = 0 }).Normalized() * JoltWay);
        else if (type == KnockBackType.Punch)
            model.Squash();
        else if (direction with { Y = 0 } is var way && way != Vector3.Zero)
            model.Tilt(way, float.DegreesToRadians(JoltTilt) / MathF.Max(1, model.Model.Height));
    }

    /// <summary>Jerks toward whom it hurts by touch, so that the player sees who it was.</summary>
    public void Butt(Vector3 direction) => model.Throw((direction with { Y = 0 }).Normalized() * ButtWay);

    public void SetEnabled(bool enabled) => model.Frozen = !enabled;

    /// <summary>Stands again when an action is over.</summary>
    internal void Update()
    {
        if (isActing && model.IsOver)
            Idle();
    }

    /// <summary>What repeats itself, as steps do, keeps its pace or stops.</summary>
    internal void SetActionSpeed(float factor) => model.Speed = model.Loops && factor > 0 ? actionSpeed : actionSpeed * factor;

    private float Go(string clip, float seconds, float from = 0)
    {
        isActing = false;
        return model.Play(clip, seconds, from);
    }
}
