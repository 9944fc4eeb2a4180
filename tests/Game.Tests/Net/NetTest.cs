using Google.Protobuf;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Server;

namespace Varrowmede.Game.Tests.Net;

/// <summary>Base of tests in which a player comes back to his server, over a line that has troubles.</summary>
public abstract class NetTest : IDisposable
{
    private readonly string devices = Directory.CreateTempSubdirectory("devices").FullName;

    /// <summary>Where the next game is opened.</summary>
    protected string Device { get; set; } = "first";

    protected GameServer Server { get; } = new(new ServerOptions());

    /// <summary>The line of the game that was opened last.</summary>
    protected TroubledNetwork Line { get; private set; } = new();

    protected static UserData Player => UserData.Current;

    public virtual void Dispose()
    {
        Server.Dispose();
        Directory.Delete(devices, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Opens the game on the player's device, up to its start.</summary>
    protected GameFixture Open(params Trouble[] troubles)
    {
        var options = new HostOptions
        {
            DataFolder = Path.Combine(devices, Device, "data"),
            KeyFile = Path.Combine(devices, Device, "key"),
        };
        var game = new GameFixture(options, Server.Address);
        Line = new TroubledNetwork();
        Line.Plan(troubles);
        game.Host.SetService(new Connection(Line));
        return game;
    }

    /// <summary>Opens the game and waits for the home screen.</summary>
    protected GameFixture Play()
    {
        var game = Open();
        game.TickUntil(() => KGameRuntime.Instance.IsReady);

        // let the answers to what a start asks come in
        game.Tick(seconds: 0.5);
        return game;
    }

    protected IEnumerable<T> Sent<T>()
        where T : IMessage, new() => Line.Sent
        .Where(request => request.Path == RequestPath.Of<T>())
        .Select(request => KProto.Parse<T>(request.Body));
}
