using System.Diagnostics;
using Varrowmede.Engine;

namespace Varrowmede.Runtime;

/// <summary>A stopwatch that logs the time since its last tick.</summary>
public sealed class KProfiler
{
    private readonly Stopwatch sw = Stopwatch.StartNew();

    public static KProfiler Create() => new();

    public void Tick(string tag)
    {
        Host.Current.Log.Info("profiler", $"KProfiler [ {sw.Elapsed.TotalMilliseconds:F2} ] ms {tag}");
        sw.Restart();
    }
}
