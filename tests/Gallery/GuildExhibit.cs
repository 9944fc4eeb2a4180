/*
 * Runs a server in this process, fills it with a crowd and starts the game against it. The
 * constructor does this in a fixed order, and Visit then waits in a routine until the game is
 * ready, joins the crowd's home guild and opens the dialog from the reply. The object owns server
 * and crowd, so it has to live as long as the game is shown.
 */
using System.Collections;
using Varrowmede.Crowd;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Meta.Guild;
using Varrowmede.Meta.Guild.Logic;
using Varrowmede.Meta.Intro;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Gallery;

/// <summary>The whole game among invented players, to see the screens of guilds alive.</summary>
internal sealed class GuildExhibit : IDisposable
{
    public const string Address = "guild";

    private readonly GameServer server = new(new ServerOptions { Report = Console.WriteLine });
    private readonly GuildCrowd crowd;

    public GuildExhibit(Host host)
    {
        // Waits for the crowd to be complete, as Visit needs its home guild.
        crowd = Task.Run(() => GuildCrowd.Fill(server)).Result;
        _ = Task.Run(() => crowd.Live());
        host.Service<Preferences>().Set(IntroManager.KEY_OPENING, 1);
        // The settings must be in place before the runtime is added below, as they carry the
        // address of the server.
        host.SetService(new BuildSettings
        {
            Lessons = false, Open = OpenParts.All, GameServer = server.Address, StatisticsServer = server.Address,
            ChatPassword = server.ChatPassword,
        });
        new Node("First").Add<KGameRuntime>().StartRoutine(Visit());
    }

    public void Dispose()
    {
        // The crowd was built on the server, so it goes first.
        crowd.Dispose();
        server.Dispose();
    }

    /// <summary>Takes the player into a guild and shows it as soon as he is at home.</summary>
    private IEnumerator Visit()
    {
        yield return Wait.Until(() => KGameRuntime.Instance.IsReady);
        GuildRequest.Send<JoinGuildReply>(
            new JoinGuildRequest { JoinGuildId = crowd.Home }, null, _ => new GuildDialog(GuildDialog.Tab.Chat).Open());
    }
}
