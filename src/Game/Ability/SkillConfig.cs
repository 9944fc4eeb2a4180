using System.Text.Json.Serialization;
using Varrowmede.Battle.Entity;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Ability;

/// <summary>
/// What a file of <c>assets/skills</c> describes. All who have the skill share one object, so nothing changes it: whoever
/// needs another number makes a copy with <c>with</c>.
/// </summary>
public abstract record SkillConfig
{
    /// <summary>The file's name.</summary>
    [JsonIgnore]
    public int Id { get; init; }

    /// <summary>For those who edit the file.</summary>
    public string Note { get; init; } = "";

    /// <summary>It acts once when it is gained and is not remembered.</summary>
    [JsonIgnore]
    public virtual bool IsOneOff => false;

    /// <summary>Why it can't work as it is written; null when it can.</summary>
    internal virtual string? Flaw => null;

    /// <summary>
    /// Gives a battle object what the skill consists of. Where that is one ability which others can drive, it is the
    /// answer.
    /// </summary>
    public abstract AbilityBase? Build(BattleObject owner);

    /// <summary>Builds another skill that one of the owner's abilities drives. It is off until it is switched on.</summary>
    public static T? AddSubAbility<T>(BattleObject owner, int skillId)
        where T : AbilityBase
    {
        if (Res.LoadConfig(skillId) is not { } config)
            return null;

        if (config.Build(owner) is not T ability)
        {
            Host.Current.Log.Error("skills", $"{skillId} is not a valid sub skill");
            return null;
        }

        ability.Active = false;
        return ability;
    }

    /// <summary>An ability that nobody has twice.</summary>
    protected static T AddUniqueAbility<T>(BattleObject owner)
        where T : AbilityBase, new()
    {
        if (owner.GetAbility<T>() is not { } known)
            return owner.AddAbility<T>();

        Host.Current.Log.Error("skills", $"unique ability {typeof(T).Name} add more than one time");
        return known;
    }
}

/// <summary>Describes what decides for a monster.</summary>
public interface ICfgMonsterSoul
{
    /// <summary>Skills that the monster has from the start.</summary>
    int[] PassiveSkills { get; }
}
