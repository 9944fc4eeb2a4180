using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Data;

namespace Varrowmede.Ability;

/// <summary>For a moment after a blow nothing else hurts its owner, so that what hits together counts once.</summary>
public sealed class ImmueTime : AbilityBase
{
    /// <summary>So long after its end a window does not open again.</summary>
    private const float Rest = 0.05f;

    private float leftTime;
    private FxEffect effect;

    public bool TimerEnd => leftTime < 0;

    public void SetTimer(float seconds) => leftTime = seconds;

    protected override void Awake()
    {
        ListenOwn<BattleEvents.ProcessDamage>(OnProcessDamage, DamageProcessPriority.INVINCIBILITY);
        ListenOwn<BattleEvents.OnHpLoss>(_ => Open());
    }

    protected override void BattleUpdate()
    {
        leftTime -= BattleDeltaTime;
        if (leftTime < 0)
            effect.Remove();
    }

    private void OnProcessDamage(BattleEvents.ProcessDamage hit)
    {
        if (leftTime < 0)
            return;

        hit.processes.Add(DamageProcess.INVINCIBILITY);
        if (!effect.IsAlive)
            hit.processes.Add(DamageProcess.HIDE_PROMPT);
    }

    private void Open()
    {
        if (leftTime > -Rest)
            return;

        var question = BattleEvents.TryGetImmueTimeLength.Create(this, KTableUtil.BattleConfig.ImmueTime);
        Send(question);
        effect.Remove();
        effect = Effect.LoadFx(question.effect).To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET);
        leftTime = question.time;
    }
}
