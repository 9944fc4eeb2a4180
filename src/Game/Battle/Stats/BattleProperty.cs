using Varrowmede.Battle.Map;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Stats;

/// <summary>The numbers of a creature in a battle, and what else a fight asks of any of them.</summary>
public abstract class BattleProperty : HeroProperty
{
    private const float NeverKnockedBack = -0.999999f;

    /// <summary>The battle object that these numbers belong to.</summary>
    public int OwnerBattleObjectId { get; set; }

    public virtual CreatureMoveType MoveType => CreatureMoveType.WALK;

    public virtual int CreatureType => 0;

    public virtual int CollideType => -1;

    /// <summary>What moves it; 0 for nothing.</summary>
    public virtual int SoulId => 0;

    public abstract float AttackSpeed { get; }

    /// <summary>Added to 1; at -1 nothing pushes it.</summary>
    public virtual float BeenKnockbackDistanceFactor => -1;

    public virtual float BeenHitStiffTimeFactor => 0;

    public abstract IWeapon Weapon { get; }

    public abstract Camp Camp { get; }

    public abstract bool CanBleed { get; }

    /// <summary>Names the places of the model from which attacks start.</summary>
    public abstract string AttackPointInfoKey { get; }

    public abstract string Name { get; }

    public bool CanKnockback => BeenKnockbackDistanceFactor > NeverKnockedBack;
}
