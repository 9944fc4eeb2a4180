using Varrowmede.Engine;

namespace Varrowmede.Battle.Trial;

/// <summary>A fight that nobody sees. It lets the code of fights be compiled by the time the player's first one begins.</summary>
public static class Rehearsal
{
    /// <summary>Plays it beside the game, where a processor has nothing else to do.</summary>
    public static void Begin()
    {
        if (Environment.ProcessorCount > 2)
            new Thread(Play) { IsBackground = true, Priority = ThreadPriority.BelowNormal }.Start();
    }

    private static void Play()
    {
        try
        {
            FightCommand.PlayOne(seed: 1, order: null, AssetStore.FindFolder(), errors: []);
        }
        catch (Exception)
        {
            // whatever is wrong shows in the player's own fight; this one must not end the game
        }
    }
}
