using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Gallery;

/// <summary>
/// Shows the room of a map with everybody in it: <c>fight/dust_f04</c>. Blows fall by themselves, so that bars, numbers
/// and falls can be seen before anybody has learned to fight.
/// </summary>
internal sealed class FightExhibit : Component
{
    public const string Folder = "fight/";

    private const int OldFaithful = 5101;

    private Node fight = null!;

    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var map = MapFile.Load(address[Folder.Length..])?.Map ?? MapFile.Load("dust_f04")!.Map;
        // rules reckon from the origin, where no interface node stands
        var fight = parent.Add<FightExhibit>().fight = new Node("fight");
        var scene = TrialScene.Start(fight, new TrialData(map, OldFaithful));
        if (scene.Player!.Soul == null)
            scene.Player.AddAbility<Blows>();
    }

    protected override void OnDestroy() => fight.Destroy();

    /// <summary>Hits its owner's nearest enemies in turn, and lets them hit back.</summary>
    private sealed class Blows : AbilityBase
    {
        private const float Seconds = 0.16f;

        private readonly Damage damage = Damage.Regular(DamageType.RANGED, 24);
        private int count;

        protected override void OnActive() => Schedule(Seconds, _ => Strike());

        private void Strike()
        {
            var enemies = new List<Creature>();
            Battle.FindNearbyEnemies(Owner, 5, enemies);
            if (enemies.Count == 0)
                return;

            var enemy = enemies[count++ % enemies.Count];
            Hit(Owner, enemy);
            if (count % 8 == 0)
                Hit(enemy, Owner);
        }

        private void Hit(BattleObject from, BattleObject to)
        {
            var way = to.Position - from.Position;
            to.Life!.Hurt(from, damage, way);
            if (!to.Life.LastHPChange.IsHitBlocked)
                to.BeenAttack(from.Property!.Weapon, to.Position + Vector3.UnitY * 0.6f, way, to.Life.LastHPChange);
        }
    }
}
