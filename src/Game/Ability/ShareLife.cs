using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;

namespace Varrowmede.Ability;

/// <summary>Health that several creatures have together: they fall together too.</summary>
public sealed class ShareLife : Life
{
    private ShareLifeValue curHp = new();

    public override int CurrentHp
    {
        get => curHp.Value;
        set
        {
            var before = curHp.Value;
            curHp.Value = value;
            Send(BattleEvents.ShareHpChange.Create(before, value, this));
        }
    }

    /// <summary>Lives by the health of another one from now on.</summary>
    public void ShareWith(ShareLife other) => curHp = other.curHp;

    public bool IsSharedWith(ShareLife other) => curHp == other.curHp;

    protected override void Awake()
    {
        base.Awake();
        CurrentHp = MaxHp;
        Listen<BattleEvents.ShareHpChange>(OnShareHpChange);
    }

    /// <summary>Whoever was called while the others fell comes too late to live on.</summary>
    protected override void Start()
    {
        base.Start();
        if (CurrentHp == 0 && DestroyWhenHpZero)
            Die(lastHp: 0);
    }

    private void OnShareHpChange(BattleEvents.ShareHpChange change)
    {
        if (change.life == this || !IsSharedWith(change.life))
            return;

        UpdateHpBar();
        if (CurrentHp == 0 && DestroyWhenHpZero)
            Die(lastHp: 0);
    }

    private sealed class ShareLifeValue
    {
        public int Value { get; set; }
    }
}

/// <summary>Monsters with this skill share one health. It does nothing by itself: they are born with <see cref="ShareLife"/>.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgShareLife : SkillConfig
{
    public override AbilityBase? Build(BattleObject owner) => null;
}
