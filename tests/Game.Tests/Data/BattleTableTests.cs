/*
 * Checks what the battle tables work out after loading: which levels belong to a chapter, which
 * maps a room picks from and how monsters are weighed. Each test loads small tables as text and
 * reads them back through KTableManager. A single space separates cells there, so two in a row
 * leave an empty cell.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Data;

public sealed class BattleTableTests : TablesTest
{
    /// <summary>
    /// Rows 11 and 13 share level_type 1: the one ahead of 12 becomes the preparation level with
    /// progress 0 and stays out of Levels, the later one is the final level with progress 2.
    /// Progress 0 therefore finds nothing through GetLevelByProgress. Row 99 names a chapter that
    /// isn't loaded and is reported as an error.
    /// </summary>
    [Fact]
    public void Levels_find_their_chapter_and_their_place()
    {
        Load(("chapter", "id type\n1 1000\n2 1000\n3101 1003"), ("chapter_level", """
            id chapter_id level_type
            11 1 1
            12 1 0
            31 3101 2
            13 1 1
            99 7 0
            """));
        var chapter = KTableManager.GetChapterByID(1)!;
        Assert.Equal([12, 13], chapter.Levels.Select(level => level.Id));
        Assert.Equal((11, 0), (chapter.PrepareLv!.Id, chapter.PrepareLv.LevelProgress));
        Assert.Equal(13, chapter.GetLevelByProgress(2)!.Id);
        Assert.Null(chapter.GetLevelByProgress(0));
        Assert.True(KTableManager.GetChapterLevelByID(13)!.IsFinalLevel);
        Assert.True(KTableManager.GetChapterLevelByID(31)!.IsBossLevel);
        Assert.False(chapter.IsFinalChapter);
        Assert.Contains(KTableManager.GetChapterLevel().Errors, error => error.Mistake.Contains("level id:99"));
        Assert.Equal(1005, KTableChapter.ConvertMainlineChapter(GameMode.ChapterNormal, 5));

        // as after an edit of another table
        KTableManager.GetChapter().AfterTablesLoaded();
        // Linking must rebuild the list; appending would give 12, 13, 12, 13.
        Assert.Equal([12, 13], chapter.Levels.Select(level => level.Id));
    }

    /// <summary>
    /// Room 2 points to map_drop 12, which replaces its own maps once the chapter is passed; room 1
    /// has 0 there and keeps its own.
    /// </summary>
    [Fact]
    public void Rooms_know_their_floor_and_choose_their_maps()
    {
        Load(("chapter", "id type unlock_floor\n2001 0 200102"), ("map_drop", "id map_1 map_2\n12 p1 p2"),
            ("map_terrain", "id chapter_id random_room_num\n200101 2001 6,9\n200102 2001"),
            ("map_room", """
            id terrain_id room_type map_drop weight_map1 weight_map2 map1 map2 map3
            1 200101 boss 0 3 1 a  c
            2 200102 6 12 3 1 a b
            """));
        var (first, second) = (KTableManager.GetMapRoomByID(1)!, KTableManager.GetMapRoomByID(2)!);
        // The empty map2 cell is skipped, and the weights 3 and 1 then go to the two maps that are
        // left.
        Assert.Equal(["a", "c"], first.GetMaps(chapterPassed: true));
        Assert.Equal([3, 1], first.GetWeights(2, chapterPassed: true));
        Assert.Equal(["a", "b"], second.GetMaps(chapterPassed: false));
        Assert.Equal(["p1", "p2"], second.GetMaps(chapterPassed: true));
        // Maps from the drop weigh 1 each, whatever weights the room has for its own.
        Assert.Equal([1, 1], second.GetWeights(2, chapterPassed: true));

        // The key level is the chapter's unlock_floor, 200102: floor 200101 lies below it, and
        // 200102 itself already counts as higher.
        Assert.Equal((true, false, 1), (first.IsBossLevel, first.HigherThanKeyLevel, first.LevelProgress));
        Assert.Equal((true, true, 2), (second.IsFinalLevel, second.HigherThanKeyLevel, second.LevelProgress));
        Assert.Equal((6, 9), (first.TerrainEntry!.MinRandomRoomNum, first.TerrainEntry.MaxRandomRoomNum));
    }

    [Fact]
    public void Groups_weigh_the_monsters_of_a_room()
    {
        Load(("monster_drop", "id monster_list monster_weight\n1 101,102 5,1\n2 101,102 5\n3 101,x 5,1"));
        var table = KTableManager.GetMonsterDrop();
        Assert.Equal([5, 1, 0], table.GetEntryByID(1)!.GetMonsterPowers([101, 102, 103]));
        Assert.Equal([0], table.GetEntryByID(2)!.GetMonsterPowers([101]));
        Assert.Equal([5], table.GetEntryByID(3)!.GetMonsterPowers([101]));
        Assert.Equal([3, 4], table.Errors.Select(error => error.Line));
    }
}
