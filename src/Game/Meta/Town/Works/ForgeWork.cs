using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>What one can do at a forge, wherever it is seen. A forge is known by the id of its building.</summary>
public static class ForgeWork
{
    private static UserData Player => UserData.Current;

    private static KGameEventComponent Events => KGameRuntime.Instance.GetEventComp();

    /// <summary>Begins an order. A missing currency is offered for gems first.</summary>
    public static void StartProduce(int forge, KTableRecipe.Entry recipe, int count = 1)
    {
        var result = Player.StartProduce(forge, recipe.Id, count);
        if (result.Is(CostOperation.Result.OK))
        {
            KAudio.Instance.PlaySound("forge");
            TownWork.TellStart(forge, "forging");
            Events.Send(GameEvents.OnForgeStartProduce.Create());
        }
        else if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
        {
            var lack = result.CostNotEnoughInfo;
            if (lack.CanBuyWithGem)
                lack.BuyWithGem(() => StartProduce(forge, recipe, count));
            else
                GameUtils.Prompt(
                    "TID_CODE_NOT_ENOUGH_MATERIAL", GameUtils.Localization(KTableManager.GetItemByID(lack.ItemId)?.Title ?? ""));
        }
    }

    /// <summary>Adds a unit to the order in work, or takes one back with what it cost.</summary>
    public static void ChangeCount(int forge, KTableRecipe.Entry recipe, int change)
    {
        var obstacle = Player.ChangeForgeProduceCount(forge, recipe.Id, change).OperationResult switch
        {
            ChangeProduceCountOperation.Result.PRODUCER_FULL => "TID_CODE_MAX_FORGE_STORAGE",
            ChangeProduceCountOperation.Result.COST_NOT_ENOUGH => "TID_CODE_NOT_ENOUGH_COST",
            ChangeProduceCountOperation.Result.STORAGE_FULL => "TID_CODE_NOT_ENOUGH_BAG_SPACE",
            _ => null,
        };
        if (obstacle != null)
            GameUtils.Prompt(obstacle);
    }

    /// <summary>Finishes the order at once, for gems unless it is nearly done.</summary>
    public static void SpeedUp(int forge) =>
        TownWork.SpeedUp(forge, "TID_CODE_ACCELERATE_FORGE_DESC");

    /// <summary>Fetches what is done. What has no room in the bag goes by mail.</summary>
    public static void CollectForge(int forge)
    {
        var recipe = KTableManager.GetRecipeByID(Player.GetProduceInfo(forge).productId);
        List<GameItem> made = [];
        var result = Player.Collect(forge, made);
        if (recipe == null || made.Count == 0)
            return;

        ItemClaimDialog.Show(
            result.Result, made, "TID_CODE_FORGE_COLLECT_DESC", Describe(recipe, made), playPendingAnim: false);
    }

    private static string Describe(KTableRecipe.Entry recipe, List<GameItem> made)
    {
        var count = made.Sum(item => item.Count);
        var item = count == 1 ? KTableManager.GetItemByID(made[0].ItemId) : null;
        var style = KTableManager.GetEquipmentQualityUpByID(item?.Quality ?? recipe.Quality)?.FontMaterial ?? "{0}";
        var name = string.Format(CultureInfo.InvariantCulture, style, GameUtils.Localization(item?.Title ?? recipe.Title));
        return count == 1
            ? GameUtils.Localization("TID_CODE_FORGE_COLLECT_ITEM", name)
            : GameUtils.Localization("TID_CODE_FORGE_COLLECT_ITEM_MULTI", name, count);
    }
}
