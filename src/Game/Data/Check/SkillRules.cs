/*
 * Checks what skill files and effect files name. Skills loads the numbered skill files, PartsOf
 * walks through each with the objects it holds, and Cells lists their texts and whole numbers
 * together with what they refer to. That reference comes from an attribute on the member or,
 * failing that, from the ending of its name. The two naming rules and Summoned all read Cells, so
 * a change to the walk or the endings alters them together. The walk has no guard against circles:
 * an object must not hold itself.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Varrowmede.Ability;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Tools;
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

    /// <summary>What a member of this name may name.</summary>
    private static readonly (string[] Endings, ClassTag[] Tags)[] KindMembers =
    [
        (["buffId"], [ClassTag.CONTINUE_EFFECTS]),
        (["attackId", "atkId", "chargeId", "ids", "skillId"], [ClassTag.ATTACK, ClassTag.OTHERS, ClassTag.CONTINUE_EFFECTS]),
        (["plugins", "processors"], [ClassTag.PLUGIN, ClassTag.SKILL]),
        (["passiveSkills"], [ClassTag.SKILL, ClassTag.CONTINUE_EFFECTS]),
    ];

    /// <summary>
    /// For whole numbers. The entries are tried in order and the first that fits decides.
    /// </summary>
    private static readonly (string[] Endings, ReferenceAttribute Reference)[] NumberMembers =
    [
        (["skill", "skills", "buff", "effects", "plugins", "processors", "ids", "skillId", "buffId", "attackId", "atkId", "chargeId"],
            new AssetAttribute("skills/{0}")),
        (["targetId"], new RowOfAttribute<KTableMonster>()),
    ];

    public static void SkillsNameWhatExists(ContentCheck check)
    {
        // Cells without a reference are passed over; for the others the reference itself decides
        // what is absent.
        foreach (var (file, member, cell, reference) in Cells())
        {
            foreach (var name in reference?.Missing(cell) ?? [])
                check.Missing(file, 0, name, member);
        }
    }

    public static void SkillsNameTheRightKind(ContentCheck check)
    {
        foreach (var (file, member, cell, reference) in Cells())
        {
            // Goes on only for a number that names a skill file, under a member with known kinds.
            // A skill that can't be loaded or has no tag is left out, as there is no kind to
            // compare.
            if (reference is not AssetAttribute || cell is not int id || TagsOf(member) is not { } tags || TagOf(id) is not { } tag)
                continue;

            // what shots let go at a wall is an attack as well
            var isAttack = Res.LoadConfig(id) is AttackConfigBase;
            // The exception needs both halves: an attack config passes under attackId whatever its
            // tag, but under plugins it is still told, because ATTACK is not among the kinds
            // there.
            if (!tags.Contains(tag) && !(isAttack && tags.Contains(ClassTag.ATTACK)))
                check.Mistake(new ContentError(file, 0, 0, $"{member}: {id} is of the kind {tag}, not {string.Join(" or ", tags)}."));
        }
    }

    /// <summary>Whoever writes such a member believes that it does something.</summary>
    public static void MembersHaveAMeaning(ContentCheck check)
    {
        // A member counts as written when its value differs from that of a sample of the same
        // type. So a value that equals the sample's is not told, even if the file spells it out.
        var members =
            from skill in Skills()
            from part in PartsOf(skill.Config)
            from property in PropertiesOf(part)
            let condition = property.GetCustomAttribute<EnumConditionAttribute>()
            where condition?.Counts(part) == false
                && !Equals(property.GetValue(part), property.GetValue(Samples.Make(part.GetType())))
            select (skill.File, property.Name, Condition: condition);
        foreach (var (file, member, condition) in members)
            check.Mistake(new ContentError(file, 0, 0, $"{member} has no meaning with this {condition.Condition}."));
    }

    public static void EffectsNameTheirSounds(ContentCheck check)
    {
        var assets = Host.Current.Assets;
        foreach (var address in assets.AddressesBelow("effects/"))
        {
            // An effect that loads as null names no sounds.
            foreach (var name in assets.Load<EffectData>(address)?.AudioNames.SelectMany(new SoundAttribute().Missing) ?? [])
                check.Missing($"assets/{address}.json", 0, name, "audioNames");
        }
    }

    /// <summary>The monsters that skills bring into a room.</summary>
    public static IEnumerable<int> Summoned() =>
        from cell in Cells()
        where cell.Reference is RowOfAttribute<KTableMonster>
        select (int)cell.Value;

    /// <summary>
    /// Files whose names below the folder aren't whole numbers are dropped before the name is
    /// parsed, and so are skills that load as null.
    /// </summary>
    private static IEnumerable<(string File, SkillConfig Config)> Skills() =>
        from address in Host.Current.Assets.AddressesBelow(SkillLibrary.Folder)
        where int.TryParse(address[SkillLibrary.Folder.Length..], out _)
        let skill = Res.LoadConfig(int.Parse(address[SkillLibrary.Folder.Length..], CultureInfo.InvariantCulture))
        where skill != null
        select ($"assets/{address}.json", skill);

    /// <summary>All texts and whole numbers in the files of skills.</summary>
    private static IEnumerable<(string File, string Member, object Value, ReferenceAttribute? Reference)> Cells() =>
        from skill in Skills()
        from part in PartsOf(skill.Config)
        from property in PropertiesOf(part)
        from item in ItemsOf(part, property)
        where item is string or int
        select (skill.File, property.Name, item,
            property.GetCustomAttribute<ReferenceAttribute>() ?? ReferenceOf(property.Name, item));

    /// <summary>An object with all that it holds.</summary>
    private static IEnumerable<object> PartsOf(object part) =>
        PropertiesOf(part).SelectMany(property => ItemsOf(part, property))
            .Where(item => item.GetType() is { IsEnum: false } type && type.Assembly == typeof(SkillRules).Assembly)
            .SelectMany(PartsOf).Prepend(part);

    /// <summary>
    /// Properties without a setter are left out, so what is merely computed from other members is
    /// not read as content. The id is left out as well.
    /// </summary>
    private static IEnumerable<PropertyInfo> PropertiesOf(object part) =>
        part.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(property => property.Name != nameof(SkillConfig.Id) && property.CanWrite);

    /// <summary>
    /// A text is itself a sequence of characters, so it must be kept out of the list case or it
    /// would fall apart into single letters.
    /// </summary>
    private static IEnumerable<object> ItemsOf(object part, PropertyInfo property) => property.GetValue(part) switch
    {
        null => [],
        IEnumerable list and not string => list.Cast<object>(),
        var value => [value],
    };

    /// <summary>
    /// When no ending fits, the default tuple has null for its tags, which tells the caller to skip
    /// the member.
    /// </summary>
    private static ClassTag[]? TagsOf(string member) => KindMembers.FirstOrDefault(kind => IsOf(kind.Endings, member)).Tags;

    /// <summary>
    /// Null when the skill can't be loaded or its class carries no ClassNameAttribute.
    /// </summary>
    private static ClassTag? TagOf(int skill) => Res.LoadConfig(skill)?.GetType().GetCustomAttribute<ClassNameAttribute>()?.Tag;

    /// <summary>
    /// Case doesn't matter: both hitSound and Sound end in sound.
    /// </summary>
    private static bool IsOf(string[] endings, string member) =>
        endings.Any(ending => member.EndsWith(ending, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// The type of the cell chooses the list before the name is looked at. So a member called
    /// effects names effect files when it holds texts, and skill files when it holds numbers.
    /// </summary>
    private static ReferenceAttribute? ReferenceOf(string member, object cell) => (cell is string ? TextMembers : NumberMembers)
        .FirstOrDefault(kind => IsOf(kind.Endings, member))
        .Reference;
}
