namespace Varrowmede.Data.Meta;

/// <summary>The errands that bring experience for the season's pass.</summary>
public sealed class KTableBattlepassQuest : KTable<int, KTableBattlepassQuest.Entry>
{
    public enum Type
    {
        /// <summary>There is one, and it begins anew whenever it is done.</summary>
        BASIC = 1,

        /// <summary>A few are drawn; another one takes the place of one that is done.</summary>
        SPECIAL = 2,

        /// <summary>All of them come back every day.</summary>
        DAILY = 3,
    }

    public Entry? BasicBattleQuest { get; private set; }

    public override void AfterTablesLoaded() => OnLoadTable();

    private void OnLoadTable() =>
        BasicBattleQuest = Entries.FirstOrDefault(row => row.BattlepassQuestType == Type.BASIC) ?? BasicBattleQuest;

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>The number of a <see cref="KTableBattlepassQuest.Type"/>.</summary>
        public int Type { get; init; }

        /// <summary>Takes the number that is to be reached.</summary>
        [TextId] public string Desc { get; init; } = "";
        [Asset] public string Image { get; init; } = "";
        public BattlePassQuestType FunctionType { get; init; }

        /// <summary>How often it must be done.</summary>
        public int[] FunctionParam { get; } = new int[1];
        public int Exp { get; init; }

        public int Target => FunctionParam[0];

        public KTableBattlepassQuest.Type BattlepassQuestType => (KTableBattlepassQuest.Type)Type;
    }
}
