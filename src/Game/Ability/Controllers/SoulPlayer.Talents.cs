using Varrowmede.Battle.Events;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Ability.Controllers;

/// <content>The one skill that a talent may add: fired by a flick of the stick, by a double tap, or by itself.</content>
public sealed partial class SoulPlayer : ITalentSoul
{
    private const float DoubleTapSeconds = 0.5f;

    private TalentSlot? onFlick;
    private TalentSlot? onDoubleTap;
    private TalentSlot? byItself;

    /// <summary>The hero is carried away by a skill and decides nothing.</summary>
    private bool isCharging;

    /// <summary>The share of its rest that the talent's skill still has before it; null without one.</summary>
    public float? TalentCooldown => onFlick?.RestLeft ?? onDoubleTap?.RestLeft ?? byItself?.RestLeft;

    public void AddJoystickCancleSkill(int skillId, float cooldown) =>
        onFlick?.Take<IJoystickCancleAbility>(skillId, cooldown, "使用了，不能作为按键取消的技能");

    public void AddDoubleClickSkill(int skillId, float cooldown)
    {
        if (onDoubleTap?.Take<IDoubleClickAbility>(skillId, cooldown, "使用了，不能作为按键取消的技能") is { } skill)
            skill.Init(Battle.Time);
    }

    public void AddPassivitySkill(int skillId, float cooldown)
    {
        if (byItself?.Take<IPassivityAbility>(skillId, cooldown, "使用了，不能作为被动的技能") is not { } skill)
            return;

        byItself.SwitchesSkill = true;
        skill.OnTrigger = byItself.Use;
    }

    private void MakeTalentSlots()
    {
        if (Battle.BattleGameData.GameMode != GameMode.Roguelike)
            return;

        onFlick = Owner.AddAbility(new TalentSlot(0));
        onDoubleTap = Owner.AddAbility(new TalentSlot(1));
        byItself = Owner.AddAbility(new TalentSlot(2));
    }

    private void ListenToTalents()
    {
        Listen<BattleEvents.OnJoystickCancel>(OnJoyStickCancel);
        Listen<BattleEvents.OnDoubleClick>(OnDoubleClick);
    }

    private void OnJoyStickCancel(BattleEvents.OnJoystickCancel flick)
    {
        if (state == State.ATTACK || isCharging || onFlick is not { IsReady: true, Skill: IJoystickCancleAbility skill })
            return;

        isCharging = skill.OnJoystickCancle(flick, EndCharge);
        if (isCharging)
            onFlick.Use();
    }

    private void EndCharge()
    {
        isCharging = false;
        state = State.IDLE;

        // he may have dashed out of a room and show himself in the next one
        if (!Active)
            return;

        StartMove();
        TryAttack();
    }

    private void OnDoubleClick(BattleEvents.OnDoubleClick taps)
    {
        if (taps.secondTime - taps.firstTime > DoubleTapSeconds
            || onDoubleTap is not { IsReady: true, Skill: IDoubleClickAbility skill })
            return;

        skill.OnDoubleClick(Battle.Time);
        onDoubleTap.Use();
    }
}

/// <summary>A skill that starts when the stick is let go.</summary>
public interface IJoystickCancleAbility
{
    /// <summary>Answers whether it started; then it calls back at its end.</summary>
    bool OnJoystickCancle(BattleEvents.OnJoystickCancel flick, Action ended);
}

/// <summary>A skill that starts with a double tap.</summary>
public interface IDoubleClickAbility
{
    void Init(float time);

    bool OnDoubleClick(float time);
}

/// <summary>A skill that waits for its moment by itself.</summary>
public interface IPassivityAbility
{
    /// <summary>It calls this when it has fired.</summary>
    Action? OnTrigger { get; set; }
}

/// <summary>Holds a talent's skill, and counts its rest. The battle keeps the time, which outlives the hero's body.</summary>
public sealed class TalentSlot(int number) : AbilityBase
{
    private float coolDown;

    public AbilityBase? Skill { get; private set; }

    public bool IsReady => Skill != null && Timer >= coolDown;

    public float? RestLeft => Skill == null ? null : coolDown > Timer ? 1 - (Timer / coolDown) : 0;

    /// <summary>The skill is only on while it is rested.</summary>
    internal bool SwitchesSkill { get; set; }

    private ref float Timer => ref Battle.TalentTimers[number];

    /// <summary>Takes a skill in. A new one is ready at once, one that replaces another keeps its rest.</summary>
    internal T? Take<T>(int skillId, float cooldown, string complaint)
        where T : class
    {
        Skill = Res.LoadConfig(skillId)?.Build(Owner);
        if (Skill is not T skill)
        {
            Skill = null;
            Host.Current.Log.Error("skills", $"{complaint}{skillId}");
            return null;
        }

        Skill.Active = false;
        coolDown = cooldown;
        Timer = Timer > 0 ? MathF.Min(cooldown, Timer) : cooldown;
        return skill;
    }

    internal void Use()
    {
        Timer = 0;
        if (SwitchesSkill)
            Skill!.Active = false;
    }

    protected override void BattleUpdate()
    {
        if (coolDown > Timer)
            Timer += BattleDeltaTime;
        if (SwitchesSkill && IsReady)
            Skill!.Active = true;
    }
}
