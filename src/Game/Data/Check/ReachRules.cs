/*
 * Finds the skills, items and monsters that nothing leads to, and lists them in check.Unreachable.
 * It is a search with a queue: the rows of tables that are open to everybody wait in it from the
 * start, while those of Things and Pools are held back in a dictionary. Follow takes a row from
 * the queue and hands the ids it leads to over to Give, which moves the held rows into the queue.
 * What is still held when the queue is empty can't be reached.
 */
using System.Reflection;
using Varrowmede.Battle.Map;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;

namespace Varrowmede.Data.Check;

/// <summary>
/// Follows every way that leads a player to something. Rows of most tables are there for everybody; skills, items and
/// monsters, and the pools that they are drawn from, only when something gives them.
/// </summary>
internal static class ReachRules
{
    private static KTableInterface[] Things =>
        [KTableManager.GetSkill(), KTableManager.GetItem(), KTableManager.GetMonster()];

    /// <summary>
    /// Pools are held back like Things, so that what they contain counts only once something draws
    /// from them. A pool left over is not listed.
    /// </summary>
    private static KTableInterface[] Pools =>
        [KTableManager.GetSkillDrop(), KTableManager.GetDropList(), KTableManager.GetDropMenu(), KTableManager.GetMonsterDrop()];

    public static void EverythingCanBeMet(ContentCheck check)
    {
        // The first column is taken as the id. Of rows with the same id the last one stays, since
        // a dictionary can't hold both.
        var given = Things.Concat(Pools).ToDictionary(
            table => table, table => table.Rows.GroupBy(row => (int)table.Columns[0].Get(row)!).ToDictionary(
                rows => rows.Key, rows => rows.Last()));
        var waiting = new Queue<(KTableInterface Table, KTableEntry Row)>(
            from table in KTableManager.Instance.Tables.Values
            where !given.ContainsKey(table)
            from row in table.Rows
            select (table, row));
        // These beginnings come from constants, maps and skill files, so no reference in a table
        // would lead to them.
        Give(KTableManager.GetItem(), MetaRules.FixedItems);
        Give(KTableManager.GetSkill(), [KTableSkillDrop.NPC_REVIVE_SKILL_ID]);
        Give(KTableManager.GetMonster(), MonstersOfMaps().Concat(SkillRules.Summoned()));
        // Ends even when rows refer to each other in a circle, because Give removes a row as it
        // enters the queue and so a held row enters once at most.
        while (waiting.TryDequeue(out var next))
            Follow(next.Table, next.Row);

        check.Unreachable.AddRange(
            from table in Things
            from row in given[table]
            select $"{table.Key} {row.Key} {NameOf(row.Value)}");

        void Give(KTableInterface table, IEnumerable<int> ids)
        {
            foreach (var id in ids)
            {
                // Ids that are unknown or were given before are passed over, as are tables whose
                // rows are not held back.
                if (given.TryGetValue(table, out var rows) && rows.Remove(id, out var row))
                    waiting.Enqueue((table, row));
            }
        }

        void Follow(KTableInterface table, KTableEntry row)
        {
            foreach (var column in table.Columns)
            {
                // A reference that is a demand doesn't give what it names, so it opens no way.
                if (column.Property.GetCustomAttribute<RowReferenceAttribute>() is { IsDemand: false } reference)
                    Give(reference.Table, reference.Ids(column.Get(row)!));
            }

            if (row is KTableNpc.Entry character)
            {
                // Options count from 1, and the last number is included. An option without goods
                // doesn't match the pattern.
                for (var option = 1; option <= KTableNpc.Entry.GetOptionCount; option++)
                {
                    if (BattleRules.GoodsOf(character, option) is ({ } goods, var id))
                        Give(goods, [id]);
                }
            }
            else if (row is KTableItem.Entry item)
            {
                // Equipment of quality 2 leads to the pieces with the same second id and quality 3
                // or more, never to lower ones.
                Give(table, KTableManager.GetItem().Entries.Where(other => LeadsTo(item, other)).Select(other => other.Id));
            }
            else if (row is KTableEquipment.Entry piece)
            {
                Give(KTableManager.GetSkill(), piece.ExtraSkillId);
            }
        }
    }

    /// <summary>A chance for any weapon gives each of them, and a piece of equipment can be made better.</summary>
    private static bool LeadsTo(KTableItem.Entry item, KTableItem.Entry other) =>
        item.Type == ItemType.RANDOM_WEAPON
            ? other is { Type: ItemType.WEAPON, Weight: > 0 } && (item.Quality == 0 || item.Quality == other.Quality)
            : item.Type == ItemType.EQUIPMENT && item.SubId == other.SubId && item.Quality < other.Quality;

    private static IEnumerable<int> MonstersOfMaps() =>
        from address in Host.Current.Assets.AddressesBelow(MapFile.Folder)
        from monster in MonstersOf(address[MapFile.Folder.Length..])
        select monster;

    private static IEnumerable<int> MonstersOf(string map)
    {
        try
        {
            // The list is filled here, inside the try. Handing out a lazy sequence would let its
            // exception escape to whoever reads it.
            return [.. BattleMap.GetPresentMonsters(map, level: null, convertVirtual: false)];
        }
        catch (ContentException)
        {
            // another rule tells it
            return [];
        }
    }

    private static string NameOf(KTableEntry row) => row switch
    {
        KTableSkill.Entry skill => skill.Name,
        KTableItem.Entry item => KTableManager.GetStringByID(item.Title)?.Value ?? "",
        KTableMonster.Entry monster => monster.Name,
        _ => "",
    };
}
