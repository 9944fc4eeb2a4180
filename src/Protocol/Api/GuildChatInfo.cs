namespace Varrowmede.Protocol.Api;

public sealed partial class GuildChatInfo
{
    /// <summary>How the chat list shows this message. Never sent.</summary>
    public GuildChatType Type { get; set; }
}

public enum GuildChatType
{
    MSG_SELF = 0,
    MSG_OTHERS = 1,
    SYSTEM = 2,
    REQ_SELF = 3,
    REQ_OTHERS = 4,
}
