using System.Globalization;
using Varrowmede.Server;

// The server alone, for several clients on this machine: Varrowmede.Server [data folder] [port] [folder of packs]
using var server = new GameServer(new ServerOptions
{
    DataFolder = args.ElementAtOrDefault(0) ?? "data",
    ContentFolder = args.ElementAtOrDefault(2) ?? "content",
    Port = int.Parse(args.ElementAtOrDefault(1) ?? "6260", CultureInfo.InvariantCulture),
    Report = Console.Error.WriteLine,
});
Console.WriteLine(server.Address);

// It may be stopped by force at any time: what it has answered is on the disk.
Thread.Sleep(Timeout.Infinite);
