using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild.Logic;

/// <content>Members help each other out with energy: once a day one asks, and each of the others may help once.</content>
public sealed partial class GuildLogic
{
    /// <summary>The sub-type of a line that tells of help; all others ask for it.</summary>
    private const int HelpGiven = 2;

    private bool helpLoaded;

    /// <summary>The player has asked, and nobody has answered yet: a second request would cost him that of tomorrow.</summary>
    private bool isAskingForHelp;

    /// <summary>Whether help waits to be claimed.</summary>
    public bool SomeHelpMayCollectable
    {
        get;
        private set
        {
            if (field == value)
                return;

            field = value;
            GetEventComp().Send(new GameEvents.OnCollectableGuildHelpCountChanged());
        }
    }

    /// <param name="passed">Seconds since he last asked.</param>
    public CanSendReq CanSendHelpRequest(out long passed)
    {
        passed = 0;
        return helpLoaded ? Player.Guild.CanSendGuildHelp(GuildId, out passed) : CanSendReq.NOT_INIT;
    }

    /// <summary>The nearest request at or before a line that the player can still help; -1 for none.</summary>
    public int GetSendableReqIndex(int from) => from >= messages.Count
        ? -1
        : messages.FindLastIndex(from, line => line.Type == GuildChatType.REQ_OTHERS && !line.IsHelped());

    private void LoadHelpInfos(Action<Dictionary<long, GuildSupportStatus>?> onFinished)
    {
        helpLoaded = false;
        GuildRequest.Send<GetSupportInfoReply>(new GetSupportInfoRequest { GuildId = GuildId }, null, reply =>
        {
            helpLoaded = reply != null;
            if (reply is not { ErrCode: ErrorCode.Ok })
            {
                onFinished(null);
                return;
            }

            var statuses = new Dictionary<long, GuildSupportStatus>();
            foreach (var status in reply.SupportStatuses)
                statuses[status.SupportId] = status;
            if (!statuses.Values.Any(status => status.UserId == Player.UserId && Player.NotReset(status.CreateTime)))
                OnGuildHelpFull();
            onFinished(statuses);
        }, Timeout);
    }

    private void OnGuildHelpFull()
    {
        Player.Guild.OnGuildHelpFull(GuildId);
        GetEventComp().Send(new GameEvents.OnHelpReqFull());
    }

    private void SendHelpReq()
    {
        if (isAskingForHelp)
            return;

        isAskingForHelp = true;
        GuildRequest.RequestWithDialog<CreateSupportReply>(Player.Guild.GenGuildHelpReq(GuildId), null, (_, reply) =>
        {
            isAskingForHelp = false;
            if (reply == null)
                return;

            Player.Guild.OnSendGuildHelpReq(reply.SupportStatus);
            GameUtils.Prompt("TID_TIPS_GUILD_HELP_REQUEST");
            GetEventComp().Send(new GameEvents.OnSendGuildHelpReqSuccess());
        }, Timeout);
    }

    private void SendHelp(long helpId)
    {
        var request = new HelpSupportInfoRequest { GuildId = GuildId, SupportId = helpId };
        GuildRequest.Send<HelpSupportInfoReply>(request, null, reply =>
        {
            switch (reply?.ErrCode)
            {
                case ErrorCode.Ok when Player.Guild.CanGetGuildHelpRwd():
                    List<GameItem> loots = [];
                    Player.WithFlyAnim(Vector3.Zero, player => player.Guild.GetGuildHelpRwd(loots), manualPlay: true);
                    ItemClaimDialog.Show(
                        loots, "TID_CODE_GUILD_HELP_CLAIM_TITLE", "TID_CODE_GUILD_HELP_CLAIM_INFO", playPendingAnim: true);
                    break;
                case ErrorCode.Ok:
                    GameUtils.Prompt("TID_TIPS_GUILD_REWARD_LIMIT");
                    break;
                case ErrorCode.SupportExpired:
                    RemoveHelp(helpId);
                    GetEventComp().Send(new GameEvents.OnGuildChatMsgRecevied(IsNew: false, null, NewGuildChatMsgResult.REMOVE));
                    GameUtils.Prompt("TID_TIPS_MEMBER_QUIT_SUPPORT_FAILURE");
                    break;
            }
        }, Timeout);
    }

    /// <summary>Asks what help waits. Today's can be claimed, up to what a day allows; the rest is seen to at once.</summary>
    /// <param name="collectsRest">False right after the rest was seen to, or a server that refuses would be asked for ever.</param>
    private void LoadHelpResult(bool collectsRest = true) =>
        GuildRequest.RequestWithDialog<GetSupportAwardReply>(new GetSupportAwardRequest(), null, (_, reply) =>
        {
            if (reply == null)
            {
                SomeHelpMayCollectable = false;
                GetEventComp().Send(new GameEvents.OnHelpResultLoaded(Succ: false, null));
                return;
            }

            var asked = Player.Guild.LastHelpReqTs;
            var ofRequest = Player.Guild.Unclaimed(reply.AwardInfo).ToLookup(award => Player.NotReset(award.CreateTime, asked));
            var room = Math.Max(0, KTableUtil.GameConfig.GuildHelpUnitNum - Player.Guild.GetGuildHelpInfos().Count);
            List<SupportAwardInfo> claimable = [.. ofRequest[true].Take(room)];
            if (collectsRest)
                CollectOutOfDateHelps([.. ofRequest[false]], [.. ofRequest[true].Skip(room).Select(award => award.AwardId)]);
            GetEventComp().Send(new GameEvents.OnHelpResultLoaded(Succ: true, claimable));
            SomeHelpMayCollectable = claimable.Count > 0;
        }, Timeout);

    /// <summary>Help of earlier days goes into a mail, no more for each than a day allows.</summary>
    /// <param name="ids">What was too much for its day goes along and is worth nothing.</param>
    private void CollectOutOfDateHelps(List<SupportAwardInfo> awards, List<string> ids)
    {
        if (awards.Count == 0)
            return;

        var (day, count, rewards) = (0L, 0, 0);
        foreach (var award in awards.OrderBy(award => award.CreateTime))
        {
            if (count == 0 || !Player.NotReset(award.CreateTime, day))
                (day, count) = (award.CreateTime, 0);
            if (++count > KTableUtil.GameConfig.GuildHelpUnitNum)
                continue;

            ids.Add(award.AwardId);
            rewards++;
        }

        CollectHelp(new GameEvents.CollectHelp(null, ids, rewards));
    }

    private void CollectHelp(GameEvents.CollectHelp wish)
    {
        var request = new ReceiveSupportAwardRequest { AwardIds = { wish.Infos?.Select(info => info.AwardId) ?? wish.Ids ?? [] } };
        GuildRequest.RequestWithDialog<ReceiveSupportAwardReply>(request, null, (_, reply) =>
        {
            if (reply is { Count: > 0 })
            {
                Player.Guild.NoteClaimedAwards(request.AwardIds);
                Receive(wish);
            }

            LoadHelpResult(collectsRest: wish.Infos != null);
        }, Timeout);
    }

    private void Receive(GameEvents.CollectHelp wish)
    {
        if (wish.Infos is { } helpers)
            Player.WithFlyAnim(GameUtils.ScreenCentre, player => player.Guild.GetGuildHelp(helpers, []));
        else
            Player.Guild.GetGuildHelp(wish.RewardCount);
    }

    /// <summary>Lets a line about help change the list. OK: it is a request that belongs at its end.</summary>
    private NewGuildChatMsgResult AddHelp(
        GuildChatInfo line, bool isMine, bool isNew, Dictionary<long, GuildSupportStatus>? statuses)
    {
        var info = line.GetHelpInfo(out var isSuccess);
        if (!isSuccess || !Player.NotReset(line.CreateTime))
            return NewGuildChatMsgResult.SKIP;

        if (line.MsgSubType == HelpGiven)
            return isNew ? HearOfHelp(info, isMine) : NewGuildChatMsgResult.SKIP;

        if (helpInfos.TryGetValue(info.helpId, out var earlier))
        {
            if (earlier.CreateTime >= line.CreateTime)
                return NewGuildChatMsgResult.SKIP;
            messages.RemoveAll(shown => shown.GlobalSeqId == earlier.GlobalSeqId);
            if (earlier.IsHelped())
                line.MarkHelped();
        }

        helpInfos[info.helpId] = line;
        if (statuses != null)
        {
            // who has left needs no help
            if (!statuses.TryGetValue(info.helpId, out var status))
                return NewGuildChatMsgResult.SKIP;
            line.SyncHelpInfo(status);
        }

        return info.maxProgress > 0 && info.currentProgress == info.maxProgress
            ? CloseHelp(info.helpId, isMine)
            : NewGuildChatMsgResult.OK;
    }

    private NewGuildChatMsgResult HearOfHelp(HelpInfo info, bool isMine)
    {
        if (Player.Guild.IsSupportMe(info.helpId))
            SomeHelpMayCollectable = true;
        foreach (var shown in messages.Where(shown => shown.GetHelpId(out var id) && id == info.helpId))
            shown.SyncHelpInfoFromHelpReceiveChat(info);
        return info.currentProgress == info.maxProgress ? CloseHelp(info.helpId, isMine) : NewGuildChatMsgResult.UPDATE_REQ_INFO;
    }

    private NewGuildChatMsgResult CloseHelp(long helpId, bool isMine)
    {
        if (isMine)
            OnGuildHelpFull();
        RemoveHelp(helpId);
        return NewGuildChatMsgResult.REMOVE;
    }

    private void RemoveHelp(long helpId) => messages.RemoveAll(shown => shown.GetHelpId(out var id) && id == helpId);
}
