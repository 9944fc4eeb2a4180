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

    /// <summary>A line.</summary>
    Talk,

    /// <summary>A button to press.</summary>
    Btn,

    /// <summary>The way to another page, for who has no good thing yet.</summary>
    GoToFreeChest,

    /// <summary>A piece of equipment to put on.</summary>
    EquipmentBtnGroup,
    WearEquipment,

    /// <summary>A page to look at the equipment that was just made.</summary>
    ToHeroPageAfterForge,

    /// <summary>The way to the page where equipment gets better, and to its parts.</summary>
    UpgradeEquipment,
    ChangeWorkbenchTab,
    DismantleBtn,
    ForgeArmor,
    CollectForge,

    /// <summary>The first look at the talents, and the first one that rises.</summary>
    StartTalent,
    UpgradeTalent,

    /// <summary>What the post house is for.</summary>
    IntroMainBuilding,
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
        [IntroStep.Talk] = [typeof(OnPageChanged), typeof(OnStepFinished), typeof(OnDialogChanged), typeof(DoTalk), typeof(OnClickMask)],
        [IntroStep.Btn] =
        [
            typeof(OnStepFinished), typeof(OnPageChanged), typeof(OnDialogChanged),
            typeof(CheckIntro), typeof(CheckIntroValue), typeof(CheckIntroValue), typeof(DoTalk), typeof(OnClickTarget),
        ],
        [IntroStep.CollectForge] = [typeof(OnStepFinished), typeof(DoCollectForgeEquipment), typeof(OnClickTarget)],
        [IntroStep.UpgradeTalent] = [typeof(OnStepFinished), typeof(DoTalk), typeof(OnPointerUpTarget)],
        [IntroStep.IntroMainBuilding] = [typeof(OnStepFinished), typeof(OnPageChanged), typeof(DoTalk), typeof(OnClickMask)],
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
