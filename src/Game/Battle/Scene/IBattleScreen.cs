using System.Numerics;

namespace Varrowmede.Battle.Scene;

/// <summary>What a battle asks of the screen that shows it. Without one it runs all the same.</summary>
public interface IBattleScreen
{
    /// <summary>Direction of the stick in x and y, and how far it is pushed in z.</summary>
    Vector3 Joystick => Vector3.Zero;

    /// <summary>Whether no dialog covers the battle.</summary>
    bool IsOnTop => true;

    void CancelJoystick() { }

    /// <summary>Shows the seconds until the next wave.</summary>
    void UpdateRefreshTime(float seconds) { }

    /// <summary>Shows how many waves have come.</summary>
    void UpdateMonsterLayer(int layer) { }

    /// <summary>Asks the player to walk up the room.</summary>
    void StartUpTips() { }

    void EndUpTips() { }

    /// <summary>The hero lies on the ground: the player may get him up, or the run ends.</summary>
    void OnPlayerDied() { }
}
