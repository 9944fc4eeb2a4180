/*
 * Numbers the steps of a new player's way and reports them. Callers bring a named step, a room or
 * a terrain; rooms and terrains without a number are dropped. The rest meet in Tutorial(int,
 * string), which sends a funnel event and then tells the push service, whose mark in Preferences
 * is separate. The enum and the room table share 1 to 17 and terrains take 18 to 47, so a new step
 * must not reuse a number.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Player;
using Varrowmede.Runtime;

namespace Varrowmede.Platform;

// How far new players come: steps with numbers that rise along the way.
public static partial class Tracking
{
    private const int FirstTerrain = 101;
    private const int LastTerrain = 110;
    private const int FirstTerrainStep = 18;
    private const int StepsOfTerrain = 3;
    private const int RoomOfFirstHit = 20010102;
    private const int RoomOfFirstKill = 20010104;

    /// <summary>
    /// Fills the gaps that TutorialType leaves: room 20010102 is 5, and its guides follow as 6 to
    /// 8.
    /// </summary>
    private static readonly Dictionary<int, int> EnterRoomFindDict = new()
    {
        [20010101] = 3, [20010102] = 5, [20010103] = 9, [20010104] = 12, [20010105] = 16,
    };

    /// <summary>The numbers between belong to the rooms and terrains that are entered.</summary>
    public enum TutorialType
    {
        empty = 0,
        appLaunch = 1,
        beginLoading = 2,
        room20010101Guide1 = 4,
        room20010102Guide1 = 6,
        room20010102Guide2 = 7,
        room20010102Guide3 = 8,
        room20010103Guide1 = 10,
        room20010103Guide2 = 11,
        room20010104Guide1 = 13,
        room20010104Guide2 = 14,
        room20010104Guide3 = 15,
        room20010105Guide1 = 17,
    }

    /// <summary>
    /// The member's name becomes part of the event name and of the stored key, so renaming a member
    /// starts a new event and a new mark.
    /// </summary>
    public static void Tutorial(TutorialType type) => Tutorial((int)type, type.ToString());

    public static void TutorialEnterRoom(int val)
    {
        if (EnterRoomFindDict.TryGetValue(val, out var id))
            Tutorial(id, $"enterRoom{val}");
    }

    /// <summary>A monster was hurt, or fell: two rooms teach just that.</summary>
    public static void TutorialMonsterHurt(int room)
    {
        if (room == RoomOfFirstHit)
            Tutorial(TutorialType.room20010102Guide1);
    }

    public static void TutorialMonsterKilled(int room)
    {
        if (room != RoomOfFirstKill)
            return;

        // Reports 14 before 15, so that the numbers rise.
        Tutorial(TutorialType.room20010104Guide2);
        Tutorial(TutorialType.room20010104Guide3);
    }

    public static void TutorialEnterTerrian(int val) => TutorialTerrain(val, 0, "enterTerrian");

    public static void TutorialLeaveStartRoom(int val) => TutorialTerrain(val, 1, "leaveStartRoom");

    public static void TutorialLeaveNomalRoom(int val) => TutorialTerrain(val, 2, "leaveNomalRoom");

    public static void Tutorial(int id, string name)
    {
        var (sequenceId, stepName) = (id, name);
        KoraTrackingWrapper.TrackEventOnlyOnce($"funnel_{name}", Complete($"{sequenceId}{stepName}"));
        TutorialToService(name);
    }

    /// <summary>Tells the service of push messages, once on each device.</summary>
    public static void TutorialToService(string eventName)
    {
        var key = $"k_{eventName}";
        var stored = Host.Current.Service<Preferences>();
        // Returning before the service is ready leaves no mark, so a later call for the same step
        // can still get through.
        if (!TrackingAndPush.Initialized || stored.GetInt(key) == 1)
            return;

        var uid = KGlobalValues.IsLoggedIn ? UserData.Current.UserId : "";
        TrackingAndPush.Service.LogEvent(key, new Dictionary<string, string>
        {
            ["deviceId"] = KPlatformUtils.GetAndroidId(),
            ["uid"] = uid,
        });
        // Marked only after LogEvent has returned; if that throws, the step stays open.
        stored.Set(key, 1);
        stored.Save();
    }

    private static void TutorialTerrain(int terrain, int step, string name)
    {
        // Terrain 103 gives 18 + 2 * 3 = 24 on entering, then 25 and 26 on leaving; terrain 110
        // ends at 47.
        if (terrain is >= FirstTerrain and <= LastTerrain)
            Tutorial(FirstTerrainStep + (terrain - FirstTerrain) * StepsOfTerrain + step, $"{name}{terrain}");
    }
}
