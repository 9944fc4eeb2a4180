namespace Varrowmede.Engine;

/// <summary>Turns the real time between two pictures into whole ticks.</summary>
public sealed class Pacer
{
    /// <summary>After a long stop the program goes on from there instead of running after the lost time.</summary>
    private const int MostTicks = 6;

    private double owed;

    /// <summary>How far time has come from the last tick to the next, 0 to 1.</summary>
    public float Between { get; private set; }

    /// <summary>Ticks to run now.</summary>
    public int Advance(double seconds, float speed)
    {
        owed += seconds * speed / Clock.Step;
        var ticks = (int)owed;
        owed = ticks > MostTicks ? 0 : owed - ticks;
        Between = (float)owed;
        return Math.Min(ticks, MostTicks);
    }
}
