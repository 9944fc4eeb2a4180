/*
 * Checks the content checker from both sides: the real content must pass without a mistake, and a
 * spoiled copy must have each planted mistake reported. The copy lives in a temporary folder made
 * for each test case and deleted by Dispose, and the real folder is only read. The list of planted
 * mistakes drives both the spoiling of the tables and the final comparison, so a new table mistake
 * needs just a new row.
 */
using Varrowmede.Data.Check;
using Varrowmede.Engine;

namespace Varrowmede.Game.Tests.Data;

public sealed class ContentCheckTests : IDisposable
{
    private readonly string copy = Directory.CreateTempSubdirectory("content").FullName;

    public void Dispose() => Directory.Delete(copy, recursive: true);

    [Fact]
    public void The_content_is_sound()
    {
        var check = ContentCheck.Run(AssetStore.FindFolder());
        // The mistakes are joined into the failure message, so that a failed run names them all
        // and not just their number.
        Assert.True(check.Mistakes.Count == 0, string.Join('\n', check.Mistakes));
    }

    /// <summary>
    /// In each row, From is replaced by To in the named table, and Mistake is a part of the
    /// expected message. The rows 5 to 9 have no replacement, because their names are those of the
    /// JSON files written further down.
    /// </summary>
    [Fact]
    public void Every_planted_mistake_is_named()
    {
        (string Table, string From, string To, string Mistake)[] planted =
        [
            ("monster", "ghoul\t150", "ghoul\tmany", "max_hp: 'many' is no whole number"),
            ("drop_menu", "20\t0.38", "29\t0.38", "drop_3: there is no drop_list 29"),
            ("drop_list", "21\t1\t1\n21\ta material", "21\t1\t1\n20\ta material", "id 20 has an earlier row"),
            ("skill", "TID_SKILL_402_NAME", "TID_SKILL_402_NAM", "skill_name: there is no TID_SKILL_402_NAM"),
            ("skill", "ui/skill-front-row", "ui/skill-font-row", "icon: there is no ui/skill-font-row"),
            ("map_terrain", "200102\t", "200100\t", "floor 200100 must have a higher id than the one before it, 200101"),
            ("map_terrain", "200201\t", "200209\t", "floor 200209 has no START room"),
            ("map_room", "20010351\tOld Bellows\t200103\tBOSS\t74", "20010351\tOld Bellows\t200103\tBOSS\tx", "type_param: 'x' is no whole number"),
            ("map_room", "\t1101,1104,1102\t", "\t1101,1104,1201\t", "its group 105 of monster_drop doesn't weigh each"),
            ("map_task_pool", "Tidy Up\t8\t1", "Tidy Up\t8\t4", "there is no reward of 4 stars"),
            ("npc", "merchant\t11\t7\t30", "merchant\t11\t7\t39", "option_1_param_1: there is no drop_list 39"),
            ("npc_drop", "10\t1\t9\t1", "10\t0\t9\t0", "1: every weight is 0"),
            ("string_en", "Floor {0} of {1}", "Floor {0 of {1}", "TID_UI_FLOOR_OF: the braces"),
            ("item", "WEAPON\t1\t39\t102", "WEAPON\t1\t39\t192", "sub_id: there is no weapon_type 192"),
            ("iap_store", "\t1\t0\t30\t99", "\t1\t0\t0\t99", "the pack is empty"),
            ("beginner_login_reward", "4\tPepperbox", "9\tPepperbox", "day 4 has no gift"),
            ("lottery", "2003\t", "2033\t", "there is no row 2003"),
            ("story", "", "", "there is no text story"),
            ("5", "", "", "Effect: there is no effects/bang"),
            ("6", "", "", "RANDOM_RANGE takes 4 numbers, not 1"),
            ("7", "", "", "Ids: 5 is of the kind SKILL"),
            ("8", "", "", "Cd has no meaning with this Soe"),
            ("9", "", "", "the row ... has 3 cells, not 2"),
        ];

        foreach (var table in Directory.GetFiles(Path.Combine(AssetStore.FindFolder(), "tables", "0")))
        {
            // Leaving this table out is the planted mistake itself. It also has to happen before
            // the replacing, since Replace throws on the empty From of its row.
            if (table.EndsWith("story.txt"))
                continue;

            var text = File.ReadAllText(table);
            // Mistakes in the same table are applied one after another to the same text. Replace
            // leaves the text as it is when From isn't found, so an edit of the real table that
            // removes such a piece shows up below as a mistake nobody reported.
            foreach (var (name, from, to, _) in planted.Where(mistake => mistake.Table == Path.GetFileNameWithoutExtension(table)))
                text = text.Replace(from, to);
            // The copy repeats the folder layout of the real content, which the checker expects
            // below the folder it is given.
            var target = Path.Combine(copy, "tables", "0", Path.GetFileName(table));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.WriteAllText(target, text);
        }

        Directory.CreateDirectory(Path.Combine(copy, "skills"));
        // Serves two rows: its own effect has no file, and 7.json refers to it as a skill of the
        // wrong kind.
        File.WriteAllText(Path.Combine(copy, "skills", "5.json"), """{ "kind": "deathBomb", "effect": "bang" }""");
        File.WriteAllText(
            Path.Combine(copy, "skills", "6.json"), """{ "kind": "soulMoveAndAttack", "moveStrategy": "randomRange", "moveParam": [2] }""");
        File.WriteAllText(Path.Combine(copy, "skills", "7.json"), """{ "kind": "soulMoveAndAttack", "skills": [{ "ids": [5] }] }""");
        File.WriteAllText(Path.Combine(copy, "skills", "8.json"), """{ "kind": "adjustProperty", "soe": "skill", "cd": 3 }""");
        Directory.CreateDirectory(Path.Combine(copy, "maps"));
        File.WriteAllText(Path.Combine(copy, "maps", "9.json"), """{ "_v": 2, "rows": ["...", ".."] }""");

        // Matches by file name and part of the message, in any order. Further mistakes are
        // allowed, since one change can cause several.
        var check = ContentCheck.Run(copy);
        foreach (var (table, _, _, mistake) in planted)
            Assert.Contains(check.Mistakes, found => Path.GetFileNameWithoutExtension(found.File) == table && found.Mistake.Contains(mistake));

        // he stands on maps only, of which this folder has none
        Assert.Contains("monster 1901 Old Bellows", check.Unreachable);
    }
}
