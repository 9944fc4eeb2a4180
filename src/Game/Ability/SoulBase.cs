using System.Numerics;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability;

/// <summary>The abilities that a weapon brings along.</summary>
public interface IWeaponAbilityGroup
{
    void IterateAllAbilities(Action<AbilityBase> action);
}

/// <summary>Has room for skills that the hero fires by a gesture, or that fire by themselves.</summary>
public interface ITalentSoul
{
    /// <summary>Fires whenever it is ready.</summary>
    void AddPassivitySkill(int skillId, float cooldown);

    /// <summary>Fires when the stick is let go.</summary>
    void AddJoystickCancleSkill(int skillId, float cooldown);

    /// <summary>Fires on a double tap.</summary>
    void AddDoubleClickSkill(int skillId, float cooldown);
}

/// <summary>What decides for a creature: the player's stick, or a monster's wits.</summary>
public abstract class SoulBase : AbilityBase
{
    protected BattleObject? attackTarget;

    /// <summary>The weapon in use; null for those who fight without.</summary>
    public virtual IWeaponAbilityGroup? WeaponAbilityGroup => null;

    public virtual bool IsAttacking => false;

    /// <summary>The share of damage that its owner is spared while he stands still.</summary>
    public virtual float IsStationary => 0;

    /// <summary>Where its owner is going, if he is.</summary>
    public virtual Vector3? MoveTarget => null;

    /// <summary>The enemy to attack right now.</summary>
    public BattleObject? GetAttackTarget()
    {
        EnsureAttackTarget();
        return attackTarget;
    }

    public void EnsureAttackTarget() => attackTarget = Battle.AttackTarget(Owner, attackTarget);

    /// <summary>The enemy whom the weapon in use reaches best, if it reaches anybody.</summary>
    public virtual BattleObject? ChooseTarget(IReadOnlyList<Creature> among, BattleObject? current) => null;

    /// <summary>The owner holds another weapon.</summary>
    public virtual void ReloadAttackSkill() { }

    /// <summary>The owner has walked to the end of his way.</summary>
    public virtual void OnMoveFinished() { }

    /// <summary>The owner is about to fall.</summary>
    public virtual void OnPlayDieAnim() { }

    public virtual void OnRevive() { }
}
