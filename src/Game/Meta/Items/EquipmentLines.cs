using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>What a piece of equipment gives, line by line.</summary>
public static class EquipmentLines
{
    /// <summary>What grows with quality and level, and by how much if a next step is given.</summary>
    public static IEnumerable<EquipmentLine> Base(
        KTableEquipment.Entry piece, (int Quality, int Level) now, (int Quality, int Level)? next = null) =>
        from line in piece.Properties
        where line.PropertyType == EquipmentPropertyType.BASE
        select LineOf(line, now.Quality, now.Level) with { Gain = next == null ? "" : GainOf(line, now, next.Value) };

    /// <summary>All that the quality has brought, and of what is still to come the next only.</summary>
    public static IEnumerable<EquipmentLine> Extra(KTableEquipment.Entry piece, int quality)
    {
        var lines = piece.Properties.Where(line => line.PropertyType == EquipmentPropertyType.EXTRA)
            .Select(line => (line.RequiredQuality, Line: LineOf(line, quality, 1)))
            .Concat(piece.Skills.Select(skill => (skill.RequiredQuality, Line: LineOf(skill))))
            .ToList();
        var next = lines.Select(line => line.RequiredQuality).Where(required => required > quality).DefaultIfEmpty().Min();
        return lines.Where(line => line.RequiredQuality <= quality || line.RequiredQuality == next)
            .OrderBy(line => line.RequiredQuality)
            .Select(line => line.RequiredQuality <= quality ? line.Line : line.Line with
            {
                Name = $"{line.Line.Name} {line.Line.Value}".TrimEnd(),
                Unlock = KTableManager.GetEquipmentQualityUpByID(line.RequiredQuality),
            });
    }

    /// <summary>The lines that a refined piece has drawn.</summary>
    public static IEnumerable<EquipmentLine> Refined(GameItem item) =>
        KTableEquipmentRefineMenu.Draw(item.RefineDropId, item.RandomSeed).Select(line =>
            LineOf(line, 0, 1) with { Share = line.GetValue(0, 1) / line.Highest });

    /// <summary>Nothing where the next step is too small to be seen.</summary>
    private static string GainOf(EquipmentProperty line, (int Quality, int Level) now, (int Quality, int Level) next)
    {
        var gain = MathF.Floor(line.GetValue(next.Quality, next.Level)) - MathF.Floor(line.GetValue(now.Quality, now.Level));
        return gain > 0 ? "+" + line.Entry.FormatValue(gain) : "";
    }

    private static EquipmentLine LineOf(EquipmentProperty line, int quality, int level) =>
        new(GameUtils.Localization(line.Entry.NameString), line.GetValueString(quality, level));

    private static EquipmentLine LineOf(EquipmentSkill skill) =>
        new(GameUtils.Localization(KTableManager.GetSkillByID(skill.SkillId)?.SkillDesc ?? ""), "");
}
