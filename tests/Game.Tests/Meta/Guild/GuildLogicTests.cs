/*
 * Plays guild life between real clients and a server: founding, joining, chat, help, the weekly
 * activity and its battles. Ada and Bert come from GuildPlayers. Ask sends one request and returns
 * its reply, Send raises a game event, and Until waits for a condition, since news reaches the
 * other client only later. Code that uses the current game, such as KGameRuntime.Instance or
 * OnScreen, has to run inside the host of the player it is meant for.
 */
using Google.Protobuf;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Screen;
using Varrowmede.Game.Tests.Net;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Guild;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Server;
using Varrowmede.Server.Guilds;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta.Guild;

public sealed class GuildLogicTests : IDisposable
{
    /// <summary>
    /// The request for the guild's card. The battle test loses just this one on the way, while the
    /// others get through.
    /// </summary>
    private const string CardPath = "/v2/guild/activity/gain_guild_buff";

    private readonly GuildPlayers players = new();

    public void Dispose() => players.Dispose();

    [Fact]
    public void Two_players_share_a_guild_until_one_is_sent_away()
    {
        // This test sets the time itself, so it makes its own players with that clock, and the
        // local name hides the field.
        var clock = new SetClock { Now = new DateTimeOffset(2026, 6, 3, 6, 0, 0, TimeSpan.Zero) };
        using var players = new GuildPlayers(clock);
        var (ada, bert) = (players.Add("Ada"), players.Add("Bert"));
        var guild = ada.Ask<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 }).GuildInfo;
        ada.Enter();

        // "boots" has to find "LeftBoots": a part of the name is enough, and case does not matter.
        var found = Assert.Single(bert.Ask<SearchGuildReply>(new SearchGuildRequest { Query = "boots", MaxGuildCount = 10 }).GuildInfo);
        Assert.Equal(guild.GuildId, found.GuildId);
        Assert.Equal(ErrorCode.Ok, bert.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = found.GuildId }).ErrCode);
        players.Until(() => ada.Logic.Messages.Count == 1);
        // The text of a system message is read inside Ada's host, as no host is entered otherwise
        // here.
        using (ada.Game.Host.Enter())
            Assert.Equal("Bert has joined", ada.Logic.Messages[0].SystemMsg);
        bert.Enter();

        ada.Say("Mind the step.");
        bert.Say("Which step?");
        players.Until(() => ada.Lines.Count() == 2 && bert.Lines.Count() == 2);
        // Sorted before comparing, because two clients speak at nearly the same time and either
        // line may come first.
        Assert.Equal(["Ada: Mind the step.", "Bert: Which step?"], ada.Lines.Order());

        bert.Send(new GameEvents.SendGuildHelpReq());
        // An index of 0 or more means that the last message is a request Ada can answer.
        players.Until(() => ada.Logic.GetSendableReqIndex(ada.Logic.Messages.Count - 1) >= 0);
        var request = ada.Logic.Messages[^1];
        ada.Send(new GameEvents.SendGuildHelp(request.GlobalSeqId));
        players.Until(() => bert.Logic.SomeHelpMayCollectable);

        // he may ask again the same day, but not who has helped already
        clock.Now += TimeSpan.FromSeconds(GuildLimits.HelpPause);
        bert.Send(new GameEvents.SendGuildHelpReq());
        // Comparing with the first request makes sure that a new one has arrived. Ada never
        // answered this one, yet it counts as helped because of the first.
        players.Until(() => ada.Logic.Messages[^1] is { Type: GuildChatType.REQ_OTHERS } again && again != request);
        Assert.True(ada.Logic.Messages[^1].IsHelped());

        var points = 0L;
        ada.Send(new GameEvents.GuildRequestEvent(
            new GuildActivityUploadScoreRequest { GuildId = guild.GuildId, ActivityId = 1, Score = 310 },
            reply => points = ((GuildActivityUploadScoreReply)reply!).Score));
        players.Until(() => points == 310);
        // Bert reads the file and finds Ada's points, so they are stored for the guild and not
        // only in her client. The file id is made of activity and period, with an underscore after
        // each.
        var cellars = bert.Ask<GetGuildActivityInfoReply>(new GetGuildActivityInfoRequest()).Info[0];
        var file = bert.Ask<GetGuildFileReply>(
            new GetGuildFileRequest { GuildId = guild.GuildId, GuildFileId = $"{cellars.Id}_{cellars.Period}_" }).GuildFile;
        Assert.Equal(310, GuildLife.ScoreOf(file.PrivateInfo[ada.Id]));

        // Forced with the id of another member sends that member away. Both sides must know:
        // Bert's client drops the guild, and the server refuses him the chat.
        Assert.Equal(ErrorCode.Ok, ada.Ask<LeaveGuildReply>(
            new LeaveGuildRequest { GuildId = guild.GuildId, MemberId = bert.Id, Forced = true }).ErrCode);
        players.Until(() => !bert.Logic.HasGuild);
        Assert.Equal(ErrorCode.NotHaveGuildYet, bert.Ask<GetChatListReply>(new GetChatListRequest { GuildId = guild.GuildId }).ErrCode);
    }

    [Fact]
    public void Chat_comes_back_after_an_interruption_and_no_line_is_lost_or_doubled()
    {
        var (ada, bert) = (players.Add("Ada"), players.Add("Bert"));
        var guild = ada.Ask<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 }).GuildInfo;
        bert.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = guild.GuildId });
        ada.Enter();
        bert.Enter();
        ada.Say("one");
        players.Until(() => bert.Lines.Count() == 1);

        // Nothing waits between this line and the restart, so "two" may be caught by the
        // interruption at any point. It must still arrive, and only once.
        ada.Say("two");
        players.RestartServer();
        players.Until(() => bert.Lines.Count() == 2);
        // "three" is said only when Ada is connected and has her history, so that the order of the
        // lines is certain.
        players.Until(() => ada.Logic is { State: ConnectState.CONNECTED, IsHistoryLoaded: true });
        ada.Say("three");
        players.Until(() => bert.Lines.Count() == 3 && ada.Lines.Count() == 3);
        Assert.Equal(["Ada: one", "Ada: two", "Ada: three"], bert.Lines);
        Assert.Equal(bert.Lines, ada.Lines);

        // whoever is sent away meanwhile learns it when he comes back
        players.RestartServer();
        ada.Ask<LeaveGuildReply>(new LeaveGuildRequest { GuildId = guild.GuildId, MemberId = bert.Id, Forced = true });
        players.Until(() => !bert.Logic.HasGuild);
        Assert.Empty(bert.Lines);
    }

    [Fact]
    public void Interrupted_battle_is_offered_again_also_to_who_has_seen_the_news()
    {
        var ada = players.Add("Ada");
        ada.Ask<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 });
        ada.Enter();
        var week = ada.Ask<GetGuildActivityInfoReply>(new GetGuildActivityInfoRequest()).Info[0];
        // Stays in Ada's host to the end, since the events, the local storage and the dialogs
        // below belong to the current host.
        using var scope = ada.Game.Host.Enter();
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.StartBattle.Dungeon(new BattleEnterArgsDungeon
        {
            GuildId = ada.Logic.GuildId, ActivityId = week.Id, Period = week.Period, ChapterId = 3401,
        }));
        players.Until(() => KUIManager.Instance.GetTop() is BattleSkillDialog);

        // Acts out a new login in the middle of a battle: the battle is left without an end, the
        // news is marked as seen just now, and the menu opens as it does after logging in.
        KGlobalValues.InBattle = false;
        KLocalStorage.SetLong(LSKey.GUILD_BUBBLE_CLICKED_TIME_HAS_ACTIVITY, TimeUtils.ServerTimestamp);
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.ShowMenu.FromInfo(
            new LoginToMenuInfo(), GameEvents.ShowMenu.OnFinished.HIDE_GAME_LOADING, clearDialog: true));
        players.Until(() => OnScreen.Question?.StartsWith("Your last run is still waiting.") == true);
    }

    [Fact]
    public void Answer_to_an_earlier_login_reaches_nobody()
    {
        var ada = players.Add("Ada");
        var answers = 0;
        using var scope = ada.Game.Host.Enter();
        // No tick runs between sending and the change of token, so the answer can only arrive
        // while another session seems to be logged in. Putting the old token back does not revive
        // it.
        GuildRequest.Send<CheckGuildReply>(new CheckGuildRequest(), null, _ => answers++);
        var token = Network.SessionToken;
        Network.SessionToken = "another";
        ada.Game.Tick(1);
        Network.SessionToken = token;
        Assert.Equal(0, answers);
    }

    [Fact]
    public void Monday_opens_a_new_week_and_mails_the_gifts_of_the_last_one()
    {
        // A Sunday, five seconds before midnight UTC. The ten seconds added later lead to Monday,
        // 00:00:05, and the period, named after its Monday, goes from 20260601 to 20260608.
        var clock = new SetClock { Now = new DateTimeOffset(2026, 6, 7, 23, 59, 55, TimeSpan.Zero) };
        using var server = new GameServer(new ServerOptions { Time = clock });
        using var game = GameFixture.Start(null, server.Address, OpenParts.Guild, server.ChatPassword);
        var logic = KGameRuntime.Instance.GetLogic<GuildLogic>()!;
        // The dialog opens only from the reply, when the guild exists. The wait below then ends
        // once the guild file is there.
        GuildRequest.Send<CreateGuildReply>(
            new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 }, null,
            _ => new GuildDialog(GuildDialog.Tab.Activity).Open());
        game.TickUntil(() => logic.guildFile != null);
        Assert.Equal("20260601", logic.currentActivity!.Period);
        Report(new GuildActivityUploadScoreRequest { GuildId = logic.GuildId, ActivityId = 1, Score = 310 });

        // a battle ends when the week is over
        clock.Now += TimeSpan.FromSeconds(10);
        // Sent after midnight for the week that is over. The client has to move on to the new
        // period by itself and end up with exactly one mail of gifts.
        Report(new GuildActivityGainGuildBuffRequest { GuildId = logic.GuildId, ActivityId = 1 });
        game.TickUntil(() => logic.currentActivity?.Period == "20260608" && logic.IsActivityValid(logic.currentActivity));
        game.Tick(1);
        Assert.Equal($"{SendMailType.GUILD_ACTIVITY_REWARD}", Assert.Single(UserData.Current.GetLocalMail()).Type);

        void Report(IMessage news)
        {
            // The callback only sets a flag. Ticking until it is set keeps the reports in order,
            // each answered before the clock moves or the next one goes out.
            var isHeard = false;
            KGameRuntime.Instance.GetEventComp().Send(new GameEvents.GuildRequestEvent(news, _ => isHeard = true));
            game.TickUntil(() => isHeard);
        }
    }

    [Fact]
    public void Battle_in_the_cellars_counts_once_for_the_guild_even_if_nobody_answers_at_its_end()
    {
        var ada = players.Add("Ada");
        var guild = ada.Ask<CreateGuildReply>(new CreateGuildRequest { Name = "LeftBoots", AllowJoin = 2 }).GuildInfo.GuildId;
        ada.Enter();
        var week = ada.Ask<GetGuildActivityInfoReply>(new GetGuildActivityInfoRequest()).Info[0];
        var entry = new BattleEnterArgsDungeon { GuildId = guild, ActivityId = week.Id, Period = week.Period, ChapterId = 3401 };
        using var scope = ada.Game.Host.Enter();
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.StartBattle.Dungeon(entry));
        players.Until(() => KUIManager.Instance.GetTop() is BattleSkillDialog);
        // Even a lost battle earns points for the guild, as the check for more than 0 at the end
        // shows.
        KUIManager.Instance.FindDialog<GameDialog>()!.Scene!.FinishBattle(succ: false);
        players.Until(() => KUIManager.Instance.GetTop() is GameDungeonClearDialog && OnScreen.Offers("btnClose"));
        // The result is closed while the server is away, so the report cannot be delivered and has
        // to stay in the player's record.
        players.RestartServer(meanwhile: () =>
        {
            OnScreen.Press("btnClose");
            players.Until(() => MenuDialog.GetCurrent() != null);
        });
        Assert.Single(ada.Record.Guild.Reports);

        // without the card, the points alone don't end it
        var line = new TroubledNetwork { Hole = (CardPath, Trouble.Lost) };
        // From here on Ada's requests pass through a line that swallows those for the card.
        ada.Game.Host.SetService(new Connection(line));
        ada.Send(new GameEvents.CheckGuild());
        players.Until(() => line.Sent.Exists(request => request.Path == CardPath));
        // One full exchange with the server after the lost request gives the client time to drop
        // the report wrongly. It must still be there.
        ada.Ask<GetGuildActivityInfoReply>(new GetGuildActivityInfoRequest());
        Assert.Single(ada.Record.Guild.Reports);
        line.Hole = null;
        // Asks three times in a row, so that a report sent more than once would show as too many
        // points below.
        for (var i = 0; i < 3; i++)
            ada.Send(new GameEvents.CheckGuild());
        players.Until(() => ada.Record.Guild.Reports.Count == 0);

        var file = ada.Ask<GetGuildFileReply>(new GetGuildFileRequest { GuildId = guild, GuildFileId = $"{week.Id}_{week.Period}_" });
        // Compares what Ada's own record says with what the server keeps for her. They are equal
        // only if the battle was counted once.
        var points = ada.Record.Guild.TodayDungeonHistoryScore(week.Id);
        Assert.True(points > 0);
        Assert.Equal(points, GuildLife.ScoreOf(file.GuildFile.PrivateInfo[ada.Id]));
    }
}
