using System.Text.Json;
using Varrowmede.Engine;

namespace Varrowmede.Platform.Desktop;

/// <summary>There are no push messages here, so no address for them ever comes. Events join the other statistics.</summary>
internal sealed class DesktopPush : IPushService
{
    event Action<string?>? IPushService.TokenReceived
    {
        add { }
        remove { }
    }

    public bool TokenRegistrationOnInitEnabled { get; set; }

    public Task<int> CheckDependencies() => Task.FromResult(0);

    public Task RequestPermission() => Task.CompletedTask;

    public void LogEvent(string name, IReadOnlyDictionary<string, string> parameters) =>
        Host.Current.Service<DesktopTracking>().Write(name, JsonSerializer.Serialize(parameters));
}
