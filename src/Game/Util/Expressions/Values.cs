using System.Globalization;

namespace Varrowmede.Util.Expressions;

/// <summary>A part of a formula. It is reckoned anew each time that somebody asks.</summary>
public interface IValue
{
    double Value { get; }
}

public class Number(double value) : IValue
{
    public double Value { get; set; } = value;

    public override string ToString() => Value.ToString(CultureInfo.InvariantCulture);
}

/// <summary>A number that has a name and is filled in before each reckoning.</summary>
public sealed class Parameter(string name) : Number(0)
{
    public string Name => name;

    public override string ToString() => $"{name}[{base.ToString()}]";
}

public sealed class OperationSum(IEnumerable<IValue> values) : IValue
{
    private readonly IValue[] values = [.. values.SelectMany(value => value is OperationSum sum ? sum.values : [value])];

    public double Value => values.Sum(value => value.Value);

    public override string ToString() => $"( {string.Join<IValue>(" + ", values)} )";
}

public sealed class OperationProduct(IValue[] values) : IValue
{
    public double Value => values.Select(value => value.Value).Aggregate((product, factor) => product * factor);

    public override string ToString() => $"( {string.Join<IValue>(" * ", values)} )";
}

public sealed class OperationPower(IValue value, IValue power) : IValue
{
    public double Value => Math.Pow(value.Value, power.Value);

    public override string ToString() => $"( {value}^{power} )";
}

public sealed class OperationNegate(IValue value) : IValue
{
    public double Value => -value.Value;

    public override string ToString() => $"( -{value} )";
}

public sealed class OperationReciprocal(IValue value) : IValue
{
    public double Value => 1 / value.Value;

    public override string ToString() => $"( 1/{value} )";
}

/// <summary>Several values with commas between them: the arguments of a function, or several results.</summary>
public sealed class MultiParameterList(IValue[] values) : IValue
{
    public IReadOnlyList<IValue> Parameters => values;

    public double Value => values.Length > 0 ? values[0].Value : 0;

    public override string ToString() => string.Join<IValue>(", ", values);
}

/// <summary>A function with its arguments, or without any a constant.</summary>
public sealed class CustomFunction(string name, Func<double[], double> function, IReadOnlyList<IValue>? arguments) : IValue
{
    public double Value => function([.. (arguments ?? []).Select(argument => argument.Value)]);

    public override string ToString() => arguments == null ? name : $"{name}( {string.Join(", ", arguments)} )";
}
