/*
 * Switches two property adjustments whenever the hero's share of health crosses a configured line
 * in the novice levels. Start evaluates once, for a hero who comes in already low, and then after
 * each loss, gain or reset of the owner's health.
 */
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;

namespace Varrowmede.Ability.Passives;

/// <summary>In the first levels monsters attack less often while the hero has little health, and soup heals him more.</summary>
public sealed class NoviceProtect : AbilityBase
{
    private bool isOpen;

    protected override void Start()
    {
        Evaluate();
        ListenOwn<BattleEvents.OnHpLoss>(_ => Evaluate());
        ListenOwn<BattleEvents.OnHpGain>(_ => Evaluate());
        ListenOwn<BattleEvents.OnHpReset>(_ => Evaluate());
    }

    private void Evaluate()
    {
        var config = KTableUtil.GameConfig;
        var share = (float)Owner.Life!.CurrentHp / Battle.BattleGameData.GetInt(PName.MaxHp);
        var isNeeded = Battle.BattleGameData.InNoviceProtectLevels && share <= config.NoviceProtectLine;
        // Adjustments go in once per crossing: with a line of 0.3, falling to 0.2 flips the state,
        // and falling on to 0.1 ends here.
        if (isNeeded == isOpen)
            return;

        isOpen = isNeeded;
        foreach (var monster in Battle.Monsters)
        {
            PropertyAdjHelper.AdjustProperty(
                PropertyAdjType.MONSTER_ATTACK_INTERVAL, config.NoviceProtectAttackCd, monster, add: !isOpen);
        }

        PropertyAdjHelper.AdjustProperty(
            PropertyAdjType.BUFF_POTION_RECOVERY, config.NoviceProtectRestoreLife, Owner, add: isOpen);
    }
}
