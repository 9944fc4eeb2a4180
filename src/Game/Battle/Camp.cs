namespace Varrowmede.Battle;

/// <summary>The sides of a fight.</summary>
[Flags]
public enum Camp
{
    NEUTRAL = 1,
    PLAYER = 2,
    MONSTER = 4,
}
