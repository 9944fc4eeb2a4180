using Varrowmede.Engine;
using Xunit.Sdk;

namespace Varrowmede.Game.Tests;

/// <summary>The errors in a log that the test has not looked at.</summary>
internal sealed class UnseenErrors
{
    [ThreadStatic]
    private static bool hasFailed;

    private readonly List<string> messages = [];

    /// <summary>What ends a failing test must not hide why it failed.</summary>
    static UnseenErrors() => AppDomain.CurrentDomain.FirstChanceException += (_, thrown) =>
        hasFailed |= thrown.Exception is XunitException or TimeoutException;

    public UnseenErrors(Host host)
    {
        hasFailed = false;
        host.Log.OnError(entry => messages.Add($"{entry.Tag}: {entry.Message}"));
    }

    public void Clear() => messages.Clear();

    public void FailIfAny()
    {
        if (messages.Count > 0 && !hasFailed)
            Assert.Fail($"The test did not expect these errors:\n{string.Join('\n', messages)}");
    }
}
