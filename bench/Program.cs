/*
 * Picks one bench by its name from the command line and runs it.
 */
using Varrowmede.Bench;

// The entry for the crowd joins two delegates, which run in this order: first the fight, then the
// drawing.
var benches = new Dictionary<string, Action>
{
    ["crowd"] = FightBench.RunCrowd + (Action)DrawBench.RunCrowd,
    ["draw"] = DrawBench.Run,
    ["fight"] = FightBench.Run,
    ["game"] = GameBench.Run,
    ["ground"] = GroundBench.Run,
    ["guild"] = GuildBench.Run,
    ["interface"] = InterfaceBench.Run,
    ["path"] = PathBench.Run,
    ["town"] = TownBench.Run,
};

// Anything but exactly one known name leads to the usage text and exit code 1.
if (args is [var name] && benches.TryGetValue(name, out var run))
{
    run();
    return 0;
}

Console.WriteLine($"Measures one thing. Usage: bench {string.Join(" | ", benches.Keys)}");
return 1;
