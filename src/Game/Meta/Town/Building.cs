using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>
/// A building of the player's record, and what is special about its kind. It knows only the id and asks the record each
/// time, so whoever needs one makes it by <see cref="Of"/> and keeps the id.
/// </summary>
public abstract class Building(int id)
{
    public int Id => id;

    public BuildingData Data => Player.GetBuilding(id)!;

    public BuildingType Kind => Data.BuildingType;

    public int Level => Data.Level;

    public bool IsUpgrading => Data.Status == BuildingStatus.Upgrading;

    /// <summary>Of the present level; one that is only being built counts as the first.</summary>
    public IBuildingConfig Config => BuildingConfigHelper.GetConfig(Kind, Math.Max(Level, 1))!;

    /// <summary>Null at the highest level.</summary>
    public IBuildingConfig? NextLevelConfig => BuildingConfigHelper.GetConfig(Kind, Level + 1);

    /// <summary>What stands on the place.</summary>
    public virtual string Picture => Level < 1 ? "ui/town/site" : Config.Model;

    /// <summary>The buttons that a tap shows, from left to right.</summary>
    public virtual IEnumerable<MiniMenuItem> Menu
    {
        get
        {
            if (IsUpgrading)
                yield return new MiniMenuItem(BuildingMiniMenuType.SPEED_UP_UPGRADE, SpeedUpUpgrade) { Note = PriceOfSpeed };
            else if (!IsProducing && NextLevelConfig != null)
                yield return new MiniMenuItem(BuildingMiniMenuType.UPGRADE, () => new CitadelUpgradeDialog(id).Open());
            if (Level > 0)
                yield return new MiniMenuItem(BuildingMiniMenuType.MORE, () => new CitadelBuildingDescDialog(id).Open());
        }
    }

    /// <summary>What it has for the player, over its roof; null: nothing.</summary>
    public virtual BuildingBubble? Bubble => null;

    /// <summary>It has nothing more for today.</summary>
    public virtual bool IsAsleep => false;

    /// <summary>Work that the player can watch, besides building; null: none.</summary>
    public virtual BuildingWork? Work => null;

    /// <summary>The bar under it; null: none.</summary>
    public BuildingWork? Progress
    {
        get
        {
            if (!IsUpgrading)
                return Work;

            // the lesson that hurries it for nothing has set a time that nobody shall wait for
            if (Player.SpeedUpCostHandler != null)
                return null;

            Player.GetUpgradingBuildingLeftTime(id, out var left, out var done);
            return new BuildingWork(left, done);
        }
    }

    /// <summary>What it does, as a hint at its foot that it can be done now; null: nothing.</summary>
    public virtual string? Hint => null;

    /// <summary>It works on something, so that it can't be raised.</summary>
    public virtual bool IsProducing => false;

    /// <summary>An upgrade could begin at once.</summary>
    public virtual bool CanLvUpNow => !Player.IsAddBuildingActionFull() && !IsUpgrading && !IsProducing
        && NextLevelConfig is { } next && IsNextLevelUnlocked(out _) && Player.IsCostEnough(next.UpgradeCosts);

    protected static UserData Player => UserData.Current;

    /// <summary>The screen on which it stands; null while that is not there.</summary>
    protected static CitadelDialog? Town => CitadelDialog.GetCurrent();

    /// <summary>Where rewards fly from.</summary>
    protected Vector3 Origin => Town?.FindPlace(Data.Pos) is { } place
        ? new Vector3(place.Centre, 0)
        : GameUtils.ScreenCentre;

    /// <summary>Costs and workers don't matter when it is raised.</summary>
    protected virtual bool ignoreCheckForUpgrade => false;

    /// <summary>Null for an id without a building.</summary>
    public static Building? Of(int id) => Player.GetBuilding(id)?.BuildingType switch
    {
        null => null,
        BuildingType.BUILDING_BASE => new BuildingMain(id),
        BuildingType.BUILDING_IRON or BuildingType.BUILDING_PART or BuildingType.BUILDING_COIN => new BuildingItemProducer(id),
        BuildingType.BUILDING_FORGE => new BuildingForge(id),
        BuildingType.BUILDING_WORKSHOP => new BuildingWorkshop(id),
        BuildingType.BUILDING_BAR => new BuildingBar(id),
        _ => new BuildingStorage(id),
    };

    /// <summary>What stands on a place of the map, or null.</summary>
    public static Building? At(uint pos) => Player.GetBuildingByPos(pos) is { } building ? Of(building.Id) : null;

    public bool IsNextLevelUnlocked(out int mainLevel) => Player.IsBuildingUnlocked(Kind, Level + 1, out mainLevel);

    /// <summary>The player has tapped it.</summary>
    public virtual void OnClicked() => Town?.MiniMenu.BindBuilding(id);

    /// <summary>The player has tapped what hangs over it.</summary>
    public virtual void OnBubbleClicked() { }

    /// <summary>Figures of the present level, for the dialog about the building.</summary>
    public virtual IEnumerable<BuildingFigure> Figures() => [];

    /// <summary>What the next level brings, and the words over it.</summary>
    public virtual IEnumerable<BuildingFigure> Gains() => [];

    public virtual string GainsTitle => "TID_UI_GAINS";

    /// <summary>The next level has begun, or its first.</summary>
    public virtual void WillUpgrade() { }

    /// <summary>It has reached a level.</summary>
    public virtual void OnUpgradeFinished() { }

    /// <summary>
    /// Asks for the next level. What is missing is offered for gems, if they buy it. It calls back with true when the work
    /// has begun, and with false when it has not, but something was bought or explained.
    /// </summary>
    public void Upgrade(Action<bool> callback)
    {
        if (!IsNextLevelUnlocked(out _))
        {
            GameUtils.Prompt("TID_TIPS_BUILDING_UNLOCK");
            return;
        }

        var result = Player.BuildingRequestUpgrade(id, ignoreCheckForUpgrade);
        if (result.Is(BuildingUpgradeResultCode.OK))
        {
            WillUpgrade();
            TellWhenReady();
            callback(true);
        }
        else if (result.Is(BuildingUpgradeResultCode.ADD_BUILDING_ACTION_FULL))
        {
            GameUtils.Prompt("TID_CODE_BUILD_MAX", KTableUtil.GameConfig.BuildNumMax);
        }
        else if (result.Is(BuildingUpgradeResultCode.COST_NOT_ENOUGH))
        {
            Offer(result.Info.GetData(0), () => callback(false));
        }
    }

    /// <summary>Offers what the player lacks of a cost, whether the level can begin yet or not.</summary>
    public static void OfferMissing(GameItem cost) => Offer(
        new CostLack(cost.ItemId, cost.Count, cost.Count - Player.GetItemCountByItemId(cost.ItemId)), () => { });

    /// <summary>Lets the player be called when the present work is over, if he wants that.</summary>
    public void TellWhenReady() => Host.Current.Service<KEventManager>().Send(
        new NotificationEvents.BuildingRelated(id, NextLevelConfig!.UpgradeTime, "building_lvup"));

    /// <summary>Ends the present work, for gems unless it is nearly done.</summary>
    public void SpeedUpUpgrade()
    {
        if (Player.GetUpgradingBuildingLeftTime(id, out var left, out _) != BuildingStatus.Upgrading)
            return;

        if (Player.CalcSpeedUpCost(left) < 1)
            Player.SpeedUpBuildingUpgrade(id);
        else
            KCommonMessageDialog.SpeedUpGemDialog(
                "TID_CODE_ACCELERATE_BUILD_DESC", Tracking.IapSlot.UNKNOW,
                player => player.SpeedUpBuildingUpgrade(id), onSucc: null, sync: id);
    }

    /// <summary>Currencies can be had for gems; of all else the player is told that he lacks it.</summary>
    private static void Offer(CostLack missing, Action callback)
    {
        var lack = new CostNotEnoughInfo([missing]);
        if (lack.CanBuyWithGem)
        {
            lack.BuyWithGem(callback, "TID_CODE_BUY_ONLY");
            return;
        }

        var item = KTableManager.GetItemByID(lack.ItemId)?.Title ?? "";
        KCommonMessageDialog.Tell(GameUtils.Localization("TID_CODE_NOT_ENOUGH_TIPS", GameUtils.Localization(item)));
        callback();
    }

    private string PriceOfSpeed()
    {
        Player.GetUpgradingBuildingLeftTime(id, out var left, out _);
        var gems = Player.CalcSpeedUpCost(left);
        return gems < 1
            ? GameUtils.Localization("TID_CODE_INTRO_FREE")
            : $"<sprite=ui/icon-gem> {Currency.ShowCurrencyCount(gems)}";
    }
}

/// <summary>What hangs over a roof.</summary>
/// <param name="IsFull">Nothing more fits in, so it had better be fetched.</param>
public sealed record BuildingBubble(string Icon, bool IsFull = false)
{
    /// <summary>A word below the icon.</summary>
    public string Text { get; init; } = "";

    /// <summary>The share that is over of a time to wait: a clock in place of the icon.</summary>
    public float? Waited { get; init; }
}

/// <summary>Work as a bar under the building.</summary>
/// <param name="Done">Of the unit in work, from 0 to 1.</param>
public sealed record BuildingWork(int SecondsLeft, float Done, string Icon = "");

/// <summary>A figure of a building, and by how much the next level changes it.</summary>
public sealed record BuildingFigure(string Name, string Icon, string Value, string Gain = "")
{
    /// <summary>For a gain that takes the place of the value: the way from one to the other.</summary>
    public const string To = "<sprite=ui/icon-play> ";
}
