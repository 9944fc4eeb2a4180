namespace Varrowmede.Ability;

/// <summary>
/// The member of a skill file has a meaning only for some values of another one. The content check tells who forgets.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public abstract class EnumConditionAttribute(string condition, object[] values) : Attribute
{
    public string Condition => condition;

    public IReadOnlyList<object> Values => values;

    /// <summary>Whether the member of this object counts.</summary>
    public abstract bool Counts(object part);

    protected bool IsAmongValues(object part) => values.Contains(part.GetType().GetProperty(condition)!.GetValue(part));
}

/// <summary>It counts for these values only.</summary>
public sealed class EnumConditionDisplayAttribute(string condition, params object[] values)
    : EnumConditionAttribute(condition, values)
{
    public override bool Counts(object part) => IsAmongValues(part);
}

/// <summary>It counts for all others.</summary>
public sealed class EnumConditionHideAttribute(string condition, params object[] values)
    : EnumConditionAttribute(condition, values)
{
    public override bool Counts(object part) => !IsAmongValues(part);
}
