using System.Collections;
using System.Globalization;
using System.Reflection;
using Varrowmede.Ability;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Util;

namespace Varrowmede.Data.Check;

/// <summary>The files of skills name each other, effects, sounds and monsters.</summary>
internal static class SkillRules
{
    /// <summary>What a member names is told by how its own name ends.</summary>
    private static readonly (string[] Endings, ReferenceAttribute Reference)[] TextMembers =
    [
        (["audio", "audios", "sound", "sounds", "soundEffect"], new SoundAttribute()),
        (["fx", "fxPath", "effect", "effects", "template"], new AssetAttribute("effects/{0}")),
    ];

    private static readonly (string[] Endings, ReferenceAttribute Reference)[] NumberMembers =
    [
        (["skill", "skills", "buff", "effects", "plugins", "processors", "ids", "skillId", "buffId", "attackId", "atkId", "chargeId"],
            new AssetAttribute("skills/{0}")),
        (["targetId"], new RowOfAttribute<KTableMonster>()),
    ];

    public static void SkillsNameWhatExists(ContentCheck check)
    {
        foreach (var (file, member, cell) in Cells())
        {
            foreach (var name in ReferenceOf(member, cell)?.Missing(cell) ?? [])
                check.Missing(file, 0, name, member);
        }
    }

    public static void EffectsNameTheirSounds(ContentCheck check)
    {
        var assets = Host.Current.Assets;
        foreach (var address in assets.AddressesBelow("effects/"))
        {
            foreach (var name in assets.Load<EffectData>(address)?.AudioNames.SelectMany(new SoundAttribute().Missing) ?? [])
                check.Missing($"assets/{address}.json", 0, name, "audioNames");
        }
    }

    /// <summary>The monsters that skills bring into a room.</summary>
    public static IEnumerable<int> Summoned() =>
        from cell in Cells()
        where ReferenceOf(cell.Member, cell.Value) is RowOfAttribute<KTableMonster>
        select (int)cell.Value;

    /// <summary>All texts and whole numbers in the files of skills.</summary>
    private static IEnumerable<(string File, string Member, object Value)> Cells() =>
        from address in Host.Current.Assets.AddressesBelow(SkillLibrary.Folder)
        where int.TryParse(address[SkillLibrary.Folder.Length..], out _)
        let skill = Res.LoadConfig(int.Parse(address[SkillLibrary.Folder.Length..], CultureInfo.InvariantCulture))
        where skill != null
        from cell in CellsOf(skill)
        select ($"assets/{address}.json", cell.Member, cell.Value);

    private static IEnumerable<(string Member, object Value)> CellsOf(object part)
    {
        foreach (var property in part.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public))
        {
            if (property.Name == nameof(SkillConfig.Id) || !property.CanWrite || property.GetValue(part) is not { } value)
                continue;

            foreach (var item in value is IEnumerable list and not string ? list.Cast<object>() : [value])
            {
                if (item is string or int)
                {
                    yield return (property.Name, item);
                }
                else if (item.GetType() is { IsEnum: false } type && type.Assembly == typeof(SkillRules).Assembly)
                {
                    foreach (var cell in CellsOf(item))
                        yield return cell;
                }
            }
        }
    }

    private static ReferenceAttribute? ReferenceOf(string member, object cell) => (cell is string ? TextMembers : NumberMembers)
        .FirstOrDefault(kind => kind.Endings.Any(ending => member.EndsWith(ending, StringComparison.OrdinalIgnoreCase)))
        .Reference;
}
