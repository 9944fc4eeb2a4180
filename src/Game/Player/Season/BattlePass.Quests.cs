using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player.Season;

/// <content>
/// The errands: a long one that never ends, a few that are drawn for the season, and those of the day.
/// </content>
public sealed partial class BattlePass
{
    private const int SPECIAL_QUEST_NUM = 3;

    /// <summary>An errand can be handed in.</summary>
    public event Action<KTableBattlepassQuest.Entry>? OnBattlePassQuestFinished;

    /// <summary>The errands that the player has, in the order of their kinds.</summary>
    public IEnumerable<(BattlePassQuest Quest, KTableBattlepassQuest.Entry Row)> GetBattlePassQuests() =>
        from quest in Record.BattlePassQuest
        let row = KTableManager.GetBattlepassQuestByID(quest.Id)
        where row != null
        orderby row.Type
        select (quest, row);

    public bool IsSomeQuestCompleted() => CurrentBattlePass != null
        && GetBattlePassQuests().Any(held => !held.Quest.Completed && held.Quest.Data >= held.Row.Target);

    /// <summary>Gives the player the errands that he lacks, and lets those of the day begin anew when it is over.</summary>
    public void UpdateBattlePassQuests()
    {
        if (!UpdateBattlePassData())
            return;

        if (!Player.NotReset(Record.BattlePassDailyTs))
            RefreshBattlePassDailyQuest();
        var held = GetBattlePassQuests().Select(quest => quest.Row).ToList();
        if (KTableManager.GetBattlepassQuest().BasicBattleQuest is { } basic && !held.Contains(basic))
            AddQuest(basic);
        FillSpecialQuest(
            SPECIAL_QUEST_NUM - held.Count(row => row.BattlepassQuestType == KTableBattlepassQuest.Type.SPECIAL), held);
        foreach (var row in RowsOf(KTableBattlepassQuest.Type.DAILY).Except(held))
            AddQuest(row);
    }

    /// <summary>Counts something that the player did.</summary>
    public void UpdateBattleQuest(BattlePassQuestType type, int count) =>
        CountQuests(row => row.FunctionType == type ? count : 0);

    /// <summary>Counts what happened in a battle.</summary>
    public void UpdateBattleQuest(GameClearInfo battle)
    {
        var deeds = battle.Data.Statistics;
        CountQuests(row => row.FunctionType switch
        {
            BattlePassQuestType.KILL_MONSTER => deeds.MonsterKilled,
            BattlePassQuestType.KILL_BOSS when battle.OtherInfos.ContainsKey(GameClearInfo.KEY_PLAY_LASTEST_CHAPTER) =>
                deeds.BossKilled,
            BattlePassQuestType.NPC_RECOVER => deeds.NpcRecoverTimes,
            BattlePassQuestType.NPC_EQUIPMENT => deeds.NpcEquipmentTimes,
            BattlePassQuestType.NPC_GAMBLE => deeds.NpcGamble,
            BattlePassQuestType.NEW_RECORD when battle.Result == GameClearResult.NEW_RECORD_LEVEL => 1,

            // who falls on the last floor has the record too, but not the chapter
            BattlePassQuestType.NEW_CHAPTER when battle is
                { IsWon: true, Result: GameClearResult.NEW_RECORD_CHAPTER or GameClearResult.NEW_RECORD_CHAPTER_ALL } => 1,
            _ => 0,
        });
    }

    /// <summary>Hands an errand in. False: it is not done yet, or was handed in before.</summary>
    public bool TryFinishQuest(BattlePassQuest quest)
    {
        if (!UpdateBattlePassData() || !Record.BattlePassQuest.Contains(quest)
            || KTableManager.GetBattlepassQuestByID(quest.Id) is not { } row || quest.Completed || quest.Data < row.Target)
            return false;

        if (row.BattlepassQuestType == KTableBattlepassQuest.Type.BASIC)
            quest.Data = 0;
        else
            quest.Completed = true;
        if (row.BattlepassQuestType == KTableBattlepassQuest.Type.SPECIAL)
        {
            var held = GetBattlePassQuests().Select(other => other.Row).ToList();
            Record.BattlePassQuest.Remove(quest);
            FillSpecialQuest(1, held);
        }

        AddExp(row.Exp);
        return true;
    }

    private static IEnumerable<KTableBattlepassQuest.Entry> RowsOf(KTableBattlepassQuest.Type type) =>
        KTableManager.GetBattlepassQuest().Entries.Where(row => row.BattlepassQuestType == type);

    private void CountQuests(Func<KTableBattlepassQuest.Entry, int> countFor)
    {
        UpdateBattlePassQuests();

        // errands of a season that is out of sight rest: nobody could hand them in
        if (CurrentBattlePass == null)
            return;

        foreach (var (quest, row) in GetBattlePassQuests().Where(held => !held.Quest.Completed && held.Quest.Data < held.Row.Target))
        {
            var count = countFor(row);
            if (count <= 0)
                continue;

            quest.Data = Math.Min(quest.Data + count, row.Target);
            MarkDirty();
            if (quest.Data == row.Target)
                OnBattlePassQuestFinished?.Invoke(row);
        }
    }

    private void RefreshBattlePassDailyQuest()
    {
        Record.BattlePassDailyTs = UserData.ServerTs;
        foreach (var (quest, _) in GetBattlePassQuests().Where(held => held.Row.BattlepassQuestType == KTableBattlepassQuest.Type.DAILY))
            (quest.Completed, quest.Data) = (false, 0);
        MarkDirty();
    }

    /// <summary>Draws so many errands of the season, none of those that the player has or had until now.</summary>
    private void FillSpecialQuest(int count, List<KTableBattlepassQuest.Entry> held)
    {
        if (count < 1)
            return;

        var others = RowsOf(KTableBattlepassQuest.Type.SPECIAL).Except(held).Where(IsQuestAvailable).ToList();
        GameUtils.Shuffle(others);
        others.Take(count).ToList().ForEach(AddQuest);
    }

    private void AddQuest(KTableBattlepassQuest.Entry row)
    {
        Record.BattlePassQuest.Add(new BattlePassQuest { Id = row.Id });
        MarkDirty();
    }

    /// <summary>Nobody is sent for what he can't do.</summary>
    private bool IsQuestAvailable(KTableBattlepassQuest.Entry row) => row.FunctionType switch
    {
        BattlePassQuestType.NEW_RECORD or BattlePassQuestType.NEW_CHAPTER => !Player.IsMainlineModeClear(GameMode.Roguelike),
        BattlePassQuestType.EQUIPMENT_LVUP => Player.Equipment.WearingEquipmentNotReachMax(EquipmentOperation.LEVEL_UP),
        BattlePassQuestType.EQUIPMENT_QUALITY => Player.Equipment.WearingEquipmentNotReachMax(EquipmentOperation.QUALITY_UP),
        BattlePassQuestType.FORGE => Player.GetBuildingTypeCount(BuildingType.BUILDING_FORGE) > 0,
        BattlePassQuestType.TECHNOLOGY => false,
        _ => true,
    };
}
