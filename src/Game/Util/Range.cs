/*
 * Tests and limits values through CompareTo alone; the constructor accepts a Min above Max, which
 * IsValid reports.
 */
namespace Varrowmede.Util;

/// <summary>An interval with both its ends.</summary>
public readonly record struct Range<T>(T Min, T Max)
    where T : IComparable<T>
{
    public bool IsValid() => Min.CompareTo(Max) <= 0;

    public bool ContainsValue(T value) => Min.CompareTo(value) <= 0 && value.CompareTo(Max) <= 0;

    /// <summary>
    /// Min is tested first: [5 - 1] turns 3 into 5.
    /// </summary>
    public T Clamp(T value) => value.CompareTo(Min) < 0 ? Min : value.CompareTo(Max) > 0 ? Max : value;

    public override string ToString() => $"[{Min} - {Max}]";
}
