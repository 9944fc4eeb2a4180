/*
 * Plays the opening lesson and the first run behind it against a real server object, and checks
 * that a restart from any of the listed rooms leads somewhere sensible. A test moves the game with
 * ToRoom, which clears rooms and leaves them until the wanted id is reached, and Answer, which
 * obeys the lesson while it talks. Open starts a further game on the same data folder and server,
 * so a second game finds what the first one stored. The static helpers read global state, which
 * belongs to the game opened last.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Intro;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

public sealed class LessonTests : IDisposable
{
    private const int Ploughblade = 5104;

    private readonly string folder = Directory.CreateTempSubdirectory("lesson").FullName;
    private readonly GameServer server = new(new ServerOptions());
    /// <summary>
    /// Games are kept here because a restart leaves the earlier one undisposed; Dispose then closes
    /// them from newest to oldest.
    /// </summary>
    private readonly Stack<GameFixture> opened = [];
    private GameFixture game;

    public LessonTests() => game = Open();

    /// <summary>
    /// Gives 0 while no battle scene exists, so at home Room is below every room id and comparisons
    /// need no null check.
    /// </summary>
    private static int Room => Host.Current.Root.Find<BattleSceneRL>()?.BattleGameData.RoomEntry.Id ?? 0;

    /// <summary>His first run begins at one of these.</summary>
    private static bool IsAtDoorstep => Room is 20010111 or 20010112 or 20010113;

    private static UserData Player => UserData.Current;

    private static bool IsTalking => KUIManager.Instance.GetTop() is MainIntroDialog;

    public void Dispose()
    {
        // The games go first, since they use both the server and the folder that are taken away
        // after them.
        while (opened.TryPop(out var old))
            old.Dispose();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_newcomer_learns_to_shoot_and_to_take_the_blade_and_goes_on_as_he_is()
    {
        ToRoom(20010104);
        var scene = game.AwaitRun();
        Assert.Equal(0, scene.BattleGameData.GetFloat(PropertyAdjType.DAMAGE_SCALE_RANGED));

        // Walking to this cell is what starts the talk; the scene stands still until Answer has
        // dealt with it.
        scene.Player!.MoveTo(scene.Map.PositionOfCoordinate(new Cell(6, 3)));
        game.TickUntil(() => IsTalking);
        Assert.True(scene.PauseUpdate);
        Answer();
        game.TickUntil(() => scene.BattleGameDataRoguelike.WeaponCount == 2);
        game.Tick(seconds: 0.5);
        // The scale is 0 before and after the second weapon arrives, so picking it up must not
        // change it.
        Assert.Equal(0, scene.BattleGameData.GetFloat(PropertyAdjType.DAMAGE_SCALE_RANGED));
        // Taking the blade is not yet the end: intro 1 counts as finished only after room 20010105
        // has been left.
        Assert.False(Player.IsIntroFinished(1));

        ToRoom(20010105);
        game.ClearRoom();
        scene.PlayerEnterGate(BattleMap.GateOrientation.UP);
        game.TickUntil(() => IsAtDoorstep);
        var run = game.AwaitRun().BattleGameDataRoguelike;
        Assert.Equal(GameMode.Roguelike, run.GameMode);
        Assert.Equal(Ploughblade, run.GetWeapons()[^1].ItemId);
        Assert.True(Player.IsIntroFinished(1));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void In_his_first_run_he_dashes_before_he_fights()
    {
        // Losing the opening battle also brings him to the doorstep, which spares this test the
        // walk through the lesson rooms.
        game.AwaitRun().FinishBattle(succ: false);
        game.TickUntil(() => IsAtDoorstep && IsTalking);
        game.Tick(seconds: 2);
        var hero = game.AwaitRun().Player!;
        var start = hero.Position;
        game.Host.Input.Press(Key.Space);
        game.Host.Input.Release(Key.Space);
        game.TickUntil(() => Vector3.Distance(hero.Position, start) > 2);
        Assert.True(Player.IsIntroFinished(11));
    }

    [Theory]
    [InlineData(0, "lesson")]
    [InlineData(20010101, "lesson")]
    [InlineData(20010102, "lesson", true)]
    [InlineData(20010102, "lesson")]
    [InlineData(20010103, "lesson", true)]
    [InlineData(20010103, "lesson")]
    [InlineData(20010104, "lesson")]
    [InlineData(20010105, "lesson")]
    [InlineData(20010111, "run")]
    [InlineData(20010121, "run")]
    public void Wherever_the_program_is_killed_the_next_start_leads_on(int room, string where, bool isTalking = false)
    {
        if (room != 0)
            ToRoom(room, isTalking);
        // The first game is not closed before the second opens, so whatever the next start finds
        // was stored during play and not by a shutdown.
        game.Tick(seconds: 1.5);

        // nobody gives the first game another tick
        game = Open();
        game.TickUntil(() => KGameRuntime.Instance.IsReady && OnScreen.Dialogs.Any(dialog => dialog != Dialog.Video_Dialog));
        game.Tick(seconds: 2);
        // Room 20010101 means the lesson began again, even for a game killed in 20010105.
        // Elsewhere an open question stands for the offer to go on with the run, and no question
        // means he is simply at home.
        Assert.Equal(where, Room == 20010101 ? "lesson" : OnScreen.Question == null ? "home" : "run");
        Assert.Empty(game.Errors);
    }

    private GameFixture Open()
    {
        opened.Push(new GameFixture(new HostOptions { DataFolder = folder }, server.Address, hasLessons: true));
        return opened.Peek();
    }

    /// <summary>Goes through the lesson, and the run behind it, until the hero stands in a room.</summary>
    private void ToRoom(int room, bool leaveTalk = false)
    {
        game.AwaitRun();
        // Room ids rise along the way, so the loop stops at the first id that is not below the
        // wanted one. Asking for 20010111 may therefore end in 20010112 or 20010113, as the run
        // can begin at any of the three.
        while (Room < room)
        {
            Answer();
            var before = Room;
            game.ClearRoom();
            // Lesson rooms are left by the upper gate; from 20010111 on the way out is left to the
            // fixture, which is asked for a fight room.
            if (before < 20010111)
                game.AwaitRun().PlayerEnterGate(BattleMap.GateOrientation.UP);
            else
                game.LeaveRoom(RoomType.FIGHT);
            game.TickUntil(() => Room != before);
            game.AwaitRun();
        }

        game.Tick(seconds: 1);
        if (!leaveTalk)
            Answer();
    }

    /// <summary>Does what is asked for, until nobody talks any more.</summary>
    private void Answer()
    {
        game.Tick(seconds: 1);
        // Twelve answers are the limit, so a talk that never ends makes a later assertion fail
        // instead of hanging the test.
        for (var answers = 0; answers < 12 && OnScreen.ObeyLesson(); answers++)
            game.Tick(seconds: 1);
    }
}
