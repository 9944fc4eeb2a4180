/*
 * Plays four invented players against a game server to check its guilds: who may do what, help and
 * its awards, chat, scores and applications. InitializeAsync runs before each test and sets up the
 * same cast: leader and member share one guild, rival leads another and stranger has none. Tests
 * send requests through Ask and compare error codes, often with a look at the guild before and
 * after. Found, Enter, Fate, Refusal and Look wrap the steps that recur; Fate needs the member to
 * have entered the chat first.
 */
using System.Net;
using Google.Protobuf;
using Grpc.Core;
using Varrowmede.Crowd;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Server;
using Varrowmede.Server.Guilds;

namespace Varrowmede.Game.Tests.Net;

/// <summary>Who asks for what he has no right to gets his code, and nothing has changed.</summary>
public sealed class GuildServerTests : IAsyncLifetime, IDisposable
{
    private readonly SetClock time = new();
    private readonly GameServer server;
    /// <summary>
    /// Enter adds each player here, the later passers-by too, so that Dispose can close them.
    /// </summary>
    private readonly List<InventedPlayer> players = [];
    private InventedPlayer leader = null!, member = null!, stranger = null!, rival = null!;
    private string guild = "";

    public GuildServerTests() => server = new GameServer(new ServerOptions { Time = time });

    /// <summary>
    /// The order counts: the guild must exist before the member can join it. It was founded with
    /// AUTO, so the member is in without the leader's consent.
    /// </summary>
    public async Task InitializeAsync()
    {
        leader = await Enter("Pella");
        member = await Enter("Tuck");
        stranger = await Enter("Nettle");
        rival = await Enter("Fennel");
        guild = await Found(leader, "LeftBoots");
        await Found(rival, "PepperUnion");
        await member.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = guild });
    }

    /// <summary>
    /// There is nothing to wait for at the end; Dispose does the clearing up.
    /// </summary>
    public Task DisposeAsync() => Task.CompletedTask;

    public void Dispose()
    {
        // The players go first, while the server they are connected to is still there.
        players.ForEach(player => player.Dispose());
        server.Dispose();
    }

    [Fact]
    public async Task Hostile_requests_are_refused_and_change_nothing()
    {
        // These three steps give the cases something real to reach for: an open request for help,
        // a helper who has already helped, and an award that is still unclaimed.
        var help = (await member.Ask<CreateSupportReply>(new CreateSupportRequest { GuildId = guild, IsForceCreate = true }))
            .SupportStatus.SupportId;
        await leader.Ask<HelpSupportInfoReply>(new HelpSupportInfoRequest { GuildId = guild, SupportId = help });
        var award = (await member.Ask<GetSupportAwardReply>(new GetSupportAwardRequest())).AwardInfo[0].AwardId;
        // Taken after the preparations, so that a later difference can only come from the requests
        // below.
        var before = await Look();

        (InventedPlayer Who, IMessage Request, ErrorCode Code)[] cases =
        [
            (stranger, new GetChatListRequest { GuildId = guild }, ErrorCode.NotHaveGuildYet),
            (rival, new GetChatListRequest { GuildId = guild }, ErrorCode.NotInThisGuild),
            (rival, new GetGuildFileRequest { GuildId = guild }, ErrorCode.NotInThisGuild),
            (rival, new GetGrpcChatHostRequest { GuildId = guild }, ErrorCode.NotInThisGuild),
            (rival, new LeaveGuildRequest { GuildId = guild, MemberId = member.Id, Forced = true }, ErrorCode.NotInThisGuild),
            (member, new LeaveGuildRequest { GuildId = guild, MemberId = leader.Id, Forced = true }, ErrorCode.PermissionsInsufficient),
            (member, new LeaveGuildRequest { GuildId = guild, MemberId = leader.Id }, ErrorCode.PermissionsInsufficient),
            (leader, new LeaveGuildRequest { GuildId = guild, MemberId = leader.Id }, ErrorCode.PermissionsInsufficient),
            (leader, new LeaveGuildRequest { GuildId = guild, MemberId = leader.Id, Forced = true }, ErrorCode.PermissionsInsufficient),
            (leader, new LeaveGuildRequest { GuildId = guild, MemberId = rival.Id, Forced = true }, ErrorCode.CannotKickoutMember),
            (member, new GrantGuildLeaderRequest { GuildId = guild, MemberId = member.Id }, ErrorCode.PermissionsInsufficient),
            (leader, new GrantGuildLeaderRequest { GuildId = guild, MemberId = rival.Id }, ErrorCode.MemberNotInGuild),
            (member, new UpdateGuildRequest { GuildId = guild, AllowJoin = 1 }, ErrorCode.PermissionsInsufficient),
            (leader, new UpdateGuildRequest { GuildId = guild, AllowJoin = 7 }, ErrorCode.ParamsError),
            (leader, new UpdateGuildRequest { GuildId = guild, AllowJoin = 2, Desp = new string('x', 81) }, ErrorCode.ParamsError),
            (leader, new UpdateGuildRequest { GuildId = guild, AllowJoin = 2, Desp = "Moderator inside" }, ErrorCode.SensitiveWord),
            (member, new GetGuildUserApplyListRequest { GuildId = guild }, ErrorCode.PermissionsInsufficient),
            (member, new AcceptUserJoinApplyRequest { GuildId = guild, IsBatch = true }, ErrorCode.PermissionsInsufficient),
            (leader, new AcceptUserJoinApplyRequest { GuildId = guild, ApplierId = rival.Id }, ErrorCode.UserNotInGuildApplyList),
            (rival, new JoinGuildRequest { JoinGuildId = guild }, ErrorCode.HasJoinGuild),
            (stranger, new JoinGuildRequest { JoinGuildId = "' OR 1=1 --" }, ErrorCode.NoSuchGuild),
            (stranger, new CreateGuildRequest { Name = "ab", AllowJoin = 2 }, ErrorCode.ParamsError),
            (stranger, new CreateGuildRequest { Name = "Two Words", AllowJoin = 2 }, ErrorCode.ParamsError),
            (stranger, new CreateGuildRequest { Name = "TheAdmins", AllowJoin = 2 }, ErrorCode.SensitiveName),
            (stranger, new CreateGuildRequest { Name = "LEFTBOOTS", AllowJoin = 2 }, ErrorCode.GuildNameExist),
            (stranger, new SearchGuildRequest { Query = new string('x', 1000) }, ErrorCode.ParamsError),
            (stranger, new UpdateMemberInfoRequest { NickName = "Net\ntle", Avatar = "1" }, ErrorCode.ParamsError),
            (stranger, new UpdateMemberInfoRequest { NickName = "Official_Post", Avatar = "1" }, ErrorCode.SensitiveName),
            (rival, new CreateSupportRequest { GuildId = guild, IsForceCreate = true }, ErrorCode.NotInThisGuild),
            (leader, new CreateSupportRequest { GuildId = guild, SupportId = help }, ErrorCode.SupportExpired),
            (member, new CreateSupportRequest { GuildId = guild, SupportId = help }, ErrorCode.SupportCoolingTime),
            (rival, new HelpSupportInfoRequest { GuildId = guild, SupportId = help }, ErrorCode.NotInThisGuild),
            (member, new HelpSupportInfoRequest { GuildId = guild, SupportId = help }, ErrorCode.CannotSupportYourself),
            (leader, new HelpSupportInfoRequest { GuildId = guild, SupportId = help }, ErrorCode.CannotSupportRepeated),
            (leader, new HelpSupportInfoRequest { GuildId = guild, SupportId = 4_000_000_000 }, ErrorCode.SupportExpired),
            (rival, new GuildActivityUploadScoreRequest { GuildId = guild, ActivityId = 1, Score = 1 }, ErrorCode.NotInThisGuild),
            (member, new GuildActivityUploadScoreRequest { GuildId = guild, ActivityId = 1, Score = 1_000_000 }, ErrorCode.ParamsError),
            (member, new GuildActivityUploadScoreRequest { GuildId = guild, ActivityId = 9, Score = 1 }, ErrorCode.ActivityNotOpen),
        ];
        // The request stands on both sides of the comparison so that a failure names the case.
        // CommonReply will do for the different requests, since only the error code is read.
        foreach (var (who, request, code) in cases)
            Assert.Equal((request, code), (request, (await who.Ask<CommonReply>(request)).ErrCode));

        // an award of somebody else is none
        Assert.Equal(0, (await rival.Ask<ReceiveSupportAwardReply>(new ReceiveSupportAwardRequest { AwardIds = { award } })).Count);
        // The member's award is still there, so the rival's claim of 0 has not used it up.
        Assert.Single((await member.Ask<GetSupportAwardReply>(new GetSupportAwardRequest())).AwardInfo);
        // Protocol messages compare by content, so this covers the guild's details and its whole
        // chat list.
        Assert.Equal(before, await Look());

        // after a pause the same request is shown again
        time.Now += TimeSpan.FromSeconds(GuildLimits.HelpPause);
        // The same SupportId was refused with SupportCoolingTime above. Now it passes, and
        // progress 1 shows that the leader's help has been kept.
        var again = await member.Ask<CreateSupportReply>(new CreateSupportRequest { GuildId = guild, SupportId = help });
        Assert.Equal((ErrorCode.Ok, 1), (again.ErrCode, again.SupportStatus.CurProgress));
    }

    [Fact]
    public async Task Energy_waits_until_a_saved_record_has_it()
    {
        var help = new CreateSupportRequest { GuildId = guild, IsForceCreate = true };
        await leader.Ask<HelpSupportInfoReply>(new HelpSupportInfoRequest
        {
            GuildId = guild, SupportId = (await member.Ask<CreateSupportReply>(help)).SupportStatus.SupportId,
        });
        var award = Assert.Single(await Awards()).AwardId;

        // the reply may get lost, and the record with the energy too
        for (var i = 0; i < 2; i++)
            Assert.Equal(1, (await Claim()).Count);
        var record = new PBUserData { GuildHelpInfos = new GuildHelp { ClaimedAwards = { award } } };
        // The saved record names the award among those claimed. From here on the claim gives 0 and
        // the award is no longer offered.
        await member.Ask<SaveFileReplyV2>(new SaveFileRequestV2 { Files = { new FileV2 { UserId = member.Id, Data = record } } });
        Assert.Equal(0, (await Claim()).Count);
        Assert.Empty(await Awards());

        async Task<IEnumerable<SupportAwardInfo>> Awards() =>
            (await member.Ask<GetSupportAwardReply>(new GetSupportAwardRequest())).AwardInfo;

        Task<ReceiveSupportAwardReply> Claim() =>
            member.Ask<ReceiveSupportAwardReply>(new ReceiveSupportAwardRequest { AwardIds = { award } });
    }

    [Fact]
    public async Task Chat_lets_in_members_only_and_gives_back_what_nobody_may_hear()
    {
        // The first two are turned away because they cannot prove who they are: an empty password,
        // and the stranger under the member's id. The rival is known but belongs to another guild,
        // hence the different code.
        Assert.Equal(StatusCode.Unauthenticated, await Refusal(() => member.EnterChat(guild, password: "")));
        Assert.Equal(StatusCode.Unauthenticated, await Refusal(() => stranger.EnterChat(guild, accountId: member.Id)));
        Assert.Equal(StatusCode.PermissionDenied, await Refusal(() => rival.EnterChat(guild)));

        await member.EnterChat(guild);
        // One character more than the 100 that would be the longest round number is refused as a
        // wrong parameter, not cut.
        Assert.Equal(ErrorCode.ParamsError, await Fate(new string('x', 101)));
        // The line consists of blanks and characters that show nothing, so it counts as empty
        // although its length is not zero.
        Assert.Equal(ErrorCode.ParamsError, await Fate(" \u3164\u200B "));
        Assert.Equal(ErrorCode.SensitiveWord, await Fate("I am an admin"));
        // "badminton" has "admin" inside it and must pass, while the word by itself was refused
        // just above.
        Assert.Equal(ErrorCode.None, await Fate("Who plays badminton?"));
        var flood = new List<ErrorCode>();
        for (var i = 0; i < 15; i++)
            flood.Add(await Fate("Spoons!"));
        // The test asks only that some of the 15 lines are held back, not which, so it does not
        // depend on the exact limit or on timing.
        Assert.Contains(ErrorCode.TryAgain, flood);

        await leader.Ask<LeaveGuildReply>(new LeaveGuildRequest { GuildId = guild, MemberId = member.Id, Forced = true });
        // The member's stream was opened while he still belonged to the guild. Reading it to the
        // end shows that the dismissal closes it, with PermissionDenied and not a normal end.
        Assert.Equal(StatusCode.PermissionDenied, await Refusal(async () =>
        {
            while (await member.Chat!.ResponseStream.MoveNext(CancellationToken.None))
            {
            }
        }));

        // The leader's list must hold just the lines whose fate was None. How many "Spoons!" got
        // through varies, so the expected number is taken from the recorded fates.
        var said = (await Look()).Chat.NewChatInfos.Where(line => !line.IsNotice).Select(line => line.Content).ToList();
        Assert.Equal(["Who plays badminton?", .. flood.Where(fate => fate == ErrorCode.None).Select(_ => "Spoons!")], said);
    }

    [Fact]
    public async Task Coming_and_going_pushes_out_nothing_that_was_said()
    {
        await member.EnterChat(guild);
        Assert.Equal(ErrorCode.None, await Fate("Mind the step."));
        // More players come and go than the chat keeps notices, so old notices have to give way.
        for (var i = 0; i < GuildChatInfo.MostNotices + 2; i++)
        {
            var passer = await Enter($"Passer{i}");
            await passer.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = guild });
            await passer.Ask<LeaveGuildReply>(new LeaveGuildRequest { GuildId = guild, MemberId = passer.Id });
            // Leaving of one's own will also bars the way back for a while, with the same code as
            // being put out.
            Assert.Equal(
                ErrorCode.HasBeenKickoutRecent, (await passer.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = guild })).ErrCode);
        }

        var lines = (await Look()).Chat.NewChatInfos;
        // Exactly the permitted number is left, and the line that was said before them is still
        // there.
        Assert.Equal(GuildChatInfo.MostNotices, lines.Count(line => line.IsNotice));
        Assert.Equal("Mind the step.", Assert.Single(lines, line => !line.IsNotice).Content);
    }

    [Fact]
    public async Task Battle_counts_once_however_often_its_game_tells_of_it()
    {
        var score = new GuildActivityUploadScoreRequest { GuildId = guild, ActivityId = 1, Score = 40, BattleId = "first" };
        var card = new GuildActivityGainGuildBuffRequest
        {
            GuildId = guild, ActivityId = 1, BuffId = 9, BuffRare = 4, BuffType = 9, Duration = 60, BattleId = "first",
        };
        // Score and card are both sent three times with the same BattleId. The score stays at 40
        // instead of growing to 120, and the repeated card is still answered with Ok.
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal(40, (await member.Ask<GuildActivityUploadScoreReply>(score)).Score);
            Assert.Equal(ErrorCode.Ok, (await member.Ask<GuildActivityGainGuildBuffReply>(card)).ErrCode);
        }

        // Only one of the three cards may have left a line in the chat.
        Assert.Single((await Look()).Chat.NewChatInfos, line => line.Extra.Fields.ContainsKey("buff_id"));
        score.BattleId = "second";
        // A new BattleId counts anew: 40 and 40 make 80.
        Assert.Equal(80, (await member.Ask<GuildActivityUploadScoreReply>(score)).Score);
        (card.BattleId, card.BuffType) = ("second", 1000);
        // The card has a new BattleId too, so the refusal is due to its type 1000 and not to a
        // repetition.
        Assert.Equal(ErrorCode.ParamsError, (await member.Ask<GuildActivityGainGuildBuffReply>(card)).ErrCode);
    }

    [Fact]
    public async Task Flood_of_requests_is_held_up()
    {
        // The 300 requests are sent at once from a single player, and at least one has to be put
        // off.
        var replies = await Task.WhenAll(Enumerable.Range(0, 300).Select(_ => stranger.Ask<RecommendGuildListReply>(
            new RecommendGuildListRequest { MaxGuildCount = 10 })));
        Assert.Contains(replies, reply => reply.ErrCode == ErrorCode.TryAgain);
        // Another player is still served, so the stranger's flood does not lock out the guild.
        Assert.Equal(ErrorCode.Ok, (await member.Ask<CheckGuildReply>(new CheckGuildRequest())).ErrCode);

        using var http = new HttpClient();
        // The body is nothing but 20000 blanks and comes without a login: its size alone must be
        // enough for the refusal.
        using var flood = new StringContent(new string(' ', 20_000));
        using var reply = await http.PostAsync($"{server.Address}/v2/guild/search", flood);
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, reply.StatusCode);
    }

    [Fact]
    public async Task Applicants_wait_until_the_leader_lets_them_in()
    {
        // From now on a request to join becomes an application instead of letting the player in.
        await leader.Ask<UpdateGuildReply>(new UpdateGuildRequest { GuildId = guild, AllowJoin = (int)GuildJoinType.AUDIT });
        var request = new JoinGuildRequest { JoinGuildId = guild };
        await stranger.Ask<JoinGuildReply>(request);
        // The search finds "LeftBoots" by a part of its name in small letters, and tells the
        // applicant that his request is waiting.
        Assert.Equal(1, (await stranger.Ask<SearchGuildReply>(new SearchGuildRequest { Query = "left", MaxGuildCount = 1 }))
            .GuildInfo[0].HasSentApply);
        var waiting = (await leader.Ask<GetGuildUserApplyListReply>(new GetGuildUserApplyListRequest { GuildId = guild })).MemberInfo;
        Assert.Equal("Nettle", Assert.Single(waiting).NickName);

        // IsBatch takes in those who are waiting without naming an ApplierId.
        await leader.Ask<AcceptUserJoinApplyReply>(new AcceptUserJoinApplyRequest { GuildId = guild, IsBatch = true });
        Assert.Equal(guild, (await stranger.Ask<CheckGuildReply>(new CheckGuildRequest())).GuildId);

        await leader.Ask<LeaveGuildReply>(new LeaveGuildRequest { GuildId = guild, MemberId = stranger.Id, Forced = true });
        // The same request led to an application before; after the dismissal it is refused
        // outright.
        Assert.Equal(ErrorCode.HasBeenKickoutRecent, (await stranger.Ask<JoinGuildReply>(request)).ErrCode);
    }

    /// <summary>
    /// Gives back the id of the new guild, which the other requests need; the name serves only for
    /// founding and searching.
    /// </summary>
    private static async Task<string> Found(InventedPlayer founder, string name) =>
        (await founder.Ask<CreateGuildReply>(new CreateGuildRequest { Name = name, AllowJoin = (int)GuildJoinType.AUTO })).GuildInfo.GuildId;

    /// <summary>
    /// Fails if the attempt succeeds or throws anything but an RpcException, so a missing refusal
    /// cannot go unnoticed.
    /// </summary>
    private static async Task<StatusCode> Refusal(Func<Task> attempt) =>
        (await Assert.ThrowsAsync<RpcException>(attempt)).StatusCode;

    /// <summary>Lets the member say something, and answers why nobody else hears it.</summary>
    private async Task<ErrorCode> Fate(string line)
    {
        // Needs an open chat, so EnterChat must have been called for the member before.
        await member.Say(line);
        // Reads past notices and other lines until the member's own words come back. Each call
        // reads on from where the last one stopped, so repeated lines like "Spoons!" get their
        // answers one by one.
        while (await member.Chat!.ResponseStream.MoveNext(CancellationToken.None))
        {
            if (member.Chat.ResponseStream.Current.ClientMessage is { } heard && heard.Content == line)
                return heard.Refusal;
        }

        // Reached when the stream ends without an answer, so that a lost line is not taken for an
        // accepted one.
        throw new InvalidOperationException("the chat has ended");
    }

    /// <summary>
    /// The player is listed only after he has entered, so Dispose meets no half-made one.
    /// </summary>
    private async Task<InventedPlayer> Enter(string name)
    {
        players.Add(await InventedPlayer.Enter(server, name));
        return players[^1];
    }

    /// <summary>
    /// Asks as the leader, who stays in the guild throughout, so it still works after the member
    /// has been put out.
    /// </summary>
    private async Task<(GuildInfo Guild, GetChatListReply Chat)> Look() => (
        (await leader.Ask<GetGuildInfoReply>(new GetGuildInfoRequest { GuildId = guild })).GuildInfo,
        await leader.Ask<GetChatListReply>(new GetChatListRequest { GuildId = guild }));
}
