using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Progression;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Intro;

/// <summary>Other lessons are behind the player, or still before him. 0: whatever.</summary>
public sealed class CheckIntro : Condition
{
    public int MustFinish { get; init; }

    public int MustNotFinished { get; init; }

    private static UserData Player => UserData.Current;

    public override bool Check() => (MustFinish == 0 || Player.IsIntroFinished(MustFinish))
        && (MustNotFinished == 0 || !Player.IsIntroFinished(MustNotFinished));
}

/// <summary>The hero of the run has a dash, and can act: on a new floor he first arrives and learns something.</summary>
public sealed class HeroCanDash : Condition
{
    public override bool Check() => KUIManager.Instance.GetTop() is GameDialogRL { CanDash: true, Scene.Player.Soul.Active: true };
}

/// <summary>The player has met a situation, or not.</summary>
public sealed class CheckIntroValue : Condition
{
    public required SaveStates Value { get; init; }

    public bool Done { get; init; }

    public override bool Check() => UserData.Current.IntroSaveState((int)Value) == Done;
}

/// <summary>A dialog is on top.</summary>
public sealed class CheckTopDialog : Condition
{
    public required Dialog DialogName { get; init; }

    public override bool Check() => KUIManager.Instance.GetTop()?.DialogName == DialogName;
}

/// <summary>The battle page has a chest of a chapter ready.</summary>
public sealed class CheckChapterReward : Condition
{
    public override bool Check() => MenuDialog.GetCurrentPage<MainPreparePage>() != null
        && UserData.Current.ChapterChests.HasReceivableChapterReward(GameMode.Roguelike);
}

/// <summary>The shop has its lottery.</summary>
public sealed class LotteryUnlocked : Condition
{
    public override bool Check() => UserData.Current.Lottery.IsShopLotteryUnlocked();
}

/// <summary>The player has never turned the lottery.</summary>
public sealed class LotteryUntried : Condition
{
    public override bool Check() => UserData.Current.Lottery.GetLotteryTotalTimes() == 0;
}

/// <summary>The master mode is open.</summary>
public sealed class CheckMasterMode : Condition
{
    public override bool Check() => UserData.MasterModeIsOpened;
}

/// <summary>The post house has risen.</summary>
public sealed class MainBuildingReachedLevelTwo : Condition
{
    public override bool Check() => UserData.Current.MainBuildingLevel > 1;
}

/// <summary>The player has a piece of equipment of this quality or a better one, or has none.</summary>
public sealed class CheckItemWithQuality : Condition
{
    public int MinQuality { get; init; }

    public bool Has { get; init; }

    public override bool Check() => Has == UserData.Current
        .GetBag(BagFilter.TYPE_EQUIPMENT | BagFilter.INCLUDE_WEARED)
        .Any(piece => KTableManager.GetItemByID(piece.ItemId)?.Quality >= MinQuality);
}

/// <summary>The two pieces that a lesson has given are still there.</summary>
public sealed class CheckCanDismantle : Condition
{
    public override bool Check() => PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_1) != null
        && PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_2) != null;
}

/// <summary>The first piece from the forge is still there, and can be worn.</summary>
public sealed class CheckForgeEquipmentInBag : Condition
{
    public override bool Check() => ProjectConfig.IsOpen(OpenParts.Gear) && PresentedItems.Find(SaveValues.FIRST_FORGE_EQUIPMENT_BAG_ID) != null;
}

/// <summary>The hero wears nothing at a place. Nobody is told to change what he has chosen himself.</summary>
public sealed class WearsNothing : Condition
{
    public required EquipmentPos Slot { get; init; }

    public override bool Check() => UserData.Current.Equipment.HasRoomFor(Slot);
}

/// <summary>Some piece of equipment can become better now.</summary>
public sealed class EquipmentCanQualityUp : Condition
{
    public override bool Check()
    {
        var player = UserData.Current;
        return player.GetBag(BagFilter.TYPE_EQUIPMENT | BagFilter.INCLUDE_WEARED)
            .Exists(piece => player.Equipment.EquipmentCanQualityUp(piece).Is(CostOperation.Result.OK));
    }
}

/// <summary>Equipment can be improved at all.</summary>
public sealed class WorkbenchModuleOpen : Condition
{
    public override bool Check() => UserData.Current.Equipment.WorkbenchModuleUnlocked();
}

/// <summary>The gems suffice for the next level of the talent that the hero takes along.</summary>
public sealed class TalentCanBePaid : Condition
{
    public override bool Check()
    {
        var player = UserData.Current;
        var state = player.GetTalentStateByGroupId(player.GetSelectedTalentGroupId());
        return KTableManager.GetTalentByID(state.TalentId) is { } talent && !talent.IsMaxLevel() && player.GetGem() >= talent.UpgradeCost;
    }
}

/// <summary>Every talent is as it came.</summary>
public sealed class NoTalentHasRisen : Condition
{
    public override bool Check() =>
        UserData.Current.GetTalents().TrueForAll(state => KTableManager.GetTalentByID(state.TalentId) is not { TalentLevel: > 1 });
}

/// <summary>Of an earlier kind of talents, which nobody has any more.</summary>
public sealed class TalentSystemUnlocked : Condition
{
    public override bool Check() => false;
}

/// <summary>As <see cref="TalentSystemUnlocked"/>.</summary>
public sealed class TalentStateCorrect : Condition
{
    public override bool Check() => false;
}
