using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;

namespace Varrowmede.Ability.Controllers;

/// <content>What shows the player whom his hero aims at, how far he reaches, and what happened to him.</content>
public sealed partial class SoulPlayer
{
    private const float LeastRing = 0.6f;

    private FxEffect targetMark;
    private FxEffect attackRange;

    /// <summary>The enemy that he aims at; the screen points at it.</summary>
    public BattleObject? MarkedTarget { get; private set; }

    public void UpdateAttackRange()
    {
        if (CurrentWeapon?.Main is { } main)
            attackRange.Scale(main.Range + Owner.GetRadius(BattleObject.RadiusType.TRIGGER));
    }

    /// <summary>He has gained a level.</summary>
    public void LvUp()
    {
        Effect.LoadFx("level_up").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(2);
        Send(BattleEvents.LevelUp.Create());
    }

    /// <summary>He holds another weapon.</summary>
    public void UpdateWeapon() =>
        Effect.LoadFx("pick_up").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(2);

    private void ShowRings()
    {
        Effect.LoadFx("hero_ring").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET);
        attackRange = Effect.LoadFx("range_ring").To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET);
        ShowAttackRange(false);
        UpdateAttackRange();
    }

    private void ShowAttackRange(bool show) => attackRange.Show(show && CurrentWeapon?.Main != null);

    private void MarkTarget(BattleObject? target)
    {
        targetMark.Remove();
        MarkedTarget = target;
        if (target != null)
            targetMark = Effect.LoadFx("aim_ring").To(target, EffectRootType.SKIN, EffectPositionType.FEET)
                .Scale(2 * MathF.Max(target.GetRadius(BattleObject.RadiusType.TRIGGER), LeastRing));
    }
}
