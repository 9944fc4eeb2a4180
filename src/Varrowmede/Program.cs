using Varrowmede;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data.Check;
using Varrowmede.Engine;

if (args is ["check", .. var wishes])
    return ContentCheck.Tell(AssetStore.FindFolder(), Console.Out, tidy: wishes.Contains("--tidy")) ? 0 : 1;

if (args is ["maps", .. var words])
    return MapCommand.Run(words, AssetStore.FindFolder(), Console.Out) ? 0 : 1;

if (args is ["fights", .. var numbers])
    return FightCommand.Run(numbers, AssetStore.FindFolder(), Console.Out) ? 0 : 1;

if (args is ["runs", .. var counts])
    return RunsCommand.Run(counts, Console.Out) ? 0 : 1;

if (ProgramOptions.Parse(args) is { } options)
    return Launcher.Run(options);

Console.WriteLine(ProgramOptions.Help);
return args is ["--help"] ? 0 : 2;
