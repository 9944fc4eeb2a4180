namespace Varrowmede.Runtime;

/// <summary>How a run starts: with the opening, the first time, or straight to the menu.</summary>
public enum LoadingMode
{
    INTRO,
    NORMAL,
}
