using Varrowmede.Util;

namespace Varrowmede.Data.Meta;

/// <summary>How many lines refining gives to an item, and which.</summary>
public sealed class KTableEquipmentRefineMenu : KTable<int, KTableEquipmentRefineMenu.Entry>
{
    /// <summary>The refined lines of an item. Menu and seed decide them for ever, so they are never stored.</summary>
    public static List<EquipmentProperty> Draw(int refineDropId, int seed)
    {
        var lines = new List<EquipmentProperty>();
        if (refineDropId <= 0 || KTableManager.GetEquipmentRefineMenuByID(refineDropId) is not { } menu)
            return lines;

        var random = new SeededRandom(seed);
        var count = random.Next(1, menu.Num + 1);
        foreach (var slot in GameUtils.RandomIndexsByWeight(menu.RefineListWeight, count, random))
        {
            if (KTableManager.GetEquipmentRefineListByID(menu.RefineListId[slot])?.Draw(random) is { } line)
                lines.Add(line);
        }

        return lines;
    }

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>At most so many lines, at least one.</summary>
        public int Num { get; init; }
        [RowOf<KTableEquipmentRefineList>] public int[] RefineListId { get; private set; } = new int[8];
        public int[] RefineListWeight { get; private set; } = new int[8];
    }
}
