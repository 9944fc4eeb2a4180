/*
 * Checks the names, field order and values of tracking events, and how tutorial steps are counted.
 * The constructor puts a recorder in place of the native tracking class, so the sent list holds
 * what would have left the game. Tests that need a player start a GameFixture of their own, and
 * the last one builds hosts on a folder to look at the files written there. Expected JSON is
 * compared as text, so order and number format count too.
 */
using System.Text.Json.Nodes;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Platform;

namespace Varrowmede.Game.Tests.Platform;

public sealed class TrackingTests : HostTest
{
    private readonly List<(string Method, string Name, string Values)> sent = [];

    /// <summary>
    /// The recorder is in place before any test body runs. It keeps the event name and the JSON as
    /// strings and returns null, as nothing is expected back from the tracking calls.
    /// </summary>
    public TrackingTests() => NativeBridge.Instance.Classes[KoraTrackingWrapper.CLASS_NAME] = (method, arguments) =>
    {
        sent.Add((method, $"{arguments[0]}", $"{arguments[1]}"));
        return null;
    };

    [Fact]
    public void An_event_is_one_flat_object_in_the_order_of_its_fields()
    {
        // The common fields end with a comma because the event's own fields are appended directly
        // behind them. Without it the object would not be valid JSON.
        Tracking.CommonFieldHandler = () => "\"deviceId\":\"d\",";

        Tracking.Story(Tracking.StoryReason.BEGIN, "say \"12\"", skip: true);
        Tracking.PackBuy("7", 1, Tracking.PackBuySlot.POPUP);
        // Flags are written as 1 or 0, the fraction keeps a point and the long time is written in
        // full: true, false, true becomes 1, 0, 1 in the last expected line.
        Tracking.Login(1_700_000_000_000, 12.5f, 1, true, false, true, 3, -4);

        Assert.Equal(
        [
            ("trackEvent", "story", """{"deviceId":"d","reason":"begin","storyId":"say \"12\"","skip":1}"""),
            ("trackEvent", "pack_buy", """{"deviceId":"d","productId":"7","time":1,"slot":"popUp"}"""),
            ("trackEvent", "login", """{"deviceId":"d","serverTime":1700000000000,"elpasedSecs":12.5,"retryTimes":1,"notificationSystem":1,"notificationGame":0,"linkedAppleId":1,"gemNum":3,"mailNum":-4}"""),
        ], sent);
    }

    [Fact]
    public void Common_fields_tell_of_the_player_once_he_is_logged_in()
    {
        string[] always = ["buildEnv", "logId", "timeIntervalSince1970", "deviceId"];
        // Taken before a game exists, so it shows the fields that need no player. Once a game
        // runs, three player fields stand in front of the same four.
        var before = Fields();
        using var game = GameFixture.Start();
        var after = Fields();

        Assert.Equal(always, before.Select(field => field.Key));
        Assert.Equal(["groupId", "energy", "maxLevelNormal", .. always], after.Select(field => field.Key));
        Assert.NotEqual(KPlatformUtils.GetUUID(), $"{after["deviceId"]}");

        // The handler returns bare fields with a trailing comma, so the comma is cut and braces
        // are put around them before parsing. A field that breaks the JSON fails here.
        static JsonObject Fields() =>
            JsonNode.Parse($"{{{TrackingAndPush.TrackingCommonFieldHandler().TrimEnd(',')}}}")!.AsObject();
    }

    /// <summary>
    /// Five calls lead to three events: room 20010106 and leaving the start room of 111 have no
    /// step number and are dropped silently. The rest go through trackOnlyOnceEvent, with the
    /// number and the step name without its funnel_ prefix.
    /// </summary>
    [Fact]
    public void Known_rooms_and_terrains_are_steps_with_a_number()
    {
        Tracking.TutorialEnterRoom(20010104);
        Tracking.TutorialEnterRoom(20010106);
        Tracking.TutorialEnterTerrian(110);
        Tracking.TutorialLeaveNomalRoom(110);
        Tracking.TutorialLeaveStartRoom(111);

        Assert.Equal(
        [
            ("trackOnlyOnceEvent", "funnel_enterRoom20010104", """{"sequenceId":12,"stepName":"enterRoom20010104"}"""),
            ("trackOnlyOnceEvent", "funnel_enterTerrian110", """{"sequenceId":45,"stepName":"enterTerrian110"}"""),
            ("trackOnlyOnceEvent", "funnel_leaveNomalRoom110", """{"sequenceId":47,"stepName":"leaveNomalRoom110"}"""),
        ], sent);
    }

    [Fact]
    public void The_first_floor_of_a_run_is_counted()
    {
        using var game = GameFixture.Start();
        HashSet<object?> names = [];
        // This replaces the recorder from the constructor. A set is enough, as just the presence
        // of the three names is checked and other events of the run are allowed.
        NativeBridge.Instance.Classes[KoraTrackingWrapper.CLASS_NAME] = (_, arguments) => names.Add(arguments[0]);
        game.StartRun();
        game.LeaveRoom(RoomType.FIGHT);
        game.LeaveRoom(RoomType.PORTAL);

        Assert.Superset(
            new HashSet<object?> { "funnel_enterTerrian101", "funnel_leaveStartRoom101", "funnel_leaveNomalRoom101" }, names);
    }

    [Fact]
    public void The_file_has_each_step_once_for_this_device()
    {
        var folder = Directory.CreateTempSubdirectory("statistics").FullName;
        for (var run = 0; run < 2; run++)
        {
            // Both rounds use the same folder, like two starts on one device. Scope and host are
            // disposed at the end of each round, before the files are read.
            using var host = new Host(new HostOptions { DataFolder = folder });
            using var scope = host.Enter();
            Tracking.Tutorial(Tracking.TutorialType.appLaunch);
            Tracking.OnlineTime(600);
        }

        // ToList reads the files at once; left lazy, the reading would happen after the folder is
        // deleted.
        var files = Directory.GetFiles(folder, "statistics*").Order().Select(File.ReadAllLines).ToList();
        Directory.Delete(folder, recursive: true);

        // Each start has a file of its own. Two calls in two runs would make four lines, but what
        // is noted once per device is left out of the second, which gives 2 and 1.
        Assert.Equal([1, 2], files.Select(lines => lines.Length).Order());
        Assert.All(files.SelectMany(lines => lines), line => Assert.NotNull(JsonNode.Parse(line)!["values"]));
    }
}
