/*
 * Runs the forge's main screen: a row of places, the recipes for the chosen one, and the piece in
 * work. FocusSlot changes the chosen place and redraws; Refresh rebuilds slots, recipes, progress
 * and hammer from the player's data at each interval. A flag in Preferences, HasNews, goes up when
 * an order starts and comes down in Celebrate, once the finished piece has been shown. Celebrate
 * is tried whenever that may have become possible: after the dialog appears and after each change
 * of place.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>
/// The forge from inside. One chooses a place where something is worn, and sees what can be made for it. The forge makes one
/// thing at a time.
/// </summary>
public sealed class MainForgeOptionsDialog(int forge) : KGameDialogBase<MainForgeOptionsView>
{
    private const string Strike = "forge_strike";

    /// <summary>
    /// The order in which the slots stand on the screen.
    /// </summary>
    private static readonly EquipmentPos[] Places =
    [
        EquipmentPos.WEAPON, EquipmentPos.ARMOR, EquipmentPos.GLOVE, EquipmentPos.BELT, EquipmentPos.CHARM, EquipmentPos.BADGE,
    ];

    /// <summary>The chosen place; none before the player has chosen, unless the forge is at work.</summary>
    private EquipmentPos activeSlot;

    public int ForgeId => forge;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarIron;

    protected override float RefreshInterval => 1;

    private static UserData Player => UserData.Current;

    private ProduceInfo Order => Player.GetProduceInfo(forge);

    /// <summary>
    /// The recipe of the order, also when it is finished and waits; null if productId belongs to no
    /// recipe.
    /// </summary>
    private KTableRecipe.Entry? InWork => KTableManager.GetRecipeByID(Order.productId);

    private int Level => Player.GetBuilding(forge)?.Level ?? 1;

    /// <summary>Whether the end of this order was not seen yet.</summary>
    private bool HasNews
    {
        get => Host.Service<Preferences>().GetInt($"forge.finish.anim.play{forge}") == 1;
        set => Host.Service<Preferences>().Set($"forge.finish.anim.play{forge}", value ? 1 : 0);
    }

    public void SpeedUp() => ForgeWork.SpeedUp(forge);

    /// <summary>Chooses a place.</summary>
    public void FocusSlot(EquipmentPos pos)
    {
        // The order of steps counts. Refresh picks the recipes by activeSlot, so that is set
        // before Redraw, and the scrolling and Celebrate come last because they need the new
        // recipes in place.
        activeSlot = pos;
        Redraw();
        Host.Display.Refresh();
        view.recipeScrollRect.NormalisedPosition = new(0, 1);
        view.recipes.Get<ClipPlayer>()!.Play("forge_focus");
        Celebrate();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        activeSlot = InWork?.Pos ?? EquipmentPos.NULL;
        if (Order.State == ProducerState.Producing)
            KAudio.Instance.PlaySound("forge");
        view.txtTitle.Value = GameUtils.Localization(KTableManager.GetBuildingForgeByID(Level)?.BuildingName ?? "");
        GetEventComp().Listen<GameEvents.OnProduceStartOrComplete>(sent =>
        {
            if (sent.syncId != forge)
                return;

            // Only a start raises the flag; with |= an end leaves it as it was. At the start
            // FocusSlot calls Celebrate too, but the order is still Producing and the flag stays
            // up. At the end the same path finds it Finished, and the piece celebrates.
            HasNews |= sent.start;
            if (InWork is { } recipe)
                FocusSlot(recipe.Pos);
        });
    }

    /// <summary>
    /// For an order that finished while the dialog was closed: its place is already chosen by
    /// OnCreate.
    /// </summary>
    public override void OnAppearFinished() => Celebrate();

    protected override void Refresh()
    {
        var order = Order;
        var recipe = InWork;
        var isWorking = order.State == ProducerState.Producing;
        GameUtils.CreateWithTemplate(Places, view.slot, view.slots, (pos, slot, _) =>
        {
            slot.Show(pos, pos == activeSlot, MarkOf(pos, order, recipe));
            GameUtils.SetListener(slot.Node.Get<Button>()!, () => Choose(pos));
        });
        GameUtils.CreateWithTemplate(Recipes(), view.recipeTemplate, view.recipes, (row, item, _) => item.Show(forge, Level, row, order));
        view.hint.SetActive(activeSlot == EquipmentPos.NULL);

        view.product.Node.SetActive(recipe != null);
        view.progressPill.SetActive(recipe != null);
        if (recipe != null)
        {
            ForgeRecipeItemView.ShowProduct(recipe, view.product, view.imgProduct);
            // PercentageTotal is a fraction, so 0.256 shows as 26 %. An order that no longer runs
            // shows 100 %.
            view.slotProgressText.Value = $"{(isWorking ? order.PercentageTotal : 1) * 100:F0} %";
        }

        SwingHammer(isWorking);
    }

    /// <summary>What this forge can make, the best first; then what a better one could, the nearest first.</summary>
    private IEnumerable<KTableRecipe.Entry> Recipes()
    {
        var best = KTableManager.GetBuildingForgeByID(Level)?.AvailableQuality() ?? 0;
        var all = KTableManager.GetRecipe().GroupByPos[activeSlot].ToLookup(recipe => recipe.Quality <= best);
        // With best at 3 and recipes of quality 1 to 5, the list runs 3, 2, 1, 4, 5. A group
        // without recipes is simply empty.
        return all[true].OrderByDescending(recipe => recipe.Quality).Concat(all[false].OrderBy(recipe => recipe.Quality));
    }

    /// <summary>
    /// A single finished unit is enough for Collectable, even if the rest of the order is still in
    /// work. The other places are marked only for a recipe of the highest quality.
    /// </summary>
    private ForgeMark MarkOf(EquipmentPos pos, ProduceInfo order, KTableRecipe.Entry? inWork) =>
        inWork?.Pos == pos ? order.produced > 0 ? ForgeMark.Collectable : ForgeMark.Producing
        : Player.Recipes.IsRecipePosProducible(pos, forge, justHighestQuality: true) ? ForgeMark.Producible
        : ForgeMark.None;

    private void Choose(EquipmentPos pos)
    {
        // Choosing the same place again would only repeat the sound and throw the list back to its
        // start.
        if (pos == activeSlot)
            return;

        KAudio.Instance.PlaySound("forge_screen");
        FocusSlot(pos);
    }

    private void SwingHammer(bool isWorking)
    {
        // Refresh comes here each time, so only a change between work and rest may pass.
        if (isWorking == view.smithy.IsPlaying)
            return;

        if (isWorking)
        {
            view.smithy.Play(Strike);
            return;
        }

        view.smithy.Stop();
        // Puts the hammer back to the beginning of its stroke, wherever Stop caught it.
        view.smithy.Sample(Strike, 0);
    }

    /// <summary>The first time that somebody sees a finished piece, it shows itself.</summary>
    private void Celebrate()
    {
        // If another place is chosen, the flag stays up until the player turns to the right one.
        // Without a recipe null differs from activeSlot and the method ends here, so InWork can be
        // read below.
        if (!HasNews || Order.State != ProducerState.Finished || InWork?.Pos != activeSlot)
            return;

        HasNews = false;
        KAudio.Instance.PlaySound("item_enhance");
        view.recipes.FindAll<ForgeRecipeItemView>().Find(item => item.Recipe == InWork.Id)?.Celebrate();
    }
}

[Layout("Main_Forge_Options_Dialog")]
public sealed class MainForgeOptionsView : DialogViewBase
{
    public required Text txtTitle;
    public required Button btnClose;
    public required ClipPlayer smithy;
    public required Image product;
    public required Image imgProduct;
    public required Node progressPill;
    public required Text slotProgressText;
    public required Node slots;
    public required ForgeSlotView slot;
    public required Node hint;
    public required ScrollView recipeScrollRect;
    public required Node recipes;
    public required ForgeRecipeItemView recipeTemplate;
}
