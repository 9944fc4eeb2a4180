using System.Diagnostics;
using Google.Protobuf;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Server;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta.Guild;

/// <summary>Several whole games on one server, each on its own device.</summary>
public sealed class GuildPlayers : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private readonly string folder = Directory.CreateTempSubdirectory("guilds").FullName;
    private readonly List<GuildPlayer> players = [];
    private readonly TimeProvider time;
    private GameServer server;

    public GuildPlayers(TimeProvider? time = null)
    {
        this.time = time ?? TimeProvider.System;
        server = Start(port: 0);
    }

    public GuildPlayer Add(string name)
    {
        var player = new GuildPlayer(name, this, server);
        players.Add(player);
        return player;
    }

    /// <summary>Ends the server and starts it again, where the games look for it.</summary>
    /// <param name="meanwhile">What happens while nobody answers.</param>
    public void RestartServer(Action? meanwhile = null)
    {
        var port = new Uri(server.Address).Port;
        server.Dispose();
        meanwhile?.Invoke();
        server = Start(port);
    }

    /// <summary>Lets all games go on until something has come true. What others do needs real time.</summary>
    public void Until(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed < Patience, string.Join('\n', players.SelectMany(player => player.Game.Log.TakeLast(12))));
            foreach (var player in players)
                player.Game.Host.Tick();
        }
    }

    public void Dispose()
    {
        for (var i = players.Count - 1; i >= 0; i--)
            players[i].Game.Dispose();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private GameServer Start(int port) => new(new ServerOptions { DataFolder = folder, Port = port, Time = time });
}

public sealed class GuildPlayer
{
    private readonly GuildPlayers all;

    public GuildPlayer(string name, GuildPlayers all, GameServer server)
    {
        this.all = all;
        Game = GameFixture.Start(null, server.Address, OpenParts.Guild, server.ChatPassword);
        Record.UserName = name;
        Id = Record.UserId;
        Send(GameEvents.UpdateUserInfo.Create());
    }

    public GameFixture Game { get; }

    public string Id { get; }

    public UserData Record => Game.Host.Service<UserData>();

    public GuildLogic Logic
    {
        get
        {
            using (Game.Host.Enter())
                return KGameRuntime.Instance.GetLogic<GuildLogic>()!;
        }
    }

    /// <summary>The lines that he sees, with who said them.</summary>
    public IEnumerable<string> Lines
    {
        get
        {
            using (Game.Host.Enter())
                return [.. Logic.Messages.Where(line => line.Content != "").Select(line => $"{line.NickName}: {line.Content}")];
        }
    }

    public void Send(IGameEvent wish)
    {
        using (Game.Host.Enter())
            KGameRuntime.Instance.GetEventComp().Send(wish);
    }

    public void Say(string text) => Send(new GameEvents.SendGuildChatMsg(text));

    /// <summary>Asks the server and waits for the reply.</summary>
    public TReply Ask<TReply>(IMessage request)
        where TReply : class, IMessage, new()
    {
        TReply? answer = null;
        using (Game.Host.Enter())
            GuildRequest.Send<TReply>(request, null, reply => answer = reply);
        all.Until(() => answer != null);
        return answer!;
    }

    /// <summary>Looks which guild he is in, and waits until he can talk there.</summary>
    public void Enter()
    {
        Send(new GameEvents.CheckGuild());
        all.Until(() => Logic.State == ConnectState.CONNECTED && Logic.IsHistoryLoaded);
    }
}
