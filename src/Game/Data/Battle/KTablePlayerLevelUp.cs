namespace Varrowmede.Data.Battle;

/// <summary>The experience that leads from each level of a battle to the next.</summary>
public sealed class KTablePlayerLevelUp : KTable<int, KTablePlayerLevelUp.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int PlayerLevel { get; init; }
        public int Exp { get; init; }
    }
}
