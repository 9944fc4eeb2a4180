namespace Varrowmede.Data.Meta;

/// <summary>Prices of energy that nothing asks for: those in force stand in <see cref="KTableGameConfig"/>.</summary>
public sealed class KTableEnergyPrice : KTable<int, KTableEnergyPrice.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public int Price { get; init; }
    }
}
