/*
 * Checks how tab-separated text becomes typed table rows: the header names the columns, the lines
 * below it give the rows, and mistakes are collected in Errors instead of being thrown. The
 * parsing tests go through Load, which fills a fresh table and hands it back, then read Entries,
 * Errors or GetEntryByID. Others step through a load in batches, edit a file under a running host,
 * or compare the Dialog values with their names.
 */
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Data;

public sealed class TableTextTests
{
    [Theory]
    [InlineData("")]
    [InlineData("id\tdynamic_property")]
    [InlineData("id\tdynamic_property\n")]
    public void A_text_without_rows_gives_an_empty_table(string text) => Assert.Empty(Load(new KTableFeature(), text).Entries);

    [Fact]
    public void Every_mistake_is_named_and_costs_only_its_cell_or_row()
    {
        var table = Load(new KTableMonster(), """
            id	model	max_hp	speed	attack
            1	ghoul		x	7
            two	bat	5	x	7

            3	bat	90	x	many	6
            """);

        Assert.Equal([1, 3], table.Entries.Select(row => row.Id));
        Assert.Equal(7, table.Entries[0].Attack);
        Assert.Equal(
            [
                "monster(1,4): the table has no column 'speed'",
                "monster(2,3): max_hp: '' is no whole number",
                "monster(3,1): id: 'two' is no whole number",
                "monster(4): an empty line",
                "monster(5,6): a cell under no column",
                "monster(5,5): attack: 'many' is no whole number",
            ],
            table.Errors.Select(error => error.ToString()));
    }

    [Fact]
    public void Cells_follow_the_type_of_their_column()
    {
        // The row stops one cell short, so knockback_distance stays 0, and HitEffect is empty for
        // want of a column. The number in a header picks the place in a list: weapon_pos_2 alone
        // gives [0, 2].
        var weapon = Load(new KTableWeaponType(), """
            id	name	type	attack_speed	weapon_pos_2	property_type1	knockback_distance
            104	 Plough 	melee	1,000.5	2	16
            """).GetEntryByID(104)!;

        Assert.Equal(" Plough ", weapon.Name);
        Assert.Equal(WeaponType.MELEE, weapon.Type);
        Assert.Equal(1000.5f, weapon.AttackSpeed);
        Assert.Equal([0, 2], weapon.WeaponPos);
        Assert.Equal((HeroPropertyType)16, weapon.PropertyType[0]);
        Assert.Equal(("", 0f), (weapon.HitEffect, weapon.KnockbackDistance));
        Assert.Equal(-1, weapon.WeaponPos.ByIndex(2));
    }

    [Fact]
    public void A_list_gets_as_many_columns_as_the_header_has()
    {
        // Row 1 holds the numbers 1 to 62 and row 2 only a 5. Both lists get 62 places, the
        // missing cells reading as 0.
        var longer = string.Join('\t', Enumerable.Range(1, 62).Select(number => $"Skill_{number}"));
        var table = Load(new KTableSkillDrop(), $"id\t{longer}\n1\t{longer.Replace("Skill_", "")}\n2\t5");
        Assert.Equal([62, 62], table.Entries.Select(row => row.Skill.Length));
        Assert.Equal((62, 0), (table.Entries[0].Skill[^1], table.Entries[1].Skill[^1]));
        Assert.Empty(table.Errors);
    }

    [Fact]
    public void The_later_row_of_a_key_wins_and_names_as_keys_keep_their_case()
    {
        var table = Load(new KTableFeature(), "id\tdynamic_property\n7\t1\n7\t2\n");
        Assert.Equal((2, 2), (table.Entries.Count, table.GetEntryByID(7)!.DynamicProperty));

        // The enum cell is read without regard to case, but the lookup goes by the text as
        // written, so setting_dialog is in Entries and yet not found by its key.
        var dialogs = Load(new KTableDialog(), "id\ttouch_close\nMain_Dialog\t1\nsetting_dialog\t1\n");
        Assert.NotNull(dialogs.GetEntryByID(Dialog.Main_Dialog));
        Assert.Null(dialogs.GetEntryByID(Dialog.Setting_Dialog));
        Assert.Equal(Dialog.Setting_Dialog, dialogs.Entries[1].Id);
    }

    [Fact]
    public void Loading_in_steps_waits_after_the_header_and_each_batch()
    {
        // The old single row must stay visible until the new load is complete. With 120 rows in
        // batches of 50 it waits after the header, row 50 and row 100, and the last 20 rows end
        // it: 3 waits.
        var table = Load(new KTableFeature(), "id\n1\n");
        var rows = string.Join('\n', Enumerable.Range(1, 120));
        var waits = 0;
        for (var load = table.LoadTableAsync("id\n" + rows, 50); load.MoveNext(); waits++)
            Assert.Single(table.Entries);

        Assert.Equal((3, 120), (waits, table.Entries.Count));
    }

    [Fact]
    public void An_edited_table_changes_the_running_game()
    {
        var folder = Directory.CreateTempSubdirectory("tables");
        try
        {
            var file = Path.Combine(folder.CreateSubdirectory("tables/0").FullName, "game_config.txt");
            File.WriteAllText(file, "id\tenergy_max\n1\t60\n");
            using var host = new Host(new HostOptions { AssetFolder = folder.FullName });
            using var scope = host.Enter();
            KTableUtil.ReloadTable();
            Assert.Equal(60, KTableUtil.GameConfig.EnergyMax);

            File.WriteAllText(file, "id\tenergy_max\n1\t90\n");
            // Moves the file time clearly ahead, as two writes in quick succession could otherwise
            // carry the same time.
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow.AddMinutes(1));
            host.Assets.Refresh();
            Assert.Equal(90, KTableUtil.GameConfig.EnergyMax);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void Dialog_values_are_the_hashes_of_their_names()
    {
        // Multiplies by 31 and adds each letter, wrapping on overflow: "Ab" would give 65 * 31 +
        // 98 = 2113. Renaming a dialog therefore changes its value.
        foreach (var dialog in Enum.GetValues<Dialog>())
            Assert.Equal((int)dialog, dialog.ToString().Aggregate(0, (hash, letter) => unchecked((hash * 31) + letter)));
    }

    private static T Load<T>(T table, string text)
        where T : KTableInterface
    {
        table.LoadTable(text);
        return table;
    }
}
