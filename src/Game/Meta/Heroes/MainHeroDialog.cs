/*
 * Pages through the heroes in the table's order and lets the player choose one he has, or win one
 * for gems or money. The hero on the stage follows from one number, current; Select changes it and
 * redraws, and Refresh fills the whole view anew from the tables and the player's data. A purchase
 * with gems is answered at once in Buy, while one with money goes out as an event and comes back
 * as another, heard in OnCreate; both end in Welcome. HeroSelectItem draws one entry of the list
 * and leaves the tap on it to the dialog.
 */
using System.Globalization;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>Shows all heroes one by one, to be won and chosen.</summary>
public sealed class MainHeroDialog : KGameDialogBase<MainHeroDialogView>
{
    /// <summary>
    /// Sorted once, when the dialog is made. A place in this list is also the place of an icon in
    /// the row, so both must keep the same order. It must not be empty, since Hero indexes it and
    /// PlaceOf divides by its length.
    /// </summary>
    private readonly List<KTableHero.Entry> heroes = [.. KTableManager.GetHero().Entries.OrderBy(hero => hero.Order)];

    /// <summary>The place in the list of the hero who is looked at.</summary>
    private int current;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Looked up at each use, so the listeners that OnCreate adds once act on whoever is on the
    /// stage at the moment of the tap.
    /// </summary>
    private KTableHero.Entry Hero => heroes[current];

    /// <summary>Whether the player has the gems for a hero whom he lacks.</summary>
    public static bool CanBuy(KTableHero.Entry hero) => !Player.IsHeroUnlocked(hero.Id)
        && hero.UnlockType == KTableHero.ForGems && Player.GetGem() >= hero.UnlockParam;

    /// <summary>Where somebody stands whom the player has not chosen, for the lesson about heroes.</summary>
    public Rect? FindDeactiveHero() => heroes.FindIndex(hero => hero.Id != Player.HeroId) is var other and >= 0
        ? view.iconRoot.FindAll<HeroSelectItem>()[other].Node.Rect
        : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Opens at the chosen hero. FindIndex gives -1 if the table doesn't have him, and Max
        // turns that into the first place.
        current = Math.Max(heroes.FindIndex(hero => hero.Id == Player.HeroId), 0);
        // At the first hero this asks for place -1, which Select wraps round to the last.
        GameUtils.AddListener(view.btnPrevious, () => Select(current - 1));
        GameUtils.AddListener(view.btnNext, () => Select(current + 1));
        GameUtils.AddListener(view.selectBtn, Choose);
        GameUtils.AddListener(view.gemBuyBtn.button, Buy);
        // This only asks for the purchase; what follows it waits for IAPSuccess below.
        GameUtils.AddListener(view.iapBuyBtn.button, () => KGameRuntime.Instance.GetEventComp().Send(
            GameEvents.IAPBuyProduct.Create(Hero.UnlockParam, Tracking.IapSlot.UNKNOW)));
        GetEventComp().Listen<GameEvents.IAPSuccess>(bought =>
        {
            // The answer may come after the player has gone on to another hero, or may concern
            // another product. Only the hero on the stage can be celebrated, so he must be the one
            // who was paid for.
            if (Hero.UnlockType == KTableHero.ForMoney && bought.id == Hero.UnlockParam)
                Welcome();
        });
    }

    protected override void Refresh()
    {
        view.txtName.Value = GameUtils.Localization(Hero.HeroName);
        view.abilityText.Value = GameUtils.Localization(Hero.Story);
        // The last talent in the hero's list is the one presented here, so the order in the table
        // matters.
        ShowTalent(Player.GetTalentStateByGroupId(Hero.Talent[^1]));
        // The numbers are compared with those of the chosen hero. If he isn't in the table, the
        // hero on the stage is compared with himself.
        var present = KTableManager.GetHeroByID(Player.HeroId) ?? Hero;
        view.hp.Show(Hero.MaxHp, present.MaxHp);
        view.atk.Show(Hero.Attack, present.Attack);
        view.moveSpeed.Show(Hero.MoveSpeed, present.MoveSpeed);
        view.uiModel.LoadModel(Hero, HeroModelDisplayMode.UI_BRIGHT);
        ShowNeighbour(view.previousModel, -1);
        ShowNeighbour(view.nextModel, 1);
        // One icon for each hero, in the order of the list, so the place of an icon can be handed
        // to Select as it is.
        GameUtils.CreateWithTemplate(heroes, view.tempHeroIcon, view.iconRoot, (hero, icon, place) =>
        {
            icon.Show(hero, isSelected: place == current);
            GameUtils.SetListener(icon.SelectButton, () => Select(place));
        });
        ShowButtons(Player.IsHeroUnlocked(Hero.Id));
    }

    /// <summary>Nobody shall think that he can do already what he has still to learn.</summary>
    private void ShowTalent(TalentState own)
    {
        // The state names a talent even while it is not learnt, and that entry must be in the
        // table.
        var talent = KTableManager.GetTalentByID(own.TalentId)!;
        var text = GameUtils.Localization(talent.TalentText);
        view.txtTalent.Value = own.Unlocked
            ? text
            : GameUtils.Localization("TID_UI_HERO_CAN_LEARN", GameUtils.Localization(talent.TalentName), text);
        (view.imgTalent.Address, view.imgTalent.IsGrey) = (talent.TalentIcon, !own.Unlocked);
        view.lockTalent.SetActive(!own.Unlocked);
    }

    private void ShowNeighbour(HeroDrawerUI model, int step)
    {
        // Must come before LoadModel, which greets with a sound as soon as a new figure appears.
        model.IsSilent = true;
        // Wraps at both ends: with five heroes and the first on the stage, step -1 gives (-1 + 5)
        // % 5 = 4, the last.
        model.LoadModel(heroes[PlaceOf(current + step)], HeroModelDisplayMode.UI_DARK);
        GameUtils.SetListener(model.Button, () => Select(current + step));
    }

    /// <summary>
    /// At most one of the four choices below is visible: the sign for the chosen hero, the button
    /// to choose him, or one of the two prices. A locked hero who is to be had neither for gems nor
    /// for money gets none of them.
    /// </summary>
    private void ShowButtons(bool isUnlocked)
    {
        view.newTalents.Node.SetActive(!isUnlocked);
        KLocalizeLabel.SetText(view.newTalents, "TID_UI_HERO_NEW_TALENTS", GameUtils.Localization(Hero.HeroName));
        var isChosen = Player.HeroId == Hero.Id;
        view.usingGo.SetActive(isUnlocked && isChosen);
        view.selectBtn.Node.SetActive(isUnlocked && !isChosen);
        view.gemBuyBtn.Node.SetActive(!isUnlocked && Hero.UnlockType == KTableHero.ForGems);
        // UnlockParam is a number of gems for one kind of hero and a product of the store for the
        // other. Both buttons are filled for either kind, but only the fitting one is switched on.
        view.gemBuyBtn.ShowPrice(Hero.UnlockParam, Player.GetGem() >= Hero.UnlockParam);
        view.iapBuyBtn.Node.SetActive(!isUnlocked && Hero.UnlockType == KTableHero.ForMoney);
        // A product that the store table lacks leaves the price empty. The invariant culture keeps
        // the decimal point the same in every language.
        view.iapBuyBtn.content!.Value = KTableManager.GetIapStoreByID(Hero.UnlockParam)?.PriceDollar
            .ToString(CultureInfo.InvariantCulture) ?? "";
    }

    /// <summary>After the last hero comes the first.</summary>
    private int PlaceOf(int step) => (step + heroes.Count) % heroes.Count;

    private void Select(int place)
    {
        // PlaceOf adds the length only once, so a place may lie no further below zero than the
        // list is long. The callers go one step past an end at most.
        current = PlaceOf(place);
        Redraw();
    }

    private void Choose()
    {
        Player.SetHeroId(Hero.Id);
        view.uiModel.Celebrate();
    }

    private void Buy()
    {
        // Nothing is checked beforehand; the result alone tells whether the hero was won, and only
        // OK leads to Welcome.
        var result = Player.BuyHeroWithGems(Hero.Id);
        GemShortage.Offer(this, result, Tracking.IapSlot.BUY_REVIVE_ITEM, GemShopStyle.CloseByMask);
        if (result.Is(CostOperation.Result.OK))
            Welcome();
    }

    /// <summary>Whoever has just joined is alone on the stage for a moment.</summary>
    private void Welcome()
    {
        // Names the hero on the stage, so it may only be called while the one who has just joined
        // stands there.
        view.uiModel.Celebrate(GameUtils.Localization("TID_UI_HERO_JOINS", GameUtils.Localization(Hero.HeroName)));
        view.Node.Get<ClipPlayer>()!.Play("welcome");
    }
}

[Layout("Main_Hero_Dialog")]
public sealed class MainHeroDialogView : DialogViewBase
{
    public required Button btnClose;
    public required Text txtName;
    public required HeroDrawerUI uiModel;
    public required HeroDrawerUI previousModel;
    public required HeroDrawerUI nextModel;
    public required Button btnPrevious;
    public required Button btnNext;
    /// <summary>
    /// These three show the number of the hero on the stage against that of the chosen one.
    /// </summary>
    public required ComparedNumber hp;
    public required ComparedNumber atk;
    public required ComparedNumber moveSpeed;
    public required Text abilityText;

    /// <summary>The talent that nobody else has.</summary>
    public required Text txtTalent;
    public required Image imgTalent;
    public required Node lockTalent;
    public required Node iconRoot;
    /// <summary>
    /// The pattern from which the icons under iconRoot are made.
    /// </summary>
    public required HeroSelectItem tempHeroIcon;
    public required Button selectBtn;

    /// <summary>In the place of the buttons for the hero who is chosen.</summary>
    public required Node usingGo;
    public required ComplexButtonBinder gemBuyBtn;
    public required ComplexButtonBinder iapBuyBtn;

    /// <summary>Tells before the purchase that what others have learnt stays theirs.</summary>
    public required Text newTalents;
}

/// <summary>A hero in the list.</summary>
public sealed class HeroSelectItem : View
{
    public required Image icon;
    public required Node selectSign;
    public required Node lockRoot;
    public required Node usingSign;

    /// <summary>Tells whom the dot on the way here was about.</summary>
    public required Node buyHint;

    /// <summary>
    /// Sits on the item's own node and must be there. The dialog sets its listener, because the
    /// item doesn't know its place in the list.
    /// </summary>
    public Button SelectButton => Node.Get<Button>()!;

    /// <summary>
    /// Being looked at and being chosen are different signs, and one hero may bear both.
    /// </summary>
    public void Show(KTableHero.Entry hero, bool isSelected)
    {
        var player = UserData.Current;
        icon.Address = hero.PictureNormal;
        selectSign.SetActive(isSelected);
        lockRoot.SetActive(!player.IsHeroUnlocked(hero.Id));
        usingSign.SetActive(player.HeroId == hero.Id);
        // Only for a locked hero who costs gems: at a price of 300 the hint is off with 299 gems
        // and on with 300.
        buyHint.SetActive(MainHeroDialog.CanBuy(hero));
    }
}
