using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Bench;

/// <summary>
/// A room with monsters that fight for ever, because nobody falls; then with as many blows as a full fight has, and then with
/// shots in the air at any time. The last may cost 0.8 ms a tick in the fullest room of the game, and 2 ms in one that has
/// ten times as many monsters.
/// </summary>
internal static class FightBench
{
    private const int Ticks = 5_000;
    private const int OldFaithful = 5101;

    private static readonly int[] Kinds = [1101, 1102, 1103, 1104, 1105, 1106];

    public static void Run() => Run(new Cell(13, 17), monsters: 30, shots: 200);

    public static void RunCrowd() => Run(new Cell(30, 40), monsters: 300, shots: 1000);

    private static void Run(Cell size, int monsters, int shots)
    {
        using var host = new Host();
        using var scope = host.Enter();
        KTableUtil.ReloadTable();
        var map = new BattleMap();
        map.InitWithSize(size);
        var scene = TrialScene.Start(new Node("bench"), new TrialData(map, OldFaithful));
        host.Tick();
        var row = size.X - 3;
        for (var i = 0; i < monsters; i++)
            scene.CreateMonster(new Cell(i % row + 1, 4 + i / row * 3), Kinds[i % Kinds.Length])!.Life!.DestroyWhenHpZero = false;
        scene.Player!.Life!.DestroyWhenHpZero = false;

        Measure.Steps("fight", Ticks, Tick);
        var next = 0;
        var damage = Ability.Damage.Regular(Ability.DamageType.RANGED, 1);
        Measure.Steps("10 blows a tick", Ticks, () =>
        {
            for (var i = 0; i < 10; i++)
                Hit(scene.Monsters[next++ % monsters]);
            Tick();
        });

        var ring = scene.Player!.AddAbility(new FixedCastingAttack(new CfgFixedBulletAttack
        {
            AttackAnim = "", BulletTemplate = "shot_hero", Bullet = new CfgBullet { BulletSpeed = 8, DamageFx = "smoke", CollisionWithCreature = false },
            Emitters = [.. Enumerable.Range(0, 12).Select(i => new BulletEmitter(i * 30))],
        }) { Active = false });
        Measure.Steps($"{shots} shots", Ticks, () =>
        {
            if (CountShots() < shots)
                ring.Active = true;
            Tick();
        });

        void Tick()
        {
            scene.Player!.Life!.FullHp();
            for (var i = 0; i < monsters; i++)
                scene.Monsters[i].Life!.FullHp();
            host.Tick();
        }

        int CountShots()
        {
            var count = 0;
            for (var i = 0; i < scene.Objects.Count; i++)
                count += scene.Objects[i] is Bullet ? 1 : 0;
            return count;
        }

        void Hit(Creature monster)
        {
            var way = monster.Position - scene.Player!.Position;
            monster.Life!.Hurt(scene.Player, damage, way);
            monster.BeenAttack(scene.BattleGameData.Weapon, monster.Position, way, monster.Life.LastHPChange);
        }
    }
}
