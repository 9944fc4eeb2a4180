/*
 * Plays through the meetings with characters of a run: shops, games of chance, gifts and tasks.
 * Meet places a character beside the hero and opens the talk, the buttons on the screen are
 * pressed, and the run's data shows what was paid and gained. Restore reads the saved snapshot
 * into separate data, so a test can compare it with the run that still goes on; GoOn really ends
 * the scene and continues from the snapshot. The fixture starts a game for each test, and the
 * constructor clears the first room and hands out 1000 coins.
 */
using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Battle;

/// <summary>What characters give and take, and that the end of the program undoes none of it.</summary>
public sealed class DealTests : IDisposable
{
    /// <summary>
    /// The numbers down to Radio name characters and go to Meet or CreateNPC. The last three are
    /// task pools for AcceptTask, so OneHandTied and Plim may both be 4.
    /// </summary>
    private const int Moss = 1;
    private const int Plim = 4;
    private const int Rusk = 5;
    private const int Odds = 6;
    private const int Pim = 7;
    private const int Thimble = 8;
    private const int Boots = 9;
    private const int Radio = 10;
    private const int OneHandTied = 4;
    private const int RoomService = 3;
    private const int FastingDay = 5;

    private readonly GameFixture game = GameFixture.Start();
    /// <summary>
    /// GoOn puts a new scene here, and Run reads through it, so neither may be kept in a local
    /// across that call.
    /// </summary>
    private BattleSceneRL scene;

    public DealTests()
    {
        scene = game.StartRun();
        game.ClearRoom();
        Run.CollectDrops(new GameItem(Currency.COIN_BATTLE, 1000));
    }

    /// <summary>
    /// Looked up anew each time, because another dialog may be uppermost after a press.
    /// </summary>
    private static Node Top => KUIManager.Instance.GetTop()!.Node;

    private BattleGameDataRL Run => scene.BattleGameDataRoguelike;

    public void Dispose() => game.Dispose();

    /// <summary>The coins are paid, the wheel turns, the card is in the air: that is when the light goes out.</summary>
    [Theory]
    [InlineData(Moss, "template", "btnConfirm")]
    [InlineData(Odds, "template", "btnConfirm")]
    [InlineData(Pim, "tryBtn")]
    [InlineData(Rusk, "btnReforge")]
    public void What_was_paid_and_what_it_brought_outlive_a_kill(int npc, params string[] buttons)
    {
        Meet(npc);
        var coins = Run.GetBattleCoin();
        foreach (var button in buttons)
            OnScreen.Press(button);
        // Different, not less: the prize can be coins itself and leave more than before.
        Assert.True(Run.GetBattleCoin() != coins);

        // Nothing is closed or left before this, so the payment and the prize must already be in
        // the snapshot.
        var restored = Restore();
        Assert.Equal(Run.RewardList, restored.RewardList);
        Assert.Equal(Run.GetWeapons(), restored.GetWeapons());
        Assert.Equal(Run.GetCurrentRoomRecord(), restored.GetCurrentRoomRecord());
        Assert.Equal(scene.PlayerHp, restored.LastSavedHp);
    }

    [Fact]
    public void What_lies_there_stays_until_somebody_buys_it()
    {
        foreach (var npc in (int[])[Odds, Pim, Rusk])
        {
            // All three meet the hero in the same room record; without clearing it one would find
            // the goods of the one before.
            Run.GetCurrentRoomRecord().SavedValues.Clear();
            Meet(npc);
            // A copy, since the live list would only be compared with itself later on.
            var goods = Run.GetCurrentRoomRecord().SavedValues.ToList();
            Assert.NotEmpty(goods);
            Assert.Equal(goods, Restore().GetCurrentRoomRecord().SavedValues);
            Leave();
            Meet(npc);
            Assert.Equal(goods, Run.GetCurrentRoomRecord().SavedValues);
            Leave();
        }
    }

    [Fact]
    public void After_the_third_card_there_are_new_ones()
    {
        Meet(Odds);
        var row = Run.GetCurrentRoomRecord().SavedValues.ToList();
        // A card with coins must not hold fewer than a draw costs.
        Assert.DoesNotContain(row, card => card.ItemId == Currency.COIN_BATTLE && card.Count < KTableUtil.GameConfigRl.WishPrice);
        for (var i = 0; i < 3; i++)
        {
            // Before the draw number i exactly i cards lie open: 0, 1, 2. The third draw is the
            // last of the row.
            Assert.Equal(i, Top.FindAll<GamblerCard>().Count(card => card.face.ActiveSelf));
            OnScreen.Press(Top.FindAll<GamblerCard>()[i].Button);
            OnScreen.Press("btnConfirm");
            KUIManager.Instance.OnConfirmKey();
            game.Tick(2);
            Assert.Equal(Dialog.Common_Item_Claim_Dialog, OnScreen.Dialogs.Last());
            KUIManager.Instance.GetTop()!.OnConfirmKey();
            // The talk has to be uppermost again before the next card can be pressed.
            game.TickUntil(() => OnScreen.Dialogs.Last() == Dialog.Game_Npctalk_Option_Dialog);
            game.Tick(0.5);
        }

        // After the third card the saved row is another one, and each card shows its back again.
        Assert.NotEqual(row, Run.GetCurrentRoomRecord().SavedValues);
        Assert.All(Top.FindAll<GamblerCard>(), card => Assert.True(card.back.ActiveSelf));
    }

    [Fact]
    public void A_wheel_stops_at_the_prize_that_was_given_and_another_one_takes_its_place()
    {
        Meet(Pim);
        OnScreen.Press("tryBtn");
        game.Tick(3.2);

        // whatever is uppermost on the picture has won
        var top = Top.FindAll<WheelPrize>().MaxBy(prize => prize.Node.Rect!.GetCentre().Y)!;
        game.TickUntil(() => OnScreen.Dialogs.Last() == Dialog.Common_Item_Claim_Dialog);
        Assert.Equal(top.icon.Address, Top.FindAll<ItemIcon>()[0].icon.Address);
    }

    [Fact]
    public void Coins_that_still_fly_can_be_spent()
    {
        // Dropped after the button has appeared and just before it is pressed, so the coins are
        // still on their way when the talk opens.
        Meet(Moss, () => scene.DropLoot(scene.Player!.Position, Currency.COIN_BATTLE, itemCount: 5, maxRange: 0, minRange: 0));
        // The purse held a multiple of ten before, so the last digit shows the five new coins. The
        // purse on the screen must agree.
        Assert.Equal(5, Run.GetBattleCoin() % 10);
        Assert.Equal(GameUtils.ToLocalizedString(Run.GetBattleCoin(), "N0"), Top.Find<Purse>()!.txtCoin.Value);
    }

    [Fact]
    public void Enter_pays_for_a_swap()
    {
        Meet(Rusk);
        var coins = Run.GetBattleCoin();
        // Only the key is pressed, no button; 40 is the price of the first swap in a room.
        game.Host.Input.Press(Key.Enter);
        game.Tick(0.5);
        Assert.Equal(coins - 40, Run.GetBattleCoin());
    }

    /// <summary>
    /// Each price is one and a half times the last: 40, 60, 90, 135. The fifth would be 202.5 and
    /// counts as 203, so halves have to go up and not to the even number.
    /// </summary>
    [Fact]
    public void Every_swap_in_a_room_costs_more() =>
        Assert.Equal([40, 60, 90, 135, 203], Enumerable.Range(0, 5).Select(NpcTalkContentReforgeWeapon.PriceAfter));

    [Fact]
    public void Nobody_gets_anything_without_coins()
    {
        // Leaves 10 of the 1000 coins, too few for the 40 of a swap.
        Run.ComsumeReward(new GameItem(Currency.COIN_BATTLE, 990));
        foreach (var (npc, button) in ((int, string)[])[(Odds, "btnConfirm"), (Pim, "tryBtn"), (Rusk, "btnReforge")])
        {
            Run.GetCurrentRoomRecord().SavedValues.Clear();
            Meet(npc);
            // A card is chosen first, so that missing coins are the reason why the button is not
            // offered, and not a missing choice.
            if (npc == Odds)
                OnScreen.Press(Top.FindAll<GamblerCard>()[0].Button);
            Assert.False(OnScreen.Offers(button));
            Leave();
        }
    }

    [Fact]
    public void Each_of_two_characters_in_a_room_gives_his_gift_once()
    {
        Run.GetCurrentRoom().Type = RoomType.EVENT;
        foreach (var npc in (int[])[Plim, Boots])
        {
            Meet(npc);
            var skills = Run.AddedRawSkills.Count;
            OnScreen.Press("btn");
            SendEverybodyAway();
            Assert.Equal(skills + 1, Run.AddedRawSkills.Count);
            // The saved record names who has been met. That is what has to be kept for each
            // character, so that the first gift does not use up the second.
            Assert.Contains(npc, Restore().GetCurrentRoomRecord().Met);
        }

        // The same character again in the same room: his button can be pressed, but no talk may
        // open.
        Meet(Boots);
        Assert.DoesNotContain(Dialog.Game_Npctalk_Option_Dialog, OnScreen.Dialogs);
    }

    [Fact]
    public void Whoever_comes_hurt_to_the_soup_kitchen_finds_soup()
    {
        var life = scene.Player!.Life!;
        // A tenth of his health, so that the rise to about half can only come from the gift.
        life.SetCurrentHpImmediately(life.MaxHp / 10);
        Run.GetCurrentRoom().Type = RoomType.EVENT;
        Meet(Plim);
        OnScreen.Press("btn");
        Assert.InRange(life.CurrentHpPercentage, 0.4f, 0.6f);
    }

    [Fact]
    public void Nobody_promises_health_on_a_fasting_day()
    {
        const int Soup = 21, Mortar = 5108;
        AcceptTask(FastingDay);
        // With 1 health there is much to heal, so "heal nothing" cannot come from a hero who is
        // already full.
        scene.Player!.Life!.SetCurrentHpImmediately(1);
        // Puts known goods into the room before the meeting, so that the soup is surely the first
        // and the weapon the second.
        Run.GetCurrentRoomRecord().Keep([new GameItem(Soup, 1), new GameItem(Mortar, 1)]);
        Meet(Moss);
        var goods = Top.FindAll<GoodsSlot>();
        OnScreen.Press(goods[1].Button);
        OnScreen.Press("btnConfirm");

        // the hero is made anew for his weapon
        OnScreen.Press(goods[0].Button);
        // Buying the weapon made a new hero; the task's ban on healing has to hold for him too.
        Assert.Contains("heal nothing", Top.Find<NpcTalkContentBusinessman>()!.txtCompare.Value);
    }

    [Fact]
    public void A_gift_of_things_goes_to_the_hero()
    {
        const int twoMaterials = 24;
        // This entry is built by hand and shown directly, without Meet, because no character has
        // to stand in the room for it.
        var stranger = new KTableNpc.Entry
        {
            NpcType = (int)NPCTypeReadable.GAMBLER_REWARDER,
            Option1Type = (int)NPCOptionReadable.AWARD,
            Option1Param = { [0] = twoMaterials },
            Npctalk = { [0] = "TID_NPC_1_TALK" },
        };
        NpcTalkDialog.Show(stranger, scene, finished: null);
        game.Tick(0.5);
        var rewards = Run.RewardList.Count;
        OnScreen.Press("mask");
        Assert.Equal(rewards + 2, Run.RewardList.Count);
    }

    [Fact]
    public void A_task_goes_on_after_a_kill_with_its_goal_its_handicap_and_its_reward()
    {
        AcceptTask(OneHandTied);
        // A copy, because the task changes as it goes on.
        var accepted = Run.Task.Clone();
        var strength = Strength();
        GoOn();
        Assert.Equal((accepted.TaskId, accepted.RewardId, accepted.Stage), (Run.Task.TaskId, Run.Task.RewardId, Run.Task.Stage));
        // The hero made from the snapshot carries the handicap once: not without it, and not
        // halved a second time.
        Assert.Equal(strength, Strength());
        Assert.Equal("ui/icon-sword", ShownHandicap());
        Assert.True(OnScreen.Offers("taskDlgBtn"));

        for (var i = 0; i < 30; i++)
            scene.Tasks.OnMonsterKilled(0);
        game.Tick();
        Assert.Equal(BattleTaskState.COMPLETE, Run.Task.Stage);
        Assert.Equal("", ShownHandicap());
        // The handicap halved his strength, so its end doubles it.
        Assert.Equal(strength * 2, Strength(), 0.01);

        OnScreen.Press("taskDlgBtn");
        var (reward, weapons) = (BattleTaskManager.RewardOf(Run.Task)!, Run.WeaponCount);
        var before = Run.CountInRewards(reward.ItemId);
        OnScreen.Press("funcBtn");
        // The reward may be a weapon or a thing, and these are counted in different places; the
        // growth of both together must be the promised count.
        Assert.Equal(reward.Count, Run.CountInRewards(reward.ItemId) - before + Run.WeaponCount - weapons);
        Assert.Equal(BattleTaskState.REWARDED, Restore().Task.Stage);

        float Strength() => scene.Player!.Property!.GetFloat(PName.Damage);

        string ShownHandicap() => game.Host.Root.Find<HeroSigns>()!.limit.Address;
    }

    [Fact]
    public void Fights_count_for_a_task_once_they_are_won_and_the_hero_hears_of_his_reward_in_the_next_quiet_room()
    {
        AcceptTask(RoomService);
        var won = 0;
        while (Run.Task.Stage == BattleTaskState.ACCEPTED)
        {
            game.LeaveRoom(room => room.Type == RoomType.FIGHT && !Run.GetRoomRecord(room).IsReached);
            // Entering the room must not count yet; progress rises only after ClearRoom.
            Assert.Equal(won, Run.Task.Progress);
            // Only a first visit to a fight room counts, which keeps the sum right if the way
            // leads through another room.
            won += Run.GetCurrentRoom().Type == RoomType.FIGHT && Run.IsFirstVisit ? 1 : 0;
            game.ClearRoom();
            Assert.Equal(won, Run.Task.Progress);
        }

        Assert.Equal(3, won);
        // The third fight completes the task, but the dialog waits until a reward or event room is
        // entered.
        Assert.DoesNotContain(Dialog.Map_Task_Dialog, OnScreen.Dialogs);
        game.LeaveRoom(RoomType.REWARD, RoomType.EVENT);
        Assert.Equal(Dialog.Map_Task_Dialog, OnScreen.Dialogs.Last());
    }

    [Fact]
    public void Everybody_is_named_from_afar_and_speaks_from_near()
    {
        scene.CreateNPC(Radio, scene.Player!.Position);
        scene.CreateNPC(Moss, scene.Player.Position + new Vector3(4, 0, 0));
        game.Tick(0.2);
        // The last two bubbles are those of the two characters just made, in that order: the one
        // beside the hero talks, the one 4 units away shows only a name.
        var bubbles = Top.FindAll<NpcBubbleRL>()[^2..];
        Assert.Equal([true, false], bubbles.Select(bubble => bubble.nodeTalk.ActiveSelf));
        Assert.Equal([false, true], bubbles.Select(bubble => bubble.nodeName.ActiveSelf));
    }

    private void AcceptTask(int task)
    {
        // The pool has to be set on the room before the meeting, since the character offers a task
        // from it.
        Run.GetCurrentRoom().TaskPoolId = task;
        Meet(Thimble);
        OnScreen.Press("funcBtn");
        game.Tick(0.5);
        Assert.Equal(BattleTaskState.ACCEPTED, Run.Task.Stage);
    }

    /// <summary>What a program finds that starts now.</summary>
    private BattleGameDataRL Restore()
    {
        // Fails the test unless the snapshot can be read. The running game is left as it is.
        Assert.Equal(BattleSnapshot.RestoreResult.OK, BattleSnapshot.Restore(this, out var restored));
        return (BattleGameDataRL)restored!;
    }

    /// <summary>The program ends here, and the player goes on with his run.</summary>
    private void GoOn()
    {
        // Read before the scene is destroyed, so the new run starts from what was saved while the
        // old one still ran.
        var restored = Restore();
        scene.Node.Destroy();
        game.Host.Service<KEventManager>().Send(GameEvents.TestBattleMap.Create(restored));
        // Waits for a scene that is open and not the old one, so that the tests do not go on with
        // the scene destroyed above.
        game.TickUntil(() => game.Host.Root.Find<BattleSceneRL>() is { Phase: BattlePhase.OPEN } running && running != scene);
        scene = game.Host.Root.Find<BattleSceneRL>()!;

        // the coins of the room come in
        game.Tick(3);
    }

    private void Leave()
    {
        OnScreen.Press("onClose");
        SendEverybodyAway();
    }

    private void SendEverybodyAway()
    {
        game.Tick(0.5);
        // Characters are known by the table entry they carry. The list is copied first, so that
        // destroying them does not disturb the search.
        foreach (var left in scene.Objects.Where(left => left.ExtraData is KTableNpc.Entry).ToList())
            scene.DestroyBattleObject(left, DestroyBattleObjectReason.DISAPPEAR);
        game.Tick(0.5);
    }

    /// <summary>Lets the hero walk up to somebody, and the player press the button.</summary>
    private void Meet(int npc, Action? atLast = null)
    {
        scene.CreateNPC(npc, scene.Player!.Position);
        var button = KUIManager.Instance.FindDialog<GameDialogRL>()!.Node.Find("npcInteractiveBtn")!;
        game.TickUntil(() => button.IsActive);
        // The last moment before the talk opens: the button is there but not yet pressed.
        atLast?.Invoke();
        button.Get<Button>()!.Click();
        game.Tick(0.5);
    }
}
