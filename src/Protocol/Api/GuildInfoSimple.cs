namespace Varrowmede.Protocol.Api;

public sealed partial class GuildInfoSimple
{
    public const string GUILD_ROLE_LEADER = "leader";
    public const string GUILD_ROLE_MEMBER = "member";
}

/// <summary>How players come into a guild: the values of its <c>allow_join</c>.</summary>
public enum GuildJoinType
{
    FORBIDDEN = 1,
    AUTO = 2,
    AUDIT = 3,
}
