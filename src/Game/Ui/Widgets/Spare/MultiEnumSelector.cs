namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Says from which enumeration a <see cref="MultiEnumSelector"/> takes its values.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class MultiEnumTranslatorAttribute(Type enumType) : Attribute
{
    public Type enumType { get; } = enumType;
}

/// <summary>Values chosen from one enumeration, which code may replace for a while.</summary>
public sealed class MultiEnumSelector
{
    /// <summary>Where content keeps the values.</summary>
    public const string ArrayName = nameof(values);

    private Array? customConfigs;

    public int[] values { get; init; } = [];

    public int Count => customConfigs?.Length ?? values.Length;

    /// <summary>Whether a value was chosen in the content, whatever replaces it now.</summary>
    public bool Contains(int value) => values.Contains(value);

    /// <summary>The same array each time, until <see cref="Restore"/>.</summary>
    public T[] GetEnums<T>()
        where T : struct, Enum
    {
        if (customConfigs == null && values.Length > 0)
            Override(values.Select(value => (T)Enum.ToObject(typeof(T), value)));
        return (T[]?)customConfigs ?? [];
    }

    public HashSet<T> GetHashChecker<T>(IEqualityComparer<T>? comparer = null)
        where T : struct, Enum => new(GetEnums<T>(), comparer);

    public void Override<T>(IEnumerable<T> replacement)
        where T : struct, Enum => customConfigs = replacement.ToArray();

    /// <summary>Goes back to the values of the content.</summary>
    public void Restore() => customConfigs = null;
}
