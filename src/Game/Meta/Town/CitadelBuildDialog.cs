/*
 * Lets the player pick a kind of building for an empty place and pay for it. Refresh sorts the
 * kinds by what OfferOf says of them, fills cards and details, and previews the chosen model on
 * the map. A tap on a card goes through Choose, which stores the kind and redraws. Both build
 * buttons lead to Build, which looks for obstacles, asks the player data to add the building and
 * closes the dialog on success. Build reads the stored choice, so a Refresh must have run before
 * it.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>Offers the kinds of buildings for an empty place, those first that can be built.</summary>
public sealed class CitadelBuildDialog(uint pos) : CitadelPlaceDialog<CitadelBuildView>(pos)
{
    private readonly uint pos = pos;
    private BuildingType? chosen;

    /// <summary>
    /// The order of declaration is the order of sorting in Refresh, so moving a member moves its
    /// cards in the list.
    /// </summary>
    private enum Offer
    {
        Free,
        Full,
        Locked,
    }

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarIron;

    protected override bool ShowsPrice => true;

    private static UserData Player => UserData.Current;

    /// <summary>Chooses a kind and answers its card, or null for one that nobody builds.</summary>
    public Node? SelectBuilding(BuildingType kind)
    {
        if (view.list.FindAll<CitadelBuildOptionView>().Find(option => option.Kind == kind) is not { } card)
            return null;

        Choose(kind);
        view.scrollView.ScrollTo(card.Node);
        return card.Node;
    }

    public override void OnPop()
    {
        base.OnPop();
        // Refresh has put a model on the map; null takes it off, so that the place shows what
        // really stands there.
        Town?.ShowPreview(pos, null);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.buildButton, Build);
        GameUtils.AddListener(view.buildButtonDisabled, Build);
    }

    protected override void Refresh()
    {
        var kinds = KTableManager.GetBuildingTypeOrder().Entries
            .OrderBy(row => OfferOf(row.BuildingType)).ThenBy(row => row.Order)
            .Select(row => row.BuildingType).ToList();
        // Only the first pass takes the top of the list; afterwards the choice holds, even if the
        // sorting changes.
        var kind = chosen ??= kinds[0];
        GameUtils.CreateWithTemplate(kinds, view.itemBuildOption, view.list, (option, card, _) =>
            card.Show(option, ConfigOf(option), OfferOf(option) == Offer.Free, option == kind, () => Choose(option)));

        var (config, offer) = (ConfigOf(kind), OfferOf(kind));
        // Called for mainLevel alone, which the text for Locked needs; whether the kind is
        // unlocked has already gone into offer.
        Player.IsBuildingUnlocked(kind, 1, out var mainLevel);
        view.title.Value = GameUtils.Localization(config.BuildingName);
        view.desc.Value = offer switch
        {
            Offer.Locked => GameUtils.Localization("TID_CODE_BUILD_UNLOCK", mainLevel),
            Offer.Full => GameUtils.Localization("TID_CODE_BUILD_NUM_MAX"),
            _ => GameUtils.Localization(config.BuildingDesc),
        };
        view.nodeCost.SetActive(offer == Offer.Free);
        view.buildButton.Node.SetActive(offer == Offer.Free);
        view.buildButtonDisabled.Node.SetActive(offer != Offer.Free);
        view.costTime.Value = DateUtils.FormatRoundDuration(config.UpgradeTime);
        view.costItemNum.Value = PriceOf(config);
        Town?.ShowPreview(pos, config.Model);
    }

    /// <summary>
    /// Cards and details describe level 1, the level a new building is offered at; each kind in the
    /// order table must have a configuration for it.
    /// </summary>
    private static IBuildingConfig ConfigOf(BuildingType kind) => BuildingConfigHelper.GetConfig(kind, 1)!;

    /// <summary>
    /// The lock is tested before the number, so a kind that is both locked and full counts as
    /// Locked.
    /// </summary>
    private static Offer OfferOf(BuildingType kind) => !Player.IsBuildingUnlocked(kind, 1, out _) ? Offer.Locked
        : Player.IsBuildingTypeFull(kind) ? Offer.Full
        : Offer.Free;

    private static string PriceOf(IBuildingConfig config)
    {
        // Only the first cost is written. An empty list, or a first cost with a count of 0, gives
        // the text for free.
        return config.UpgradeCosts is [{ Count: > 0 } cost, ..]
            ? CostView.Coloured(cost, cost.Count)
            : GameUtils.Localization("TID_CODE_INTRO_FREE");
    }

    private void Choose(BuildingType kind)
    {
        chosen = kind;
        Redraw();
    }

    private void Build()
    {
        var kind = chosen!.Value;
        // Workers come first: when they are lacking the prompt is about them, even if the kind is
        // also locked or full.
        var obstacle = Player.IsAddBuildingActionFull() ? "TID_TIPS_INSUFFICIENT_WORKER" : OfferOf(kind) switch
        {
            Offer.Full => "TID_TIPS_BUILDING_MAX",
            Offer.Locked => "TID_TIPS_BUILDING_UNLOCK",
            _ => null,
        };
        if (obstacle != null)
        {
            GameUtils.Prompt(obstacle);
            return;
        }

        var result = Player.BuildingAdd(pos, kind, out var made);
        if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
        {
            // Build goes along as the callback, so another try repeats the check for obstacles
            // before it adds anything.
            result.CostNotEnoughInfo.BuyWithGem(Build);
        }
        else if (result.Is(CostOperation.Result.OK))
        {
            Building.Of(made.Id)!.TellWhenReady();
            if (kind == BuildingType.BUILDING_FORGE)
                GetEventComp().Send<GameEvents.OnForgeBuild>();
            OnClose();
        }
    }
}

[Layout("Main_Build_Dialog")]
public sealed class CitadelBuildView : CitadelPlaceView
{
    public required Button btnClose;
    public required ScrollView scrollView;
    public required Node list;
    public required CitadelBuildOptionView itemBuildOption;
    public required Text title, desc;

    /// <summary>Price and time.</summary>
    public required Node nodeCost;
    public required Text costItemNum, costTime;
    public required Button buildButton;

    /// <summary>In its place while that can't be pressed; it tells why.</summary>
    public required Button buildButtonDisabled;
}

/// <summary>The card of a kind of building.</summary>
public sealed class CitadelBuildOptionView : View
{
    public required Image icon, lockImage;
    public required Node selectedImage;
    public required Text name;

    public BuildingType Kind { get; private set; }

    /// <summary>
    /// A kind that isn't free is only drawn differently: its card still takes the tap, so that the
    /// player can read what is in the way.
    /// </summary>
    public void Show(BuildingType kind, IBuildingConfig config, bool isFree, bool isChosen, Action choose)
    {
        Kind = kind;
        name.Value = GameUtils.Localization(config.BuildingName);
        (icon.Address, icon.IsGrey) = (config.PreviewIcon, !isFree);
        lockImage.Node.SetActive(!isFree);
        selectedImage.SetActive(isChosen);
        GameUtils.SetListener(Node.Get<Button>()!, choose);
    }
}
