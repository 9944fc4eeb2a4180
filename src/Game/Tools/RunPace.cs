using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Ui;

namespace Varrowmede.Tools;

/// <summary>How soon a run lets its player choose, and how much of it he only walks.</summary>
public sealed class RunPace
{
    private float seconds;
    private float idle;

    /// <summary>Seconds until he could take one thing or leave it; null: never.</summary>
    public float? FirstChoice { get; private set; }

    /// <summary>The share of the time in which there was neither an enemy nor a dialog.</summary>
    public float IdleShare => seconds > 0 ? idle / seconds : 0;

    /// <summary>Counts a moment of the run.</summary>
    public void Count(float time, BattleScene scene, KGameDialogBase top)
    {
        seconds += time;
        var isWalking = top is GameDialog;
        if (isWalking && scene.Monsters.Count == 0)
            idle += time;
        if (FirstChoice == null && (!isWalking || scene.ThisLvObjectRoot.FindAll<AutoResponseEffect>().Exists(loot => loot.IsWeapon)))
            FirstChoice = seconds;
    }
}
