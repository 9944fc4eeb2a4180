using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Map;

/// <summary>
/// The place where a battle is fought: the current room with its obstacles, who can go where and what stands between
/// two points. The battle's scene adds the fight.
/// </summary>
public abstract partial class BattleField(GroundWorld ground)
{
    /// <summary>Sine and cosine of the camera's tilt of 60 degrees.</summary>
    public const float CAM_CONV = 0.8660254f;

    public const float CAM_CONV_Y = 0.49999997f;

    private BattleNavigateMap? navigateMap;

    public GroundWorld Ground => ground;

    /// <summary>The room that is played now.</summary>
    public abstract BattleMap Map { get; }

    public BattleNavigateMap NavigateMap => navigateMap ??= new BattleNavigateMap(this);

    /// <summary>Cells are drawn square under the tilted camera, so on the ground they are deeper than wide.</summary>
    public static float BgLengthToBattle(float length) => length / CAM_CONV;

    public static float BgHeightToBattle(float length) => length / CAM_CONV_Y;

    public static float BattleLengthToBg(float length) => length * CAM_CONV;

    /// <summary>Makes the walking grid anew, as every new room needs it.</summary>
    public void SetupNavigation() => navigateMap = new BattleNavigateMap(this);
}
