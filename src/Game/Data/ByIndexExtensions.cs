namespace Varrowmede.Data;

/// <summary>Reads numbered columns by an index that may lie outside them.</summary>
public static class ByIndexExtensions
{
    /// <summary>The number, or -1 outside.</summary>
    public static int ByIndex(this int[] values, int index) => Holds(values, index) ? values[index] : -1;

    /// <summary>The number, or -1 outside.</summary>
    public static float ByIndex(this float[] values, int index) => Holds(values, index) ? values[index] : -1;

    /// <summary>The text, or an empty one outside.</summary>
    public static string ByIndex(this string[] values, int index) => Holds(values, index) ? values[index] : "";

    /// <summary>The member, or the one of 0 outside.</summary>
    public static T ByIndex<T>(this T[] values, int index)
        where T : struct, Enum => Holds(values, index) ? values[index] : default;

    private static bool Holds(Array values, int index) => index >= 0 && index < values.Length;
}
