using Varrowmede.Util;

namespace Varrowmede.Data.Meta;

public enum EquipmentPropertyType
{
    BASE,
    EXTRA,
    REFINE,
}

/// <summary>A line of what a piece of equipment gives: a base line grows with level and quality, others do not.</summary>
public sealed class EquipmentProperty(
    KTablePropertyType.Entry entry, float baseValue, float grow, int requiredQuality, EquipmentPropertyType propertyType)
{
    public KTablePropertyType.Entry Entry { get; } = entry;

    /// <summary>The quality that an extra line waits for; -1 for the others.</summary>
    public int RequiredQuality { get; } = requiredQuality;

    public EquipmentPropertyType PropertyType { get; } = propertyType;

    /// <summary>The most that chance could have given to a refined line; 0 for the others.</summary>
    public float Highest { get; init; }

    public static string GetValueChangeDesc(KTablePropertyType.Entry entry, float value, bool change) =>
        GameUtils.Localization(entry.NameString) + (change && value > 0 ? " +" : " ") + entry.FormatValue(value);

    public float GetValue(int quality, int lv)
    {
        var tier = PropertyType == EquipmentPropertyType.BASE ? KTableManager.GetEquipmentQualityUpByID(quality) : null;

        // pages cut it down to a whole number: a hair below the next one would count as one less
        return (float)((1.0 + (tier?.PropertyScale ?? 0)) * (baseValue + ((double)grow * (lv - 1))));
    }

    public string GetValueString(int quality, int lv) => Entry.FormatValue(GetValue(quality, lv));

    /// <summary>Name and value, the value in a colour like RRGGBB if one is given.</summary>
    public string GetFullDesc(int quality, int lv, string? hex = null)
    {
        var name = GameUtils.Localization(Entry.NameString);
        var value = "+" + GetValueString(quality, lv);
        return hex == null ? $"{name} {value}" : $"{name}          {GameUtils.ColorText(value, GameUtils.ColorValue(hex))}";
    }
}

/// <summary>A skill that a piece of equipment gives from a quality on.</summary>
public readonly record struct EquipmentSkill(int SkillId, int RequiredQuality);
