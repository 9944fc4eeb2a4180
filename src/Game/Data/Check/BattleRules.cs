/*
 * Checks that floors, rooms, maps, chapters, tasks and characters fit together well enough to be
 * played. ContentCheck runs the rules one after another once the tables are loaded, and they share
 * no changing state, so their order among themselves doesn't matter. A rule reports and goes on,
 * so that one run tells as much as possible. What is named but absent goes through Missing, which
 * the awaited list can excuse; a contradiction goes through Mistake, which nothing excuses.
 */
using System.Globalization;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Check;

internal static class BattleRules
{
    /// <summary>
    /// Chapters of these modes must have a floor; those of other modes must have a first level
    /// instead.
    /// </summary>
    private static readonly GameMode[] RoomModes = [GameMode.Roguelike, GameMode.Beginner];

    /// <summary>Progress compares floors by their ids.</summary>
    public static void FloorsRiseWithTheWay(ContentCheck check)
    {
        var floors = KTableManager.GetMapTerrain();
        // Carried over from chapter to chapter, so the first floor of a chapter must also have a
        // higher id than the last floor of the one before. Starting at 0 demands a positive first
        // id.
        var last = 0;
        foreach (var chapter in KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike))
        {
            foreach (var floor in floors.GroupByChapter.GetValueOrDefault(chapter.Id) ?? [])
            {
                if (floor.Id <= last)
                    check.Mistake(floors, floor, $"floor {floor.Id} must have a higher id than the one before it, {last}");
                // Moves on even after a mistake, so each floor is compared with its direct
                // neighbour: ids 5, 3, 4 give one report, for 3.
                last = floor.Id;
            }
        }
    }

    public static void FloorsCanBeLaidOut(ContentCheck check)
    {
        var floors = KTableManager.GetMapTerrain();
        // A lookup gives an empty group for a floor without rooms, so such a floor is reported for
        // each kind it lacks and doesn't throw.
        var rooms = KTableManager.GetMapRoom().Entries.ToLookup(room => room.TerrainId);
        foreach (var floor in floors.Entries)
        {
            var end = floor.BossLevel == 1 ? RoomType.BOSS : RoomType.PORTAL;
            foreach (var kind in (RoomType[])[RoomType.START, RoomType.FIGHT, RoomType.REWARD, RoomType.EVENT, end])
            {
                if (rooms[floor.Id].All(room => room.RoomType != kind))
                    check.Mistake(floors, floor, $"floor {floor.Id} has no {kind} room");
            }

            // Takes the worst case, the fewest random rooms with the most reward and trade rooms:
            // 5 - 2 - 2 leaves 1 and passes, 4 - 2 - 2 leaves 0 and is reported.
            if (floor.MinRandomRoomNum - floor.MaxRoomRewardNum - floor.MaxRoomTradeNum < 1)
                check.Mistake(floors, floor, $"floor {floor.Id} may be left without a fight");

            // Pools the maps of all fight rooms of the floor before counting, so a map shared by
            // two different rooms is found.
            var fights = rooms[floor.Id].Where(room => room.RoomType == RoomType.FIGHT).SelectMany(room => room.GetMaps(chapterPassed: false));
            foreach (var (map, _) in fights.CountBy(map => map).Where(map => map.Value > 1))
                check.Mistake(floors, floor, $"two fights of floor {floor.Id} may come on the same map, {map}");
        }
    }

    public static void MapsCanBePlayed(ContentCheck check)
    {
        // Lists the files themselves, so a map that no room names is checked too.
        var maps = Host.Current.Assets.AddressesBelow(MapFile.Folder);
        foreach (var map in maps.Order(StringComparer.Ordinal))
        {
            try
            {
                // The folder is cut off because the loader is given the name within it. A file
                // that can't be read ends only its own turn, through the catch below.
                foreach (var mistake in MapCheck.Check(MapFile.Load(map[MapFile.Folder.Length..])!))
                    check.Mistake(mistake);
            }
            catch (ContentException exception)
            {
                check.Mistake(exception.Error);
            }
        }
    }

    public static void PlacesCanBeBuilt(ContentCheck check)
    {
        var assets = Host.Current.Assets;
        Look("terrain", address => TerrainTemplate.Load(address).Pieces());
        Look("rooms", address => assets.Open(address).Json<RoomTheme>().Pieces());

        // Opens each file of a folder and reports the pieces it names that don't exist. The pieces
        // are walked inside the try, so that a fault that shows up only while walking them is
        // caught as well, and the next file still gets its turn.
        void Look(string folder, Func<string, IEnumerable<string>> pieces)
        {
            foreach (var address in assets.AddressesBelow($"{folder}/"))
            {
                try
                {
                    foreach (var piece in pieces(address).Where(piece => !assets.Exists(piece)))
                        check.Missing(assets.Open(address).Name, 0, piece, folder);
                }
                catch (ContentException exception)
                {
                    check.Mistake(exception.Error);
                }
            }
        }
    }

    public static void RoomsNameTheirGuests(ContentCheck check)
    {
        var rooms = KTableManager.GetMapRoom();
        foreach (var room in rooms.Entries)
        {
            if (room.GetMaps(chapterPassed: false).Count == 0)
                check.Mistake(rooms, room, $"room {room.Id} has no map");

            // A monster missing from the group and one listed with weight 0 both come back as 0,
            // so either is reported. Rooms without monsters or without a known group are passed
            // over.
            if (room.Monsters.Count > 0 && KTableManager.GetMonsterDropByID(room.MonsterWeightGroup) is { } group
                && group.GetMonsterPowers(room).Contains(0))
                check.Mistake(rooms, room, $"room {room.Id}: its group {group.Id} of monster_drop doesn't weigh each of its monsters");

            // A start room may go without a guest, but once its parameter is filled in it is
            // checked like the others.
            var isEmpty = room.RoomType == RoomType.START && room.TypeParam.Length == 0;
            if (isEmpty || room.RoomType is RoomType.FIGHT or RoomType.NULL)
                continue;

            // Reward rooms name a chest, and whatever kinds are left here name a character.
            KTableInterface guests = room.RoomType == RoomType.REWARD ? KTableManager.GetChestRl() : KTableManager.GetNpc();
            if (!int.TryParse(room.TypeParam, CultureInfo.InvariantCulture, out var guest))
                check.Mistake(rooms, room, $"type_param: '{room.TypeParam}' is no whole number");
            else if (!guests.Has(guest))
                check.Missing(rooms.File, room.Line, $"{guests.Key} {guest}", "type_param");
        }
    }

    public static void ChaptersCanBePlayed(ContentCheck check)
    {
        var chapters = KTableManager.GetChapter();
        foreach (var chapter in chapters.Entries)
        {
            var inRooms = RoomModes.Contains(chapter.GameMode);
            if (inRooms ? !KTableManager.GetMapTerrain().GroupByChapter.ContainsKey(chapter.Id) : chapter.FirstLevel == null)
                check.Mistake(chapters, chapter, $"chapter {chapter.Id} has no {(inRooms ? "floor" : "level")}");

            if (chapter.NeedDownload is not (0 or 1))
                check.Mistake(chapters, chapter, $"need_download {chapter.NeedDownload} is neither 0 nor 1");

            // who gains levels must know how far the next one is
            for (var level = 1; level < chapter.PlayerMaxLevel; level++)
            {
                // The highest level needs no row, since nothing follows it: a maximum of 3 asks
                // for rows 1 and 2, a maximum of 1 for none.
                if (KTableManager.GetPlayerLevelUpByID(level) == null)
                    check.Missing(chapters.File, chapter.Line, $"player_level_up {level}", "player_max_level");
            }
        }
    }

    public static void TasksAreRewarded(ContentCheck check)
    {
        // Gathered once as a set, so that each task needs just one quick lookup.
        var stars = KTableManager.GetMapTaskReward().Entries.Select(reward => reward.Star).ToHashSet();
        var tasks = KTableManager.GetMapTaskPool();
        foreach (var task in tasks.Entries.Where(task => !stars.Contains(task.Star)))
            check.Mistake(tasks, task, $"task {task.Id}: there is no reward of {task.Star} stars");
    }

    /// <summary>What the parameter of an option names depends on the option; null: no row.</summary>
    public static (KTableInterface? Table, int Id) GoodsOf(KTableNpc.Entry character, int option)
    {
        KTableInterface? goods = character.GetOption(option) switch
        {
            NPCOptionReadable.DROP_SKILL or NPCOptionReadable.SELL_SKILLS or NPCOptionReadable.SKILL_EXCHANGE_SKILL
                => KTableManager.GetSkillDrop(),
            NPCOptionReadable.AWARD or NPCOptionReadable.SELL_ITEMS or NPCOptionReadable.REFORGE_WEAPON
                or NPCOptionReadable.BEGGAR_DROP or NPCOptionReadable.GASHAPON_MACHINE_DROP
                => KTableManager.GetDropList(),
            _ => null,
        };
        // The id is returned even where the table is null, and then it must not be read as a row.
        return (goods, character.GetOptionParams(option)[0]);
    }

    public static void CharactersOfferWhatExists(ContentCheck check)
    {
        var characters = KTableManager.GetNpc();
        foreach (var character in characters.Entries)
        {
            // Options count from 1, as GetOption and its companions expect; they take any number
            // but 1 for the second.
            for (var option = 1; option <= KTableNpc.Entry.GetOptionCount; option++)
            {
                var (goods, id) = GoodsOf(character, option);
                // With no table the comparison is null against false, which doesn't hold, so
                // options that name no row pass unreported.
                if (goods?.Has(id) == false)
                    check.Missing(characters.File, character.Line, $"{goods.Key} {id}", $"option_{option}_param_1");
            }
        }
    }
}
