using Google.Protobuf.WellKnownTypes;

namespace Varrowmede.Protocol.Api;

public sealed partial class GuildChatInfo
{
    /// <summary>So many notices a chat keeps. New ones push out old ones, and never what people said.</summary>
    public const int MostNotices = 20;

    private const string RefusalKey = "refused";

    /// <summary>How the chat list shows this message. Never sent.</summary>
    public GuildChatType Type { get; set; }

    public bool IsNotice => MsgType == (int)GuildChatMsgType.ChatMsgSystem;

    /// <summary>Why nobody else hears this line: it comes back to its author. <c>None</c> for all others.</summary>
    public ErrorCode Refusal => (ErrorCode)(int)(Extra?.Fields.GetValueOrDefault(RefusalKey)?.NumberValue ?? 0);

    public static GuildChatInfo Refuse(string text, ErrorCode why) => new()
    {
        Content = text, Extra = new Struct { Fields = { [RefusalKey] = Value.ForNumber((int)why) } },
    };
}

public enum GuildChatType
{
    MSG_SELF = 0,
    MSG_OTHERS = 1,
    SYSTEM = 2,
    REQ_SELF = 3,
    REQ_OTHERS = 4,
}
