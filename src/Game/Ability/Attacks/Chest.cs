/*
 * Counts hits on a crate instead of its health: Awake takes the number from the table row and
 * hooks into the damage events, and OnDamage counts down, opens the crate and destroys it.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>A crate: it opens after so many hits, however hard they are.</summary>
public sealed class Chest : AbilityBase
{
    private KTableChestRl.Entry row = null!;
    private int hitCount;

    protected override void Awake()
    {
        base.Awake();
        row = (KTableChestRl.Entry)Owner.ExtraData!;
        // A row with 0 or less still needs one hit.
        hitCount = Math.Max(1, row.ChestBreakTime);
        ((Creature)Owner).BeLockedRange = row.ChestLockRange;
        // Only the count may destroy the crate, however much health a hit takes.
        Owner.Life!.DestroyWhenHpZero = false;
        Owner.Life.ShowDamageTexts = false;
        Owner.Life.SetHpBarVisibility(false);
        ListenOwn<BattleEvents.ProcessDamage>(OnDamage, DamageProcessPriority.WHATEVER);
    }

    private void OnDamage(BattleEvents.ProcessDamage hit)
    {
        // a fire that wants to catch is no hit
        if (hit.damage == null)
            return;

        // With a count of 3, two hits just sound and the third opens it.
        if (--hitCount > 0)
        {
            KAudio.Instance.PlaySound(row.ChestHitSound);
            return;
        }

        // Further hits after the opening go below zero and must not open it again.
        if (hitCount < 0)
            return;

        (Battle as BattleSceneRL)?.OnOpenChest(Owner);
        Battle.DestroyBattleObject(Owner, DestroyBattleObjectReason.KILLED);
    }
}

/// <summary>The wits of a crate.</summary>
[ClassName(ClassTag.BEHAVIOUR)]
public sealed record CfgSoulChest : SkillConfig
{
    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<Chest>();
}
