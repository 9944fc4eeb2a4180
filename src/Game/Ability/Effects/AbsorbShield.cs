/*
 * Answers a ProcessDamage event by spending one charge and marking the hit with ABSORT. Temporary
 * shields, which AbsorbShieldEffect adds and removes as its state comes and goes, are spent before
 * the queue of lasting ones, whose used hits are kept in SkillRunningData. Changes end in
 * UpdateEffect, which hands the new total to one AbsorbController.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Protocol;

namespace Varrowmede.Ability.Effects;

/// <summary>
/// Takes a number of hits for its owner. What a skill gave lasts until it is used up, even when the battle goes on another
/// day; what was laid on him for a while is used first.
/// </summary>
public sealed class AbsorbShield : AbilityBase
{
    private readonly Queue<(CfgAbsorbShield Config, SkillRunningData Data)> shields = [];
    private readonly List<AbsorbShieldEffect> tempShields = [];
    private AbsorbController? shieldEffect;

    public void Add(CfgAbsorbShield config, SkillRunningData data)
    {
        shields.Enqueue((config, data));
        UpdateEffect(config);
    }

    public void AddTempShield(AbsorbShieldEffect shield)
    {
        tempShields.Add(shield);
        UpdateEffect(shield.Shield);
    }

    public void Remove(AbsorbShieldEffect shield)
    {
        tempShields.Remove(shield);
        UpdateEffect();
    }

    /// <summary>Hits that are still taken.</summary>
    public int GetCurrentShieldCount() =>
        shields.Sum(shield => shield.Config.Endurance - shield.Data.IntParam1) + tempShields.Sum(shield => shield.Charges);

    protected override void Start() => ListenOwn<BattleEvents.ProcessDamage>(OnHit, DamageProcessPriority.ABSORT);

    private void OnHit(BattleEvents.ProcessDamage hit)
    {
        if (!TryOnTempShield() && !TryOnPerpetualShield(hit.processes))
            return;

        hit.processes.Add(DamageProcess.ABSORT);
        UpdateEffect();
    }

    private bool TryOnTempShield()
    {
        if (tempShields.Count == 0)
            return false;

        // The oldest goes first. A spent one leaves the list here, since End only marks the state
        // and its runner takes it off later; until then it would take another hit.
        var shield = tempShields[0];
        if (--shield.Charges <= 0)
        {
            tempShields.RemoveAt(0);
            shield.End();
        }

        return true;
    }

    /// <summary>
    /// IntParam1 counts hits used, not left: with Endurance 3 the third hit makes it 3 and ends the
    /// shield. A hit already marked HIT_BLOCKED costs nothing here.
    /// </summary>
    private bool TryOnPerpetualShield(DamageProcessWrapper processes)
    {
        if (shields.Count == 0 || processes.Contain(DamageProcess.HIT_BLOCKED))
            return false;

        var (config, data) = shields.Peek();
        if (++data.IntParam1 >= config.Endurance)
        {
            shields.Dequeue();
            Battle.ExpireRunningSkill(Owner, data);
        }

        return true;
    }

    private void UpdateEffect(CfgAbsorbShield? added = null)
    {
        if (added != null)
            shieldEffect ??= new AbsorbController(Owner, added);
        // Comes before the field is cleared, so that a total of 0 still removes the effect; the
        // next shield then brings its own config's looks.
        shieldEffect?.OnChange(GetCurrentShieldCount());
        if (shields.Count + tempShields.Count == 0)
            shieldEffect = null;
    }
}
