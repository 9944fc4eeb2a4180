/*
 * Pins how formula text is turned into numbers, including the parser's own rules for signs, names
 * and missing arguments. Eval reckons a text in one go. Expression.Parse keeps the parsed form, so
 * its parameters can be set before each reckoning.
 */
using Varrowmede.Util.Expressions;

namespace Varrowmede.Game.Tests.Util;

public sealed class ExpressionTests : HostTest
{
    /// <summary>
    /// Powers group from the right, 2^(3^2) = 512, and bind before a leading minus. Function names
    /// must match in case and touch their bracket: otherwise just the bracket's value, 16, is left.
    /// </summary>
    [Theory]
    [InlineData("1 + 2 * 3", 7)]
    [InlineData("2 * (3 + (4 - 1)) / 4", 3)]
    [InlineData("8 / 2 / 2", 2)]
    [InlineData("2^3^2", 512)]
    [InlineData("-2^2", -4)]
    [InlineData("10 - 2 + 3", 11)]
    [InlineData("5--3", 2)]
    [InlineData("1e3", 1000)]
    [InlineData("sqrt(16)", 4)]
    [InlineData("sqrt (16)", 16)]
    [InlineData("SQRT(16)", 16)]
    [InlineData("min(3)", 0)]
    [InlineData("max(1, 2, 3)", 2)]
    [InlineData("round(2.5)", 2)]
    [InlineData("atan2(1, 0) * 2 - PI", 0)]
    [InlineData("+", 0)]
    public void Formulas_are_reckoned(string text, double result) => Assert.Equal(result, ExpressionParser.Eval(text), 9);

    [Theory]
    [InlineData("2*-3", "Reached unexpected end within the parsing tree")]
    [InlineData("1e-3", "Reached unexpected end within the parsing tree")]
    [InlineData("2)", "Reached unexpected end within the parsing tree")]
    [InlineData("()", "Bracket not closed!")]
    [InlineData("(2", "Bracket not closed!")]
    [InlineData("&x;", "Can't parse substitude token")]
    [InlineData("(&0;)", "Reached unexpected end within the parsing tree")]
    public void What_is_no_formula_says_why(string text, string reason) =>
        Assert.Equal(reason, Assert.Throws<ExpressionParser.ParseException>(() => ExpressionParser.Eval(text)).Message);

    [Fact]
    public void Parameters_are_filled_in_before_each_reckoning()
    {
        var twice = Expression.Parse("x + x");
        twice.Parameters["x"].Value = 3;
        Assert.Equal((6, 1), (twice.Value, twice.Parameters.Count));
        // Values follow the order of the names given, not that in the text: pi = 2 and hp = 3, so
        // 3 - 2 = 1.
        Assert.Equal(1, Expression.Parse("hp - pi").ToDelegate("pi", "hp")(2, 3));

        var sum = Expression.Parse("a + b");
        // The null passes over the 9, so a counts as 0 and b as 4.
        Assert.Equal(4, sum.Invoke([9, 4], null, sum.Parameters["b"]));

        var pair = Expression.Parse("(a, 2)");
        Assert.Equal([5, 2], pair.ToMultiResultDelegate("a")(5)!);
        Assert.Equal(5, pair.Value);
        Assert.Equal("( a[0] + ( -b[0] ) + c[0] )", Expression.Parse("a-b+c").ToString());
    }
}
