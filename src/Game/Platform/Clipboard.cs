using Varrowmede.Engine;

namespace Varrowmede.Platform;

/// <summary>What the player can paste into another program.</summary>
public sealed class Clipboard
{
    /// <summary>Only the program with a window reaches the system's own.</summary>
    public Action<string> Writer { get; set; } = _ => { };

    public static void Copy(string text) => Host.Current.Service<Clipboard>().Writer(text);
}
