/*
 * Reports rows of four drop tables from which a weighted draw could get nothing. One generic local
 * function tests them all, whatever number type their weights have.
 */
using System.Numerics;
using Varrowmede.Data.Loot;

namespace Varrowmede.Data.Check;

internal static class LootRules
{
    /// <summary>No row that is drawn from may be without any weight.</summary>
    public static void SomethingCanBeDrawn(ContentCheck check)
    {
        Test(KTableManager.GetDropList(), KTableManager.GetDropList().Entries);
        Test(KTableManager.GetDropMenu(), KTableManager.GetDropMenu().Entries);
        Test(KTableManager.GetSkillDrop(), KTableManager.GetSkillDrop().Entries);
        Test(KTableManager.GetNpcDrop(), KTableManager.GetNpcDrop().Entries);

        void Test<TWeight, T, TResult>(KTableInterface table, IEnumerable<IDrop<TWeight, T, TResult>> rows)
            where TWeight : INumber<TWeight>
        {
            foreach (var row in rows)
            {
                // Rows that pick everything need no weight. Weights 0, 0, 5 pass; 0, 0 fails, and
                // so does an empty list, for which All holds.
                if (row.RandomType != RandomType.ALL_PICK && row.Weight.All(weight => weight <= TWeight.Zero))
                    check.Mistake(table, (KTableEntry)row, $"{row.Id}: every weight is 0");
            }
        }
    }
}
