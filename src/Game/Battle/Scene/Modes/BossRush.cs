using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>
/// A boss in every level. They are as strong as those of the newest chapter of the old road, and a level that names no map
/// borrows one from there.
/// </summary>
public sealed class BattleGameDataBossRush : BattleGameDataEvent
{
    public override GameMode GameMode => GameMode.BossRush;

    public override string RewardReason => "boss_rush";

    public override string LevelCaption => "TID_UI_BOSSES";

    public override bool OffersFirstSkill => false;

    /// <summary>Traps hurt as they do where the bosses come from.</summary>
    public override float TrapStrength => base.TrapStrength * (1 + (StrengthOf(LevelConfig.IsBossLevel)?.TerrainFactor ?? 0));

    private static KTableChapter.Entry? Newest => Player.HighestChapterReached(GameMode.ChapterNormal);

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneBossRush>();

    public override string Describe(bool success)
    {
        var done = LevelsWon(success);
        if (done == Chapter.Levels.Count)
            return GameUtils.Localization("TID_UI_RUSH_WON");

        var boss = GameUtils.Localization($"TID_BOSS_{BossOf(Chapter.Levels[done])?.Id}");
        return GameUtils.Localization(done == 0 ? "TID_UI_RUSH_NONE" : "TID_UI_RUSH_LOST", done, boss);
    }

    public override int MaxHP(KTableMonster.Entry monster, IRoomEntry room) => IsMob(monster)
        ? Scale(monster.MaxHp, StrengthOf(isBoss: false)?.MaxHpScaleMob, room.MaxHpScaleMob, room.MaxHpAdjustMob)
        : Scale(monster.MaxHp, StrengthOf(isBoss: true)?.MaxHpScaleBoss, room.MaxHpScaleBoss, room.MaxHpAdjustBoss);

    public override int Damage(KTableMonster.Entry monster, IRoomEntry room) => IsMob(monster)
        ? Scale(monster.Attack, StrengthOf(isBoss: false)?.AttackScaleMob, room.AttackScaleMob, room.AttackAdjustMob)
        : Scale(monster.Attack, StrengthOf(isBoss: true)?.AttackScaleBoss, room.AttackScaleBoss, room.AttackAdjustBoss);

    protected override string ChooseMap(IReadOnlyCollection<string> appeared)
    {
        if (IsPrepareLevel || LevelConfig.Map.Any(map => map != ""))
            return base.ChooseMap(appeared);

        var known = BossMaps(withNewest: false).ToList();
        List<string> fresh = [.. known.Except(appeared).Where(map => !appeared.Any(met => IsSubDic(LineUp(met), LineUp(map))))];
        return GameUtils.RandomElement(fresh.Count > 0 ? fresh : appeared.Count > 0 ? [.. appeared] : [.. BossMaps(withNewest: true)]);
    }

    /// <summary>Whether everybody of one line-up is also in another, at least as often.</summary>
    internal static bool IsSubDic(Dictionary<string, int> dic, Dictionary<string, int> modelDic) =>
        modelDic.All(model => dic.GetValueOrDefault(model.Key) >= model.Value);

    private static int Scale(float value, float? ofChapter, float ofLevel, int more) =>
        (int)MathF.Floor(more + ((1 + (ofChapter ?? 0)) * value * (1 + ofLevel)));

    private static KTableChapterLevel.Entry? StrengthOf(bool isBoss) =>
        isBoss ? Newest?.Levels.FirstOrDefault(level => level.IsBossLevel) : Newest?.FirstLevel;

    /// <summary>The maps of all bosses whom the player may have met; the end of the newest chapter is still ahead of him.</summary>
    private static IEnumerable<string> BossMaps(bool withNewest) => KTableManager.GetChapter().GetChaptersByMode(GameMode.ChapterNormal)
        .Where(chapter => chapter.Id <= Newest?.Id)
        .SelectMany(chapter => chapter.Levels)
        .Where(level => level.IsBossLevel && (withNewest || level != Newest?.FinalLevel))
        .SelectMany(level => level.Map).Where(map => map != "").Distinct();

    private Dictionary<string, int> LineUp(string map) => BattleMap.GetPresentMonsterModels(map, LevelConfig);
}

public sealed class BattleSceneBossRush : BattleSceneChapter
{
    protected override void ToMenuTracking(GameClearInfo info) { }
}
