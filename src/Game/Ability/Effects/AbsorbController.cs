/*
 * Turns the count of hits left into one lasting effect on the owner's body, and swaps it, with a
 * half-second flash, only when the count calls for another look.
 */
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;

namespace Varrowmede.Ability.Effects;

/// <summary>Shows how many hits a shield still takes.</summary>
internal sealed class AbsorbController(BattleObject owner, CfgAbsorbShield config)
{
    private const float FadeSeconds = 0.5f;

    private FxEffect shown;
    private string? curEffect;

    public void OnChange(int targetLevel)
    {
        var effect = GetCurEffect(targetLevel);
        if (effect == curEffect)
            return;

        if (curEffect != null)
            Load(config.ChangeEffect).LifeTime(FadeSeconds);
        shown.Remove();
        curEffect = effect;
        shown = effect == null ? default : Load(effect);
    }

    /// <summary>
    /// Levels count from 1: with two looks, level 5 gives index 1, the last. Level 0 gives index
    /// -1, for which ElementAtOrDefault answers null, so nothing is shown.
    /// </summary>
    private string? GetCurEffect(int level) =>
        config.AbsorbEffects.ElementAtOrDefault(Math.Min(level, config.AbsorbEffects.Length) - 1);

    private FxEffect Load(string effect) =>
        owner.Battle.Effect.LoadFx(effect).To(owner, EffectRootType.ANCHOR, EffectPositionType.BODY);
}
