using System.Numerics;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Attacks;

/// <summary>An attack that brings its owner somewhere else.</summary>
public abstract record CfgTransfer : AttackConfigBase
{
    public enum PointType
    {
        ATTACK_TARGET,
        SELF_RANDOM_RANGE,
        ATTACK_TARGET_FIX_RANGE,
        RANDOM_HITABLE_POINT_MELEE,
        CUSTOM_IN_GAME,
        RANDOM_HITABLE_POINT_RANGED,
    }

    /// <summary>So far within reach of a blow, for a target who takes a step.</summary>
    private const float Closer = 0.3f;

    /// <summary>Seconds on the way, if the action has one blow to leave and one to arrive; else he is there at once.</summary>
    public float Duration { get; init; }

    public PointType TransferPointType { get; init; }

    public float MaxDistance { get; init; } = 999;

    [EnumConditionDisplay(nameof(TransferPointType), PointType.SELF_RANDOM_RANGE)]
    public float MinDistance { get; init; }

    /// <summary>A place where the attacker can stand; his own when there is no better one.</summary>
    public Vector3 FindTransferTarget(Attack attack, Vector3 custom)
    {
        var finder = (Creature)attack.Owner;
        var battle = finder.Battle;
        var enemy = attack.TargetObject?.Position;
        switch (TransferPointType)
        {
            case PointType.ATTACK_TARGET when enemy is { } place:
                return battle.FindTransferPointAround(finder, place);
            case PointType.SELF_RANDOM_RANGE:
                return battle.FindTransferPointRandomInCircle(finder, finder.Position, MinDistance, MaxDistance);
            case PointType.ATTACK_TARGET_FIX_RANGE when enemy is { } place:
                return battle.FindTransferPointRandomInCircle(finder, place, MaxDistance, MaxDistance);
            case PointType.RANDOM_HITABLE_POINT_MELEE when enemy is { } place && finder.GetAbility<CloseAttack>() is { } blow:
                return battle.FindTransferPointRandomInCircle(finder, place, blow.Range - Closer, blow.Range - Closer);
            case PointType.CUSTOM_IN_GAME:
                return custom;
            case PointType.RANDOM_HITABLE_POINT_RANGED when enemy != null && finder.GetAbility<CastingAttack>() is { } shot:
                var point = battle.FindTransferPointRandomHitableAndWalkableInMap(
                    finder, shot.CastingConfig.ProjectileConfig.Obstacle, out var isFind);
                return isFind ? point : battle.FindTransferPointRandomInCircle(finder, finder.Position, 0, float.MaxValue);
            default:
                return finder.Position;
        }
    }
}
