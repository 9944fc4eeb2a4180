using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>
/// What differs from one installation to another. It comes from a JSON file; without one the program uses its own local
/// server. An empty address means that there is no such place.
/// </summary>
public sealed record BuildSettings
{
    /// <summary>Anything but "production" shows what developers need.</summary>
    public string Env { get; init; } = ProjectConfig.BUILD_ENV;

    /// <summary>Start into the map editor instead of the game.</summary>
    public bool BattleEditor { get; init; }

    /// <summary>What is open of the parts that players don't see yet.</summary>
    public OpenParts Open { get; init; }

    /// <summary>Newcomers see the opening and are taught. False: everybody begins at home, as in most tests.</summary>
    public bool Lessons { get; init; } = true;

    /// <summary>Base address of the game server. Empty: the program starts its own.</summary>
    public string GameServer { get; init; } = "";

    public string ContentServer { get; init; } = "";

    public string ShareSite { get; init; } = "";

    public string ChatServer { get; init; } = "";

    /// <summary>What the game server's guild chat asks for: it stands in <c>chat-password</c> in that server's folder.</summary>
    public string ChatPassword { get; init; } = "";

    public string StatisticsServer { get; init; } = "";

    /// <summary>Key of the sum beside each request. Empty: requests carry no sum.</summary>
    public string SigningKey { get; init; } = "";

    public string AppId { get; init; } = "com.varrowmede.game";

    public string SupportEmail { get; init; } = "";

    public string PrivacyPolicyUrl { get; init; } = "";

    /// <summary>The game's pages on Facebook, Instagram, Twitter, YouTube and Discord.</summary>
    public string[] SocialPages { get; init; } = ["", "", "", "", ""];

    public static BuildSettings Load(string file) =>
        new AssetFile(Path.GetFileName(file), File.ReadAllText(file)).Json<BuildSettings>();
}
