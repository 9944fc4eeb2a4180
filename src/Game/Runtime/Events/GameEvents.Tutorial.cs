namespace Varrowmede.Runtime.Events;

/// <content>What lessons wait for, and what they tell when they go on.</content>
public static partial class GameEvents
{
    public sealed class OnIntroStepFinished : KGameEventBaseNoDefaultCreate<OnIntroStepFinished>
    {
        public int group;
        public int step;

        public static OnIntroStepFinished Create(int group, int step) =>
            Create((group, step), static (made, v) => (made.group, made.step) = v);
    }

    /// <summary>The player tapped what a lesson points at.</summary>
    public sealed class OnClickIntroTarget : KGameEventBase<OnClickIntroTarget>;

    public sealed class OnPointerUpIntroTarget : KGameEventBase<OnPointerUpIntroTarget>;

    /// <summary>He tapped beside it.</summary>
    public sealed class OnClickIntroMask : KGameEventBase<OnClickIntroMask>;

    /// <summary>The scene of the very first start is over, and all that was loaded behind it is there.</summary>
    public sealed class OnOpeningVideoFinished : KGameEventBase<OnOpeningVideoFinished>;

    /// <summary>The player looks at the chapters by night.</summary>
    public sealed class OnMasterBtnClicked : KGameEventBase<OnMasterBtnClicked>;

    public sealed class OnTalentBtnClicked : KGameEventBase<OnTalentBtnClicked>;

    public sealed class OnEquipmentDetailBtnClicked : KGameEventBase<OnEquipmentDetailBtnClicked>;

    public sealed class OnForgeBuild : KGameEventBase<OnForgeBuild>;

    public sealed class OnForgeStartProduce : KGameEventBase<OnForgeStartProduce>;

    public sealed class OnWorkshopStartProduce : KGameEventBase<OnWorkshopStartProduce>;
}
