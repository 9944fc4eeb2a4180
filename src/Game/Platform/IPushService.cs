namespace Varrowmede.Platform;

/// <summary>A service that brings messages to the closed game and takes events of its own.</summary>
public interface IPushService
{
    /// <summary>Hears the address under which this device gets messages, from any thread, and again when it changes.</summary>
    event Action<string?>? TokenReceived;

    bool TokenRegistrationOnInitEnabled { get; set; }

    /// <summary>0: the service can be used here.</summary>
    Task<int> CheckDependencies();

    Task RequestPermission();

    void LogEvent(string name, IReadOnlyDictionary<string, string> parameters);
}
