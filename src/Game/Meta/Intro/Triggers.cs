using Varrowmede.Battle.Events;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Intro;

/// <summary>Pages of the home screen on which a lesson may begin.</summary>
[Flags]
public enum IntroMainPageType
{
    TALENT = 1,
    WORKSHOP = 2,
    BATTLE = 4,
    SHOP = 8,
    EVENT = 16,

    /// <summary>The battle page, but only for who comes from a battle.</summary>
    BACK_FROM_BATTLE = 32,
}

/// <summary>The opening scene is over and everything is loaded.</summary>
public sealed class IntroTriggerOpening : Trigger, IHears<GameEvents.OnOpeningVideoFinished>;

/// <summary>The hero has come into a room of the first lesson.</summary>
public sealed class IntroTriggerBeginnerLvStart : Trigger, IHears<BattleEvents.OnEnterBeginnerBattleLevel>
{
    public required int RoomId { get; init; }

    /// <summary>Some seconds after that.</summary>
    public bool Delay { get; init; }

    public bool Matches(BattleEvents.OnEnterBeginnerBattleLevel heard) =>
        heard.scene.BattleGameData.RoomEntry.Id == RoomId && heard.delay > 0 == Delay;
}

/// <summary>A weapon lies at the hero's feet.</summary>
public sealed class IntroTriggerOnCanPickWeapon : Trigger, IHears<BattleEvents.OnCanPickWeapon>
{
    public required int WeaponId { get; init; }

    public bool Matches(BattleEvents.OnCanPickWeapon heard) => heard.weaponId == WeaponId;
}

/// <summary>The way on is free: nobody fights.</summary>
public sealed class OnGateOpened : Trigger, IHears<BattleEvents.OnOpenGate>;

/// <summary>Another step has ended a moment ago.</summary>
public sealed class OnStepFinished : Trigger, IHears<GameEvents.OnIntroStepFinished>
{
    public required int TriggerId { get; init; }

    public bool Matches(GameEvents.OnIntroStepFinished heard) => heard.step == TriggerId;
}

/// <summary>The player has come to a page of the home screen.</summary>
public sealed class OnPageChanged : Trigger, IHears<GameEvents.PopIntro>
{
    public required IntroMainPageType Page { get; init; }

    public bool Matches(GameEvents.PopIntro heard) => (Page & PagesOf(heard.condition)) != 0;

    private static IntroMainPageType PagesOf(PopupCondition occasion) => occasion switch
    {
        PopupCondition.COMPLETE_FIGHT => IntroMainPageType.BATTLE | IntroMainPageType.BACK_FROM_BATTLE,
        PopupCondition.MAIN_DIALOG or PopupCondition.ENTER_GAME or PopupCondition.PREPARE_IN => IntroMainPageType.BATTLE,
        PopupCondition.SHOP_IN => IntroMainPageType.SHOP,
        PopupCondition.EVENT_IN => IntroMainPageType.EVENT,
        PopupCondition.TALENT_IN or PopupCondition.BAG_IN => IntroMainPageType.TALENT,
        PopupCondition.WORKSHOP_IN => IntroMainPageType.WORKSHOP,
        _ => 0,
    };
}

/// <summary>A dialog comes or goes.</summary>
public sealed class OnDialogChanged : Trigger,
    IHears<KUIEvents.DialogWillPush>, IHears<KUIEvents.DialogPushFinish>,
    IHears<KUIEvents.DialogWillPop>, IHears<KUIEvents.DialogPopFinish>
{
    public enum Moment
    {
        PUSH = 0,
        PUSH_DONE = 1,
        POP = 2,
        POP_DONE = 3,
    }

    public required Dialog DialogName { get; init; }

    public Moment Timing { get; init; }

    public bool Matches(KUIEvents.DialogWillPush heard) => Is(heard.dialog.DialogName, Moment.PUSH);

    public bool Matches(KUIEvents.DialogPushFinish heard) => Is(heard.dialog.DialogName, Moment.PUSH_DONE);

    public bool Matches(KUIEvents.DialogWillPop heard) => Is(heard.dialogName, Moment.POP);

    public bool Matches(KUIEvents.DialogPopFinish heard) => Is(heard.dialogName, Moment.POP_DONE);

    private bool Is(Dialog dialog, Moment moment) => dialog == DialogName && moment == Timing;
}

/// <summary>A building has reached a level.</summary>
public sealed class OnBuildingUpgradeFinished : Trigger, IHears<GameEvents.BuildingUpgradeStateChanged>
{
    public required BuildingType Type { get; init; }

    public required int Lv { get; init; }

    public bool Matches(GameEvents.BuildingUpgradeStateChanged heard) =>
        heard.type is BuildingUpgradeStateChangedType.FINISHED or BuildingUpgradeStateChangedType.SPEED_UP_FINIHSED
        && UserData.Current.GetBuilding(heard.buildingId) is { } building
        && building.Type == (int)Type && building.Level == Lv;
}

/// <summary>The player tapped what the step points at.</summary>
public sealed class OnClickTarget : Trigger, IHears<GameEvents.OnClickIntroTarget>;

/// <summary>He lifted his finger from it; from anywhere when it points at nothing.</summary>
public sealed class OnPointerUpTarget : Trigger, IHears<GameEvents.OnPointerUpIntroTarget>;

/// <summary>So many seconds after he lifted it for the first time.</summary>
public sealed class OnPointerUpTargetDelay : Trigger, IHears<GameEvents.OnPointerUpIntroTarget>
{
    private bool fired;

    public required float Delay { get; init; }

    public bool Matches(GameEvents.OnPointerUpIntroTarget heard)
    {
        var step = IntroManager.Instance.RunningStep;
        if (!fired)
            KGameRuntime.Instance.Delay(Delay, () => IntroManager.Instance.EndStep(step, endGroup: false));
        fired = true;
        return false;
    }
}

/// <summary>He tapped anywhere, while the step points at nothing.</summary>
public sealed class OnClickMask : Trigger, IHears<GameEvents.OnClickIntroMask>;

/// <summary>The forge has finished something.</summary>
public sealed class OnForgeFinished : Trigger, IHears<GameEvents.OnProduceStartOrComplete>
{
    public bool Matches(GameEvents.OnProduceStartOrComplete heard) => !heard.start;
}
