/*
 * Follows equipment from the bag to the hero's page, his figures and the next run, and from a
 * run's chests back into the bag. The tests give items to the record directly, then act through
 * the buttons a player would press, and compare both the record and the screen. GoTo must come
 * before Tap, because Tap looks for the item's icon in the top dialog.
 */
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Gear;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Meta;

/// <summary>What a hero wears, as a player sees and changes it.</summary>
public sealed class HeroPageTests : IDisposable
{
    /// <summary>
    /// Item ids from the tables. The vest goes to ARMOR, the next three to the two places for
    /// badges.
    /// </summary>
    private const int Vest = 2111;
    private const int Mill = 2511;
    private const int Star = 2521;
    private const int Paw = 2531;
    private const int Chest = 11;

    private readonly GameFixture game = GameFixture.Start(open: OpenParts.Gear);

    private static UserData Player => UserData.Current;

    private static string Worn => string.Join(' ', Player.Equipment.Worn.Select(worn => $"{worn.Pos}:{worn.Piece.ItemId}"));

    public void Dispose() => game.Dispose();

    [Fact]
    public void What_is_put_on_is_seen_and_counts_in_the_next_run()
    {
        // Taken before anything is worn, as the vest's 60 must show up both in the details and in
        // the run.
        var health = Player.PlayerProperty.GetInt(PName.MaxHp);
        GoTo(Vest);
        Tap(Vest);
        OnScreen.Press("btnOperate");
        game.Tick(2);
        Assert.Equal("ARMOR:2111", Worn);
        Assert.StartsWith("models/hero_kettle", MenuDialog.GetCurrent()!.CurrentPage!.Node.Find<ModelView>()!.Model.Address);
        Assert.Equal($"{Player.GetPlayerPower():N0}", MenuDialog.GetCurrentPage<HeroPage>()!.Node.Get<HeroPageView>()!.txtPower.GetText());

        OnScreen.Press("btnDetail");
        game.Tick(1);
        Assert.Contains($"{health + 60}", OnScreen.TextsOf(KUIManager.Instance.GetTop()!.Node));
        OnScreen.Press("btnClose");
        game.Tick(1);
        Assert.Equal(health + 60, game.StartRun().BattleGameData.GetInt(PName.MaxHp));
    }

    [Fact]
    public void A_third_badge_takes_the_place_that_the_player_points_at()
    {
        GoTo(Mill, Star, Paw);
        foreach (var badge in (int[])[Mill, Star, Paw])
        {
            Tap(badge);
            OnScreen.Press("btnOperate");
            game.Tick(1);
        }

        // With both places full the third badge isn't worn yet; it waits for the player to point.
        // Arrow 1 belongs to the second place, so Star gives way to Paw.
        Assert.Equal($"BADGE1:{Mill} BADGE2:{Star}", Worn);
        OnScreen.Press(MenuDialog.GetCurrentPage<HeroPage>()!.Node.Get<HeroPageView>()!.badgeArrowBtns[1]);
        Assert.Equal($"BADGE1:{Mill} BADGE2:{Paw}", Worn);
    }

    [Fact]
    public void Chests_give_equipment_that_comes_home()
    {
        var run = game.StartRun().BattleGameDataRoguelike;
        for (var i = 0; i < 20; i++)
            run.CollectDrops(run.GetChestRewards(KTableManager.GetChestRlByID(Chest)!));
        // Even a lost run brings its equipment home, at level 1, but no coins.
        run.Settle(success: false);
        Assert.Contains(Player.GetBag(BagFilter.TYPE_EQUIPMENT), piece => piece.Lv == 1);
        Assert.Equal(0, Player.GetCoin());
    }

    private void GoTo(params int[] gifts)
    {
        Player.AddItems(gifts.Select(id => new GameItem(id, 1)), "test");
        game.Tick(1);
        // With the gear part open, the page reached by TALENT is the HeroPage.
        MenuDialog.GetCurrent()!.ToPage(MainPageType.TALENT);
        game.Tick(1);
    }

    private void Tap(int item)
    {
        // Takes the first icon with this id and fails if none is shown.
        OnScreen.Press(KUIManager.Instance.GetTop()!.Node.FindAll<BagItemIcon>().Find(icon => icon.BagItem.ItemId == item)!
            .Node.Get<Button>()!);
        game.Tick(1);
    }
}
