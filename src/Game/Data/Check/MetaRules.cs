/*
 * Checks the tables around the battles: fixed rows, items, shop packs, login gifts, seasons, daily
 * missions, talents, equipment prices and landscapes. Each rule is a method of its own that reads
 * its tables from KTableManager, or its files from the assets, and enters what it finds in the
 * ContentCheck. They share no changing state and can run in any order. Several of them compare
 * neighbouring rows, so the order of rows in a table matters to them.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Progression;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Check;

internal static class MetaRules
{
    /// <summary>The currencies and goods that the rules of the game know by number.</summary>
    public static readonly int[] FixedItems = [1, 2, 3, 4, 5, 7, 8, 9, 11, 12, 13, 14, 15];

    /// <summary>
    /// Most of these ids are constants, but the lottery needs one row for each roguelike chapter,
    /// under the chapter's own id.
    /// </summary>
    public static void FixedRowsExist(ContentCheck check)
    {
        Need(KTableManager.GetGameConfig(), 1);
        Need(KTableManager.GetGameConfigBattle(), 1);
        Need(KTableManager.GetGameConfigRl(), 1);
        Need(KTableManager.GetBuildingBase(), 1);
        Need(KTableManager.GetSkill(), Battle.KTableSkillDrop.NPC_REVIVE_SKILL_ID);
        foreach (var chapter in KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike))
            Need(KTableManager.GetLottery(), chapter.Id);
        foreach (var item in FixedItems)
        {
            Need(KTableManager.GetItem(), item);
            // An item without a row has been told by Need already; the pattern doesn't match null,
            // so it isn't told twice.
            if (KTableManager.GetItemByID(item) is { Type: ItemType.EQUIPMENT } row)
                check.Mistake(KTableManager.GetItem(), row, $"item {item} can't be equipment");
        }

        void Need(KTableInterface table, int id)
        {
            if (!table.Has(id))
                check.Mistake(table, null, $"there is no row {id}");
        }
    }

    /// <summary>What the second id of an item names depends on its type.</summary>
    public static void ItemsNameWhatTheyAre(ContentCheck check)
    {
        var items = KTableManager.GetItem();
        foreach (var item in items.Entries)
        {
            // Items of other types get null here, and their second id is not looked at.
            KTableInterface? kinds = item.Type switch
            {
                ItemType.WEAPON => KTableManager.GetWeaponType(),
                ItemType.EQUIPMENT => KTableManager.GetEquipment(),
                _ => null,
            };
            // Comparing with false matters: without a table the result is null, which is neither
            // true nor false, and nothing is told.
            if (kinds?.Has(item.SubId) == false)
                check.Missing(items.File, item.Line, $"{kinds.Key} {item.SubId}", "sub_id");
        }
    }

    /// <summary>Whoever pays gets something, and nothing that he can't use: home coins only pay for equipment.</summary>
    public static void PacksHoldWhatTheySell(ContentCheck check)
    {
        var store = KTableManager.GetIapStore();
        foreach (var pack in store.Entries)
        {
            // The two tests are independent, so an unknown item with a count of 0 is told twice.
            foreach (var (item, count) in pack.ItemGroupDic)
            {
                if (!KTableManager.GetItem().Has(item))
                    check.Missing(store.File, pack.Line, $"item {item}", "item_group");
                if (count < 1)
                    check.Mistake(store, pack, $"item_group: {count} of item {item}");
            }

            if (pack.CoinNum != 0 || pack.CoinRatio != 0)
                check.Mistake(store, pack, "home coins only pay for equipment");
            // One gem, revive, drop menu or item group is enough to fill a pack. Coins don't
            // count, since the test above rejects them in a pack anyway. The two types excepted
            // below may have none of the four.
            var isEmpty = pack is { GemNum: < 1, FreeRevive: < 1, DropMenuId: < 1, ItemGroupDic.Count: 0 };
            if (isEmpty && pack.Type is not (IapItemType.BATTLEPASS or IapItemType.EXPERIENCE_WEAPON))
                check.Mistake(store, pack, "the pack is empty");
        }
    }

    /// <summary>The gifts are counted by their ids.</summary>
    public static void EveryDayHasItsGift(ContentCheck check)
    {
        var gifts = KTableManager.GetBeginnerLoginReward();
        foreach (var (index, gift) in gifts.Entries.Index())
        {
            // Ids must run 1, 2, 3 in the order of the table. With 1, 2, 4 the third row is told
            // as a missing day 3, and the rows after it are told too while they stay one ahead.
            if (gift.Id != index + 1)
                check.Mistake(gifts, gift, $"day {index + 1} has no gift");
            // A gift needs a count of at least 1 and something to count, either a drop or an item.
            if (gift.RewardNum < 1 || (gift.RewardDropId < 1 && gift.RewardItemId < 1))
                check.Mistake(gifts, gift, $"the gift of day {gift.Id} is empty");
        }
    }

    /// <summary>A season has a ladder without gaps, and errands that can be done.</summary>
    public static void SeasonsCanBeClimbed(ContentCheck check)
    {
        var (seasons, levels, errands) = (KTableManager.GetBattlepass(), KTableManager.GetBattlepassLevel(), KTableManager.GetBattlepassQuest());
        foreach (var season in seasons.Entries)
        {
            if (season.Duration < 1 || season.CircleExp < 1)
                check.Mistake(seasons, season, "duration and circle_exp must be more than 0");
            var ladder = seasons.GetBattlePassLevel(season.Id);
            if (ladder.Count == 0)
                check.Mistake(seasons, season, "it has no levels");
            foreach (var (number, level) in ladder.Index())
            {
                // Levels count from 0, unlike the days of the gifts. In a ladder of 0, 1, 3 the
                // last row stands at place 2, so level 2 is told as missing.
                if (level.Level != number)
                    check.Mistake(levels, level, $"level {number} of season {season.Id} is missing");
                // The last level may cost nothing, since no level follows it.
                if (level.Exp < 1 && number < ladder.Count - 1)
                    check.Mistake(levels, level, "the next level costs no experience");
            }
        }

        // Without any season no errand is needed.
        if (seasons.Entries.Count > 0 && errands.BasicBattleQuest == null)
            check.Mistake(errands, null, "there is no errand of type 1");
        foreach (var errand in errands.Entries.Where(errand => errand.Target < 1))
            check.Mistake(errands, errand, "it is done before it begins");
    }

    /// <summary>The bar of the day's points ends with the last chest, and all missions together fill it.</summary>
    public static void EveryChestOfTheDayCanBeOpened(ContentCheck check)
    {
        var (missions, chests) = (KTableManager.GetDailyMission(), KTableManager.GetDailyMissionReward());
        // Pairs each chest with the next one. Points of 20, 40, 40 get the third chest told; a
        // single chest makes no pair.
        foreach (var (lower, higher) in chests.Entries.Zip(chests.Entries.Skip(1)))
        {
            if (higher.DailyRewardPoint <= lower.DailyRewardPoint)
                check.Mistake(chests, higher, "it needs no more points than the one before");
        }

        foreach (var mission in missions.Entries.Where(mission => mission.TypeParam < 1))
            check.Mistake(missions, mission, "it is done before it begins");
        // Only the last chest is compared, which is enough as long as the points rise as tested
        // above. Missions worth 100 together open a last chest at 100, but not one at 120.
        if (chests.Entries.LastOrDefault() is { } last && missions.Entries.Sum(mission => mission.ActivityPoint) < last.DailyRewardPoint)
            check.Mistake(chests, last, "all missions together have fewer points");
    }

    /// <summary>The last row of a talent counts as its highest level.</summary>
    public static void TalentsRise(ContentCheck check)
    {
        var talents = KTableManager.GetTalent();
        // Grouping keeps the order of the table, so the rows of a talent must stand in rising
        // order but may have others between them. Levels 1, 2, 4 get the last row told. The level
        // of the first row is not tested.
        foreach (var group in talents.Entries.GroupBy(talent => talent.TalentGroup))
        {
            foreach (var (lower, higher) in group.Zip(group.Skip(1)))
            {
                if (higher.TalentLevel != lower.TalentLevel + 1)
                    check.Mistake(talents, higher, $"level {higher.TalentLevel} of talent {group.Key} follows level {lower.TalentLevel}");
            }
        }

        var heroes = KTableManager.GetHero();
        foreach (var hero in heroes.Entries)
        {
            // Heroes name the group of a talent, not the id of one of its rows.
            foreach (var group in hero.Talent.Where(group => talents.Entries.All(talent => talent.TalentGroup != group)))
                check.Mistake(heroes, hero, $"there is no talent {group}");
        }
    }

    /// <summary>A level without a row would cost nothing.</summary>
    public static void LevelsOfEquipmentArePaid(ContentCheck check)
    {
        var houses = KTableManager.GetBuildingBase();
        // Only the limit itself is looked up as a row of the price table, not the levels below it.
        foreach (var house in houses.Entries.Where(house => !KTableManager.GetEquipmentLevelUp().Has(house.EquipmentLevelLimit)))
            check.Mistake(houses, house, $"equipment of level {house.EquipmentLevelLimit} has no price");
    }

    public static void LandscapesCanBeBuilt(ContentCheck check)
    {
        var assets = Host.Current.Assets;
        foreach (var address in assets.AddressesBelow(Backdrop.Folder))
        {
            // The try stands inside the loop, so a landscape that can't be read is told and the
            // others are still checked. The names are filtered only while the inner loop runs,
            // which is why that loop belongs in the try too.
            try
            {
                var named = Backdrop.Load(address[Backdrop.Folder.Length..]).Names.Where(name => !assets.Exists(name));
                foreach (var name in named)
                    check.Missing($"assets/{address}.json", 0, name, "a landscape");
            }
            catch (ContentException exception)
            {
                check.Mistake(exception.Error);
            }
        }
    }
}
