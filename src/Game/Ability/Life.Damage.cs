using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Platform;
using Varrowmede.Util;

namespace Varrowmede.Ability;

/// <content>The road of a hit, from the first question to the death.</content>
public partial class Life
{
    /// <summary>Hits this object. <see cref="LastHPChange"/> tells what became of it.</summary>
    /// <param name="direction">From the attacker to this object.</param>
    public void Hurt(BattleObject source, Damage damage, Vector3 direction) => Hurt(source.Property, damage, direction);

    public void Hurt(BattleProperty? source, Damage damage, Vector3 direction)
    {
        if (source == null || !CanHurtBy(source))
        {
            LastHPChange.Reset();
            return;
        }

        using var processes = damage.CalType == DamageCalType.REGULAR ? DamageProcessWrapper.Regular() : DamageProcessWrapper.Direct();
        Send(BattleEvents.ProcessDamage.Create(source.OwnerBattleObjectId, Owner, damage, processes, direction));
        Send(BattleEvents.TryGetDamageDirectReduce.Create(Owner, damage, direction));

        // whoever hears of a hit may answer with another one, which must not overwrite it
        var result = LastHPChange = new();
        HPChangeProcesser.Hurt(source, Owner, damage, processes, result);
        if (result.IsDodge)
            Send(BattleEvents.Dodge.Create(Owner));
        if (result.IsCritical)
            Send(BattleEvents.Critical.Create(result, Owner, source, damage));
        Send(BattleEvents.DamageHappen.Create(Owner, result, source, damage.Tag));
        LastHPChange = result;
        Change(source);
    }

    /// <summary>Lets the jacket take a hit, and answers what is left of it. Both are negative numbers.</summary>
    public int DamageJacket(int damage)
    {
        var left = CurrentJacket + damage;
        SetJacket(left);
        return Math.Min(0, left);
    }

    private void Change(BattleProperty? source)
    {
        if (CurrentHp < 1)
            return;

        var sourceId = source?.OwnerBattleObjectId ?? 0;
        var (before, result) = (CurrentHp, LastHPChange);
        var change = result.HpChange;
        if (change < 0)
        {
            if (Owner.IsPlayer)
                KAudio.Instance.PlaySound(KTableManager.GetHeroByID(Battle.BattleGameData.HeroId)?.HitSound ?? "");
            change = DamageJacket(change);
        }

        if (change != 0)
            ChangeCurrentHp(change);
        if (change > 0)
            Send(BattleEvents.OnHpGain.Create(this, sourceId, change));
        else if (change < 0)
            TellLoss(sourceId, change, before - CurrentHp);

        // whoever heard of it may have healed the hero since
        LastHPChange = result;
        if (!result.HidePrompt)
            ShowDamageText();
        UpdateHpBar();
        if (CurrentHp == 0 && DestroyWhenHpZero)
            Die(before);
    }

    private void ChangeCurrentHp(int change)
    {
        CurrentHp = (int)Math.Clamp((long)CurrentHp + change, 0, MaxHp);
        if (Owner.IsPlayer)
            return;

        // what a critical blow or a head shot could do counts whole
        Battle.Statistics.LevelDamage -=
            LastHPChange.IsCritical || LastHPChange.IsHeadshot ? LastHPChange.HeadshotCriticalHpChange : change;
        Tracking.TutorialMonsterHurt(Battle.BattleGameData.RoomEntry.Id);
    }

    private void TellLoss(int sourceId, int change, int lost)
    {
        if (Owner.IsPlayer)
        {
            Battle.Statistics.LevelDamageTakenTimes++;
            Battle.Statistics.DyndHurtValue += LastHPChange.IsHeadshot ? lost : -change;
            Battle.Statistics.DyndHurtCount++;
        }

        Send(BattleEvents.OnHpLoss.Create(this, sourceId, change, lost));
    }

    protected void Die(int lastHp)
    {
        using var processes = DieProcessWrapper.Create();
        Send(BattleEvents.ProcessDie.Create(Owner, processes, lastHp));
        if (processes.Living)
        {
            FillHp(processes.LifeChangeValue, processes.ResumeByValue);
            return;
        }

        if (!Owner.IsPlayer)
            Tracking.TutorialMonsterKilled(Battle.BattleGameData.RoomEntry.Id);
        Battle.DestroyBattleObject(Owner, DestroyBattleObjectReason.KILLED);
    }
}
