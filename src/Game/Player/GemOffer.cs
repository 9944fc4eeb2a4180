using Varrowmede.Data;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Player;

/// <summary>A missing currency for gems, with the question that the player is asked.</summary>
public sealed record GemOffer(GameItem Item, int Gems, string Description);

public readonly partial record struct CostNotEnoughInfo
{
    public bool CanBuyWithGem => ItemId is Currency.COIN or Currency.IRON or Currency.PART;

    /// <summary>Offers the last lack for gems, and goes on once it is bought.</summary>
    /// <param name="note">What else the player should know before he pays.</param>
    public void BuyWithGem(Action? onSucc = null, string note = "")
    {
        if (OfferForGems(UserData.Current) is not { } offer)
            return;

        var question = note == "" ? offer.Description : $"{offer.Description}\n{GameUtils.Localization(note)}";
        KCommonMessageDialog.ShowBuyCurrencyWithGem(question, offer.Item, offer.Gems, onSucc);
    }

    /// <summary>
    /// What gems would buy for the last lack. Null: nothing; where the player can change that, he is told how.
    /// </summary>
    public GemOffer? OfferForGems(UserData player)
    {
        if (!CanBuyWithGem || UserData.GetByItemId(ItemId) is not (> 0 and var price)
            || player.CalcCurrencyOutputPerHour(ItemId) is not (> 0 and var output))
            return null;

        var texts = KLocalizationManager.Instance;
        if (Obstacle(player) is { } obstacle)
        {
            GameUtils.Prompt(obstacle);
            return null;
        }

        var gems = (int)Math.Ceiling((double)price * LackCount / output);
        var question = ItemId switch
        {
            Currency.COIN => "TID_CODE_ACCELERATE_COIN_DESC",
            Currency.IRON => "TID_CODE_ACCELERATE_STEEL_DESC",
            _ => "TID_CODE_ACCELERATE_PART_DESC",
        };
        return new GemOffer(new GameItem(ItemId, LackCount), gems, texts.Translate(question, gems));
    }

    private string? Obstacle(UserData player)
    {
        if (ItemId == Currency.PART && player.GetBuildingTypeCount(BuildingType.BUILDING_PART) == 0)
            return "TID_CODE_BUILD_PART_BUILDING_FIRST";
        if (player.GetCurrencyCapacity(ItemId) >= LackCount)
            return null;

        return ItemId == Currency.IRON ? "TID_CODE_IRON_OVER_TIPS" : "TID_CODE_PART_OVER_TIPS";
    }
}
