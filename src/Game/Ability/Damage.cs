using Varrowmede.Data.Battle;

namespace Varrowmede.Ability;

public enum DamageCalType
{
    NONE,

    /// <summary>Only defences lessen it.</summary>
    DIRECT,

    /// <summary>It can be dodged and be critical, and counts by the weapon.</summary>
    REGULAR,
}

public enum DamageType
{
    RANGED,
    MELEE,
}

/// <summary>How the number over the victim looks.</summary>
public enum DamageTextType
{
    REGULARTEXT,
    FIRETEXT,
    POISONTEXT,
}

[Flags]
public enum DamageTag
{
    NULL = 0,
    FROM_DEBUFF = 1,

    /// <summary>Somebody gives back what hurt him.</summary>
    RETURNED = 2,
}

/// <summary>
/// What an attack does to whomever it hits. Its owner may use it for many hits, so everything that scales it stays.
/// </summary>
public sealed class Damage(DamageType dmgType, DamageCalType calType, float value, DamageTextType dmgTextType)
{
    private Dictionary<object, float>? reasonableScaleDic;
    private float scaleValue = 1;

    public float Value { get; set; } = value;

    public DamageCalType CalType { get; set; } = calType;

    /// <summary>Chooses the defence that counts against it.</summary>
    public DamageType DmgType { get; set; } = dmgType;

    public DamageTextType DmgTextType { get; set; } = dmgTextType;

    public DamageTag Tag { get; set; }

    /// <summary>With what it was dealt, whatever its owner holds by the time it hits; null: what he holds then.</summary>
    public IWeapon? Weapon { get; set; }

    /// <summary>All scales together. Setting it leaves those that have a reason.</summary>
    public float ScaleValue
    {
        get
        {
            var all = scaleValue;
            if (reasonableScaleDic != null)
            {
                foreach (var scale in reasonableScaleDic.Values)
                    all *= scale;
            }

            return all;
        }
        set => scaleValue = value;
    }

    public static Damage Direct(DamageType type, float value, DamageTextType text = DamageTextType.REGULARTEXT) =>
        new(type, DamageCalType.DIRECT, value, text);

    public static Damage Regular(DamageType type, float value, DamageTextType text = DamageTextType.REGULARTEXT) =>
        new(type, DamageCalType.REGULAR, value, text);

    public Damage Scale(float factor)
    {
        scaleValue *= factor;
        return this;
    }

    /// <summary>Scales it for a reason, which counts once: another factor replaces the one before.</summary>
    public Damage Scale(object reason, float factor)
    {
        reasonableScaleDic ??= new Dictionary<object, float>(ReferenceEqualityComparer.Instance);
        reasonableScaleDic[reason] = factor;
        return this;
    }

    /// <summary>The same damage for another owner: its scales are one plain scale there.</summary>
    public Damage Clone() => new(DmgType, CalType, Value, DmgTextType) { ScaleValue = ScaleValue, Weapon = Weapon };
}
