/*
 * Buys a hero, a talent and a crafted weapon in one game, closes it, and checks in a second game
 * that a new run uses them. Both games come from Play, so whatever the second one knows has
 * outlived the first. The run is started from the button and its battle data are read from the
 * game dialog.
 */
using Varrowmede.Battle.Screen;
using Varrowmede.Data.Meta;
using Varrowmede.Game.Tests.Net;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

public sealed class ProgressAtHomeTests : NetTest
{
    private const int Tilda = 2;
    private const int TildasDash = 12;
    private const int TwoSparrows = 5102;

    [Fact]
    public void Hero_talent_and_weapon_outlive_a_restart_and_serve_in_the_next_run()
    {
        using (var game = Play())
        {
            Player.AddItem(Currency.GEM, 400, "test");
            int[] materials = [3002, 3004, 3007];
            foreach (var material in materials)
                Player.AddItem(material, 1, "test");
            Player.BuyHeroWithGems(Tilda);
            Player.SetHeroId(Tilda);
            Player.TalentLearnOrUpgradeByGroupId(TildasDash, 0);
            Player.Workshop.Craft(materials.Select(material => new GameItem(material, 1)));
            // Gives the game time to pass the changes on before the end of the block disposes it.
            game.Tick(3);
        }

        using var later = Play();
        later.Tick(1);
        OnScreen.Press("btnPlay");
        // The dialog can be on top before its scene has a hero, and the battle data are read
        // through that scene.
        later.TickUntil(() => KUIManager.Instance.GetTop() is GameDialogRL { Scene.Player: not null });
        var run = ((GameDialogRL)KUIManager.Instance.GetTop()!).Scene!.BattleGameData;
        Assert.Equal((Tilda, TwoSparrows), (run.HeroId, run.GetEquipments()[EquipmentPos.WEAPON].ItemId));
        Assert.Equal(1202, run.GetTalents().Single(talent => talent.GroupId == TildasDash).TalentId);
        // The crafted weapon serves for one run: starting it takes the weapon out of the workshop.
        Assert.Null(Player.Workshop.GetCraftedWeapon());
    }
}
