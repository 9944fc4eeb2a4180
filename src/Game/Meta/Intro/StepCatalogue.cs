namespace Varrowmede.Meta.Intro;

/// <summary>The kinds of steps. Files write them with a small first letter.</summary>
public enum IntroStep
{
    /// <summary>The opening is over: the first lesson begins.</summary>
    StartBeginnerBattle,

    /// <summary>A weapon for the hero of the first lesson.</summary>
    CreateWeapon,

    /// <summary>A line when he comes into a room.</summary>
    Cartridge,

    /// <summary>He stands at a weapon and shall take it.</summary>
    PickWeapon,

    /// <summary>Another line in the same room.</summary>
    TalkInBattle,

    /// <summary>The rest of the first lesson, which ends with its battle: no event begins this step.</summary>
    FinishBeginnerBattle,

    /// <summary>The way out of danger, tried once where there is none.</summary>
    Dash,

    /// <summary>A line.</summary>
    Talk,

    /// <summary>A button to press.</summary>
    Btn,

    /// <summary>The way to the shop, for who has no good thing yet, and its free turn.</summary>
    GoToFreeChest,
    FreeChest,

    /// <summary>Another hero.</summary>
    SelectCharacter,

    /// <summary>The chest of a chapter.</summary>
    ChapterRewardAndMaster,

    /// <summary>The way to equipment that was just made, the piece itself, and to put it on.</summary>
    ToHeroPageAfterForge,
    EquipmentByForge,
    WearEquipment,
    EquipmentBtnGroup,

    /// <summary>What the hero wears.</summary>
    EquipmentSlot,

    /// <summary>The way to the page where equipment gets better, and its parts.</summary>
    UpgradeEquipment,
    ChangeWorkbenchTab,
    QualityUpEquipment,
    DismantleSelect,
    DismantleBtn,

    /// <summary>A piece from the forge.</summary>
    ForgeArmor,
    CollectForge,

    /// <summary>The first look at the talents, and the first one that rises.</summary>
    StartTalent,
    UpgradeTalent,

    /// <summary>The first piece of the forge, hurried for nothing.</summary>
    SpeedUpForge,

    /// <summary>What the post house is for, and its next level.</summary>
    IntroMainBuilding,
    MainBuildingUpgrade,

    /// <summary>The study.</summary>
    Workshop,

    /// <summary>The way to a place for a forge.</summary>
    PrepareBuildForge,

    /// <summary>The button that builds.</summary>
    BuildBtn,

    /// <summary>A place where something can be built.</summary>
    Building,
    BuildingForge,

    /// <summary>The forge that stands ready.</summary>
    ClickForge,

    /// <summary>What a building has for the player.</summary>
    CollectableBubble,

    /// <summary>A button about a building, and the dialog behind it.</summary>
    BuildingMiniBtn,
    BuildingUpgrade,

    /// <summary>A building hurried for nothing.</summary>
    SpeedUp,
}

/// <summary>
/// Says which parts each kind of step may have. Triggers are tried, conditions asked and actions begun in this order.
/// </summary>
public static class StepCatalogue
{
    private static readonly Dictionary<IntroStep, Type[]> parts = new()
    {
        [IntroStep.StartBeginnerBattle] = [typeof(IntroTriggerOpening), typeof(IntroStartBeginnerBattle)],
        [IntroStep.CreateWeapon] = [typeof(IntroTriggerBeginnerLvStart), typeof(CreateWeapon)],
        [IntroStep.Cartridge] = [typeof(IntroTriggerBeginnerLvStart), typeof(DoTalk), typeof(DoPauseBattle), typeof(OnClickMask)],
        [IntroStep.PickWeapon] = [typeof(IntroTriggerOnCanPickWeapon), typeof(DoTalk), typeof(DoPauseBattle), typeof(OnClickTarget)],
        [IntroStep.TalkInBattle] = [typeof(OnStepFinished), typeof(DoPauseBattle), typeof(DoTalk), typeof(OnClickMask)],
        [IntroStep.FinishBeginnerBattle] = [],
        [IntroStep.Dash] = [typeof(OnGateOpened), typeof(HeroCanDash), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.Talk] = [typeof(OnPageChanged), typeof(OnStepFinished), typeof(OnDialogChanged), typeof(DoTalk), typeof(OnClickMask)],
        [IntroStep.Btn] =
        [
            typeof(OnStepFinished), typeof(OnPageChanged), typeof(OnDialogChanged),
            typeof(CheckIntro), typeof(CheckIntroValue), typeof(CheckIntroValue), typeof(DoTalk), typeof(OnClickTarget),
        ],
        [IntroStep.GoToFreeChest] =
        [
            typeof(OnPageChanged), typeof(LotteryUnlocked), typeof(LotteryUntried), typeof(CheckItemWithQuality),
            typeof(DoSkipToPage), typeof(DoTalk), typeof(OnClickTarget),
        ],
        [IntroStep.FreeChest] = [typeof(OnStepFinished), typeof(DoHighlightFreeDrawLottery), typeof(OnClickTarget)],
        [IntroStep.SelectCharacter] = [typeof(OnStepFinished), typeof(DoSelectOtherCharacter), typeof(OnClickTarget)],
        [IntroStep.ToHeroPageAfterForge] =
        [
            typeof(OnPageChanged), typeof(OnDialogChanged),
            typeof(CheckIntro), typeof(WearsNothing), typeof(CheckForgeEquipmentInBag), typeof(DoTalk), typeof(OnClickTarget),
        ],
        [IntroStep.ChapterRewardAndMaster] =
        [
            typeof(OnPageChanged), typeof(CheckChapterReward), typeof(CheckIntroValue), typeof(CheckMasterMode), typeof(CheckIntro),
            typeof(DoTalk), typeof(OnClickMask), typeof(OnClickTarget),
        ],
        [IntroStep.EquipmentByForge] =
        [
            typeof(OnPageChanged), typeof(CheckIntro), typeof(CheckForgeEquipmentInBag),
            typeof(DoHighlightEquipmentInBag), typeof(DoSaveStep), typeof(OnClickTarget),
        ],
        [IntroStep.WearEquipment] = [typeof(OnStepFinished), typeof(DoSkipEquip), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.EquipmentBtnGroup] = [typeof(OnStepFinished), typeof(DoSkipEquip), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.EquipmentSlot] =
        [
            typeof(OnStepFinished), typeof(CheckIntroValue), typeof(CheckIntroValue),
            typeof(DoHideDismantleBtn), typeof(DoHighlightEquipmentSlot), typeof(OnClickTarget),
        ],
        [IntroStep.UpgradeEquipment] =
        [
            typeof(OnPageChanged), typeof(WorkbenchModuleOpen), typeof(CheckIntro),
            typeof(DoSkipToPage), typeof(DoTalk), typeof(OnClickTarget),
        ],
        [IntroStep.ChangeWorkbenchTab] = [typeof(OnStepFinished), typeof(DoSendQuailtyUpRes), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.QualityUpEquipment] =
            [typeof(OnStepFinished), typeof(DoHighlightWorkbenchItem), typeof(OnPointerUpTarget), typeof(OnClickMask)],
        [IntroStep.DismantleSelect] =
        [
            typeof(OnDialogChanged), typeof(DoPresentItemForQualityUp), typeof(DoHighlightWorkbenchItem), typeof(OnPointerUpTarget),
        ],
        [IntroStep.DismantleBtn] = [typeof(OnStepFinished), typeof(CheckCanDismantle), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.ForgeArmor] = [typeof(OnStepFinished), typeof(CheckIntroValue), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.CollectForge] = [typeof(OnStepFinished), typeof(DoCollectForgeEquipment), typeof(OnClickTarget)],
        [IntroStep.StartTalent] =
        [
            typeof(OnPageChanged), typeof(TalentSystemUnlocked), typeof(CheckIntroValue), typeof(TalentStateCorrect),
            typeof(NoTalentHasRisen), typeof(TalentCanBePaid), typeof(DoTalk), typeof(OnClickTarget),
        ],
        [IntroStep.UpgradeTalent] = [typeof(OnStepFinished), typeof(DoTalk), typeof(OnPointerUpTarget)],
        [IntroStep.SpeedUpForge] =
        [
            typeof(OnStepFinished), typeof(OnPageChanged), typeof(OnDialogChanged), typeof(CheckIntro), typeof(CheckForgeCanSpeedUp),
            typeof(DoTalk), typeof(DoFreeSpeedUp), typeof(OnClickTarget), typeof(OnForgeFinished),
        ],
        [IntroStep.IntroMainBuilding] = [typeof(OnStepFinished), typeof(OnPageChanged), typeof(DoTalk), typeof(OnClickMask)],
        [IntroStep.MainBuildingUpgrade] =
            [typeof(OnPageChanged), typeof(MainBuildingCanButNotUpgrade), typeof(DoHighlightBuilding), typeof(OnPointerUpTarget)],
        [IntroStep.Workshop] =
        [
            typeof(OnPageChanged), typeof(OnBuildingUpgradeFinished), typeof(HasLv1Workshop), typeof(CheckIntroValue), typeof(CheckTopDialog),
            typeof(DoHighlightBuilding), typeof(OnPointerUpTarget),
        ],
        [IntroStep.PrepareBuildForge] =
        [
            typeof(OnPageChanged), typeof(CheckIntroValue), typeof(CheckIntro), typeof(CheckBuildingSpace), typeof(DoTalk),
            typeof(OnClickTarget),
        ],
        [IntroStep.BuildBtn] = [typeof(OnStepFinished), typeof(DoSelectBuildTarget), typeof(DoTalk), typeof(OnClickTarget)],
        [IntroStep.Building] =
            [typeof(OnPageChanged), typeof(OnStepFinished), typeof(CheckBuilding), typeof(DoHighlightSpace), typeof(OnPointerUpTarget)],
        [IntroStep.BuildingForge] =
            [typeof(OnStepFinished), typeof(OnPageChanged), typeof(CheckBuilding), typeof(DoHighlightSpace), typeof(OnPointerUpTarget)],
        [IntroStep.ClickForge] =
        [
            typeof(OnPageChanged), typeof(OnStepFinished), typeof(ForgeHasBeenBuilt), typeof(CheckIntroValue), typeof(WearsNothing),
            typeof(DoHighlightBuildingForge), typeof(OnPointerUpTarget),
        ],
        [IntroStep.CollectableBubble] =
        [
            typeof(OnPageChanged), typeof(OnStepFinished), typeof(CheckBuilding), typeof(CheckBuilding), typeof(DoHighlightBubble),
            typeof(OnPointerUpTargetDelay),
        ],
        [IntroStep.BuildingMiniBtn] =
            [typeof(OnPageChanged), typeof(OnStepFinished), typeof(CheckBuilding), typeof(DoHighlightMiniMenuOperationBtn), typeof(OnClickTarget)],
        [IntroStep.BuildingUpgrade] =
        [
            typeof(OnPageChanged), typeof(OnDialogChanged), typeof(CheckIntro), typeof(CheckIntroValue), typeof(DoTalk),
            typeof(DoHideUpgradeDialogGuide), typeof(OnClickTarget),
        ],
        [IntroStep.SpeedUp] =
            [typeof(OnPageChanged), typeof(OnStepFinished), typeof(CheckIntro), typeof(CheckBuilding), typeof(DoHighlightSpeedUpBtn), typeof(OnClickTarget)],
    };

    /// <summary>The parts of a step in the order of its kind.</summary>
    public static IEnumerable<StepPart> Wire(IntroStep kind, IEnumerable<StepPart> written)
    {
        var left = written.ToList();
        foreach (var type in parts[kind])
        {
            if (left.Find(part => part.GetType() == type) is not { } found)
                continue;

            left.Remove(found);
            yield return found;
        }
    }
}
