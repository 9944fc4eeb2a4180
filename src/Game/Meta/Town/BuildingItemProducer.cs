using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>Makes a currency hour by hour, until it is full.</summary>
public sealed class BuildingItemProducer(int id) : Building(id)
{
    /// <summary>Seconds by which an upgrade puts off the next unit; longer than any takes.</summary>
    private const int Standstill = 1_000_000;

    public override IEnumerable<MiniMenuItem> Menu => !IsUpgrading && Produced > 0
        ? base.Menu.Prepend(new MiniMenuItem(ButtonType, () => TryCollectItem()))
        : base.Menu;

    public override BuildingBubble? Bubble => !IsUpgrading && Produced >= Row.CollectBubble
        ? new BuildingBubble(Icon, IsFull: Produced >= Row.ProduceMax)
        : null;

    private IBuildingItemProducer Row => (IBuildingItemProducer)Config;

    private int Produced => Player.GetProduceInfo(Id).produced;

    private string Icon => KTableManager.GetItemByID(Row.ProductItemType)?.Icon ?? "";

    private BuildingMiniMenuType ButtonType => Row.ProductItemType switch
    {
        Currency.IRON => BuildingMiniMenuType.IRON,
        Currency.PART => BuildingMiniMenuType.PART,
        _ => BuildingMiniMenuType.COIN,
    };

    /// <summary>Fetches from all of its kind, as long as there is room.</summary>
    public override void OnBubbleClicked()
    {
        if (!TryCollectItem())
            return;

        foreach (var other in Player.GetBuildingByType(Kind))
        {
            if (other.Id != Id && !new BuildingItemProducer(other.Id).TryCollectItem())
                return;
        }
    }

    public override IEnumerable<BuildingFigure> Figures() => [Room(), Yield()];

    public override IEnumerable<BuildingFigure> Gains()
    {
        if (NextLevelConfig is not IBuildingItemProducer next)
            yield break;

        if (next.ProduceSpeed > Row.ProduceSpeed)
            yield return Yield($"+{MathF.Floor(next.ProduceSpeed - Row.ProduceSpeed):N0}");
        if (next.ProduceMax > Row.ProduceMax)
            yield return Room($"+{next.ProduceMax - Row.ProduceMax:N0}");
    }

    /// <summary>What is made already is fetched, or kept where there is no room; nothing more comes meanwhile.</summary>
    public override void WillUpgrade()
    {
        TryCollectItem(reserveOverflow: true);
        Player.SetItemProducerTime(Data, Standstill);
    }

    /// <summary>False when something had to stay here.</summary>
    private bool TryCollectItem(bool reserveOverflow = false)
    {
        var result = Player.WithFlyAnim(Origin, player => player.Collect(Id, reserveOverflow: reserveOverflow));
        if (result.Is(PickRewardResultCode.STORAGE_FULL))
            GameUtils.Prompt(Row.ProductItemType == Currency.IRON ? "TID_CODE_IRON_FULL" : "TID_CODE_PART_FULL");
        return result.Is(PickRewardResultCode.OK);
    }

    private BuildingFigure Yield(string gain = "") => new(
        GameUtils.Localization("TID_CODE_YIELD"), Icon,
        GameUtils.ToLocalizedString(MathF.Floor(Row.ProduceSpeed), "N0"), gain);

    private BuildingFigure Room(string gain = "") => new(
        GameUtils.Localization("TID_CODE_CAPACITY"), Icon, GameUtils.ToLocalizedString(Row.ProduceMax, "N0"), gain);
}
