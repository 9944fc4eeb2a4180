namespace Varrowmede.Data;

/// <summary>Switches of features. Row 1 is in force.</summary>
public sealed class KTableFeature : KTable<int, KTableFeature.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }

        /// <summary>1: the battle adapts to the player.</summary>
        public int DynamicProperty { get; init; }
    }
}
