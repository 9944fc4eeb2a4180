namespace Varrowmede.Util;

/// <summary>Splits a text at one character. A separator at the very end starts no empty piece.</summary>
public sealed class StringTokenizer
{
    private string text = "";
    private char separator;
    private int index;

    /// <summary>The piece that the last successful <see cref="NextToken"/> found.</summary>
    public string Current { get; private set; } = "";

    /// <summary>All pieces of a text.</summary>
    public static string[] Split(string text, char separator)
    {
        var pieces = text.Split(separator);
        return pieces[^1].Length == 0 ? pieces[..^1] : pieces;
    }

    public void Init(string content, char separator)
    {
        text = content;
        this.separator = separator;
        index = 0;
    }

    public bool NextToken()
    {
        if (index >= text.Length)
            return false;

        var end = text.IndexOf(separator, index);
        if (end < 0)
            end = text.Length;
        Current = text[index..end];
        index = end + 1;
        return true;
    }

    public void Reset() => index = 0;
}
