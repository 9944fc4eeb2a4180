using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Battle.Projectiles;

public enum AOEFollowType
{
    NONE,

    /// <summary>Goes with its owner.</summary>
    POSITION,

    /// <summary>And turns with him.</summary>
    POSITION_ROTATION,
}

/// <summary>An area that hurts whoever stands in it.</summary>
public sealed record CfgAOE : IProjectileCfg
{
    public float Radius { get; init; } = 1;

    /// <summary>0: until something ends it.</summary>
    public float AoeDuration { get; init; } = 1;

    /// <summary>Seconds between two hits of one victim.</summary>
    public float AoeAtkInterval { get; init; } = float.MaxValue;

    public bool NoDamage { get; init; }

    public float Scale { get; init; } = 1;

    /// <summary>The damage goes through these, one for each interval, in place of <see cref="Scale"/>.</summary>
    public float[] Scales { get; init; } = [];

    public AOEFollowType FollowType { get; init; }

    /// <summary>The point of its owner's model that it starts from.</summary>
    public string FollowRootName { get; init; } = "";

    /// <summary>Looks where its owner does; else it keeps the direction in which it was sent off.</summary>
    public bool IsKeepForward { get; init; } = true;

    /// <summary>A beam forward, twice as wide as its radius, up to the next obstacle.</summary>
    public bool IsRay { get; init; }

    /// <summary>Seconds for which it only shows itself.</summary>
    public float DelayActive { get; init; }

    public float DelayRemove { get; init; } = 0.1f;

    /// <summary>Shows where it will be; a ruby area of its size when empty.</summary>
    public string WaringFx { get; init; } = "";

    /// <summary>A state for whoever comes in, or goes out.</summary>
    public int AoeDebuff { get; init; }

    public bool AddDebuffOnEnter { get; init; }

    /// <summary>Shows on whoever is inside, and a little longer.</summary>
    public string TargetEffect { get; init; } = "";

    public float EffectContinueTime { get; init; } = 0.3f;

    public string HitEffect { get; init; } = "";

    public float HitEffectTime { get; init; } = 0.3f;

    public string[] RemoveAudios { get; init; } = [];

    /// <summary>An attack that begins when it ends.</summary>
    public int ExplodeSkill { get; init; }

    /// <summary>It is gone when its owner is.</summary>
    public bool DieWithOwner { get; init; }

    public Obstacles Obstacle { get; init; } = Obstacles.BORDER | Obstacles.STONE;

    public int[] Processors { get; init; } = [];

    public Projectile CreateProjectile(BattleScene battle, int targetId, BattleProperty source, string look)
    {
        var view = ProjectileView.Create(battle, look, Radius);
        if (!IsRay)
            view.Enlarge(Radius);
        if (FollowType != AOEFollowType.NONE && battle.GetCreatureById(source.OwnerBattleObjectId) is { } owner)
            view.Node.SetParent(FollowType == AOEFollowType.POSITION ? owner.View.Root : owner.View.RotateRoot);
        return battle.Add(new AOE(this), view, source);
    }
}

/// <summary>One sweep at everybody in front.</summary>
public sealed record CfgFanshapedAOE : IProjectileCfg
{
    public float Duration { get; init; } = 1;

    public float Scale { get; init; } = 1;

    public float Distance { get; init; }

    /// <summary>Degrees to each side.</summary>
    public float Angle { get; init; }

    public float KnockbackDistance { get; init; } = 0.5f;

    public float KnockbackTime { get; init; } = 0.1f;

    public Obstacles Obstacle { get; init; } = Obstacles.BORDER | Obstacles.STONE;

    public int[] Processors { get; init; } = [];

    public Projectile CreateProjectile(BattleScene battle, int targetId, BattleProperty source, string look) =>
        battle.Add(new FanshapedAOE(this), ProjectileView.Create(battle, look, radius: 0), source);
}
