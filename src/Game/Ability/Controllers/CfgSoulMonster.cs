using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>When a monster that is rested may begin an attack.</summary>
public enum AttackStrategy
{
    DIRECTLY,

    /// <summary>When it would hit right now.</summary>
    HITABLE,

    /// <summary>When no attack of another kind may begin.</summary>
    NO_OTHER_HITABLE,

    /// <summary>While it stands.</summary>
    NOT_MOVEING,

    /// <summary>Beside all others, whatever else it does.</summary>
    INDEPENDENT,

    /// <summary>Once, at the first chance.</summary>
    BEGIN_TRIGGER,
}

/// <summary>Where a monster walks. Some take numbers, named behind them.</summary>
public enum MoveStrategy
{
    IDLE,

    /// <summary>[how near].</summary>
    TO_TARGET,

    /// <summary>[most, least sideways, most, least in depth].</summary>
    RANDOM_RANGE,

    /// <summary>Where it can hit the target from.</summary>
    RANDOM_ATTAKABLE_RANGE,

    /// <summary>[how far].</summary>
    RANDOM_RANGE_CIRCLE,

    /// <summary>[as RANDOM_RANGE, chance to go to the target].</summary>
    RANDOM_RANGE_OR_TO_TARGET,

    /// <summary>[around its first place, least, most of a walk].</summary>
    RANDOM_RANGE_NEAR_BORN_POINT,

    /// <summary>Bounces from wall to wall: [how much it keeps to the diagonals].</summary>
    DIRECTION_REBOUNCE,

    /// <summary>[x, y, z].</summary>
    FIXED_POSITION,

    /// <summary>As RANDOM_ATTAKABLE_RANGE, but it stays where it can hit already.</summary>
    RANDOM_ATTAKABLE_RANGE_STAY,
}

public enum MoveTrigger
{
    /// <summary>Whenever it does not attack.</summary>
    NOT_ATTACKING,

    /// <summary>Only when no attack would reach.</summary>
    ATTACK_NOT_IN_RANGE,
}

/// <summary>Some attacks of a monster, and how often it uses them.</summary>
public sealed record MonsterSkill
{
    public enum SkillCombine
    {
        SEQUENCE,

        /// <summary>One of them, by their chances.</summary>
        ALTERNATIVE,
        SINGLE,
    }

    public required int[] Ids { get; init; }

    /// <summary>The rest after it.</summary>
    public Span Cd { get; init; }

    /// <summary>The rest before the first one.</summary>
    public Span InitCd { get; init; }

    public AttackStrategy Strategy { get; init; } = AttackStrategy.HITABLE;

    public SkillCombine Combine { get; init; } = SkillCombine.SINGLE;

    /// <summary>For <see cref="SkillCombine.ALTERNATIVE"/>, one for each attack.</summary>
    public float[] Probability { get; init; } = [];
}

/// <summary>The wits of a monster that fights by a list of attacks.</summary>
public abstract record CfgSoulMonster : SkillConfig, ICfgMonsterSoul
{
    public int[] PassiveSkills { get; init; } = [];

    /// <summary>The last one that is ready wins.</summary>
    public MonsterSkill[] Skills { get; init; } = [];

    /// <summary>Seconds between any two attacks; 0: no matter.</summary>
    public float GlobalSkillCd { get; init; }

    public bool FaceTargetWhenIdle { get; init; } = true;

    /// <summary>Each monster with these wits begins so much later than the one before.</summary>
    public float InitGap { get; init; }

    internal static void ApplyPassiveSkills(BattleObject owner, int[] skills)
    {
        foreach (var id in skills)
            Res.LoadConfig(id)?.Build(owner);
    }

    protected T Install<T>(BattleObject owner)
        where T : SoulMonster, new()
    {
        var soul = AddUniqueAbility<T>(owner);
        soul.LoadAttack(this);
        ApplyPassiveSkills(owner, PassiveSkills);
        return soul;
    }
}
