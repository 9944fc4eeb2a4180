/*
 * Draws one recipe in the forge's list, from the level of the forge and its present order.
 * MainForgeOptionsDialog calls Show at each refresh; Show sets what the states share, finds the
 * state of this recipe, and leaves the rest to ShowIdle, ShowProducing or ShowFinished. The
 * buttons hand over to ForgeWork, while a click on the frame opens ForgeStartProduceDialog, which
 * borrows ShowProduct and Describe for its own view.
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

/// <summary>A recipe of the forge: shut, to be begun, in work, or finished.</summary>
public sealed class ForgeRecipeItemView : View
{
    /// <summary>The recipe that the lesson about the forge begins with.</summary>
    private const int FirstCoat = 2;

    private static UserData Player => UserData.Current;

    public required Image frame;
    public required Image icon;
    public required Node locked;
    public required Node done;
    public required Text txtTitle;
    public required Text txtDesc;
    public required Node costs;
    public required CostView costTemplate;
    public required Text txtTimeCost;
    public required Slider progress;
    public required Text time;
    public required Button forgeBtn;

    /// <summary>In its place while that can't be pressed; it tells why.</summary>
    public required Button forgeDisableBtn;
    public required Button collectBtn;
    public required ComplexButtonBinder btnAccelerate;

    /// <summary>
    /// Set by Show. MainForgeOptionsDialog looks for this id when it wants the finished piece to
    /// celebrate.
    /// </summary>
    public int Recipe { get; private set; }

    /// <summary>What comes of a recipe, in the frame of its quality.</summary>
    public static void ShowProduct(KTableRecipe.Entry recipe, Image frame, Image icon)
    {
        frame.Address = KTableManager.GetEquipmentQualityUpByID(recipe.Quality)?.QualityFrame ?? "";
        icon.Address = recipe.Icon;
    }

    /// <summary>The numbers that a piece will begin with; a blueprint tells what it is for.</summary>
    public static string Describe(KTableRecipe.Entry recipe)
    {
        var product = 0;
        // Each drop overwrites product, so the last one in the list counts, by its first item; an
        // empty list leaves 0.
        KTableManager.GetDropMenu().IterateDropList(recipe.Result, things => product = things.ItemId[0]);
        // Weapons, and products for which no equipment is found, get the recipe's own description
        // instead of numbers.
        return recipe.Pos != EquipmentPos.WEAPON && KTableUtil.GetEquipmentByItemId(product) is { } piece
            ? string.Join(", ", EquipmentLines.Base(piece, (recipe.Quality, 1)).Select(line => $"{line.Name} {line.Value}"))
            : GameUtils.Localization(recipe.Desc);
    }

    /// <summary>
    /// Each node is switched on or off outright, so that nothing is left of an earlier state when
    /// the view is shown again.
    /// </summary>
    public void Show(int forge, int level, KTableRecipe.Entry recipe, ProduceInfo order)
    {
        Recipe = recipe.Id;
        forgeBtn.Node.Tag = recipe.Id == FirstCoat ? "lesson 804" : "";
        ShowProduct(recipe, frame, icon);
        txtTitle.Value = GameUtils.Localization(recipe.Title);
        txtDesc.Value = Describe(recipe);
        GameUtils.SetListener(frame.Node.Get<Button>()!, () => new ForgeStartProduceDialog(forge, recipe).Open());

        // A recipe is open when the forge's quality reaches its own: a forge of quality 2 leaves a
        // recipe of quality 3 shut. If the level has no row, the left side is null, the comparison
        // is false, and the recipe stays shut.
        var isOpen = KTableManager.GetBuildingForgeByID(level)?.AvailableQuality() >= recipe.Quality;
        // An order for another recipe counts as Idle here. ShowIdle gets the order itself, to see
        // that the forge is busy all the same.
        var state = order.productId == recipe.Id ? order.State : ProducerState.Idle;
        var isIdle = isOpen && state == ProducerState.Idle;
        (frame.IsGrey, icon.IsGrey) = (!isOpen, !isOpen);
        locked.SetActive(!isOpen);
        done.SetActive(isOpen && state == ProducerState.Finished);
        costs.SetActive(isIdle);
        txtTimeCost.Node.SetActive(isIdle);
        progress.Node.SetActive(isOpen && state == ProducerState.Producing);
        btnAccelerate.Node.SetActive(isOpen && state == ProducerState.Producing);
        collectBtn.Node.SetActive(isOpen && state == ProducerState.Finished);
        // Both start hidden, and only ShowIdle brings one of them back.
        forgeBtn.Node.SetActive(false);
        forgeDisableBtn.Node.SetActive(false);
        // Writes over the description set above; the level at which the recipe opens is of more
        // use while it is shut.
        if (!isOpen)
            txtDesc.Value = GameUtils.Localization(
                "TID_CODE_UNLOCK_BUILDING_LEVEL", KTableManager.GetBuildingForge().GetUnlockLevelOfRecipe(recipe.Id));
        else if (state == ProducerState.Idle)
            ShowIdle(forge, level, recipe, order);
        else if (state == ProducerState.Producing)
            ShowProducing(forge, order);
        else
            ShowFinished(forge);
    }

    /// <summary>
    /// A view without a ClipPlayer just stays still.
    /// </summary>
    public void Celebrate() => Node.Get<ClipPlayer>()?.Play("forge_done");

    private void ShowIdle(int forge, int level, KTableRecipe.Entry recipe, ProduceInfo order)
    {
        CostView.ShowAll(recipe.Costs, costTemplate, costs);
        txtTimeCost.Value = DateUtils.FormatRoundDuration(recipe.AjustCostTimeByBuilding(level));

        // a currency that is missing can be had for gems, so only a missing material stands in the way
        var obstacle = order.State != ProducerState.Idle ? "TID_CODE_FORGE_MAKING_DESC"
            : recipe.Costs.Any(cost => !Player.IsCostEnough(cost) && !Currency.CurrencyIdToName.ContainsKey(cost.ItemId)) ? "TID_CODE_NOT_ENOUGH_COST"
            : null;
        // One of the two shows, never both. A busy forge is asked about first, so if material is
        // missing too, the prompt speaks of the order. The obstacle! below holds because its
        // button is seen only when there is an obstacle.
        forgeBtn.Node.SetActive(obstacle == null);
        forgeDisableBtn.Node.SetActive(obstacle != null);
        GameUtils.SetListener(forgeBtn, () => ForgeWork.StartProduce(forge, recipe));
        GameUtils.SetListener(forgeDisableBtn, () => GameUtils.Prompt(obstacle!));
    }

    private void ShowProducing(int forge, ProduceInfo order)
    {
        time.Value = DateUtils.FormatChangingDuration(order.TotalRemainTime);
        progress.Value = order.PercentageTotal;
        // The price is reckoned anew from the time that remains whenever the view is shown, so it
        // goes with the time above.
        btnAccelerate.ShowSpeedUp(Player.CalcSpeedUpCost(order.TotalRemainTime));
        GameUtils.SetListener(btnAccelerate.button, () => ForgeWork.SpeedUp(forge));
    }

    private void ShowFinished(int forge)
    {
        // Takes the place of the description, so it has to run after Show has written that.
        txtDesc.Value = GameUtils.Localization("TID_UI_FORGE_FINISHED");
        GameUtils.SetListener(collectBtn, () => ForgeWork.CollectForge(forge));
    }
}
