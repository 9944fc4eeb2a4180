using System.Runtime.InteropServices;

namespace Varrowmede.Engine;

/// <summary>
/// Real time whose elapsed part also counts while the machine sleeps, and never minds who changes the date. The system's
/// usual counter does so on Windows only.
/// </summary>
public sealed partial class SteadyTime : TimeProvider
{
    private const int SinceBootOnLinux = 7;
    private const int SinceBootOnMac = 6;

    private static readonly int? clock =
        OperatingSystem.IsLinux() ? SinceBootOnLinux : OperatingSystem.IsMacOS() ? SinceBootOnMac : null;

    public override long TimestampFrequency => clock == null ? base.TimestampFrequency : 1_000_000_000;

    public override long GetTimestamp()
    {
        if (clock is not { } id)
            return base.GetTimestamp();

        Marshal.ThrowExceptionForHR(ReadClock(id, out var time));
        return (time.Seconds * TimestampFrequency) + time.Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Moment time);

    private readonly record struct Moment(nint Seconds, nint Nanoseconds);
}
