using Varrowmede.Meta.Town;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>What a place of the town must be like. It never is while the player is elsewhere.</summary>
public abstract class TownCondition : Condition
{
    /// <summary>The number of a place of the map.</summary>
    public uint Place { get; init; }

    public override bool Check() => CitadelDialog.GetCurrent()?.FindPlace(Place) is { } place && Check(place);

    protected abstract bool Check(CitadelBuildingPosition place);
}

/// <summary>A building of a kind stands there, or nothing.</summary>
public sealed class CheckBuilding : TownCondition
{
    public BuildingType Type { get; init; }

    protected override bool Check(CitadelBuildingPosition place) => (place.Building?.Kind ?? BuildingType.NULL) == Type;
}

/// <summary>A forge stands there ready, at this level.</summary>
public sealed class ForgeHasBeenBuilt : TownCondition
{
    public int Lv { get; init; }

    protected override bool Check(CitadelBuildingPosition place) =>
        place.Building is BuildingForge { IsUpgrading: false } forge && forge.Level == Lv;
}

/// <summary>The post house stands there, has never risen, and could.</summary>
public sealed class MainBuildingCanButNotUpgrade : TownCondition
{
    protected override bool Check(CitadelBuildingPosition place) => place.Building is BuildingMain { CanLvUpNow: true, Level: < 2 };
}

/// <summary>The first study stands ready and has never risen.</summary>
public sealed class HasLv1Workshop : Condition
{
    public override bool Check() => CitadelDialog.GetCurrent() != null
        && UserData.Current.GetBuildingByType(BuildingType.BUILDING_WORKSHOP) is [{ Level: 1, Status: BuildingStatus.Normal }, ..];
}

/// <summary>There is room for another building.</summary>
public sealed class CheckBuildingSpace : Condition
{
    public override bool Check() => CitadelDialog.GetCurrent()?.HasBuildingSpace == true;
}

/// <summary>The open forge is at work.</summary>
public sealed class CheckForgeCanSpeedUp : Condition
{
    public override bool Check() => KUIManager.Instance.FindDialog<MainForgeOptionsDialog>() is { } dialog
        && UserData.Current.GetProduceInfo(dialog.ForgeId).State == ProducerState.Producing;
}
