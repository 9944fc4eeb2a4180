namespace Varrowmede.Server;

/// <summary>What a server is given from outside.</summary>
public sealed record ServerOptions
{
    /// <summary>Folder of the database; made when it is missing.</summary>
    public required string DataFolder { get; init; }

    /// <summary>Port on this machine's loopback address; 0 takes any free one.</summary>
    public int Port { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;
}
