namespace Varrowmede.Battle.Entity;

/// <summary>The states that harm a creature. It may carry several.</summary>
[Flags]
public enum DebuffType
{
    NULL = 0,
    CORROSION = 1,
    FIRE = 2,
    FREEZE = 4,
    BLEED = 8,
    DIZZY = 16,
}
