using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <summary>An attack that now and then takes the place of a weapon's main one.</summary>
public interface ISpecialCast
{
    /// <summary>0 to 1, asked whenever an attack begins.</summary>
    float TriggerChance { get; }

    /// <summary>Lower ones are asked first.</summary>
    int TriggerOrder { get; }
}

/// <summary>Another skill of a weapon that takes shots from the magazine.</summary>
public interface ICostBulletSkill
{
    int CostBulletCount { get; }
}

/// <summary>
/// All that one of the hero's weapons can do. It gathers energy while the hero does not attack with it; charged attacks use
/// that up.
/// </summary>
public sealed class WeaponAbilityGroup : IWeaponAbilityGroup
{
    private readonly List<Attack> special = [];
    private readonly List<AbilityBase> others = [];
    private readonly AbilityBase? offHandSkill;
    private bool hasStoppedAttack;
    private float neededEnergy;

    public WeaponAbilityGroup(BattleObject owner, IWeapon weapon)
    {
        Main = SkillConfig.AddSubAbility<Attack>(owner, weapon.AttackSkill);
        if (Main != null)
            Main.SourceWeapon = weapon;
        foreach (var id in weapon.ExtraSkillId)
            AddExtra(owner, weapon, id);
        special.Sort(static (a, b) => OrderOf(a).CompareTo(OrderOf(b)));
        offHandSkill = Res.LoadConfig(weapon.OffhandSkill)?.Build(owner);
    }

    /// <summary>Null when the weapon's skill is no attack.</summary>
    public Attack? Main { get; }

    /// <summary>Seconds without an attack.</summary>
    public float Energy { get; set; }

    /// <summary>The share by which charged attacks need less energy.</summary>
    public float ConcentrateRate { get; set; }

    /// <summary>Seconds without an attack that the weapon's charged attack needs now; 0: it has none.</summary>
    public float NeededEnergy => Lessened(neededEnergy);

    public bool IsAttacking => Main is { Active: true } || special.Exists(static attack => attack.Active);

    public void IterateAllAbilities(Action<AbilityBase> action)
    {
        if (Main != null)
            action(Main);
        special.ForEach(action);
        others.ForEach(action);
    }

    /// <summary>Says what a charged attack needs of a hero who has learned nothing about it.</summary>
    public void SetNeededEnergy(float need) => neededEnergy = need;

    /// <summary>How full it is charged, 0 to 1. Whoever attacks has nothing.</summary>
    public float GetCurrentEnergyPercent() =>
        hasStoppedAttack && NeededEnergy > 0 ? MathF.Min(1, Energy / NeededEnergy) : 0;

    public bool CheckEnergy(float need) => Lessened(need) <= Energy;

    /// <summary>Uses up all energy if there is enough.</summary>
    public bool ConsumeEnergy(float need)
    {
        if (!CheckEnergy(need))
            return false;

        Energy = 0;
        return true;
    }

    internal void GatherEnergy(float seconds)
    {
        if (hasStoppedAttack)
            Energy += seconds;
    }

    /// <summary>Whether anything of it can shoot with what a magazine holds.</summary>
    internal bool CanAfford(CartridgeHolder? magazine) =>
        magazine is not { IsNeedCartridge: true }
        || Affords(magazine, Main)
        || special.Exists(attack => Affords(magazine, attack))
        || others.Exists(skill => skill is ICostBulletSkill cost && cost.CostBulletCount <= magazine.CurBulletCount);

    /// <summary>Begins a special attack if one comes up, else the main one. Null when it can't reach the target.</summary>
    internal Attack? Start(BattleObject? target, CartridgeHolder? magazine, Action triggerFired)
    {
        var attack = special.Find(one =>
            (magazine is not { IsNeedCartridge: true } || one is not ICostBulletAttack || Affords(magazine, one))
            && one is ISpecialCast cast && GameUtils.Posibility(cast.TriggerChance)) ?? Main;
        if (attack?.CanAttack(CanAttackChecker.START_ATTACK, target).IsOk != true)
            return null;

        hasStoppedAttack = false;
        attack.OnTriggerFired = triggerFired;
        attack.BeginAt(target);
        return attack;
    }

    /// <param name="notAttack">The hero does something else now, and energy begins to gather.</param>
    internal void Stop(bool notAttack)
    {
        SwitchOff(Main);
        special.ForEach(SwitchOff);
        if (!notAttack || hasStoppedAttack)
            return;

        Energy = 0;
        hasStoppedAttack = true;
    }

    internal void OnSelect()
    {
        Switch(offHandSkill, false);
        others.ForEach(static ability => Switch(ability, true));
        Main?.OnSelected();
        special.ForEach(static attack => attack.OnSelected());
    }

    internal void OnUnSelect()
    {
        Stop(notAttack: false);
        Switch(offHandSkill, true);
        others.ForEach(static ability => Switch(ability, false));
        Main?.OnUnSelected();
        special.ForEach(static attack => attack.OnUnSelected());
    }

    private static int OrderOf(Attack attack) => attack is ISpecialCast cast ? cast.TriggerOrder : int.MaxValue;

    private static bool Affords(CartridgeHolder magazine, Attack? attack) =>
        attack is ICostBulletAttack cost && cost.CostBulletCount <= magazine.CurBulletCount;

    private static void SwitchOff(Attack? attack)
    {
        if (attack == null)
            return;

        attack.TargetObject = null;
        attack.Active = false;
    }

    private static void Switch(AbilityBase? ability, bool active)
    {
        if (ability != null)
            ability.Active = active;
    }

    private void AddExtra(BattleObject owner, IWeapon weapon, int skill)
    {
        if (Res.LoadConfig(skill)?.Build(owner) is not { } ability)
            return;

        ability.SourceWeapon = weapon;
        if (ability is not Attack attack)
        {
            others.Add(ability);
            return;
        }

        attack.Active = false;
        if (attack is not ISpecialCast)
            Host.Current.Log.Error("skills", $"{skill} is an extra attack of weapon {weapon.Id} that never comes up.");
        special.Add(attack);
    }

    private float Lessened(float need) => need * (1 - Math.Clamp(ConcentrateRate, 0, 1));
}
