using System.Numerics;

namespace Varrowmede.Battle.Stats;

/// <summary>A single number with the changes made to it, for what is no number of a whole creature.</summary>
public abstract class DirectChange<T>(T basicValue)
    where T : struct, INumber<T>
{
    public T BasicValue { get; set; } = basicValue;

    public virtual T Value => BasicValue + Adjustment;

    protected T Adjustment { get; private set; }

    public static implicit operator T(DirectChange<T> change) => change.Value;

    public void ModifyValue(T change) => Adjustment += change;

    public override string ToString() => $"{Value}";
}

/// <summary>The same with a share on top: the shares are added up, then they raise the sum of all amounts.</summary>
public abstract class DirectAndPercentageChange<T>(T basicValue) : DirectChange<T>(basicValue)
    where T : struct, INumber<T>
{
    private float adjustmentPercentage;

    protected float Raised => (1 + adjustmentPercentage) * float.CreateChecked(BasicValue + Adjustment);

    public void ModifyPercentage(float change) => adjustmentPercentage += change;
}

public sealed class DirectChangeInt(int basicValue) : DirectChange<int>(basicValue);

public sealed class DirectChangeFloat(float basicValue) : DirectChange<float>(basicValue);

public sealed class DirectAndPercentageChangeInt(int basicValue) : DirectAndPercentageChange<int>(basicValue)
{
    public override int Value => (int)MathF.Floor(Raised);
}

public sealed class DirectAndPercentageChangeFloat(float basicValue) : DirectAndPercentageChange<float>(basicValue)
{
    public override float Value => Raised;
}
