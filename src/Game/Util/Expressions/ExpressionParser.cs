/*
 * Turns the text of a formula into a tree of values, from the loosest sign to the tightest.
 * EvaluateExpression empties the stored brackets and begins a new Expression, then Parse calls
 * itself on ever smaller pieces until ParseOperand meets a function, a constant, a stored bracket,
 * a number or a parameter. The bracket list and the current Expression are shared by that whole
 * descent, so a parser reads one formula at a time. Functions and constants stay from one formula
 * to the next.
 */
using System.Globalization;
using Varrowmede.Engine;

namespace Varrowmede.Util.Expressions;

/// <summary>
/// Reads formulas such as <c>0.6 * hp_loss / hp_total</c>. Signs bind in the order comma, plus, minus, times, divide, power,
/// the loosest first; names that mean nothing else are parameters.
/// </summary>
public sealed class ExpressionParser
{
    private const string FirstLetters = "abcdefghijklmnopqrstuvwxyz§$";

    /// <summary>
    /// The number in a token is an index here, so an entry that was read is emptied but not removed
    /// before the next formula.
    /// </summary>
    private readonly List<string> brackets = [];
    private readonly Dictionary<string, Func<double>> consts = new() { ["PI"] = () => Math.PI, ["e"] = () => Math.E };

    private readonly Dictionary<string, Func<double[], double>> funcs = new()
    {
        ["sqrt"] = args => Math.Sqrt(First(args)),
        ["abs"] = args => Math.Abs(First(args)),
        ["ln"] = args => Math.Log(First(args)),
        ["floor"] = args => Math.Floor(First(args)),
        ["ceiling"] = args => Math.Ceiling(First(args)),
        ["round"] = args => Math.Round(First(args)),
        ["sin"] = args => Math.Sin(First(args)),
        ["cos"] = args => Math.Cos(First(args)),
        ["tan"] = args => Math.Tan(First(args)),
        ["asin"] = args => Math.Asin(First(args)),
        ["acos"] = args => Math.Acos(First(args)),
        ["atan"] = args => Math.Atan(First(args)),
        ["atan2"] = args => Math.Atan2(First(args), Second(args)),
        ["min"] = args => Math.Min(First(args), Second(args)),
        ["max"] = args => Math.Max(First(args), Second(args)),
        ["rnd"] = args => Draw(args),
    };

    private Expression context = new();

    /// <summary>
    /// Formulas in JSON are read by this parser, while Eval and Expression.Parse each make their
    /// own, which knows just the built-in names.
    /// </summary>
    public static ExpressionParser SharedParser => Host.Current.Service<ExpressionParser>();

    /// <summary>The result of a formula without parameters.</summary>
    public static double Eval(string text) => new ExpressionParser().Evaluate(text);

    public double Evaluate(string text) => EvaluateExpression(text).Value;

    /// <exception cref="ParseException">The text is no formula.</exception>
    public Expression EvaluateExpression(string text)
    {
        brackets.Clear();
        // Must be new before Parse runs, because ParseOperand puts the parameters it finds into
        // it.
        context = new Expression();
        context.ExpressionTree = Parse(text);
        return context;
    }

    /// <summary>
    /// Replaces a function of the same name. Formulas read earlier keep the delegate they were
    /// given.
    /// </summary>
    public void AddFunc(string name, Func<double[], double> function) => funcs[name] = function;

    public void AddConst(string name, Func<double> value) => consts[name] = value;

    public void RemoveFunc(string name) => funcs.Remove(name);

    /// <summary>
    /// Afterwards the name is free for a parameter in formulas read from then on.
    /// </summary>
    public void RemoveConst(string name) => consts.Remove(name);

    private static double First(double[] args) => args.ElementAtOrDefault(0);

    /// <summary>
    /// A missing argument counts as 0, so min with 3 alone gives Math.Min(3, 0) = 0.
    /// </summary>
    private static double Second(double[] args) => args.ElementAtOrDefault(1);

    /// <summary>
    /// With 0.25 drawn, one argument 8 gives 2, the pair 10 and 20 gives 10 + 0.25 * 10 = 12.5, and
    /// any other count of arguments gives 0.25 itself.
    /// </summary>
    private static double Draw(double[] args)
    {
        var drawn = GameUtils.Rng.NextDouble();
        return args.Length switch
        {
            1 => drawn * args[0],
            2 => args[0] + (drawn * (args[1] - args[0])),
            _ => drawn,
        };
    }

    private static IValue SumOf(List<IValue> terms) => terms.Count == 1 ? terms[0] : new OperationSum(terms);

    /// <summary>Splits at the loosest sign that the text has, and reads the pieces.</summary>
    private IValue Parse(string text)
    {
        text = StoreBrackets(text.Trim());
        if (text.Contains(','))
            return new MultiParameterList([.. Pieces(text, ',').Select(Parse)]);
        // Plus is split before minus so that 9 - 2 + 1 becomes (9 - 2) + 1 = 8 and not 9 - (2 + 1)
        // = 6. Times goes before divide for the same reason.
        if (text.Contains('+'))
            return SumOf([.. Pieces(text, '+').Select(Parse)]);
        if (text.Contains('-'))
            return SumOf(ParseInverse(text, '-', static value => new OperationNegate(value)));
        if (text.Contains('*'))
            return new OperationProduct([.. text.Split('*').Select(Parse)]);
        if (text.Contains('/'))
            return new OperationProduct([.. ParseInverse(text, '/', static value => new OperationReciprocal(value))]);
        // Splits at the first sign only, so powers group from the right: 2 ^ 3 ^ 2 is 2 ^ 9 = 512.
        if (text.Split('^', 2) is [var value, var power])
            return new OperationPower(Parse(value), Parse(power));

        return ParseOperand(text);
    }

    private static string[] Pieces(string text, char sign) =>
        text.Split(sign, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The first piece counts as it is, each after a sign the other way round.</summary>
    private List<IValue> ParseInverse(string text, char sign, Func<IValue, IValue> invert)
    {
        // Empty pieces stay in the array, because position 0 means that no sign came before: -x
        // gives an empty piece and x, and x at position 1 is negated.
        var pieces = text.Split(sign, StringSplitOptions.TrimEntries);
        List<IValue> values = [];
        for (var i = 0; i < pieces.Length; i++)
        {
            if (pieces[i] != "")
                values.Add(i == 0 ? Parse(pieces[i]) : invert(Parse(pieces[i])));
        }

        return values;
    }

    private IValue ParseOperand(string text)
    {
        var token = text.IndexOf('&');
        if (token > 0 && funcs.TryGetValue(text[..token], out var function))
        {
            // For max(a, 2) the text is max&0; here. Reading &0; alone gives the list of a and 2,
            // whose members become the arguments; a bracket without a comma gives a single
            // argument.
            var arguments = Parse(text[token..]);
            return new CustomFunction(text[..token], function, (arguments as MultiParameterList)?.Parameters ?? [arguments]);
        }

        if (consts.TryGetValue(text, out var constant))
            return new CustomFunction(text, _ => constant(), null);
        if (token >= 0 && text.IndexOf(';') > 1)
            return Parse(TakeBracket(text, token));
        if (double.TryParse(text, CultureInfo.InvariantCulture, out var number))
            return new Number(number);
        // An empty text ends here too, such as the piece after the sign in 2 * with nothing behind
        // it.
        if (!ValidIdentifier(text))
            throw new ParseException("Reached unexpected end within the parsing tree");

        return context.Parameters.TryGetValue(text, out var known) ? known : context.Parameters[text] = new Parameter(text);
    }

    /// <summary>Puts a token such as <c>&amp;3;</c> into the place of each outer bracket, so that no sign in it counts.</summary>
    private string StoreBrackets(string text)
    {
        // Each round takes out the first outer bracket whole: 2*(a+(b-1)) becomes 2*&0; and its
        // inner bracket becomes &1; only when the stored text is parsed.
        for (var open = text.IndexOf('('); open >= 0; open = text.IndexOf('('))
        {
            var close = FindClosingBracket(text, open);
            // Catches a missing end, where close is -1, as well as an empty pair, where close is
            // open + 1.
            if (close <= open + 1)
                throw new ParseException("Bracket not closed!");

            brackets.Add(text[(open + 1)..close]);
            text = $"{text[..open]}&{brackets.Count - 1};{text[(close + 1)..]}";
        }

        return text;
    }

    private static int FindClosingBracket(string text, int open)
    {
        var depth = 0;
        for (var i = open; i < text.Length; i++)
        {
            depth += text[i] == '(' ? 1 : text[i] == ')' ? -1 : 0;
            if (depth == 0)
                return i;
        }

        return -1;
    }

    private string TakeBracket(string text, int token)
    {
        var end = text.IndexOf(';');
        var number = end > token ? text[(token + 1)..end] : "";
        // A token can also be typed in the formula itself, so its number must be plain digits and
        // below the count of brackets.
        if (!int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var index) || index >= brackets.Count)
            throw new ParseException("Can't parse substitude token");

        // each is read once, so that a text which names itself comes to an end
        var content = brackets[index];
        brackets[index] = "";
        return content;
    }

    /// <summary>Whether a formula can have a parameter of this name.</summary>
    public bool ValidIdentifier(string text) =>
        text != "" && !text.Contains(' ') && FirstLetters.Contains(char.ToLowerInvariant(text[0]))
        && !consts.ContainsKey(text) && !funcs.ContainsKey(text);

    /// <summary>
    /// The JSON converter of Expression catches this type and turns it into a JsonException; other
    /// exceptions pass through it unchanged.
    /// </summary>
    public sealed class ParseException(string message) : Exception(message);
}
