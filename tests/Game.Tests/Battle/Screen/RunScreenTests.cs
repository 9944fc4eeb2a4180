/*
 * Plays a battle run without a real screen and checks what the run's dialogs show and how they
 * answer keys and taps. The fixture starts a run in the constructor, and the tests then alternate
 * between causing something (a key, a dropped weapon, a move of the hero, an event) and letting
 * simulated time pass with Tick before they look. That order matters, because the view follows the
 * scene during ticks. xUnit builds a new instance for each test case, so run, hero and view are
 * fresh each time and Dispose ends them.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Intro;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Battle.Screen;

public sealed class RunScreenTests : IDisposable
{
    /// <summary>
    /// Both ids must stand for different weapons in the loaded item table, since the tests lay them
    /// on the floor and also look them up with GetItemByID.
    /// </summary>
    private const int TwoSparrows = 5102;
    private const int Pepperbox = 5103;

    /// <summary>
    /// Started by the field initializer, which runs before the constructor body, because the scene
    /// and the view are both taken from the started game.
    /// </summary>
    private readonly GameFixture game = GameFixture.Start();
    private readonly BattleSceneRL scene;
    private readonly GameViewRL view;

    public RunScreenTests()
    {
        scene = game.StartRun();
        view = (GameViewRL)KUIManager.Instance.FindDialog<GameDialogRL>()!.View;
        game.Tick(1);
    }

    /// <summary>
    /// Evaluated anew at each use, so an assertion after a key press sees the weapons as they are
    /// then, in pocket order.
    /// </summary>
    private IEnumerable<int> Weapons => scene.BattleGameDataRoguelike.GetWeapons().Select(weapon => weapon.ItemId);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Each opened gate notes whether the hero stands in the START room of a later floor, and
    /// whether the dash lesson would accept him at that moment. Distinct drops repeats but keeps
    /// the order of first appearance, so the expected pairs also say that gates of the first floor
    /// came before the arrival on the next.
    /// </summary>
    [Fact]
    public void A_hero_who_arrives_on_a_floor_is_not_taught_to_dash_yet()
    {
        var run = scene.BattleGameDataRoguelike;
        List<(bool Arrives, bool CanDash)> gates = [];
        // Listening must begin before the rooms are left. The check runs inside the handler
        // because its answer depends on the room the hero is in when the gate opens.
        scene.GetEventComp().Listen<BattleEvents.OnOpenGate>(() => gates.Add(
            (run.CurrentLayerIndex > 0 && run.GetCurrentRoom().Type == RoomType.START, new HeroCanDash().Check())));
        // Ends when the layer index moves off 0; a run that couldn't leave its first floor would
        // keep the test here.
        while (run.CurrentLayerIndex == 0)
            game.LeaveRoom(RoomType.PORTAL, RoomType.BOSS);
        game.Tick(1);
        Assert.Equal([(false, true), (true, false)], gates.Distinct());
    }

    /// <summary>
    /// Wave 4 of 5 still has a successor, so its number and the wait are shown, with 2.9 seconds
    /// cut to 2 and not rounded to 3. Wave 5 is the last and hides the whole block.
    /// </summary>
    [Fact]
    public void Waves_are_counted_until_the_last_one_is_there()
    {
        const string fiveWaves = "dust_f41";
        game.Host.Service<KEventManager>().Send(GameEvents.StartBattle.Create(BattleGameDataTester.New(fiveWaves)));
        // The dialog can be found before it has a scene, so the wait asks for both.
        game.TickUntil(() => KUIManager.Instance.FindDialog<GameDialogChapter>()?.Scene != null);
        var screen = KUIManager.Instance.FindDialog<GameDialogChapter>()!;
        screen.UpdateMonsterLayer(4);
        screen.UpdateRefreshTime(2.9f);
        Assert.Equal(["Wave 4 of 5", "next in 2 s"], OnScreen.TextsOf(screen.View.waveInfo));
        screen.UpdateMonsterLayer(5);
        Assert.False(screen.View.waveInfo.ActiveSelf);
    }

    /// <summary>
    /// Pepperbox lies at 0.5 and TwoSparrows at 1, so the first E takes Pepperbox into the free
    /// second pocket. With both pockets full, the next E replaces the second weapon, and the
    /// replaced one must turn up in the room record's loot.
    /// </summary>
    [Fact]
    public void The_nearest_weapon_is_offered_and_one_without_a_pocket_falls_to_the_floor()
    {
        var first = Weapons.Single();
        Lay(TwoSparrows, away: 1);
        Lay(Pepperbox, away: 0.5f);
        game.Tick(0.2);
        Assert.True(view.pickUpWeaponBtn.Node.IsActive);
        PressKey(Key.E);
        Assert.Equal([first, Pepperbox], Weapons);

        scene.Player!.MoveTo(scene.Player.Position + new Vector3(0, 0, 0.1f));
        game.Tick(0.5);
        PressKey(Key.E);
        Assert.Equal([first, TwoSparrows], Weapons);
        Assert.Contains(Pepperbox, scene.BattleGameDataRoguelike.GetCurrentRoomRecord().Loots.Select(loot => loot.ItemId));

        // Five ticks are short enough to catch the switch half done, hence a fill between 0.1 and
        // 0.9.
        PressKey(Key.Q, ticks: 5);
        Assert.InRange(view.switchWeaponProgressImg.Fill, 0.1f, 0.9f);
        PressKey(Key.Q);
        // Two complete switches would restore the old order, so the reversed pair shows that both
        // presses together turned it once.
        Assert.Equal([TwoSparrows, first], Weapons);
    }

    /// <summary>
    /// The hero first stands on TwoSparrows, then moves 1 along X onto Pepperbox. The offer has to
    /// follow him within 0.2 seconds, or E would take the weapon he left behind.
    /// </summary>
    [Fact]
    public void Who_walks_from_one_weapon_to_another_gets_the_one_at_his_feet()
    {
        Lay(TwoSparrows, away: 0);
        Lay(Pepperbox, away: 1);
        game.Tick(1);
        scene.Player!.MoveTo(scene.Player.Position + new Vector3(1, 0, 0));
        game.Tick(0.2);
        PressKey(Key.E);
        Assert.Equal(Pepperbox, Weapons.Last());
    }

    /// <summary>
    /// In the first case D is still held when Space comes. In the second it is released and the
    /// hero is shooting at a monster 3 away along Z, yet he must still get more than 2 along X, the
    /// way he last walked.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_plays_with_keys_can_dash_too(bool shoots)
    {
        const int Dash = 61301;
        ((ITalentSoul)scene.Player!.Soul!).AddJoystickCancleSkill(Dash, cooldown: 2);
        game.Host.Input.Press(Key.D);
        game.Tick(0.1);
        if (shoots)
        {
            game.Host.Input.Release(Key.D);
            scene.CreateMonster(scene.Player.Position + new Vector3(0, 0, 3), 1001);
            game.Tick(1);
            Assert.True(scene.Player.Soul!.IsAttacking);
        }

        // Taken just before the dash, so that the way already walked doesn't count towards the 2.
        var start = scene.Player.Position.X;
        PressKey(Key.Space, ticks: 10);
        Assert.True(scene.Player.Position.X > start + 2);
    }

    /// <summary>
    /// Follows one key after another through pause, talk and revival, reading the top dialog each
    /// time. The 40 ticks give a dialog time to open or close before the check.
    /// </summary>
    [Fact]
    public void One_key_presses_the_main_button_but_none_with_a_price()
    {
        PressKey(Key.Back, ticks: 40);
        Assert.IsType<PauseDialog>(KUIManager.Instance.GetTop());
        PressKey(Key.Space, ticks: 40);
        Assert.IsType<GameDialogRL>(KUIManager.Instance.GetTop());

        const int Moss = 1;
        scene.CreateNPC(Moss, scene.Player!.Position + Vector3.UnitX);
        game.Tick(0.5);
        PressKey(Key.E, ticks: 40);
        Assert.IsType<NpcTalkDialog>(KUIManager.Instance.GetTop());
        PressKey(Key.E, ticks: 40);
        Assert.IsType<GameDialogRL>(KUIManager.Instance.GetTop());

        // Read before the death, so that the last line can prove the revival cost no gems. The
        // first Space leaves the revive dialog on top, the second one leads back to the game.
        var gems = UserData.Current.GetGem();
        scene.DestroyBattleObject(scene.Player, DestroyBattleObjectReason.KILLED);
        game.TickUntil(() => KUIManager.Instance.GetTop() is ReviveDialog);
        game.Tick(0.5);
        PressKey(Key.Space, ticks: 40);
        Assert.IsType<ReviveDialog>(KUIManager.Instance.GetTop());
        PressKey(Key.Space, ticks: 40);
        Assert.IsType<GameDialogRL>(KUIManager.Instance.GetTop());
        Assert.Equal(gems, UserData.Current.GetGem());
    }

    /// <summary>
    /// The hero is put below, at and above the middle, and his place on the screen must lie outside
    /// the banner's rectangle each time. A banner with one fixed place over any of the three would
    /// fail that case.
    /// </summary>
    [Theory]
    [InlineData(-3)]
    [InlineData(0)]
    [InlineData(3)]
    public void A_banner_stands_where_the_hero_does_not(float z)
    {
        scene.Player!.MoveTo(new Vector3(0, 0, z));
        game.Tick(0.2);
        KUIManager.Instance.FindDialog<GameDialogRL>()!.ShowClearRoomTips();
        game.Tick(0.4);
        Assert.True(view.clearTipRoot.IsActive);
        Assert.False(view.clearTipRoot.Rect!.Contains(Follow.PlaceOf(scene.Player.Node, Vector3.Zero)!.Value));
    }

    /// <summary>
    /// Three finds of two kinds make two cards, and the kind found twice carries ×2. Inactive cards
    /// are left out of the count.
    /// </summary>
    [Fact]
    public void Finds_of_one_moment_are_counted_and_told_one_above_the_other()
    {
        foreach (var item in (int[])[TwoSparrows, Pepperbox, TwoSparrows])
            scene.GetEventComp().Send(BattleEvents.OnPlayerCollectDrop.Create(KTableManager.GetItemByID(item)!));
        game.Tick(0.5);
        var cards = view.Node.FindAll<DropCollectHint>().Where(card => card.Node.IsActive).Select(card => card.Node.Rect!).ToList();
        Assert.Equal(2, cards.Count);
        Assert.Single(cards, card => card.Node.FindAll<Text>().Exists(text => text.Value.EndsWith("×2", StringComparison.Ordinal)));
        // The pattern with var matches whatever the difference is and merely names it for the
        // second half. Its absolute value is compared because the order of the cards isn't
        // settled; a gap of at least one card height means they don't overlap.
        Assert.True(cards[0].AnchoredPosition.Y - cards[1].AnchoredPosition.Y is var apart && MathF.Abs(apart) >= cards[0].Size.Y);
    }

    /// <summary>
    /// Four picks of three skills give two entries: 402, picked twice, shows 2, another shows 1,
    /// and the third skill gets no entry in this column.
    /// </summary>
    [Fact]
    public void The_skills_of_the_hero_are_always_seen()
    {
        foreach (var skill in (int[])[402, 401, 414, 402])
            scene.AddSkill(skill, recordHistroy: true, isRestore: false);
        game.Tick(0.1);
        var shown = view.skills.Node.FindAll<SkillColumnItem>().Where(item => item.Node.IsActive)
            .Select(item => $"{item.icon.Address} {item.picks.Value}");
        Assert.Equal(["ui/skill-front-row 2", "ui/skill-strong-tea 1"], shown);
    }

    /// <summary>
    /// Goes from the room map to the floor map by a tap, to the fight map by entering a fight, and
    /// back to the room map once the room is cleared, though the floor map was open before the
    /// fight.
    /// </summary>
    [Fact]
    public void One_of_three_maps_is_seen()
    {
        Assert.Equal("rooms", Seen());
        game.Host.Input.Tap(view.miniMapBtn.Node);
        game.Tick(0.1);
        Assert.Equal("floor", Seen());
        var run = scene.BattleGameDataRoguelike;
        var doors = run.GetCurrentRoom().LinkedRooms.Count;
        // The hero's room and its neighbours are visible, and the neighbours alone are masked:
        // with 2 linked rooms that makes 3 visible cells, 2 of them under a mask.
        Assert.Equal(1 + doors, CellsOf(view.mapView).Count(cell => cell.canvasGroup.Alpha > 0));
        Assert.Equal(doors, CellsOf(view.mapView).Count(cell => cell.canvasGroup.Alpha > 0 && cell.mask.Node.ActiveSelf));

        game.LeaveRoom(RoomType.FIGHT);
        game.Tick(2);
        Assert.Equal("fight", Seen());
        // One image for each monster and one more.
        Assert.Equal(1 + scene.Monsters.Count, view.mapBattleView.Node.FindAll<Image>().Count);

        game.ClearRoom();
        Assert.Equal("rooms", Seen());
    }

    private static List<GameMapItemView> CellsOf(GameMapView map) => map.Node.FindAll<GameMapItemView>();

    /// <summary>
    /// Joins the names of the active maps, so two at once would read "roomsfloor" and none would
    /// read as empty; comparing with one name therefore also proves that the others are hidden.
    /// </summary>
    private string Seen() => string.Concat(
        view.miniMapView.Node.ActiveSelf ? "rooms" : "",
        view.mapView.Node.ActiveSelf ? "floor" : "",
        view.mapBattleView.Node.ActiveSelf ? "fight" : "");

    /// <summary>
    /// Measured from where the hero stands at the time of the call. Both ranges are 0 so that the
    /// loot doesn't scatter and the distance is exact.
    /// </summary>
    private void Lay(int weapon, float away) =>
        scene.DropLoot(scene.Player!.Position + new Vector3(away, 0, 0), weapon, 1, maxRange: 0, minRange: 0);

    /// <summary>
    /// Press and release are both given before time moves on, so this is a tap and not a held key.
    /// The ticks are whole steps of the clock, 15 unless the caller needs more or fewer.
    /// </summary>
    private void PressKey(Key key, int ticks = 15)
    {
        game.Host.Input.Press(key);
        game.Host.Input.Release(key);
        game.Tick(ticks * Clock.Step);
    }
}
