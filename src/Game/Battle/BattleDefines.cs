namespace Varrowmede.Battle;

/// <summary>Numbers that the whole battle shares. Lengths are units, times seconds, angles degrees.</summary>
public static class BattleDefines
{
    /// <summary>
    /// The brains of the hero, of what only stands there, and of the traps; <see cref="PLAYER_CHARGE"/> is the dash.
    /// </summary>
    public const int SOUL_PLAYER = 20000;
    public const int EMPTY_SOUL_ID = 20037;
    public const int SOUL_NAIL = 30001;
    public const int SOUL_SAW = 30002;
    public const int PLAYER_CHARGE = 15040;

    /// <summary>The skill by which monsters share their health.</summary>
    public const int SHARE_LIFE = 600;

    public const float INGAME_CREATE_IDLE = 0.2f;
    public const float MONSTER_LAUNCH_TIME = 0.05f;
    public const float FIND_PATH_INERVAL = 0.5f;

    /// <summary>Shots fly this high and are this wide; those fired side by side keep a gap.</summary>
    public const float BULLET_Y = 1.8f;
    public const float BULLET_W = 0.15f;
    public const float BULLET_LINE_GAP = 0.4f;

    /// <summary>Above this height nothing is hit.</summary>
    public const float IGNORE_COLLISION_HEIGHT = 3.3f;
    public const float OBSTACLE_COLLIDER_SIZE = 1;
    public const float STONE_HEIGHT_FOR_SHADOW = 1.6f;

    public const float TURN_SPEED = 650;
    public const float ATTACK_TURN_TIME = 0.00001f;
    public const float HIT_RECOVER_KNOCKBACK_RATE = 0.15f;
    public const int DAMAGE_LEAN_BACK_ANGLE = 30;

    /// <summary>How fast the pale part of a health bar follows, in bars a second.</summary>
    public const float HP_LESS_SPEED = 0.3f;
    public const float BOSS_HP_LESS_SPEED = 0.03f;

    public const int BUTTLE_ARE_AVAULABLE = 7;

    /// <summary>The pictures of a saw's rail: straight, corner, crossing, and the blade across and along.</summary>
    public const int IDX_SAW = 0;
    public const int IDX_SAWCORNER = 1;
    public const int IDX_SAWCROSS = 2;
    public const int IDX_SAWBLADEH = 3;
    public const int IDX_SAWBLADEV = 4;

    /// <summary>How long an object waits until it shows an effect of this kind again; 0: it never waits.</summary>
    public static float GetFxCd(TempInfoKey key) => key switch
    {
        TempInfoKey.FX_CD_BLOOD_OR_BULLET_DIE => 0.6f,
        TempInfoKey.FX_CD_DMG_TXT => 0.1f,
        _ => 0,
    };
}
