namespace Varrowmede.Util.Spare;

/// <summary>A value where an object is expected.</summary>
public sealed class ValueTypeWrapper<T>(T value)
    where T : struct
{
    public T value = value;
}
