using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Terrain;
using Varrowmede.Engine;

namespace Varrowmede.Battle.Trial;

public enum TrialResult
{
    OPEN,
    WON,
    LOST,
}

/// <summary>
/// A fight without a run around it: all monsters of a map at once, and the hero with one weapon. Tests, the gallery and
/// whoever tries out a new monster use it.
/// </summary>
public sealed class TrialScene : BattleScene
{
    public TrialResult Result => PlayerDead ? TrialResult.LOST : AllMonsterDied ? TrialResult.WON : TrialResult.OPEN;

    /// <summary>Begins a fight below a node.</summary>
    public static TrialScene Start(Node parent, TrialData data, IBattleScreen? ui = null)
    {
        var scene = new Node("trial", parent).Add<TrialScene>();
        scene.Init(data, ui);
        scene.SetupBattleGround();
        scene.CreatePlayer();
        scene.InitPlayerPosition(restore: false);
        scene.CreateMonsters(refresh: false);
        scene.Player!.AfterLaunch = _ => scene.RestoreSkills();
        return scene;
    }

    protected override void OnAllMonsterDied() => AllMonsterDied = true;

    protected override void OnMonstersDied(Creature monster, DestroyBattleObjectReason reason)
    {
        base.OnMonstersDied(monster, reason);
        if (Monsters.Count == 0)
            OnAllMonsterDied();
    }

    protected override BattleObject? FindPlayerTarget(Vector3 position, BattleObject? current) =>
        FindNearestMonster(position, null, float.MaxValue);

    protected override BattleTerrain CreateTerrain()
    {
        var terrain = new Node("terrain", Node).Add<BattleTerrainRL>();
        terrain.Init(new TerrainTemplate(), Map);
        return terrain;
    }

    protected override void SetupGear(BattleObjectCategory category, Node gear) { }

    protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) { }
}
