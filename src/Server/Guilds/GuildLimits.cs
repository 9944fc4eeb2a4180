namespace Varrowmede.Server.Guilds;

/// <summary>How much is allowed. What players see has the same number in the game's own tables.</summary>
public static class GuildLimits
{
    public const int Members = 30;
    public const int ShortestName = 3;
    public const int LongestName = 16;
    public const int LongestDescription = 80;
    public const int LongestLine = 100;
    public const int Applications = 30;
    public const int HelpersOfRequest = 5;

    /// <summary>Seconds until a request for help may be repeated.</summary>
    public const int HelpPause = 28_800;

    internal const int LongestNick = 32;
    internal const int KeptLines = 200;
    internal const int GuildsInList = 20;
    internal const int AwardsAtOnce = 200;

    /// <summary>Points that nobody can win in one battle.</summary>
    internal const int ScoreOfBattle = 10_000;

    /// <summary>Cards of the cellars have numbers up to this.</summary>
    internal const int Cards = 99;

    /// <summary>Seconds for which a card is good at most.</summary>
    internal const int LongestCard = 86_400;

    /// <summary>So many battles of a player are known by name, so that none counts twice.</summary>
    internal const int KnownBattles = 50;

    /// <summary>Seconds for which a guild does not take back whom it has sent away.</summary>
    internal const int RemovalPause = 86_400;

    /// <summary>The same for who has left by himself: coming and going is told to everybody.</summary>
    internal const int LeavePause = 600;
}
