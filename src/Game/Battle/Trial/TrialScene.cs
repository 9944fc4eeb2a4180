using Varrowmede.Battle.Entity;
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
/// A fight without a run around it. Tests, the gallery and whoever tries out a new monster use it.
/// </summary>
public class TrialScene : BattleScene
{
    public TrialResult Result => PlayerDead ? TrialResult.LOST : AllMonsterDied ? TrialResult.WON : TrialResult.OPEN;

    /// <summary>Begins a fight below a node.</summary>
    public static TrialScene Start(Node parent, TrialData data, IBattleScreen? ui = null)
    {
        var scene = (TrialScene)data.AttachScene(new Node("trial", parent));
        scene.Init(data, ui);
        scene.SetupMapAndStartBattle(BattleStartMode.NEW, restore: false);
        return scene;
    }

    protected override void OnMonstersDied(Creature monster, DestroyBattleObjectReason reason)
    {
        base.OnMonstersDied(monster, reason);
        if (IsMonstersClear)
            OnAllMonsterDied();
    }

    protected override void OnBattleFinished(bool succ) { }

    protected override void OnReadyToNextLevel() { }

    protected override BattleTerrain CreateTerrain()
    {
        var terrain = new Node("terrain", Node).Add<BattleTerrainRL>();
        terrain.Init(TerrainTemplate.Load(BattleGameData.MapResources), Map, BattleGameData.RoomEntry.LevelProgress);
        return terrain;
    }
}
