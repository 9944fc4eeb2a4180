using Varrowmede.Battle;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

/// <summary>
/// What a finished battle means for the way through the chapters. The NEW_ ones also come when the last level was lost.
/// </summary>
public enum GameClearResult
{
    NEW_RECORD_LEVEL,
    NEW_RECORD_CHAPTER,
    NEW_RECORD_CHAPTER_ALL,
    CHAPTER_CLEAR,
    CHAPTER_CLEARE_ALL,
    JUST_FINISHED,
    QUIT,
}

// How far the player has come. Each mode has a chapter to play next, one past the last when all are done; each chapter
// has a level to play next, counted from 1.
public sealed partial class UserData
{
    /// <summary>A result set a new record of chapters.</summary>
    public event Action? OnToNextChapter;

    /// <summary>The level that statistics name.</summary>
    public int TrackingChapterLevel
    {
        get => data.TrackingChapterLv;
        set => data.TrackingChapterLv = value;
    }

    /// <summary>The chapter to play next; 0 for a mode without any.</summary>
    public int GetChapterRecord(GameMode mode) => data.BattleChapterReached.TryGetValue((int)mode, out var chapter)
        ? chapter
        : KTableManager.GetChapter().GetFirstChapter(mode)?.Id ?? 0;

    /// <summary>How far the player has come in a chapter. That of a chapter without a battle is not stored yet.</summary>
    public BattleChapterRecord GetBattleRecord(int chapterId) => data.BattleRecordsRl.GetValueOrDefault(chapterId)
        ?? new BattleChapterRecord { LevelProgress = 1, PlayedLevelProgress = 1 };

    /// <summary>The highest chapter that can be played; null only for a mode without any.</summary>
    public KTableChapter.Entry? HighestChapterReached(GameMode mode) => GetHighestChapterImpl(mode, out _);

    /// <summary>The highest floor that can be played.</summary>
    public KTableMapTerrain.Entry? HighestChapterLevelReached(GameMode mode) => GetHighestChapterLevelImpl(mode, out _);

    /// <summary>The floor to play next in a chapter, and whether chapters or floors are used up.</summary>
    public KTableMapTerrain.Entry? ChapterLevelReached(
        GameMode mode, int chapterId, out bool cptOverMax, out bool lvOverMax)
    {
        var progress = GetBattleRecord(chapterId).LevelProgress;
        var final = KTableManager.GetChapter().GetFinalChapter(mode)?.Id ?? 0;
        cptOverMax = chapterId > final;
        var floors = FloorsOf(cptOverMax ? final : chapterId);
        lvOverMax = progress > floors.Count;
        return FloorAt(floors, cptOverMax ? floors.Count : progress);
    }

    public bool IsChapterReached(int chapterId) =>
        KTableManager.GetChapterByID(chapterId) is { } chapter
        && HighestChapterReached(chapter.GameMode)?.Id >= chapterId;

    public bool IsChapterPassed(int chapterId) =>
        KTableManager.GetChapterByID(chapterId) is { } chapter
        && GetHighestChapterImpl(chapter.GameMode, out var overMax) is { } highest
        && (chapterId < highest.Id || (chapterId == highest.Id && overMax));

    /// <summary>Whether a floor of the room mode can be played. Floors open most doors of the home screen.</summary>
    public bool IsChapterLevelReached(int floorId) =>
        KTableManager.GetMapTerrainByID(floorId) != null
        && HighestChapterLevelReached(GameMode.Roguelike)?.Id >= floorId;

    public bool IsChapterLevelPassed(int floorId) =>
        KTableManager.GetMapTerrainByID(floorId) != null
        && GetHighestChapterLevelImpl(GameMode.Roguelike, out var overMax) is { } highest
        && (floorId < highest.Id || (floorId == highest.Id && overMax));

    public bool IsMainlineModeClear(GameMode mode) =>
        KTableManager.GetChapter().GetFinalChapter(mode) is { } final && IsChapterPassed(final.Id);

    /// <summary>Records a battle of the chapters, won or lost.</summary>
    public GameClearResult OnMainlineBattleFinished(bool succ, IRoomEntry entry)
    {
        if (entry.IsPrepareLevel)
            return GameClearResult.QUIT;

        var record = data.BattleRecordsRl[entry.ChapterId] = GetBattleRecord(entry.ChapterId);
        var opensChapter = GetChapterRecord(entry.GameMode) == entry.ChapterId && entry.HigherThanKeyLevel;
        if (opensChapter)
        {
            IncreaseChapterRecord(entry.GameMode);
            MarkDirty();
        }

        var isNew = entry.LevelProgress >= record.LevelProgress;
        if (isNew)
        {
            record.LevelProgress = entry.LevelProgress + (succ ? 1 : 0);
            MarkDirty();
        }

        var result = (isNew, entry.IsFinalLevel, entry.InFinalChapter) switch
        {
            (true, true, true) => GameClearResult.NEW_RECORD_CHAPTER_ALL,
            (true, true, false) => GameClearResult.NEW_RECORD_CHAPTER,
            (true, false, _) => GameClearResult.NEW_RECORD_LEVEL,
            (false, true, true) => GameClearResult.CHAPTER_CLEARE_ALL,
            (false, true, false) => GameClearResult.CHAPTER_CLEAR,
            _ => GameClearResult.JUST_FINISHED,
        };
        HandleMainlineBattleFinish(entry.GameMode, result, opensChapter);
        OnSaveAtOnce?.Invoke();
        return result;
    }

    /// <summary>Notes that the monsters of a level are beaten.</summary>
    public void OnPassLevel(IRoomEntry entry)
    {
        var record = data.BattleRecordsRl[entry.ChapterId] = GetBattleRecord(entry.ChapterId);
        record.PlayedLevelProgress = Math.Max(record.PlayedLevelProgress, entry.LevelProgress + 1);
        MarkDirty();
    }

    public void AddChapterChallengeTimes(int chapterId)
    {
        data.BattleChapterChallengeTimes[chapterId] = GetChapterChallengeTimes(chapterId) + 1;
        MarkDirty();
    }

    public int GetChapterChallengeTimes(int chapterId) =>
        data.BattleChapterChallengeTimes.GetValueOrDefault(chapterId);

    /// <summary>Makes the home screen show the highest chapter of the master mode as new.</summary>
    public void MarkMasterChapterUnlocked()
    {
        var chapter = HighestChapterReached(GameMode.ChapterMaster)?.Id ?? 0;
        KLocalStorage.SetInt(LSKey.MASTER_CHAPTER_UNLOCKED_NEW, chapter);
        KLocalStorage.SetInt(LSKey.LAST_MASTER_CHAPTER, chapter);
        KLocalStorage.SetInt(LSKey.LAST_PALYED_BATTLE_MODE, (int)GameMode.ChapterMaster);
    }

    public void OnBattleChapterLockChanged() => OnToNextChapter?.Invoke();

    private static IReadOnlyList<KTableMapTerrain.Entry> FloorsOf(int chapterId) =>
        KTableManager.GetMapTerrain().GroupByChapter.GetValueOrDefault(chapterId) ?? [];

    private static KTableMapTerrain.Entry? FloorAt(IReadOnlyList<KTableMapTerrain.Entry> floors, int progress) =>
        floors.Count == 0 ? null : floors[Math.Clamp(progress, 1, floors.Count) - 1];

    private KTableChapter.Entry? GetHighestChapterImpl(GameMode mode, out bool overMax)
    {
        var chapters = KTableManager.GetChapter();
        if (chapters.GetFirstChapter(mode) is not { } first || chapters.GetFinalChapter(mode) is not { } final)
        {
            overMax = false;
            return null;
        }

        var record = GetChapterRecord(mode);
        overMax = record > final.Id;
        return chapters.GetEntryByID(Math.Clamp(record, first.Id, final.Id));
    }

    private KTableMapTerrain.Entry? GetHighestChapterLevelImpl(GameMode mode, out bool overMax)
    {
        if (GetHighestChapterImpl(mode, out overMax) is not { } chapter)
            return null;

        var floors = FloorsOf(chapter.Id);
        return FloorAt(floors, overMax ? floors.Count : GetBattleRecord(chapter.Id).LevelProgress);
    }

    private void IncreaseChapterRecord(GameMode mode)
    {
        if (BattleUtils.NeedRecordProgress(mode))
            data.BattleChapterReached[(int)mode] = GetChapterRecord(mode) + 1;
    }

    private void HandleMainlineBattleFinish(GameMode mode, GameClearResult result, bool unlockNewChapter)
    {
        if (mode == GameMode.Roguelike)
            SumUpProgress(unlockNewChapter);
        if (result > GameClearResult.NEW_RECORD_CHAPTER_ALL)
            return;

        OnBattleChapterLevelChanged(mode);
        if (result != GameClearResult.NEW_RECORD_LEVEL)
            OnToNextChapter?.Invoke();
    }

    private void SumUpProgress(bool unlockNewChapter)
    {
        var chapter = GetHighestChapterImpl(GameMode.Roguelike, out var overMax)?.Id ?? 0;
        var floor = HighestChapterLevelReached(GameMode.Roguelike)?.Id ?? 0;
        data.Summary.Chapter = Math.Max(data.Summary.Chapter, chapter);
        data.Summary.ChapterLv = Math.Max(data.Summary.ChapterLv, floor);
        if (!unlockNewChapter)
            return;

        KLocalStorage.SetInt(LSKey.SKILL_UNLOCKED_NEW, overMax ? chapter + 1 : chapter);
        if (!overMax)
        {
            KLocalStorage.SetInt(LSKey.NORMAL_CHAPTER_UNLOCKED_NEW, chapter);
            KLocalStorage.SetInt(LSKey.LAST_NORMAL_CHAPTER, chapter);
        }

        KLocalStorage.SetInt(LSKey.LAST_PALYED_BATTLE_MODE, (int)GameMode.Roguelike);
    }

    private void OnBattleChapterLevelChanged(GameMode mode)
    {
        if (mode == GameMode.ChapterNormal)
            TownEvents.GetCitadelDaily(out _, out _);
    }
}
