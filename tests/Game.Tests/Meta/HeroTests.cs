/*
 * Uses the talents' page and the heroes' dialog through their buttons and compares what is shown
 * with the player's record. The constructor brings the game to the talents' page, where each test
 * begins. The views are looked up anew at each use, so they follow the dialog and page that are
 * open at that moment. Ticks between the steps give the screen time to catch up with the record.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Models;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Heroes;
using Varrowmede.Player;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>The page of talents and the heroes' stage, as a player uses them.</summary>
public sealed class HeroTests : IDisposable
{
    private const int Marlo = 1;
    private const int Tilda = 2;

    private readonly GameFixture game = GameFixture.Start();

    public HeroTests()
    {
        game.Tick(1);
        MenuDialog.GetCurrent()!.ToPage(MainPageType.TALENT);
        game.Tick(1);
    }

    private static UserData Player => UserData.Current;

    private static List<TalentItemView> Talents => MenuDialog.GetCurrent()!.CurrentPage!.Node.FindAll<TalentItemView>();

    /// <summary>
    /// Works only while the heroes' dialog is open.
    /// </summary>
    private static MainHeroDialogView HeroView => KUIManager.Instance.FindDialog<MainHeroDialog>()!.Node.Get<MainHeroDialogView>()!;

    public void Dispose() => game.Dispose();

    [Fact]
    public void Talents_are_learned_raised_and_taken_along_for_gems()
    {
        Assert.Equal("Dash+ Grit- Post for You-", Told());
        Press(Talents[1].btnUnlock);
        Assert.Equal(40, Player.GetGem());
        // Unlocking and choosing are separate: a click on the row itself moves the mark from Dash
        // to Grit.
        Talents[1].Node.Get<Engine.Ui.Button>()!.Click();
        game.Tick();
        Assert.Equal("Dash Grit+ Post for You-", Told());

        // Level 2 takes 30 of the 40 gems. The remaining 10 don't pay for the next level, so that
        // press changes nothing and opens the gem shop.
        Press(Talents[1].btnLevelUp);
        Assert.Equal((10, "Level 2"), (Player.GetGem(), Talents[1].txtLevel.Value));
        Press(Talents[1].btnLevelUp);
        Assert.Equal((10, Dialog.Main_Shop_Gem_Dialog), (Player.GetGem(), OnScreen.Dialogs.Last()));

        // Marks a locked talent with "-" and the chosen one with "+"; locked is asked first and
        // wins.
        static string Told() => string.Join(' ', Talents.Select(talent =>
            talent.txtName.Value + (talent.lockedNode.ActiveSelf ? "-" : talent.selectedMark.ActiveSelf ? "+" : "")));
    }

    [Fact]
    public void Fast_taps_buy_one_level_until_it_has_been_shown()
    {
        // Four taps, 0.2 seconds apart, may buy only one level, as the first one is still being
        // shown.
        for (var tap = 0; tap < 4; tap++)
            Tap();
        Assert.Equal("Level 2", Talents[0].txtLevel.Value);

        var talent = Talents[0].Node;
        // Hiding the row in between must not leave its button blocked for good, so one more tap
        // has to reach level 3.
        talent.SetActive(false);
        game.Tick(0.5);
        talent.SetActive(true);
        game.Tick(0.5);
        Tap();
        Assert.Equal("Level 3", Talents[0].txtLevel.Value);

        void Tap()
        {
            game.Host.Input.Tap(Talents[0].btnLevelUp.Node);
            game.Tick(0.2);
        }
    }

    [Fact]
    public void The_page_forgets_what_a_talent_would_add_that_stays_at_home()
    {
        Press(Talents[1].btnUnlock);
        game.Tick(2);
        Assert.StartsWith("+", Added());
        // Grit was unlocked but its row never clicked, so its bonus may be shown at first but must
        // be gone once the page is opened again.
        MenuDialog.GetCurrent()!.ToPage(MainPageType.BATTLE);
        game.Tick(1);
        MenuDialog.GetCurrent()!.ToPage(MainPageType.TALENT);
        game.Tick(2);
        Assert.Equal("", Added());

        static string Added() => MenuDialog.GetCurrent()!.CurrentPage!.Node.Get<MainTalentView>()!.moreHp.GetText();
    }

    [Fact]
    public void A_hero_is_won_chosen_and_stands_on_the_page()
    {
        OnScreen.Press("btnExchangeHero");
        OnScreen.Press("btnNext");
        Assert.Equal(("Tilda", "+60"), (HeroView.txtName.Value, HeroView.hp.txtDifference!.Value));
        // He can't afford her yet: the shop opens and Tilda stays locked. The shop is then taken
        // off, so that the heroes' dialog is on top again.
        OnScreen.Press("gemBuyBtn");
        game.Tick(1);
        Assert.Equal(Dialog.Main_Shop_Gem_Dialog, OnScreen.Dialogs.Last());
        Assert.False(Player.IsHeroUnlocked(Tilda));
        KUIManager.Instance.PopDialog(KUIManager.Instance.GetTop());

        Player.AddItem(Currency.GEM, 100, "test");
        game.Tick(1);
        OnScreen.Press("gemBuyBtn");
        game.Tick();
        // Buying spends the gems but doesn't change the hero; that takes selectBtn.
        Assert.Equal((Marlo, 0), (Player.HeroId, Player.GetGem()));
        OnScreen.Press("selectBtn");
        game.Tick();
        Assert.True(HeroView.usingGo.ActiveSelf);

        OnScreen.Press("btnClose");
        game.Tick(1);
        Assert.Equal(Tilda, Player.HeroId);
        var figure = MenuDialog.GetCurrent()!.CurrentPage!.Node.Find<ModelView>()!;
        Assert.StartsWith("models/tilda+", figure.Model.Address);
    }

    [Fact]
    public void A_hero_does_not_boast_of_a_talent_before_it_is_learned()
    {
        OnScreen.Press("btnExchangeHero");
        Assert.StartsWith("Can learn Post for You. Double tap", HeroView.txtTalent.Value);
        Player.AddItem(Currency.GEM, 100, "test");
        // The last talent in Marlo's list is the one his text speaks of. Once it is learned, the
        // "Can learn" opening has to go.
        Player.TalentLearnOrUpgradeByGroupId(KTableManager.GetHeroByID(Marlo)!.Talent[^1], 120);
        game.Tick(1);
        Assert.StartsWith("Double tap", HeroView.txtTalent.Value);
    }

    /// <summary>No hero is sold like that yet, so one becomes so for the test.</summary>
    [Fact]
    public void A_hero_sold_for_money_belongs_to_whoever_paid_wherever_that_was()
    {
        var heroes = game.Host.Assets.Open("tables/0/hero").Text;
        // The row is changed as plain text, tabs included. If the table's row ever differs,
        // Replace changes nothing without complaint, and the last check fails.
        KTableManager.GetHero().LoadTable(heroes.Replace("ui/hero-odo-down\t3\t1\t1200", "ui/hero-odo-down\t3\t2\t1"));
        Assert.False(Player.IsHeroUnlocked(3));
        // The payment is reported straight to the record with no heroes' dialog open, so unlocking
        // must not depend on one.
        Player.OnBuy(KTableManager.GetIapStoreByID(1)!, 0.99f, default, "t1");
        Assert.True(Player.IsHeroUnlocked(3));
    }

    private void Press(ComplexButtonBinder button)
    {
        button.button.Click();
        game.Tick();
    }
}
