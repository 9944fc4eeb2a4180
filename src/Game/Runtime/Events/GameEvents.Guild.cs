using Google.Protobuf;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Look which guild the player is in now, and tell the home base what is new there.</summary>
    public sealed record CheckGuild : IGameEvent;

    /// <summary>A member has gone: the player himself, or somebody whom he removed.</summary>
    public sealed record LeaveGuild : IGameEvent;

    /// <summary>The player's guild is not what the guild dialog shows.</summary>
    public sealed record RefreshGuildDialog : IGameEvent;

    /// <summary>Let the guild hall of the home base tell that something waits.</summary>
    public sealed record ShowGuildBubble(ShowGuildBubble.Reason Why) : IGameEvent
    {
        public enum Reason
        {
            JOIN_GUILD,
            NEW_CAP,
            HELP_REQUEST,
            HAS_ACTIVITY,
        }
    }

    /// <summary>Say something to the guild.</summary>
    public sealed record SendGuildChatMsg(string Msg) : IGameEvent;

    /// <summary>Nobody has heard what the player said to the guild.</summary>
    public sealed record OnGuildChatMsgRefused(string Msg) : IGameEvent;

    /// <summary>The lines of the chat changed: one came, or all were loaded anew.</summary>
    /// <param name="NewestInfo">The line that came; null when all are new.</param>
    public sealed record OnGuildChatMsgRecevied(bool IsNew, GuildChatInfo? NewestInfo, NewGuildChatMsgResult Result) : IGameEvent;

    /// <summary>The line to the guild's chat is cut. It comes back by itself.</summary>
    public sealed record OnChatServerDisconnected : IGameEvent;

    public sealed record OnGuildCapChanged(string NewCapId) : IGameEvent;

    /// <summary>A member has won the whole guild more points for a while.</summary>
    public sealed record OnGuildBuffChanged : IGameEvent;

    /// <summary>Ask the guild for energy.</summary>
    public sealed record SendGuildHelpReq : IGameEvent;

    public sealed record OnSendGuildHelpReqSuccess : IGameEvent;

    /// <summary>All have helped who can, or the request is no longer open.</summary>
    public sealed record OnHelpReqFull : IGameEvent;

    /// <summary>Help somebody who has asked.</summary>
    public sealed record SendGuildHelp(long HelpId) : IGameEvent;

    /// <summary>Somebody asks for help, and the guild dialog is not there to show it.</summary>
    public sealed record OnReceiveFreshHelpReqOutOfGuildDialog : IGameEvent;

    /// <summary>Whether help waits to be claimed has changed.</summary>
    public sealed record OnCollectableGuildHelpCountChanged : IGameEvent;

    /// <summary>Show who has helped the player.</summary>
    public sealed record ShowHelpResultDialog : IGameEvent;

    /// <summary>Ask the server what help waits to be claimed. <see cref="OnHelpResultLoaded"/> tells.</summary>
    public sealed record LoadHelpResult : IGameEvent;

    /// <param name="Infos">What the player can claim; null when nobody answered.</param>
    public sealed record OnHelpResultLoaded(bool Succ, IReadOnlyList<SupportAwardInfo>? Infos) : IGameEvent;

    /// <summary>Claim help: what the player picked, or what is past its day and goes into a mail.</summary>
    /// <param name="Infos">The helpers whose help he picked; null for what is past its day.</param>
    /// <param name="Ids">Without <paramref name="Infos"/>: the awards.</param>
    /// <param name="RewardCount">How many of them are worth energy.</param>
    public sealed record CollectHelp(
        IReadOnlyList<GuildMemberInfoSimpleClient>? Infos, IReadOnlyList<string>? Ids = null, int RewardCount = 0) : IGameEvent;

    /// <summary>Tell the guild what a battle in its cellars has brought.</summary>
    /// <param name="OnSucceed">Hears the reply in any case; null when there is none.</param>
    public sealed record GuildRequestEvent(IMessage RequestParam, Action<IMessage?>? OnSucceed) : IGameEvent;

    public sealed record RefreshDungeonBuff(GuildActivityGainGuildBuffReply ReplyInfo) : IGameEvent;
}
