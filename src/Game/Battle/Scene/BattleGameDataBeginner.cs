using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>The first lesson: five fixed rooms, one behind the other. Whoever leaves it begins it anew.</summary>
public sealed class BattleGameDataBeginner : BattleGameDataRL
{
    public override GameMode GameMode => GameMode.Beginner;

    /// <summary>It begins under the opening scene.</summary>
    public override bool ShowLoading => false;

    public override bool ShowPauseBtn => false;

    public override bool IsLastMap => GetCurrentRoom().Type == RoomType.PORTAL;

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneBeginner>();

    public override bool VerifyRestore(object occasion) => false;

    /// <summary>The road goes up, also from the last room. Into the first one the hero comes from below.</summary>
    public override void LoadMap(bool restore)
    {
        base.LoadMap(restore);
        Map.GateTypes |= BattleMap.GateOrientation.UP;
        if (GetCurrentRoom().Type == RoomType.START)
            UpdateBornCoordinate(BattleMap.GateOrientation.UP, pass: true);
    }

    protected override void OnInitDone()
    {
        Reseed(GameUtils.Rng.Next(int.MaxValue));
        TerrainEntry = KTableManager.GetMapTerrain().GroupByChapter[ChapterId][0];
        RoomInfo = BattleRoomHelp.CreateIntroRooms(TerrainEntry);
        EnterFloor();
    }
}
