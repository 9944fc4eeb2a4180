using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Passives;

/// <summary>A boss comes back in another form, and nobody shall miss it: the room holds its breath and is clean again.</summary>
internal static class SecondAct
{
    private const float Slowness = 0.3f;
    private const float RealSeconds = 0.5f;

    public static void Begin(Creature fallen, int next)
    {
        var battle = fallen.Battle;
        foreach (var shot in battle.Objects.OfType<Projectile>().Where(shot => shot.IsMonster).ToList())
            battle.DestroyBattleObject(shot, DestroyBattleObjectReason.DISAPPEAR);

        battle.Effect.LoadFx("second_act").To(fallen.Position).LifeTime(1);
        battle.Bus.Send(BattleEvents.BossReturns.Create(next));
        battle.Host.Time.Scale = Slowness;
        battle.DelayInvoke(RealSeconds * Slowness, () => battle.Host.Time.Scale = 1, battle.GetGlobalId());
    }
}
