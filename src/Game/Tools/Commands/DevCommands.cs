/*
 * Builds the developers' console and carries out its commands on the player's data, the battle and
 * the dialogs. Create registers the written-out commands first, then one for each marked method
 * that reflection finds. DevCMD.ExecAdminCmd matches a typed line and calls the function wrapped
 * by Command, which refuses until the game is ready and then passes on the words, the command's
 * own at index 0. Helpers answer false for what they refuse, while a bad number throws and
 * ExecAdminCmd reports it. Journeys between floors run as routines and go on after the command has
 * answered.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Varrowmede.Battle;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Tools.Commands;

/// <summary>
/// What developers can order in the running game. A new command is a line in <see cref="Create"/>; a method that is marked
/// with <see cref="DebugToolFuncAttribute"/> is one by itself.
/// </summary>
public static class DevCommands
{
    /// <summary>
    /// DeclaredOnly lists a method just at the type that declares it; without it a marked method
    /// would be registered again for subclasses that inherit it.
    /// </summary>
    private const BindingFlags AnyMethod = BindingFlags.Instance | BindingFlags.Static
        | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Read anew at each use, because commands are registered once but battles come and go.
    /// </summary>
    private static BattleScene? Battle => Samples.Battle;

    /// <summary>The console with all commands.</summary>
    public static DevCMD Create()
    {
        // The lambdas may index words without a check: DevCMD runs a command only if as many words
        // were typed as its pattern has. TryParse also takes bare numbers, so the look into
        // DialogOpener.All keeps out values that no dialog has.
        var console = new DevCMD("console")
            .RegisterCmd(Command("dialog id", "Open any dialog, where it belongs", words =>
                Enum.TryParse<Dialog>(words[1], ignoreCase: true, out var name) && DialogOpener.All.Contains(name)
                && Follow(DialogOpener.Open(name))))
            .RegisterCmd(Command("dialogs", "Choose a dialog to open", _ => Follow(DialogOpener.Open(Dialog.Tester_Dialog))))
            .RegisterCmd(Command("give item count", "Put something into the bag", words =>
                Give(Whole(words[1]), Whole(words[2]))))
            .RegisterCmd(Command("floor id", "Begin a battle on a floor, chapter or level", words => GoTo(Whole(words[1]))))
            .RegisterCmd(Command("boss", "Go to the boss of this floor", _ => Battle is BattleSceneRL run && GoToBoss(run)))
            .RegisterCmd(Command("map name", "Play one map of the folder maps", words => PlayMap(words[1])))
            .RegisterCmd(Command("reach chapter", "Win all chapters before it", words => Reach(Whole(words[1]))))
            .RegisterCmd(Command("skill id", "Learn a skill for this battle", words => Learn(Whole(words[1]))))
            .RegisterCmd(Command("meet npc", "Somebody waits in the middle of the room", words =>
                InBattle(scene => scene.Bus.Send(BattleEvents.CreateNpc.Create(Whole(words[1]))))))
            .RegisterCmd(Command("chest id", "A chest stands in the middle of the room", words =>
                InBattle(scene => scene.Bus.Send(BattleEvents.CreateChest.Create(Whole(words[1]))))))
            .RegisterCmd(Command("clear", "Send every monster home", _ =>
                InBattle(scene => scene.KillAll(Camp.MONSTER, _ => true))))
            .RegisterCmd(Command("safe seconds", "Nothing hurts the hero", words =>
                InBattle(scene => scene.InvincibilityOnce(Whole(words[1])))))
            .RegisterCmd(Command("win", "End the battle well", _ => InBattle(scene => scene.FinishBattle(succ: true))))
            .RegisterCmd(Command("lose", "End the battle badly", _ => InBattle(scene => scene.FinishBattle(succ: false))))
            .RegisterCmd(Command("clock hours", "Move the game's clock; 0 sets it right again", words =>
                MoveClock(Whole(words[1]))));
        // ExecAdminCmd takes the first command that fits, so a marked method whose words equal
        // those of a command above is never reached by typing.
        foreach (var (method, mark) in MarkedMethods())
            console.RegisterCmd(Command(mark.name.ToLowerInvariant(), method.Name, _ => Call(method), arguments: false));
        return console;
    }

    /// <summary>A command that waits until the opening is over.</summary>
    /// <param name="pattern">The word to type, and a name for each argument behind it.</param>
    /// <param name="arguments">False: all words are to be typed as they stand.</param>
    private static DevCMD Command(string pattern, string description, Func<string[], bool> run, bool arguments = true)
    {
        var words = pattern.Split(' ');
        // "give item count" becomes the fixed word "give" and two arguments, so "give 7 2" fits
        // and "give 7" does not.
        var command = new DevCMD(words[0]).PushCmd(words[0], "").PushDescription(description)
            .PushExecFunction((_, typed, _) => KGameRuntime.Instance.IsReady && run(typed));
        foreach (var word in words[1..])
            _ = arguments ? command.PushArg(word, "") : command.PushCmd(word, "");
        return command;
    }

    /// <summary>
    /// Throws on anything but a whole number; ExecAdminCmd turns that into an answer. A minus sign
    /// is allowed, as in "clock -3".
    /// </summary>
    private static int Whole(string word) => int.Parse(word, CultureInfo.InvariantCulture);

    /// <summary>
    /// True means that the routine has begun, not that it has reached its end.
    /// </summary>
    private static bool Follow(IEnumerator steps) => KUIManager.Instance.StartRoutine(steps) != null;

    private static bool Give(int item, int count)
    {
        // Zero and negative counts are refused, so this command can't take items away.
        if (KTableManager.GetItemByID(item) == null || count <= 0)
            return false;

        Player.AddItem(item, count, Tracking.ITEM_GAIN_REASON_MAIL);
        return true;
    }

    private static bool GoTo(int place)
    {
        // A floor's id is tried first, and only other ids go on as a chapter or level.
        // LevelProgress counts from 1 and GoToFloor from 0, so progress 1 means the chapter's
        // first room, with no lift.
        if (KTableManager.GetMapTerrainByID(place) is { } floor)
            return Follow(GoToFloor(floor.ChapterId, floor.LevelProgress - 1));
        if (KTableManager.GetChapterByID(place) == null && KTableManager.GetChapterLevelByID(place) == null)
            return false;

        Host.Current.Service<KEventManager>().Send(RunBot.BattleOf(place));
        return true;
    }

    private static bool PlayMap(string name)
    {
        // The name arrives in small letters, as ExecAdminCmd lowers the whole line, and is looked
        // up like that.
        if (!Host.Current.Assets.Exists(MapFile.Folder + name))
            return false;

        Host.Current.Service<KEventManager>().Send(GameEvents.StartBattle.Create(BattleGameDataTester.New(name)));
        return true;
    }

    /// <summary>Begins the chapter, and takes the lift from its first room.</summary>
    private static IEnumerator GoToFloor(int chapter, int floor)
    {
        // The old battle may still be there for a while, perhaps with its door open. Comparing
        // with it makes the wait end only at the new one.
        var before = Battle;
        Host.Current.Service<KEventManager>().Send(RunBot.BattleOf(chapter));
        yield return Wait.Until(() => Battle != before && Battle is BattleSceneRL { IsDoorOpen: true });
        var scene = (BattleSceneRL)Battle!;
        // Moves the run's data to the layer just before the goal and leaves the last step to
        // PlayerEnterGate. For floor 4 the loop stops at index 3. It ends only because ToNextMap
        // raises the index.
        while (scene.BattleGameDataRoguelike.CurrentLayerIndex < floor - 1)
            scene.BattleGameDataRoguelike.ToNextMap(scene, BattleMap.GateOrientation.TRANSPORT);
        if (floor > 0)
            scene.PlayerEnterGate(BattleMap.GateOrientation.TRANSPORT);
    }

    private static bool GoToBoss(BattleSceneRL scene)
    {
        var run = scene.BattleGameDataRoguelike;
        if (run.RoomInfo.GetRoomByType(RoomType.BOSS) is not { } boss || run.GetCurrentRoom() == boss)
            return false;

        // The gate is worked out again after each step, as it depends on the current room. The
        // loop stops when the next step would reach the boss, and the hero himself takes that one:
        // three rooms away means two calls of ToNextMap, then PlayerEnterGate.
        var gate = FloorGuide.GateTo(run, room => room == boss);
        while (run.GetCurrentRoom().Coordinate + BattleGameDataRL.StepThrough(gate) != boss.Coordinate)
        {
            run.ToNextMap(scene, gate);
            gate = FloorGuide.GateTo(run, room => room == boss);
        }

        scene.PlayerEnterGate(gate);
        return true;
    }

    /// <param name="chapter">Its id, or its number on the map.</param>
    private static bool Reach(int chapter)
    {
        // A number within the list counts as a position, so 1 is the first chapter; anything else
        // finds no element and stays as an id. A position therefore wins over an equal id.
        chapter = KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike).ElementAtOrDefault(chapter - 1)?.Id ?? chapter;
        RunBot.WinAllBefore(chapter);
        return Player.IsChapterReached(chapter);
    }

    /// <summary>
    /// An unknown skill fails before the battle is looked at.
    /// </summary>
    private static bool Learn(int skill) =>
        KTableManager.GetSkillByID(skill) is { } row && InBattle(scene => scene.OnSelectSkill(row));

    private static bool InBattle(Action<BattleScene> act)
    {
        // A battle whose hero is not there yet counts as none. Past this point the answer is true,
        // whatever the action achieves.
        if (Battle is not { Player: not null } scene)
            return false;

        act(scene);
        return true;
    }

    private static bool MoveClock(int hours)
    {
        // Adding zero hours would change nothing, so zero is free to mean a reset.
        if (hours == 0)
            TimeUtils.ResetTimeOffset();
        else
            TimeUtils.AddTimeOffset(0, hours, 0, 0);
        return true;
    }

    private static IEnumerable<(MethodInfo Method, DebugToolFuncAttribute Mark)> MarkedMethods() =>
        from type in typeof(DevCommands).Assembly.GetTypes()
        from method in type.GetMethods(AnyMethod)
        let mark = method.GetCustomAttribute<DebugToolFuncAttribute>()
        where mark != null
        select (method, mark);

    /// <summary>Calls a method of whatever the game has one of. False: it has none now.</summary>
    private static bool Call(MethodInfo method)
    {
        // Static methods need no owner and may run at any time. A marked method must have no
        // parameters, since Invoke passes none; its result is ignored, and what it throws arrives
        // wrapped in a TargetInvocationException.
        var owner = method.IsStatic ? null : OwnerOf(method.DeclaringType!);
        if (owner == null && !method.IsStatic)
            return false;

        method.Invoke(owner, null);
        return true;
    }

    /// <summary>
    /// A topic is found through the public property of UserData whose type is exactly the declaring
    /// one; a property declared with a base type would not match. Types that fit no earlier case
    /// are sought among the dialogs, where the first instance is taken.
    /// </summary>
    private static object? OwnerOf(Type type) =>
        type == typeof(UserData) ? Player
        : typeof(UserData.Topic).IsAssignableFrom(type)
            ? Array.Find(typeof(UserData).GetProperties(), topic => topic.PropertyType == type)?.GetValue(Player)
        : typeof(KLogicBase).IsAssignableFrom(type) ? KGameRuntime.Instance.GetLogic(type)
        : KUIManager.Instance.Dialogs.FirstOrDefault(type.IsInstanceOfType);
}
