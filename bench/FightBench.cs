using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Bench;

/// <summary>A room with 30 monsters that have nothing to do, and then with as many blows as a full fight has.</summary>
internal static class FightBench
{
    private const int Ticks = 10_000;
    private const int Monsters = 30;
    private const int OldFaithful = 5101;

    private static readonly int[] Kinds = [1101, 1102, 1103, 1104, 1105, 1106];

    public static void Run()
    {
        using var host = new Host();
        using var scope = host.Enter();
        KTableUtil.ReloadTable();
        var map = new BattleMap();
        map.InitWithSize(new Cell(13, 17));
        var scene = TrialScene.Start(new Node("bench"), new TrialData(map, OldFaithful));
        for (var i = 0; i < Monsters; i++)
            scene.CreateMonster(new Cell(i % 10 + 1, 4 + i / 10 * 3), Kinds[i % Kinds.Length]);

        Measure.Steps("idle", Ticks, host.Tick);
        var next = 0;
        var damage = Ability.Damage.Regular(Ability.DamageType.RANGED, 1);
        Measure.Steps("10 blows a tick", Ticks, () =>
        {
            for (var i = 0; i < 10; i++)
                Hit(scene.Monsters[next++ % Monsters]);
            host.Tick();
        });

        void Hit(Creature monster)
        {
            var way = monster.Position - scene.Player!.Position;
            monster.Life!.Hurt(scene.Player, damage, way);
            monster.BeenAttack(scene.BattleGameData.Weapon, monster.Position, way, monster.Life.LastHPChange);
            if (monster.Life.CurrentHp < 30)
                monster.Life.FullHp();
        }
    }
}
