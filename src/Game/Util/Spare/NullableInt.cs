namespace Varrowmede.Util.Spare;

/// <summary>A number that knows whether it was ever set; until then it is 0.</summary>
public struct NullableInt
{
    private bool _init;
    private int _val;

    public readonly bool HasValue => _init;

    public int Value
    {
        readonly get => _val;
        set => (_init, _val) = (true, value);
    }

    public static implicit operator int(NullableInt number) => number._val;

    public static implicit operator NullableInt(int value) => new() { Value = value };

    public override readonly string ToString() => $"{_init}L{_val}";
}
