namespace Varrowmede.Protocol.Api;

public sealed partial class GuildInfoSimple
{
    public const string GUILD_ROLE_LEADER = "leader";
    public const string GUILD_ROLE_MEMBER = "member";

    private GuildMemberInfo? leader;

    /// <summary>The same guild as another call describes it.</summary>
    public static GuildInfoSimple From(GuildInfo guild) => KProto.Parse<GuildInfoSimple>(KProto.FormatEnumAsInt(guild));

    /// <summary>Who leads the guild. It stays with the first answer.</summary>
    public GuildMemberInfo? GetLeader() => leader ??= MemberInfo.FirstOrDefault(member => member.IsLeader);

    public bool IsLeader(GuildMemberInfo? member) => IsLeader(member?.UserId);

    public bool IsLeader(string? userId) => userId != null && GetLeader()?.UserId == userId;

    /// <summary>Such as 3/30.</summary>
    public string GetMemberCount() => $"{MemberInfo.Count}/{MaxMemberCount}";
}

public sealed partial class GuildMemberInfo
{
    public bool IsLeader => Role == GuildInfoSimple.GUILD_ROLE_LEADER;
}

/// <summary>How players come into a guild: the values of its <c>allow_join</c>.</summary>
public enum GuildJoinType
{
    FORBIDDEN = 1,
    AUTO = 2,
    AUDIT = 3,
}
