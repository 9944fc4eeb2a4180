namespace Varrowmede.Data.Battle;

/// <summary>Pools of maps that rooms and levels draw from.</summary>
public sealed class KTableMapDrop : KTable<int, KTableMapDrop.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset("maps/{0}")] public string[] Map { get; private set; } = new string[40];
    }
}
