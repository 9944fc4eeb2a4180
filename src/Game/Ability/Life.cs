using System.Numerics;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Ability;

/// <summary>
/// The health of a battle object, and a jacket that takes blows before it. Everything that hurts or heals somebody comes
/// through here.
/// </summary>
public partial class Life : AbilityBase
{
    private int lentJacket;

    public virtual int CurrentHp { get; set; }

    public int CurrentJacket { get; private set; }

    /// <summary>The jacket without what has to be given back: this much a new body begins with.</summary>
    public int OwnJacket => Math.Max(0, CurrentJacket - lentJacket);

    public int MaxHp => Math.Max(1, Owner.Property!.GetInt(PName.MaxHp));

    public float CurrentHpPercentage => Math.Clamp((float)CurrentHp / MaxHp, 0, 1);

    /// <summary>What became of the last hit, heal or growth. The next one overwrites it.</summary>
    public HPChangeProcessResult LastHPChange { get; private set; } = new();

    /// <summary>False for what stays when it has no health left.</summary>
    public bool DestroyWhenHpZero { get; set; } = true;

    public bool ShowDamageTexts { get; set; } = true;

    /// <summary>Whether somebody can hurt this object right now.</summary>
    public bool CanHurtBy(BattleProperty? source)
    {
        if (source == null || Owner.BattleObjectState == BattleObject.State.LAUNCHING)
            return false;
        // whoever is through the gate must not fall before he is in the next room
        if (Owner.Camp == Camp.PLAYER)
            return !Battle.AllMonsterDied || (Battle.Phase != BattlePhase.LEAVING && (Battle.Ui?.IsOnTop ?? true));

        return source.Camp != Owner.Camp && Owner.BattleObjectState == BattleObject.State.NORMAL;
    }

    /// <summary>Whether somebody can lay a harmful state on this object. The question may cost it a shield.</summary>
    public bool CanAddDebuff(BattleProperty? source)
    {
        if (!CanHurtBy(source))
            return false;

        using var processes = DamageProcessWrapper.Direct();
        Send(BattleEvents.ProcessDamage.Create(source!.OwnerBattleObjectId, Owner, null, processes, Vector3.Zero));
        return !processes.Contain(DamageProcess.HIT_BLOCKED);
    }

    public void Heal(int amount) => Heal((float)amount);

    public void HealByPercentage(float share) => Heal(MaxHp * share);

    /// <summary>What a heal would give back now.</summary>
    public int Foresee(float heal) => Math.Min(Reckon(heal).HpChange, MaxHp - CurrentHp);

    /// <summary>Raises or lowers the most health it can have by a share; what it has goes along.</summary>
    public void ModifyMaxHp(float share)
    {
        if (GameUtils.FloatEqual(share, 0))
            return;

        var before = MaxHp;
        Owner.Property!.AdjustByValue(PName.MaxHp, Owner.Property.GetPercentOfMaxHp(share));
        var hp = (int)MathF.Round((float)CurrentHp / before * MaxHp);
        CurrentHp = CurrentHp > 0 ? Math.Max(1, hp) : hp;

        LastHPChange.Reset();
        (LastHPChange.IsMaxHpChange, LastHPChange.HpChange) = (true, MaxHp - before);
        if (!Battle.RestoringSkill)
            ShowDamageText();
        GrowBar();
        UpdateHpBar();
    }

    public void FullHp() => Reset(MaxHp, noAnimation: false);

    /// <summary>Sets its health to a number, or to a share of the most it can have.</summary>
    public void FillHp(float value, bool byValue) => Reset(byValue ? (int)value : (int)MathF.Ceiling(MaxHp * value), noAnimation: false);

    public void SetCurrentHpImmediately(int value) => Reset(Math.Min(value, MaxHp), noAnimation: true);

    public void SetCurrentHpImmediatelyByPercent(float share)
    {
        var hp = (int)MathF.Round(MaxHp * share);
        SetCurrentHpImmediately(CurrentHp > 0 ? Math.Max(1, hp) : hp);
    }

    public void AddJacketByMaxHp(float share) => SetJacket(CurrentJacket + JacketOf(share));

    /// <summary>A jacket that has to be given back.</summary>
    public void LendJacketByMaxHp(float share)
    {
        lentJacket += JacketOf(share);
        AddJacketByMaxHp(share);
    }

    public void RemoveJacketByMaxHp(float share)
    {
        lentJacket = Math.Max(0, lentJacket - JacketOf(share));
        SetJacket(CurrentJacket - JacketOf(share));
    }

    protected internal override void DestroyAbility()
    {
        bar?.SetVisible(false);
        base.DestroyAbility();
    }

    protected override void Awake()
    {
        base.Awake();
        CurrentHp = Battle.GetInitHpValue(Owner);
        CurrentJacket = Battle.GetInitJacketValue(Owner);
        CreateBar();
        if (Owner.Camp == Camp.PLAYER)
            ListenOwn<BattleEvents.OnBattleObjectRevive>(_ => FullHp());
    }

    private void Heal(float amount)
    {
        LastHPChange = Reckon(amount);
        Change(null);
    }

    private HPChangeProcessResult Reckon(float heal)
    {
        var result = new HPChangeProcessResult();
        HPChangeProcesser.Heal(Owner.Property!, heal, result);
        Send(BattleEvents.ProcessHeal.Create(Owner, result));
        return result;
    }

    private int JacketOf(float share) => (int)MathF.Ceiling(MaxHp * share);

    private void SetJacket(int value)
    {
        CurrentJacket = Math.Max(0, value);
        UpdateHpBar();
    }

    private void Reset(int hp, bool noAnimation)
    {
        CurrentHp = hp;
        GrowBar();
        UpdateHpBar(noAnimation);
        Send(BattleEvents.OnHpReset.Create(this));
    }
}
