using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>A boss falls, and nobody shall miss it: the room holds its breath, and is clean again.</summary>
public static class BossFall
{
    /// <summary>So long his next form only stands there: whoever fought at close quarters gets out of it.</summary>
    public const float SecondsToStepBack = 0.8f;

    private const float Slowness = 0.3f;

    /// <summary>He comes back in another form.</summary>
    public static void IntoSecondAct(Creature fallen, int next)
    {
        HoldBreath(fallen, "second_act", realSeconds: 0.5f);
        fallen.Battle.Bus.Send(BattleEvents.BossReturns.Create(next));
    }

    /// <summary>Nobody follows him, so whoever he has called has nothing left to do here.</summary>
    public static void ForGood(Creature fallen)
    {
        var battle = fallen.Battle;
        var seconds = HoldBreath(fallen, "boss_down", realSeconds: 1);
        battle.Cameras.Shake();
        battle.DelayInvoke(seconds, () => battle.KillAll(fallen.Camp, static helper => !helper.IsBoss), owner: 0);
    }

    /// <summary>Answers how long that is for whoever fights.</summary>
    private static float HoldBreath(Creature fallen, string effect, float realSeconds)
    {
        var battle = fallen.Battle;
        battle.EndMonsterShots();
        battle.Effect.LoadFx(effect).To(fallen.Position).LifeTime(2);
        var seconds = realSeconds * Slowness;
        battle.Host.Time.Scale = Slowness;

        // also when the battle pauses meanwhile: menus go at their own pace
        battle.Delay(seconds, () => battle.Host.Time.Scale = 1);
        return seconds;
    }
}
