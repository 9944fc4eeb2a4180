/*
 * Founds a row of guilds on a game server, peoples them with invented players and keeps them busy.
 * Fill must come first, as it is the only way to get a crowd: it founds the guilds one after
 * another, and each founding adds its players to the shared list of members. Live then goes round
 * after round through the guilds in that list, with talk, help and now and then a newcomer at the
 * doors, until Dispose cancels it. All requests go through InventedPlayer, so the server sees them
 * as it sees those of other clients.
 */
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Server;

namespace Varrowmede.Crowd;

/// <summary>
/// Fills a server with invented members, so that the screens of guilds can be seen alive: they talk, ask for help and give it,
/// go down into the cellars, and knock at the doors of guilds that players have founded.
/// </summary>
public sealed class GuildCrowd : IDisposable
{
    /// <summary>
    /// The place in this list also decides a guild's badge, its size and its first lines of talk.
    /// The first one has to be AUTO, because Home promises a guild that takes everybody in.
    /// </summary>
    private static readonly (string Name, GuildJoinType Joining, string About)[] Guilds =
    [
        ("DentedKettles", GuildJoinType.AUTO, "We stop for tea. We always stop for tea."),
        ("HenYardNine", GuildJoinType.AUTO, "Nine hens, one door. Knock twice."),
        ("TheLatePost", GuildJoinType.AUDIT, "It arrives. Nobody asked when."),
        ("UmbrellaClub", GuildJoinType.AUTO, "Members bring their own rain."),
        ("LeftBoots", GuildJoinType.AUDIT, "If you find a right one, keep it."),
        ("PepperUnion", GuildJoinType.AUTO, "Hot soup, cold cellars, fair shares."),
        ("OwlsAtNoon", GuildJoinType.FORBIDDEN, "Asleep. Come back never."),
        ("SlowBicycles", GuildJoinType.AUTO, "Last one up the hill makes the sandwiches."),
    ];

    /// <summary>
    /// These 32 names with the 8 titles give 256 different players. The name also makes the device
    /// id by which a player logs in, so two with one name would share a credential.
    /// </summary>
    private static readonly string[] Names =
    [
        "Wick", "Pella", "Bram", "Fennel", "Juniper", "Dill", "Sprocket", "Tuck", "Nettle", "Barley", "Corky", "Dottie",
        "Ember", "Figgis", "Gusset", "Hob", "Ivy", "Jasper", "Kit", "Lorna", "Mabel", "Ned", "Olive", "Pip", "Quill", "Rosie",
        "Saffron", "Teasel", "Umber", "Vetch", "Wendel", "Yarrow",
    ];

    private static readonly string[] Titles = ["", "Old", "Little", "Aunt", "Uncle", "Captain", "Poor", "Lucky"];

    /// <summary>
    /// Found reads up to index 5 + 7 = 12 for the last of the eight guilds, so at least 13 lines
    /// have to stay here.
    /// </summary>
    private static readonly string[] Lines =
    [
        "Morning. Has anybody seen my other glove?", "It is on the dog.", "Which dog?", "Floor four again. The pumpkins have friends now.",
        "Try the frying pan. It bounces.", "I did. It bounced back.", "Soup at six, then the cellars?", "Only if Figgis brings bread.",
        "Somebody left a ladder in Reed End. It is mine now.", "I got a Grand blueprint!!", "Of what?", "A spoon. But grand.",
        "Does the boss on seven ever stop spinning?", "He stops when he is dizzy. Count to three, then run in.",
        "Thank you all for the energy, I made it to the gate.", "Who painted the post house orange?", "It was on sale.",
        "Two more points and we have the next gift.", "Going down now. Tell my hat I love it.", "Back again. The hat is fine.",
    ];

    private readonly GameServer server;
    /// <summary>
    /// The fixed seed makes the same order of calls draw the same numbers in each run.
    /// </summary>
    private readonly Random chance = new(1);
    /// <summary>
    /// Kept in the order of joining, which Home and the end of Found rely on. Only Fight adds to
    /// it.
    /// </summary>
    private readonly List<(InventedPlayer Player, string Guild)> members = [];
    private readonly CancellationTokenSource end = new();
    private int invented;

    private GuildCrowd(GameServer server) => this.server = server;

    /// <summary>A guild that takes everybody in.</summary>
    public string Home => members[0].Guild;

    /// <summary>Founds the guilds, with members who have played and talked for a while.</summary>
    public static async Task<GuildCrowd> Fill(GameServer server)
    {
        var crowd = new GuildCrowd(server);
        // One guild at a time: Found takes the last entry of members for somebody of its own
        // guild.
        for (var i = 0; i < Guilds.Length; i++)
            await crowd.Found(i);
        return crowd;
    }

    /// <summary>Lets them go on until the crowd is disposed of.</summary>
    /// <param name="pause">About so many seconds lie between two things that happen.</param>
    public async Task Live(double pause = 4)
    {
        var line = 0;
        while (!end.IsCancellationRequested)
        {
            // Distinct reads the list lazily, between the awaits, so nothing may be added to
            // members meanwhile; a change would make the loop throw. HelpOthers depends on the
            // same.
            foreach (var guild in members.Select(member => member.Guild).Distinct())
                await Talk(guild, Lines[line % Lines.Length]);
            // Counted once a round: all guilds say the same line in a round, and Knock comes with
            // every fifth.
            line++;
            await HelpOthers();
            if (line % 5 == 0)
                await Knock();
            // The factor lies between 0.5 and 1.5, so a pause of 4 means 2 to 6 seconds.
            // Cancelling cuts the wait short without an exception, and the loop's condition then
            // ends Live quietly.
            await Task.Delay(TimeSpan.FromSeconds(pause * (0.5 + chance.NextDouble())), end.Token)
                .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    public void Dispose()
    {
        // Cancelled before the chats close, so that a waiting Live begins no further round. Those
        // who only knock are not in the list; they never enter a chat and hold nothing to dispose
        // of.
        end.Cancel();
        foreach (var (player, _) in members)
            player.Dispose();
    }

    private async Task Found(int number)
    {
        var (name, joining, about) = Guilds[number];
        var founder = await Invent();
        // Open to all at first, whatever the table says, so that the members below can join
        // without being let in by somebody. The real rule follows once they are inside.
        var founding = new CreateGuildRequest { Name = name, AllowJoin = (int)GuildJoinType.AUTO, Desp = about, BadgeId = 101 + number };
        var id = (await founder.Ask<CreateGuildReply>(founding)).GuildInfo.GuildId;
        await Fight(founder, id);
        // The founder counts as the first, so the guild gets 4 + (number * 5 % 9) members: 4 for
        // guild 0, 9 for guild 1, 12 for guild 7.
        for (var i = 1; i < 4 + (number * 5 % 9); i++)
        {
            var player = await Invent();
            await player.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = id });
            await Fight(player, id);
        }

        await founder.Ask<UpdateGuildReply>(
            new UpdateGuildRequest { GuildId = id, AllowJoin = (int)joining, Desp = about, BadgeId = 101 + number });
        for (var i = 0; i < 6; i++)
            await Talk(id, Lines[i + number]);
        // The last to join asks for help, so HelpOthers has something to answer.
        await members[^1].Player.Ask<CreateSupportReply>(new CreateSupportRequest { GuildId = id, IsForceCreate = true });
    }

    /// <summary>Makes somebody a member who has been in the cellars.</summary>
    private Task Fight(InventedPlayer player, string guild)
    {
        members.Add((player, guild));
        return player.Ask<GuildActivityUploadScoreReply>(
            new GuildActivityUploadScoreRequest { ActivityId = 1, GuildId = guild, Score = chance.Next(40, 900) });
    }

    /// <summary>Makes a player with a record that others can see.</summary>
    private async Task<InventedPlayer> Invent()
    {
        // The index drives all that follows. Number 33 is "OldPella"; number 9 has chapter 2 and
        // so main level 2, Chapter 2002 and ChapterLv 200205.
        var index = invented++;
        var name = Titles[index / Names.Length % Titles.Length] + Names[index % Names.Length];
        var player = await InventedPlayer.Enter(server, name, 1 + (index % 12));
        var chapter = 1 + (index % 8);
        var record = new PBUserData
        {
            Summary = new UserSummary
            {
                Power = (chapter * 640) + chance.Next(400), MainLv = 1 + (chapter / 2), Chapter = 2000 + chapter,
                ChapterLv = ((2000 + chapter) * 100) + 1 + (index % 5),
            },
        };
        await player.Ask<SaveFileReplyV2>(new SaveFileRequestV2 { Files = { new FileV2 { UserId = player.Id, Data = record } } });
        return player;
    }

    /// <summary>
    /// The guild needs at least one member, or the index fails. Callers take it from members or
    /// have just filled it.
    /// </summary>
    private InventedPlayer AnyOf(string guild)
    {
        var here = members.Where(member => member.Guild == guild).ToList();
        return here[chance.Next(here.Count)].Player;
    }

    private async Task Talk(string guild, string line)
    {
        var player = AnyOf(guild);
        // A chat is opened at a player's first line and kept for later ones, so only those who
        // have talked hold a connection.
        if (player.Chat == null)
            await player.EnterChat(guild);
        await player.Say(line);
    }

    /// <summary>Whoever asks gets help from one member at a time.</summary>
    private async Task HelpOthers()
    {
        foreach (var guild in members.Select(member => member.Guild).Distinct())
        {
            var helper = AnyOf(guild);
            var open = await helper.Ask<GetSupportInfoReply>(new GetSupportInfoRequest { GuildId = guild });
            foreach (var request in open.SupportStatuses)
                await helper.Ask<HelpSupportInfoReply>(new HelpSupportInfoRequest { GuildId = guild, SupportId = request.SupportId });
        }
    }

    /// <summary>Somebody new would like to come into each guild that a player has founded.</summary>
    private async Task Knock()
    {
        var newcomer = await Invent();
        var guilds = await newcomer.Ask<RecommendGuildListReply>(new RecommendGuildListRequest { MaxGuildCount = 20 });
        // Guilds with a member of this crowd are left out, which leaves those founded by others.
        // The newcomer isn't added to members, so he neither talks nor helps later.
        foreach (var guild in guilds.GuildInfo.Where(guild => members.TrueForAll(member => member.Guild != guild.GuildId)))
            await newcomer.Ask<JoinGuildReply>(new JoinGuildRequest { JoinGuildId = guild.GuildId });
    }
}
