using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>Other lessons are behind the player, or still before him. 0: whatever.</summary>
public sealed class CheckIntro : Condition
{
    public int MustFinish { get; init; }

    public int MustNotFinished { get; init; }

    private static UserData Player => KGameRuntime.Instance.UserData;

    public override bool Check() => (MustFinish == 0 || Player.IsIntroFinished(MustFinish))
        && (MustNotFinished == 0 || !Player.IsIntroFinished(MustNotFinished));
}

/// <summary>The player has met a situation, or not.</summary>
public sealed class CheckIntroValue : Condition
{
    public required SaveStates Value { get; init; }

    public bool Done { get; init; }

    public override bool Check() => KGameRuntime.Instance.UserData.IntroSaveState((int)Value) == Done;
}

/// <summary>A dialog is on top.</summary>
public sealed class CheckTopDialog : Condition
{
    public required Dialog DialogName { get; init; }

    public override bool Check() => KUIManager.Instance.GetTop()?.DialogName == DialogName;
}

/// <summary>The master mode is open.</summary>
public sealed class CheckMasterMode : Condition
{
    public override bool Check() => UserData.MasterModeIsOpened;
}

/// <summary>The post house has risen.</summary>
public sealed class MainBuildingReachedLevelTwo : Condition
{
    public override bool Check() => KGameRuntime.Instance.UserData.MainBuildingLevel > 1;
}
