using Varrowmede.Protocol.Api;

namespace Varrowmede.Server;

/// <summary>What a server is given from outside.</summary>
public sealed record ServerOptions
{
    /// <summary>Folder of the database. None: all is forgotten at the end, as tests want it.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Folder with the packs of chapters that the game fetches. None: there are none.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>The letter that every new player finds in his mail. None: his mail is empty.</summary>
    public MailContent? Welcome { get; init; }

    /// <summary>Port on this machine's loopback address; 0 takes any free one.</summary>
    public int Port { get; init; }

    /// <summary>Players may found guilds here.</summary>
    public bool HasGuilds { get; init; } = true;

    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Hears why a request failed, on any thread. Its sender is told only that it did.</summary>
    public Action<string> Report { get; init; } = _ => { };
}
