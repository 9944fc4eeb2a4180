using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player;

// Brings a stored record to what the tables and this version know.
public sealed partial class UserData
{
    /// <summary>Where the device notes the version to which a record was brought up.</summary>
    public const string CompensateVersionKey = "compensate.vserion";

    /// <summary>So many letters are kept after their end, in case that only the clock was wrong.</summary>
    private const int LettersKept = 50;

    /// <summary>The lessons that came with a data version; who played before it need not take them.</summary>
    private static readonly (int Id, int MinVersion)[] IntroGroups = [(1, 3), (2, 3), (3, 3)];

    /// <summary>A table that did not load must never cost anybody his things, so its repair waits.</summary>
    private static bool IsThere(KTableInterface table)
    {
        if (table.Rows.Count == 0)
            Host.Current.Log.Error("player", $"the record is not compared with {table.Key}, which is empty");
        return table.Rows.Count > 0;
    }

    private void Validate()
    {
        BringMomentsBack();
        foreach (var mail in data.LocalMail.Where(mail => mail.ExpiredTime < ServerTs).SkipLast(LettersKept).ToList())
            data.LocalMail.Remove(mail);
        var changed = false;
        if (data.Citadel.MainBuilding == null)
        {
            BuildingAdd(0, 1, BuildingType.BUILDING_BASE, "init", BuildingStatus.Normal, out _);
            changed = true;
        }

        changed |= AddWhatComesAlong();
        if (IsThere(KTableManager.GetItem()))
            changed |= RemoveUnknownItems();
        if (IsThere(KTableManager.GetChapterLevel()) && IsThere(KTableManager.GetMapTerrain()))
            changed |= RemoveWhere(data.ChapterRewardData, level => !HasChest(level));
        if (CheckDataVersion() || changed)
            MarkDirty();
    }

    private static bool HasChest(int level) => KTableManager.GetMapTerrain().Has(level)
        || KTableManager.GetChapterLevelByID(level)?.GameMode is GameMode.ChapterNormal or GameMode.ChapterMaster;

    private static bool RemoveWhere<T>(IDictionary<int, T> map, Func<int, bool> isWrong)
    {
        var wrong = map.Keys.Where(isWrong).ToList();
        foreach (var key in wrong)
            map.Remove(key);
        return wrong.Count > 0;
    }

    private bool RemoveUnknownItems()
    {
        var items = KTableManager.GetItem();
        var unknown = data.NonStackableItems.Where(piece => !items.Has(piece.Value.ItemId)).ToList();
        foreach (var (bagId, piece) in unknown)
        {
            // a piece whose quality is gone becomes the one below
            if (items.Has(piece.ItemId - 1))
                piece.ItemId--;
            else
                RemovePiece(bagId);
        }

        return RemoveWhere(data.StackableItems, id => !items.Has(id)) || unknown.Count > 0;
    }

    /// <summary>The next login treats the record as one of the earlier game, and lets it begin anew.</summary>
    public void ResetDataVersion()
    {
        data.DataVersion = ProjectConfig.DATA_VERSION - 1;
        MarkDirty();
    }

    /// <summary>Brings records of earlier versions up to date; true when something changed.</summary>
    private bool CheckDataVersion()
    {
        var isOld = data.DataVersion != ProjectConfig.DATA_VERSION;
        if (isOld)
        {
            foreach (var (id, minVersion) in IntroGroups)
            {
                if (minVersion > data.DataVersion)
                    FinishIntro(id);
            }

            if (data.DataVersion < ProjectConfig.DATA_VERSION)
                BeginAnew();
            var stored = Host.Current.Service<Preferences>();
            stored.Set(CompensateVersionKey, ProjectConfig.DATA_VERSION);
            stored.Save();
            data.DataVersion = ProjectConfig.DATA_VERSION;
        }

        return MoveOldBattleRecord() || isOld;
    }

    /// <summary>
    /// Version 4 is another game: the player keeps what he holds, and gets gems for his lost progress.
    /// </summary>
    private void BeginAnew()
    {
        InitPlayer();
        data.FinishedIntros.Clear();
        data.SavedIntroValues.Clear();
        data.SavedIntroValues2.Clear();
        data.BattleRecords.Clear();
        GetCompensateReward();
    }

    private void GetCompensateReward()
    {
        var config = KTableUtil.GameConfigRl;
        AddItem(Currency.GEM, config.Demo2Compensate, "update version compensate", NewGroup);
        var paid = (int)GetAllPaidAmount();
        if (paid > 0)
        {
            var gems = new GameItem(Currency.GEM, paid * config.Demo2CompensateModulus);
            CreateItemMail([gems], SendMailType.DEMO2_UPDATE_COMPENSATE);
        }
    }

    /// <summary>Once a mode had one record; now each chapter has its own.</summary>
    private bool MoveOldBattleRecord()
    {
        if (!data.BattleRecords.TryGetValue((int)GameMode.Roguelike, out var old))
            return false;

        data.BattleChapterReached.Clear();
        data.BattleRecordsRl.Clear();
        data.BattleChapterReached[(int)GameMode.Roguelike] = old.ChapterReached;
        foreach (var (chapter, floors) in KTableManager.GetMapTerrain().GroupByChapter)
        {
            if (chapter < old.ChapterReached)
                data.BattleRecordsRl[chapter] = Record(floors[^1].LevelProgress, floors[^1].LevelProgress);
            else if (chapter == old.ChapterReached)
                data.BattleRecordsRl[chapter] = Record(old.LevelProgress, old.PlayedLevelProgress);
        }

        data.BattleRecords.Clear();
        return true;

        static BattleChapterRecord Record(int progress, int played) =>
            new() { LevelProgress = progress, PlayedLevelProgress = played };
    }
}
