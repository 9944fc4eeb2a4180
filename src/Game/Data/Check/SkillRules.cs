using System.Collections;
using System.Reflection;
using Varrowmede.Ability;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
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
        var assets = Host.Current.Assets;
        foreach (var address in assets.AddressesBelow(SkillLibrary.Folder))
        {
            if (int.TryParse(address[SkillLibrary.Folder.Length..], out var id) && Res.LoadConfig(id) is { } skill)
                Follow(skill, (name, member) => check.Missing($"assets/{address}.json", 0, name, member));
        }
    }

    private static void Follow(object part, Action<string, string> report)
    {
        foreach (var property in part.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public))
        {
            if (property.Name == nameof(SkillConfig.Id) || !property.CanWrite || property.GetValue(part) is not { } value)
                continue;

            foreach (var item in value is IEnumerable list and not string ? list.Cast<object>() : [value])
            {
                if (item is string or int)
                    Check(item, property.Name, report);
                else if (item.GetType() is { IsEnum: false } type && type.Assembly == typeof(SkillRules).Assembly)
                    Follow(item, report);
            }
        }
    }

    private static void Check(object cell, string member, Action<string, string> report)
    {
        var known = (cell is string ? TextMembers : NumberMembers).FirstOrDefault(
            kind => kind.Endings.Any(ending => member.EndsWith(ending, StringComparison.OrdinalIgnoreCase)));
        foreach (var name in known.Reference?.Missing(cell) ?? [])
            report(name, member);
    }
}
