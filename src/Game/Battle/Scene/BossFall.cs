using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>A boss falls, and nobody shall miss it: the room holds its breath, and is clean again.</summary>
public static class BossFall
{
    private const float Slowness = 0.3f;

    /// <summary>He comes back in another form.</summary>
    public static void IntoSecondAct(Creature fallen, int next)
    {
        HoldBreath(fallen, "second_act", realSeconds: 0.5f);
        fallen.Battle.Bus.Send(BattleEvents.BossReturns.Create(next));
    }

    /// <summary>Nobody follows him.</summary>
    public static void ForGood(Creature fallen)
    {
        HoldBreath(fallen, "boss_down", realSeconds: 1);
        fallen.Battle.Cameras.Shake();
    }

    private static void HoldBreath(Creature fallen, string effect, float realSeconds)
    {
        var battle = fallen.Battle;
        battle.EndMonsterShots();
        battle.Effect.LoadFx(effect).To(fallen.Position).LifeTime(2);
        battle.Host.Time.Scale = Slowness;

        // also when the battle pauses meanwhile: menus go at their own pace
        battle.Delay(realSeconds * Slowness, () => battle.Host.Time.Scale = 1);
    }
}
