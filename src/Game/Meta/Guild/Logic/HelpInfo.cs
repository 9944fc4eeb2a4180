namespace Varrowmede.Meta.Guild.Logic;

/// <summary>What a chat line tells of a request for help.</summary>
public sealed class HelpInfo
{
    public long helpId;
    public int currentProgress;
    public int maxProgress;

    /// <summary>The player has helped.</summary>
    public bool isHelped;

    /// <summary>Who has just helped; null when the line does not say.</summary>
    public string? helperUserId;
}
