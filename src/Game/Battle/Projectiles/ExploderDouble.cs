/*
 * Follows the blast of a hit with one more at each enemy it caught: the hit methods set the state,
 * the base class explodes, and its Finished callback runs BurstAgain.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Battle.Projectiles;

/// <summary>A blast after which everybody whom it caught bursts too, once.</summary>
public sealed class ExploderDouble : Exploder
{
    private BattleObject? firstVictim;
    private bool isSecondRound;

    public ExploderDouble(PluginTrigger trigger, CfgExplode config)
        : base(trigger, config) => Finished = BurstAgain;

    public override void OnProjectileHit(Projectile projectile, Life victim)
    {
        (firstVictim, isSecondRound) = (victim.Owner, false);
        // Comes after the fields are set, because the blast may run BurstAgain, which reads both.
        base.OnProjectileHit(projectile, victim);
    }

    public override void OnCloseAttackHit(BattleObject source, Vector3 point, Life? victim)
    {
        (firstVictim, isSecondRound) = (victim?.Owner, false);
        base.OnCloseAttackHit(source, point, victim);
    }

    private void BurstAgain(BattleScene battle, BattleProperty source, Vector3 centre, IReadOnlyList<BattleObject> caught)
    {
        if (isSecondRound)
            return;

        // Set before the loop, since the blasts in it report back here too and would otherwise set
        // off further rounds.
        isSecondRound = true;
        // If B and C were caught when A was hit, the blast at B spares A and B but can hurt C.
        foreach (var enemy in caught.ToArray())
            Explode(battle, source, enemy.Position, enemy, firstVictim);
    }
}
