namespace Varrowmede.Battle;

/// <summary>Small numbers that skills leave on a battle object.</summary>
public enum TempInfoKey
{
    NAIL_LAST_ATTACK,
    REBOUNCE_COUNT,
    BOUNCE_BETWEEN_OBJECT_COUNT,
    FX_CD_BLOOD_OR_BULLET_DIE,
    FX_CD_DMG_TXT,
    COLLIDE_LAST_ATTACK,
    EXPLODED,
    TRANSGENIC,
    LAUNCH_TIME,
    LAST_CAST_TIME,
    STATE_ROLL,
}
