using Varrowmede;
using Varrowmede.Data.Check;
using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Util;

if (args is ["check", .. var wishes])
    return ContentCheck.Tell(AssetStore.FindFolder(), Console.Out, tidy: wishes.Contains("--tidy")) ? 0 : 1;

if (ProgramOptions.Parse(args) is not { } options)
{
    Console.WriteLine(ProgramOptions.Help);
    return args is ["--help"] ? 0 : 2;
}

using var logFile = new LogFile(options.DataFolder);
using var host = new Host(new HostOptions
{
    DataFolder = options.DataFolder,
    Seed = Random.Shared.Next(),
    RealTime = options.IsHeadless ? null : TimeProvider.System,
});
host.Log.AddSink(logFile.Write);
host.Log.AddSink(ConsoleLog.Write);
host.SetService(BuildSettings.Load(options.ConfigFile));

using var scope = host.Enter();
var game = new Node("First").Add<KGameRuntime>();
while (host.IsRunning && !game.IsReady && !game.InitTask.HasFailed)
    host.Tick();
return game.IsReady ? 0 : 1;
