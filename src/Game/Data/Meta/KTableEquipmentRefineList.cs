using Varrowmede.Util;

namespace Varrowmede.Data.Meta;

/// <summary>The property of a refined line and the ranges that its value comes from.</summary>
public sealed class KTableEquipmentRefineList : KTable<int, KTableEquipmentRefineList.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public HeroPropertyType PropertyType { get; init; }
        public float[] RangeMin { get; } = new float[4];

        /// <summary>Whole numbers never reach it, unless it equals the lower end.</summary>
        public float[] RangeMax { get; } = new float[4];
        public int[] RangeWeight { get; } = new int[4];

        internal EquipmentProperty? Draw(SeededRandom random)
        {
            var range = GameUtils.RandomIndexByWeight(RangeWeight, random);
            var (min, max) = (RangeMin.ByIndex(range), RangeMax.ByIndex(range));
            if (KTableManager.GetPropertyTypeByID(PropertyType) is not { } property)
                return null;

            var value = property.ShowPercent != 0
                ? (float)GameUtils.NextDouble(random, min, max)
                : random.Next((int)min, (int)max);
            return new EquipmentProperty(property, value, 0, -1, EquipmentPropertyType.REFINE) { Highest = RangeMax.Max() };
        }
    }
}
