using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability;

/// <summary>What all attacks have in common.</summary>
public abstract record AttackConfigBase : SkillConfig
{
    public enum Direction
    {
        FACE_TARGET,
        FACE_FORWARD,
        FACE_RANDOM,
    }

    /// <summary>Where the attacker turns first.</summary>
    public Direction DirectionType { get; init; }

    /// <summary>From edge to edge.</summary>
    public float Range { get; init; } = 9999;

    /// <summary>How far the attacker gets with it, which is farther for who leaps.</summary>
    public virtual float Reach => Range;

    public float RangeMin { get; init; }

    /// <summary>The action of the model, or of the weapon in its hands; empty: it strikes at once.</summary>
    public string AttackAnim { get; init; } = "Attack";

    /// <summary>One of them sounds with each blow.</summary>
    public string[] HitSound { get; init; } = [];

    public string[] HitStartSound { get; init; } = [];

    /// <summary>Turns to the target while it aims.</summary>
    public bool LockTarget { get; init; }

    /// <summary>Goes on turning after the first blow.</summary>
    public bool FollowTarget { get; init; }

    /// <summary>Degrees a second; 0 or less turns at once.</summary>
    public float TurnSpeedInAtk { get; init; } = -1;

    /// <summary>Sounds for the moments of the action that ask for one, in their order.</summary>
    public AudioConfigs[] AudioConfigs { get; init; } = [];

    /// <summary>Aims at the target's feet, whatever height the shot starts from.</summary>
    public bool NotFixTarget { get; init; }

    /// <summary>Turns its back on the target.</summary>
    public bool InverseDir { get; init; }

    /// <summary>False: the attacker cannot be pushed meanwhile.</summary>
    public bool CanKnockBack { get; init; } = true;

    public bool RandomTarget { get; init; }

    /// <summary>Gives an owner the attack, which others drive from then on.</summary>
    protected static T Add<T>(BattleObject owner, T attack)
        where T : Attack
    {
        attack.Active = false;
        return owner.AddAbility(attack);
    }
}
