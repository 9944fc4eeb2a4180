using System.Text.Json;
using System.Text.Json.Serialization;

namespace Varrowmede.Util.Expressions;

/// <summary>Reckons a formula with these numbers for its parameters.</summary>
public delegate double ExpressionDelegate(params double[] values);

public delegate double[]? MultiResultDelegate(params double[] values);

/// <summary>A formula that was read once and is reckoned often. Set its parameters first.</summary>
[JsonConverter(typeof(ExpressionConverter))]
public sealed class Expression : IValue
{
    /// <summary>By name; each stands for all its places in the formula.</summary>
    public Dictionary<string, Parameter> Parameters { get; } = [];

    public IValue ExpressionTree { get; internal set; } = new Number(0);

    public double Value => ExpressionTree.Value;

    /// <summary>All results of a formula with several; null for one with a single result.</summary>
    public double[]? MultiValue => (ExpressionTree as MultiParameterList)?.Parameters.Select(value => value.Value).ToArray();

    public static Expression Parse(string text) => new ExpressionParser().EvaluateExpression(text);

    /// <summary>Sets a parameter if the formula has it.</summary>
    public void Set(string name, double value)
    {
        if (Parameters.TryGetValue(name, out var parameter))
            parameter.Value = value;
    }

    /// <summary>Makes a function of the formula, whose arguments have these names.</summary>
    public ExpressionDelegate ToDelegate(params string[] names)
    {
        var parameters = Find(names);
        return values => Invoke(values, parameters);
    }

    public MultiResultDelegate ToMultiResultDelegate(params string[] names)
    {
        var parameters = Find(names);
        return values => InvokeMultiResult(values, parameters);
    }

    /// <summary>The result with these numbers, each for the parameter at the same place.</summary>
    /// <param name="parameters">A null skips its number.</param>
    public double Invoke(double[] values, params Parameter?[] parameters)
    {
        Fill(values, parameters);
        return Value;
    }

    public double[]? InvokeMultiResult(double[] values, params Parameter?[] parameters)
    {
        Fill(values, parameters);
        return MultiValue;
    }

    public override string? ToString() => ExpressionTree.ToString();

    private static void Fill(double[] values, Parameter?[] parameters)
    {
        foreach (var (value, parameter) in values.Zip(parameters))
            parameter?.Value = value;
    }

    private Parameter?[] Find(string[] names) => [.. names.Select(name => Parameters.GetValueOrDefault(name))];

    /// <summary>For functions that were added to a parser: an argument makes no sense to them.</summary>
    public sealed class ParameterException(string message) : Exception(message);

    private sealed class ExpressionConverter : JsonConverter<Expression>
    {
        public override Expression Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            try
            {
                return ExpressionParser.SharedParser.EvaluateExpression(reader.GetString()!);
            }
            catch (ExpressionParser.ParseException error)
            {
                throw new JsonException($"this is no formula: {error.Message}");
            }
        }

        public override void Write(Utf8JsonWriter writer, Expression value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
