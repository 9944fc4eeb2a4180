namespace Varrowmede.Protocol;

public sealed partial class GuildMemberInfoSimpleClient
{
    /// <summary>The award for this help still waits at the server. Never stored.</summary>
    public bool NotPicked { get; set; }

    /// <summary>Names that award when it is claimed. Never stored.</summary>
    public string AwardId { get; set; } = "";
}
