using Varrowmede.Engine;
using Varrowmede.Server;
using Varrowmede.Tools;
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>
/// The command <c>lab</c>: speaks to a game server by hand, and tells whether it does all that the game relies on.
/// </summary>
internal static class LabCommand
{
    private const int Increased = 123;

    /// <summary>Answers whether the server did everything as it should.</summary>
    /// <param name="place">Its address, or a file with settings; null: a new server of our own.</param>
    public static bool Run(string? place, TextWriter output)
    {
        using var server = place == null ? new GameServer(new ServerOptions { Report = output.WriteLine }) : null;
        using var host = new Host();
        using var scope = host.Enter();
        host.SetService(File.Exists(place)
            ? BuildSettings.Load(place)
            : new BuildSettings { GameServer = place ?? server!.Address });
        var lab = new KLab(output.WriteLine);
        var isFine = Wait(Try(lab));
        output.WriteLine(isFine ? "the server does what it should" : "the server does not do what it should");
        return isFine;

        bool Wait(Task<bool> work)
        {
            while (!work.IsCompleted)
                host.Tick();
            return work.GetAwaiter().GetResult();
        }
    }

    private static async Task<bool> Try(KLab lab)
    {
        // who has not logged in saves nothing
        if (await lab.Save() || await lab.Login() == null)
            return false;

        Func<Task<bool>>[] steps =
        [
            lab.Save, lab.Cmd, lab.Cmd, lab.Cmd2, lab.Cmd3, lab.Cmd3, lab.Cmd3, lab.Cmd4, lab.Cmd4_2, lab.CmdFail, lab.Cmd,
        ];
        foreach (var step in steps)
        {
            if (!await step())
                return false;
        }

        // the server has all of it, and whoever logs in anew gets it
        return lab.Data.StackableItems[0].Count == 222 + Increased && (await lab.Login())?.File?.Data?.Equals(lab.Data) == true;
    }
}
