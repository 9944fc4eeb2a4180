namespace Varrowmede.Runtime;

/// <summary>Where the game's clock has its time from.</summary>
public enum TimeType
{
    LOCAL,
    SERVER,
}
