/*
 * Shows one recipe in full and starts it or changes how many are in work. OnCreate fills in what
 * hangs on the recipe alone and ties up the buttons; Refresh comes back at each interval for what
 * can change meanwhile, the forge's level and its order. Both starting and changing the count go
 * through ForgeWork, which also tells the player what stands in the way.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>Tells all about a recipe, and lets the forge begin with it.</summary>
public sealed class ForgeStartProduceDialog(int forge, KTableRecipe.Entry recipe) : KGameDialogBase<ForgeStartProduceView>
{
    protected override float RefreshInterval => 1;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarIron;

    private static UserData Player => UserData.Current;

    protected override void OnCreate()
    {
        base.OnCreate();
        var quality = KTableManager.GetEquipmentQualityUpByID(recipe.Quality);
        ForgeRecipeItemView.ShowProduct(recipe, view.frame, view.imgRecipeIcon);
        view.txtReciptTitle.Value = GameUtils.Localization(recipe.Title);
        view.txtReciptQuality.Value = GameUtils.Localization(quality?.Title ?? "");
        string[] lines = [GameUtils.Localization(recipe.Desc), ForgeRecipeItemView.Describe(recipe)];
        // Describe returns the recipe's description again for a weapon. Distinct then drops the
        // second line, so a weapon shows one line and a glove, whose numbers are known, shows two.
        view.txtReciptDescription.Value = string.Join('\n', lines.Distinct());
        // The order begins in the callback given to CloseDialog, as StartProduce may put up a
        // prompt or an offer for gems of its own.
        GameUtils.AddListener(view.btnProduce, () => CloseDialog(() => ForgeWork.StartProduce(forge, recipe)));
        GameUtils.AddListener(view.btnLess, () => ForgeWork.ChangeCount(forge, recipe, -1));
        GameUtils.AddListener(view.btnMore, () => ForgeWork.ChangeCount(forge, recipe, 1));
        GameUtils.AddListener(view.btnProduceDisabled, () => GameUtils.Prompt("TID_CODE_FORGE_MAKING_DESC"));
    }

    protected override void Refresh()
    {
        // A building that isn't found is taken for level 1.
        var level = Player.GetBuilding(forge)?.Level ?? 1;
        var order = Player.GetProduceInfo(forge);
        var isOpen = KTableManager.GetBuildingForgeByID(level)?.AvailableQuality() >= recipe.Quality;
        var isBusy = order.State != ProducerState.Idle;
        CostView.ShowAll(recipe.Costs, view.costTemplate, view.costs);
        view.txtTimeCost.Value = isOpen
            ? GameUtils.Localization("TID_CODE_FORGE_TIME", DateUtils.FormatRoundDuration(recipe.AjustCostTimeByBuilding(level)))
            : GameUtils.Localization("TID_CODE_UNLOCK_BUILDING_LEVEL", KTableManager.GetBuildingForge().GetUnlockLevelOfRecipe(recipe.Id));
        // Sorts out what the player gets: a shut recipe has no button, an open one with an idle
        // forge has btnProduce, one that is being made has the batch. What remains is a forge busy
        // with something else, or with this recipe finished but not fetched; then
        // btnProduceDisabled explains.
        var isInWork = order.State == ProducerState.Producing && order.productId == recipe.Id;
        view.btnProduce.Node.SetActive(isOpen && !isBusy);
        view.btnProduceDisabled.Node.SetActive(isOpen && isBusy && !isInWork);
        view.batch.SetActive(isInWork);
        view.txtCount.Value = GameUtils.ToLocalizedString(order.total);
        // The last unit left can't be taken back here: with Left at 2 the button works, at 1 it
        // doesn't. There is no such limit on btnMore; ForgeWork.ChangeCount prompts when the order
        // can't grow.
        view.btnLess.Interactable = order.Left > 1;
    }
}

[Layout("Main_Forge_Confirm_Dialog")]
public sealed class ForgeStartProduceView : DialogViewBase
{
    public required Image frame;
    public required Image imgRecipeIcon;
    public required Text txtReciptTitle;
    public required Text txtReciptQuality;
    public required Text txtReciptDescription;
    public required Node costs;
    public required CostView costTemplate;
    public required Text txtTimeCost;
    public required Button btnClose;
    public required Button btnProduce;
    public required Button btnProduceDisabled;

    /// <summary>How many of them are in work, and a way to change that.</summary>
    public required Node batch;
    public required Text txtCount;
    public required Button btnLess, btnMore;
}
