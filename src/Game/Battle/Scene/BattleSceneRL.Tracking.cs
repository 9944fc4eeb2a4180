using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Battle.Scene;

/// <content>What is counted of each room.</content>
public partial class BattleSceneRL
{
    /// <summary>Statistics know the floors of the first chapter by the numbers behind this one.</summary>
    private const int BeforeFirstFloor = 100;

    /// <summary>How far new players come is counted in the first chapter only; 0 in all others.</summary>
    private int FloorOfBeginner => MapRoom.ChapterId == KTableManager.GetChapter().GetFirstChapter(GameMode.Roguelike)?.Id
        ? BeforeFirstFloor + BattleGameDataRoguelike.TerrainEntry.Floor
        : 0;

    protected override void ToMenuTracking(GameClearInfo info)
    {
        base.ToMenuTracking(info);
        if (info.Result == GameClearResult.QUIT)
            TrackRoom(succ: false);
    }

    private static PlayRoomReason ReasonOf(RoomType type) => type switch
    {
        RoomType.START => PlayRoomReason.START,
        RoomType.FIGHT => PlayRoomReason.FIGHT,
        RoomType.PORTAL => PlayRoomReason.PORTAL,
        RoomType.BOSS => PlayRoomReason.BOSS,
        RoomType.EVENT => PlayRoomReason.EVENT,
        _ => PlayRoomReason.REWARD,
    };

    private PlayRoomResult ResultOf(bool succ)
    {
        if (!succ)
            return PlayerHp == 0 ? PlayRoomResult.DEATH : PlayRoomResult.NULL;

        var hasFought = MapRoom.RoomType is RoomType.FIGHT or RoomType.BOSS && Statistics.LevelMonsterKilledNum != 0;
        return hasFought ? PlayRoomResult.FIGHT : PlayRoomResult.PEACE;
    }

    private void TrackRoom(bool succ) => Tracking.PlayRoom(
        ReasonOf(MapRoom.RoomType),
        MapRoom.Id,
        Statistics.LevelValidAttackTimes,
        Statistics.LevelDamage,
        Statistics.LevelDamageTakenTimes,
        BattleGameData.MapJsonId,
        Statistics.LevelMonsterKilledNum,
        $"[{string.Concat(Statistics.LevelEnterSkillGroup.Select(skill => $"{skill}, "))}]",
        Monsters.Count,
        BattleGameData.GetInt(PName.MaxHp),
        Statistics.LevelEnterHp,
        PlayerHp,
        Statistics.LevelReviveType,
        (int)Statistics.TotalGameTime,
        (int)Statistics.BattleTime,
        Statistics.PlayerMoveLength,
        ResultOf(succ),
        UserData.BattleUuid);
}
