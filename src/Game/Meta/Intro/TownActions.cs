using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Town;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>Speaks of something in the town. The map moves there first. Where there is nothing of the kind, the step ends.</summary>
public abstract class DoTalkInTown : DoTalk
{
    /// <summary>The number of a place of the map.</summary>
    public uint Place { get; init; }

    public override float TalkDelay => KTableUtil.GameConfig.MapBuildableDetalCameraSpeed + base.TalkDelay;

    protected static UserData Player => UserData.Current;

    protected static CitadelDialog? Town => CitadelDialog.GetCurrent();

    public override bool Start()
    {
        if (Find() is not { } place || !Prepare(place))
        {
            Lessons.EndStep(Step, endGroup: false);
            return false;
        }

        Town!.MiniMenu.Hide();
        Town.MoveCameraTo(place, () => OnArrived(place));
        return base.Start();
    }

    public override List<IntroTargetObject> GetHighlights() =>
        Find() is { } place && TargetAt(place) is { IsActive: true } target ? [new IntroTargetObject(target, IsTarget: true)] : [];

    protected virtual CitadelBuildingPosition? Find() => Town?.FindPlace(Place);

    /// <summary>What is to be touched; null: it is not there yet, or no more.</summary>
    protected abstract Node? TargetAt(CitadelBuildingPosition place);

    /// <summary>False where this can't be shown.</summary>
    protected virtual bool Prepare(CitadelBuildingPosition place) => true;

    protected virtual void OnArrived(CitadelBuildingPosition place) { }

    /// <summary>The place of the first building of a kind.</summary>
    protected static CitadelBuildingPosition? FirstOf(BuildingType kind) =>
        Player.GetBuildingByType(kind) is [var first, ..] ? Town?.FindPlace(first.Pos) : null;
}

/// <summary>Points at the first building of a kind.</summary>
public class DoHighlightBuilding : DoTalkInTown
{
    public BuildingType BuildingType { get; init; }

    protected override CitadelBuildingPosition? Find() => FirstOf(BuildingType);

    protected override Node? TargetAt(CitadelBuildingPosition place) => place.light;
}

/// <summary>Points at the forge, and gives what the first coat still needs.</summary>
public sealed class DoHighlightBuildingForge : DoHighlightBuilding
{
    private const int FirstCoat = 2;

    public override bool Start()
    {
        var missing = KTableManager.GetRecipeByID(FirstCoat)?.Costs
            .Select(cost => new GameItem(cost.ItemId, cost.Count - Player.GetItemCountByItemId(cost.ItemId)))
            .Where(item => item.Count > 0);
        Player.PresentIntroItem(missing ?? []);
        return base.Start();
    }
}

/// <summary>Points at a place where something can be built.</summary>
public sealed class DoHighlightSpace : DoTalkInTown
{
    protected override Node? TargetAt(CitadelBuildingPosition place) => place.plot.Node;

    protected override bool Prepare(CitadelBuildingPosition place) => place is { Building: null, IsOpen: true };
}

/// <summary>Points at what a building has for the player.</summary>
public sealed class DoHighlightBubble : DoTalkInTown
{
    protected override Node? TargetAt(CitadelBuildingPosition place) => place.bubble.Node;

    protected override bool Prepare(CitadelBuildingPosition place) => place.bubble.Node.IsActive;
}

/// <summary>Points at a button about a building, which opens for that.</summary>
public class DoHighlightMiniMenuOperationBtn : DoTalkInTown
{
    /// <summary>In place of a number: the first building of a kind.</summary>
    public BuildingType BuildingType { get; init; }

    public virtual BuildingMiniMenuType Type { get; init; }

    protected override CitadelBuildingPosition? Find() => BuildingType == BuildingType.NULL ? base.Find() : FirstOf(BuildingType);

    protected override Node? TargetAt(CitadelBuildingPosition place) =>
        Town?.MiniMenu.AllBtns.Find(button => button.Type == Type)?.light;

    protected override bool Prepare(CitadelBuildingPosition place) => place.Building != null;

    protected override void OnArrived(CitadelBuildingPosition place) => place.Building?.OnClicked();
}

/// <summary>Lets the player hurry a building for once for nothing. If he leaves, it is finished all the same.</summary>
public sealed class DoHighlightSpeedUpBtn : DoHighlightMiniMenuOperationBtn
{
    /// <summary>So many units lie ready in a building that makes something.</summary>
    public int InitCount { get; init; }

    /// <summary>The building, once the step has begun.</summary>
    private int? hurried;

    public override BuildingMiniMenuType Type => BuildingMiniMenuType.SPEED_UP_UPGRADE;

    public override void End()
    {
        base.End();
        if (hurried is { } id)
        {
            // the button itself may have done it already
            Building.Of(id)?.SpeedUpUpgrade();
            Player.SetItemProducerProductCount(id, InitCount);
            hurried = null;
        }

        Player.SpeedUpCostHandler = null;
    }

    protected override bool Prepare(CitadelBuildingPosition place)
    {
        if (place.Building is not { IsUpgrading: true } building)
            return false;

        hurried = building.Id;
        Player.PrepareForSpeedUpIntro(building.Id);
        return true;
    }
}

/// <summary>Shows what the open forge can make for the chest.</summary>
public sealed class DoSelectForgeArmor : DoTalk
{
    public override bool Start()
    {
        KUIManager.Instance.FindDialog<MainForgeOptionsDialog>()?.FocusSlot(EquipmentPos.ARMOR);
        return base.Start();
    }
}

/// <summary>Speeding up costs nothing as long as the step runs, and its end does it.</summary>
public sealed class DoFreeSpeedUp : StepAction
{
    public override bool Start()
    {
        UserData.Current.SpeedUpCostHandler = UserData.FreeSpeedUpCostHandler;
        return true;
    }

    public override void End()
    {
        KUIManager.Instance.FindDialog<MainForgeOptionsDialog>()?.SpeedUp();
        UserData.Current.SpeedUpCostHandler = null;
    }
}

/// <summary>The guide in the dialog of an upgrade makes room for the one of the lesson.</summary>
public sealed class DoHideUpgradeDialogGuide : StepAction
{
    public override bool Start()
    {
        Lessons.GetEventComp().Send(new GameEvents.ChangeRobotRootVisible(false));
        return true;
    }

    public override void End() => Lessons.GetEventComp().Send(new GameEvents.ChangeRobotRootVisible(true));
}

/// <summary>Chooses in the open build dialog what the lesson speaks of. Where none is open, it is built already.</summary>
public sealed class DoSelectBuildTarget : StepAction
{
    public required BuildingType Type { get; init; }

    public override bool Start()
    {
        if (KUIManager.Instance.FindDialog<CitadelBuildDialog>() is { } dialog)
        {
            dialog.SelectBuilding(Type);
            return true;
        }

        Lessons.EndStep(Step, endGroup: false);
        return false;
    }
}
