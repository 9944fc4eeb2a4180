using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Varrowmede.Protocol.Api;
using Varrowmede.Server.Guilds;

namespace Varrowmede.Server;

/// <summary>
/// The game server of this machine: keeps accounts, records and mails of its players. Only programs on the same machine
/// reach it.
/// </summary>
public sealed class GameServer : IDisposable
{
    private const int MaxBodySize = 8 * 1024 * 1024;

    private readonly Action<string> report;
    private readonly ContentFiles content;
    private readonly Database database;
    private readonly ServerClock clock;
    private readonly Accounts accounts;
    private readonly Records records;
    private readonly Mailbox mailbox;
    private readonly Routes routes;
    private readonly GuildOffice? guilds;
    private readonly WebApplication web;

    public GameServer(ServerOptions options)
    {
        report = options.Report;
        content = new ContentFiles(options.ContentFolder);
        database = new Database(
            options.DataFolder,
            Accounts.Tables + SignInService.Tables + Records.Tables + Mailbox.Tables + Orders.Tables + GuildOffice.Tables,
            [Records.LogTable, .. GuildOffice.BusyTables],
            report);
        clock = new ServerClock(options.Time);
        accounts = new Accounts(database);
        mailbox = new Mailbox(database, clock);
        records = new Records(database, mailbox, clock, report);
        routes = new Routes(database, accounts);
        new LoginService(accounts, records, mailbox, clock, options.Welcome).AddTo(routes);
        new SignInService(database, options.Time).AddTo(routes);
        records.AddTo(routes);
        mailbox.AddTo(routes);
        new Orders(database).AddTo(routes);
        routes.Add("/v2/misc/heartbeat", () => $$"""{"server_time":{{clock.Now}}}""");
        routes.Add("/v2/push/update_token", () => """{"errCode":"OK"}""");

        // A rank among others needs others.
        routes.Add("/get_user_statistics", () => """{"err_code":"OK","user_level_clear_info":[]}""");

        if (options.HasGuilds)
            guilds = new GuildOffice(database, clock, accounts, records, routes, options, () => ChatAddress);
        web = BuildWeb(options.Port);
        Wait(() => web.StartAsync());
    }

    /// <summary>Scheme, host and port, without a slash at the end.</summary>
    public string Address => web.Urls.First();

    /// <summary>Host and port of the guilds' chat.</summary>
    public string ChatAddress => new Uri(web.Urls.Last()).Authority;

    /// <summary>What the chat of the guilds asks of every game. The player's own game gets it from here.</summary>
    public string ChatPassword => guilds?.Password ?? "";

    /// <summary>
    /// Where a damaged database was set aside, told once. What could be saved of it is in the new one.
    /// </summary>
    public string? TakeSetAside() => database.TakeSetAside();

    /// <summary>
    /// The players but this one whom a device still opens, the last one first: he may be one of them, who has lost what opened
    /// his account.
    /// </summary>
    public IReadOnlyList<FileV2> FindGuests(string accountId) => database.Run<IReadOnlyList<FileV2>>(
        () => [.. accounts.FindGuests().Where(id => id != accountId).Select(records.Find).OfType<FileV2>()]);

    /// <summary>Lets a device open this account, and no other any more.</summary>
    public void LetIn(string deviceId, string accountId) => database.Run(() =>
    {
        accounts.Forget(deviceId);
        accounts.Open(Credential.Types.CredentialType.Device, deviceId, accountId);
        return true;
    });

    /// <summary>Puts a mail with its rewards into a player's inbox.</summary>
    public void SendMail(string accountId, MailContent content, TimeSpan lifetime) =>
        database.Run(() => mailbox.Send(accountId, content, lifetime));

    public void Dispose()
    {
        guilds?.Close();
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        Wait(() => web.StopAsync(patience.Token));
        Wait(() => web.DisposeAsync().AsTask());
        database.Dispose();
    }

    /// <summary>On another thread: the rest of awaited work would come back to this one, which waits.</summary>
    private static void Wait(Func<Task> work) => Task.Run(work).Wait();

    private WebApplication BuildWeb(int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            if (guilds != null)
                GuildOffice.Listen(kestrel);
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = MaxBodySize;
        });
        builder.Services.AddSingleton<IHostLifetime, OwnersLifetime>();
        guilds?.AddTo(builder.Services);
        var application = builder.Build();
        if (guilds != null)
            GuildOffice.AddTo(application);
        application.Use((context, next) => context.GetEndpoint() == null ? Answer(context) : next(context));
        return application;
    }

    private async Task Answer(HttpContext context)
    {
        var request = context.Request;
        if (!IsFromGame(request))
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }

        if (await content.Answer(context))
            return;

        if (!HttpMethods.IsPost(request.Method) || !routes.Knows(request.Path))
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }

        if (request.Path.StartsWithSegments(GuildOffice.Path))
            context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = GuildOffice.MaxBodySize;
        using var reader = new StreamReader(request.Body);
        var body = await reader.ReadToEndAsync(context.RequestAborted);
        try
        {
            var reply = routes.Answer(request.Path, TokenOf(request.Headers.Authorization.ToString()), body, context.RequestAborted);
            context.Response.ContentType = "application/json; charset=utf-8";
            await context.Response.WriteAsync(reply, context.RequestAborted);
        }
        catch (RefusedException refusal)
        {
            report($"{request.Path}: {refusal.Message.ReplaceLineEndings(" ")}");
            context.Response.StatusCode = refusal.Status;
        }
        catch (SqliteException error) when (Database.IsDiskTrouble(error))
        {
            report($"{request.Path}: {error.Message}");
            context.Response.StatusCode = StatusCodes.Status507InsufficientStorage;
        }
        catch (Exception error) when (!context.RequestAborted.IsCancellationRequested)
        {
            report($"{request.Path}: {error}");
            context.Response.StatusCode = StatusCodes.Status500InternalServerError;
        }
    }

    /// <summary>A web page in a browser of this machine can send requests too, but not without telling where it is from.</summary>
    private static bool IsFromGame(HttpRequest request) =>
        request.Host.Host is "127.0.0.1" or "localhost" && request.Headers.Origin.Count == 0;

    internal static string TokenOf(string authorization)
    {
        const string Scheme = "bearer ";
        return authorization.StartsWith(Scheme, StringComparison.OrdinalIgnoreCase) ? authorization[Scheme.Length..] : "";
    }

    /// <summary>Signals to end are for the program that the server lives in; by default the web host would swallow them.</summary>
    private sealed class OwnersLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellation) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellation) => Task.CompletedTask;
    }
}
