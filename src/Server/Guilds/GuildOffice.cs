using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;

namespace Varrowmede.Server.Guilds;

/// <summary>All that a server does for guilds: it answers requests, and their chat has a port of its own.</summary>
internal sealed class GuildOffice
{
    public const string Tables = GuildBook.Tables + GuildTalk.Tables + GuildHelp.Tables + GuildCellars.Tables;

    /// <summary>The chat changes all the time. What is asked for in it has the numbers of its lines, so they go together.</summary>
    public static readonly string[] BusyTables = ["guild_lines", "guild_requests"];

    /// <summary>Where all requests about guilds go, none of which has much to say.</summary>
    public const string Path = "/v2/guild";
    public const int MaxBodySize = 16 * 1024;

    private const int MaxLineSize = 8 * 1024;
    private const int RequestsAtOnce = 60;
    private const int RequestsPerSecond = 10;

    private readonly ChatRooms rooms = new();
    private readonly ChatService chat;

    /// <param name="chatAddress">Tells where the chat is found, once the server runs.</param>
    public GuildOffice(
        Database database, ServerClock clock, Accounts accounts, Records records, Routes routes, ServerOptions options,
        Func<string> chatAddress)
    {
        Password = ChatPasswordFile.Open(options.DataFolder);
        BringMomentsBack(database, clock.Now);
        var book = new GuildBook(database);
        var talk = new GuildTalk(database, clock, rooms);
        var help = new GuildHelp(database, clock, book, talk);
        records.Stored += (accountId, record) => help.Settle(accountId, record.GuildHelpInfos?.ClaimedAwards ?? []);
        chat = new ChatService(database, accounts, book, talk, rooms, options.Time, Password);
        var asked = new GuildRoutes(routes, new Pace(RequestsAtOnce, RequestsPerSecond, options.Time));
        new GuildService(database, clock, book, talk, help).AddTo(asked);
        help.AddTo(asked);
        new GuildCellars(database, clock, book, talk).AddTo(asked);
        chat.AddTo(asked, chatAddress);
    }

    public string Password { get; }

    /// <summary>Without a certificate, one port speaks either this or what the game's other requests speak.</summary>
    public static void Listen(KestrelServerOptions kestrel) =>
        kestrel.Listen(IPAddress.Loopback, 0, port => port.Protocols = HttpProtocols.Http2);

    public void AddTo(IServiceCollection services)
    {
        services.AddSingleton(chat);
        services.AddGrpc(grpc => grpc.MaxReceiveMessageSize = MaxLineSize);
    }

    public static void AddTo(WebApplication web) => web.MapGrpcService<ChatService>();

    /// <summary>Sends all talkers home.</summary>
    public void Close() => rooms.Close();

    /// <summary>A date that was ahead once has left moments that have not come yet. They count as now.</summary>
    private static void BringMomentsBack(Database database, long now)
    {
        database.Execute($"UPDATE guild_requests SET made = min(made, {now}), repeated = min(repeated, {now})");
        database.Execute($"UPDATE guild_removals SET until = min(until, {now + GuildLimits.RemovalPause})");
        database.Execute($"UPDATE guild_buffs SET expires = min(expires, {now + GuildLimits.LongestCard})");
    }
}
