/*
 * Plays talks with the characters of a room, from the button that appears near them to the goods,
 * skills or promises that come of it. The constructor starts a whole game and a run. Meet then
 * brings a character to the hero and presses the button, after which tests act through OnScreen or
 * Type and read the result from the run. Changes on the screen need game ticks, so most steps are
 * followed by some.
 */
using System.Numerics;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Battle;

public sealed class NpcTalkTests : IDisposable
{
    private const int Moss = 1;
    private const int Oda = 2;
    private const int Hetty = 3;
    private const int Lender = 12;
    private const int Lift = 73;
    private const int Blueprint = 4102;

    /// <summary>
    /// Set before the constructor's body, which needs it to start the run. xUnit makes a new
    /// instance for each test, so no run is shared.
    /// </summary>
    private readonly GameFixture game = GameFixture.Start();
    private readonly BattleSceneRL scene;

    public NpcTalkTests()
    {
        scene = game.StartRun();

        // the coins of the room come in
        game.Tick(3);
    }

    /// <summary>
    /// Looked up anew at every use: null as soon as another dialog, or none, is on top.
    /// </summary>
    private static Node? Talk => (KUIManager.Instance.GetTop() as NpcTalkDialog)?.Node;

    private static Node TalkButton => KUIManager.Instance.FindDialog<GameDialogRL>()!.Node.Find("npcInteractiveBtn")!;

    private BattleGameDataRL Run => scene.BattleGameDataRoguelike;

    /// <summary>
    /// One text per slot, ending in the price or in sold. Names may have spaces in them, so the
    /// price is read as the last word.
    /// </summary>
    private string[] Goods => [.. Talk!.FindAll<GoodsSlot>().Select(slot =>
        $"{slot.txtName.Value} {(slot.sold.ActiveSelf ? "sold" : slot.txtPrice.Value)}")];

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(Moss, 4)]
    [InlineData(Oda, 3)]
    public void A_merchant_sells_each_of_his_goods_once_and_keeps_them_until_the_hero_returns(int merchant, int count)
    {
        // Enough coins that only the choice can hold back the purchase: the button for it is not
        // offered until something is chosen.
        Run.CollectDrops(new GameItem(Currency.COIN_BATTLE, 1000));
        Meet(merchant);
        var goods = Goods;
        Assert.Equal(count, goods.Length);
        var price = int.Parse(goods[1].Split(' ')[^1]);

        Assert.False(OnScreen.Offers("btnConfirm"));
        var coins = Run.GetBattleCoin();
        OnScreen.Press(Talk!.FindAll<GoodsSlot>()[1].Button);
        // A second press must not pay again, so the coins fall by one price only.
        OnScreen.Press("btnConfirm", times: 2);
        Assert.Equal(coins - price, Run.GetBattleCoin());
        OnScreen.Press("onClose");
        game.Tick(1);

        // This makes a new figure of the same merchant. What was sold and what is left must
        // therefore be remembered outside the figure.
        Meet(merchant);
        Assert.EndsWith(" sold", Goods[1]);
        Assert.Equal(goods.Where((_, slot) => slot != 1), Goods.Where((_, slot) => slot != 1));
        // Trading does not use a merchant up, unlike the gift of Hetty further down.
        Assert.False(Run.IsNPCTriggered(merchant));
    }

    [Fact]
    public void Between_two_the_hero_speaks_to_the_nearer_one_who_hears_him()
    {
        var middle = scene.Player!.Position;
        scene.CreateNPC(Moss, middle - (1.2f * Vector3.UnitX));
        scene.CreateNPC(Oda, middle + (1.2f * Vector3.UnitX));

        // at the last place only one of them hears him
        foreach (var (place, listener) in ((float, string)[])[(0.8f, "Auntie Oda"), (-0.8f, "Moss"), (-2, "Moss")])
        {
            // At 0.8 the hero is 0.4 from Oda and 2 from Moss, and at -0.8 it is the other way
            // round. At -2 he is 0.8 from Moss and 3.2 from Oda.
            scene.Player.MoveTo(middle + (place * Vector3.UnitX));
            game.Tick(0.3);
            Assert.True(TalkButton.IsActive);
            var bubble = Assert.Single(game.Host.Root.FindAll<NpcBubbleRL>(), bubble => bubble.nodeTalk.IsActive);
            Assert.StartsWith(listener, bubble.txtName.Value);
        }
    }

    /// <summary>
    /// The coach is asked for at the hero's own place or 1.5 lower in z. Either way it must end up
    /// more than 1.25 beyond him on the other side.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1.5f)]
    public void A_coach_that_arrives_where_the_hero_stands_stops_behind_him(float behind)
    {
        const int Coach = 74;
        var hero = scene.Player!.Position;
        scene.CreateNPC(Coach, hero - (behind * Vector3.UnitZ));
        var coach = scene.Objects.Single(guest => guest.ExtraData is KTableNpc.Entry { Id: Coach });
        Assert.True(coach.Position.Z > hero.Z + 1.25f);
    }

    [Fact]
    public void Goods_are_chosen_and_bought_by_keys_but_not_by_one_that_is_pressed_in_fights()
    {
        Run.CollectDrops(new GameItem(Currency.COIN_BATTLE, 1000));
        Meet(Moss);
        // E does not buy the third one, though it is chosen. Enter buys the second, and the last
        // key merely moves the choice to the first.
        Type(Key.Digit3, Key.E, Key.Digit2, Key.Enter, Key.Digit1);
        Assert.Equal([false, true, false, false], Goods.Select(good => good.EndsWith(" sold", StringComparison.Ordinal)));
        Assert.True(Talk!.FindAll<GoodsSlot>()[0].selection.ActiveSelf);
    }

    [Fact]
    public void Prices_follow_the_discount_and_nobody_buys_without_coins()
    {
        new CfgBusinessmanDiscount { Discount = 0.75f }.Build(scene.Player!);
        // Goods that the room has on record are offered as they are, so one entry gives a merchant
        // with a single slot and a price that can be foretold.
        Run.GetCurrentRoomRecord().SavedValues.Add(new BattleRoomRecordSavedValues { ItemId = Blueprint, Count = 1 });
        Meet(Moss);
        Assert.EndsWith(" 113", Assert.Single(Goods));

        OnScreen.Press(Talk!.FindAll<GoodsSlot>()[0].Button);
        // No coins were added here, and those of the first room do not reach 113. The slot can be
        // pressed, but there is nothing to confirm with.
        Assert.False(OnScreen.Offers("btnConfirm"));
    }

    [Fact]
    public void Nobody_pays_for_what_he_can_not_learn_again()
    {
        const int grandFinale = 424;
        Run.GetCurrentRoomRecord().SavedValues.Add(new BattleRoomRecordSavedValues { ItemId = grandFinale, Count = 1 });
        // The skill is learned before the talk opens. Its slot then shows sold at once, although
        // nobody has bought it.
        scene.AddSkill(grandFinale, recordHistroy: true, isRestore: false);
        Meet(Oda);
        Assert.EndsWith(" sold", Assert.Single(Goods));
    }

    [Theory]
    [InlineData(Key.Digit1)]
    [InlineData(Key.Space)]
    public void Who_has_given_his_gift_has_nothing_more_to_say(Key taking)
    {
        Run.GetCurrentRoom().Type = RoomType.EVENT;
        Meet(Hetty);
        // A gift can't be left lying: the back key does not close this talk.
        KUIManager.Instance.OnBackKey();
        Assert.NotNull(Talk);

        var skill = Talk.FindAll<SkillIcon>()[0];
        // The first press of a digit only chooses. Pressing the digit of the chosen skill again
        // takes it, as does the space key, which is what the two cases try.
        Type(Key.Digit2, Key.Digit1);
        Assert.Empty(Run.AddedRawSkills);
        Type(taking);
        Assert.Equal([skill.SkillId], Run.AddedRawSkills);
        game.Tick(1);
        Assert.True(Run.IsNPCTriggered(Hetty));

        // The button still appears and can be pressed, but no talk opens and no bubble is shown.
        Meet(Hetty);
        Assert.Null(Talk);
        Assert.DoesNotContain(game.Host.Root.FindAll<NpcBubbleRL>(), bubble => bubble.nodeTalk.IsActive);

        // whoever trades always has
        scene.Player!.MoveTo(scene.Player.Position + (4 * Vector3.UnitX));
        game.Tick(0.3);
        Meet(Moss);
        Assert.NotNull(Talk);
        OnScreen.Press("onClose");
        game.Tick(1);
        Assert.Contains(game.Host.Root.FindAll<NpcBubbleRL>(), bubble => bubble.nodeTalk.IsActive);
    }

    [Theory]
    [InlineData(Hetty, false)]
    [InlineData(Lender, true)]
    public void Only_what_takes_the_place_of_a_weapon_can_be_refused(int giver, bool canLeave)
    {
        // The dialog is opened directly, without a figure in the room, since only its close button
        // matters.
        NpcTalkDialog.Show(KTableManager.GetNpcByID(giver)!, scene, finished: null);
        game.Tick(0.5);
        Assert.Equal(canLeave, OnScreen.Offers("onClose"));
    }

    [Fact]
    public void A_skill_can_be_had_for_health_once_the_player_has_confirmed()
    {
        const int weakness = 61001;
        const int pool = 14;
        // A character made up for this test, so that the skill paid with and the pool to choose
        // from are known whatever the tables say.
        var stranger = new KTableNpc.Entry
        {
            NpcType = (int)NPCTypeReadable.MAD_SCIENTIST,
            Option1Type = (int)NPCOptionReadable.LIFE_EXCHANGE_SKILL,
            Option1Param = { [0] = weakness, [1] = pool },
            Npctalk = { [0] = "TID_NPC_1_TALK", [1] = "TID_NPC_1_TALK" },
        };
        NpcTalkDialog.Show(stranger, scene, finished: null);
        game.Tick(0.5);
        var offered = Talk!.FindAll<SkillIcon>();
        // Going back from the first choice must leave nothing behind: neither the burden nor a
        // skill is added before the confirmation.
        OnScreen.Press(offered[1].ClickButton);
        OnScreen.Press("backBtn");
        OnScreen.Press(offered[2].ClickButton);
        Assert.Empty(Run.AddedRawSkills);

        var confirm = Talk.Find("confirmBtn")!.Get<Button>()!;
        // The button is pressed twice, yet the list holds the burden and the chosen skill once
        // each, the burden first.
        OnScreen.Press(confirm, times: 2);
        Assert.Equal([weakness, offered[2].SkillId], Run.AddedRawSkills);
        game.Tick(1);
        Assert.Null(Talk);
    }

    [Fact]
    public void The_hero_stands_still_while_he_talks()
    {
        game.ClearRoom();
        // The key is held down and not released, so the hero would walk on if the talk did not
        // stop him.
        game.Host.Input.Press(Key.D);
        Meet(Moss);
        var place = scene.Player!.Position;
        game.Tick(0.5);
        Assert.Equal(place, scene.Player.Position);
    }

    [Fact]
    public void A_character_shows_his_face_and_a_lift_the_way_up()
    {
        scene.CreateNPC(Moss, scene.Player!.Position);
        game.TickUntil(() => TalkButton.IsActive);
        var moss = scene.Objects.First(figure => figure.ExtraData is KTableNpc.Entry { Id: Moss });
        // He was placed exactly on the hero, where no direction leads to him, and looks towards
        // negative z.
        Assert.Equal(-1, moss.Forward.Z, 0.01f);
        Assert.Equal("ui/icon-chat", TalkButton.Find("npcIcon")!.Get<Image>()!.Address);

        // Moss has to go first, or the button might still be his when the lift is there.
        scene.DestroyBattleObject(moss, DestroyBattleObjectReason.DISAPPEAR);
        game.Tick(0.5);
        scene.CreateNPC(Lift, scene.Player.Position);
        game.TickUntil(() => TalkButton.IsActive);
        Assert.Equal("ui/icon-stairs", TalkButton.Find("npcIcon")!.Get<Image>()!.Address);
    }

    [Fact]
    public void Who_is_left_behind_can_not_be_spoken_to()
    {
        Meet(Moss);
        OnScreen.Press("onClose");
        game.Tick(1);
        Assert.True(TalkButton.IsActive);
        scene.PlayerEnterGate(BattleMap.GateOrientation.TRANSPORT);
        // Checked without a tick in between: the button goes at the moment of leaving. It must not
        // come back when the next room is cleared either.
        Assert.False(TalkButton.IsActive);
        game.Tick(1);
        game.ClearRoom();
        Assert.False(TalkButton.IsActive);
    }

    [Fact]
    public void A_promise_is_kept_through_the_levels_and_through_a_restart()
    {
        Run.AddNpcTryEquipmentEvent(5101, 3, Moss);
        // A second promise to try a weapon replaces the first, so only 5102 is found after the
        // restart.
        Run.AddNpcTryEquipmentEvent(5102, 3, Moss);
        // Two of three clearings are done before saving. The one after the restart completes the
        // promise only if the count was saved with it.
        Run.ProcessNpcEvent(NpcProcessType.MONSTER_CLEAR, 2);
        Run.Save(BasicBattleSerializedData.Types.SavePoint.AllFinished);

        Assert.Equal(BattleSnapshot.RestoreResult.OK, BattleSnapshot.Restore(this, out var restored));
        Assert.Equal(5102, Assert.Single(restored!.GetNpcEvent<NpcTryEquimentEvent>()).EquipmentId);
        Assert.Empty(restored.TryEndNpcEvent<NpcEvent>(onlyFinished: true));

        restored.ProcessNpcEvent(NpcProcessType.MONSTER_CLEAR, 1);
        Assert.Single(restored.TryEndNpcEvent<NpcEvent>(onlyFinished: true));
        restored.DoEndNpcEvents();
        Assert.Empty(restored.NpcEvents);
    }

    /// <summary>Lets the hero walk up to somebody, and the player press the button.</summary>
    private void Type(params Key[] keys)
    {
        foreach (var key in keys)
        {
            // Press and release each get their own ticks, so the same key twice in a row counts as
            // two presses.
            game.Host.Input.Press(key);
            game.Tick(0.1);
            game.Host.Input.Release(key);
            game.Tick(0.1);
        }
    }

    /// <summary>
    /// Puts the character right where the hero stands, waits for the button and presses it. That a
    /// talk has opened is not certain, so tests that depend on it look at Talk.
    /// </summary>
    private void Meet(int npc)
    {
        scene.CreateNPC(npc, scene.Player!.Position);
        game.TickUntil(() => TalkButton.IsActive);
        OnScreen.Press(TalkButton.Get<Button>()!);
        game.Tick(0.5);
    }
}
