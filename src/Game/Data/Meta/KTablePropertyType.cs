using System.Globalization;

namespace Varrowmede.Data.Meta;

/// <summary>How each number of a hero is called and written.</summary>
public sealed class KTablePropertyType : KTable<HeroPropertyType, KTablePropertyType.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public HeroPropertyType Id { get; init; }
        public string Name { get; init; } = "";
        [TextId] public string NameString { get; init; } = "";
        public int Order { get; init; }
        public int ShowPercent { get; init; }

        /// <summary>1: stands on the hero's sheet.</summary>
        public int IsShow { get; init; }

        /// <summary>12.5% or 12, as the property is written.</summary>
        public string FormatValue(float value)
        {
            if (ShowPercent != 1)
                return MathF.Floor(value).ToString("0", CultureInfo.InvariantCulture);

            // decimal: 0.0625 must round to 6.3
            var percent = Math.Round((decimal)value * 100, 1, MidpointRounding.AwayFromZero);
            return percent.ToString("0.0", CultureInfo.InvariantCulture) + "%";
        }
    }
}
