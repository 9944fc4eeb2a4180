/*
 * Gives each event of a chapter run its own typed method, which passes a fixed event name and its
 * arguments to Send. The methods keep no state and check nothing, so the caller has to bring
 * finished numbers. The arguments go into the string in the order of the parameters, and both have
 * to be changed together.
 */
namespace Varrowmede.Platform;

// What happens on the way through the chapters.
public static partial class Tracking
{
    public enum StoryReason
    {
        BEGIN,
    }

    public enum PlayRoomReason
    {
        START,
        FIGHT,
        PORTAL,
        BOSS,
        EVENT,
        REWARD,
    }

    /// <summary>
    /// NULL comes first, so a result that was never set is not taken for a real outcome.
    /// </summary>
    public enum PlayRoomResult
    {
        NULL,
        PEACE,
        FIGHT,
        DEATH,
    }

    public enum ChapterClearResult
    {
        NULL,
        SUCCESS,
        FAILED,
        FAILED_NEW_RECORD,
        FORCE_QUIT,
    }

    /// <summary>
    /// Has no NULL: a value left unset reads as SUCCESS.
    /// </summary>
    public enum DailyChallengeResult
    {
        SUCCESS,
        FAIL,
        EXIT,
    }

    public static void Story(StoryReason reason, string storyId, bool skip) => Send("story", $"{reason}{storyId}{skip}");

    public static void EnterChapter(
        int reviveNum, int chapterId, int character, int weaponId, int gemNum, int enterTimes, string flag) =>
        Send("enter_chapter", $"{reviveNum}{chapterId}{character}{weaponId}{gemNum}{enterTimes}{flag}");

    /// <summary>
    /// Many neighbours are plain ints, such as maxHp, enterHp and leftHp, and the compiler won't
    /// notice if two are swapped. The revival is an int here, not a bool.
    /// </summary>
    public static void PlayRoom(
        PlayRoomReason reason, int roomId, int taps, int damage, int damageTakenTimes, string map, int monsterDefeatNum,
        string enterSkillGroup, int monsterLiveNum, int maxHp, int enterHp, int leftHp, int isRevive, int playTime,
        int monsterDieTime, float moveDistance, PlayRoomResult result, string flag) => Send(
        "play_room",
        $"{reason}{roomId}{taps}{damage}{damageTakenTimes}{map}{monsterDefeatNum}{enterSkillGroup}{monsterLiveNum}{maxHp}{enterHp}{leftHp}{isRevive}{playTime}{monsterDieTime}{moveDistance}{result}{flag}");

    public static void PlayTerrain(
        int terrainId, int fightRoomNum, int eventRoomNum, int rewardRoomNum, int maxHp, int enterHp, int leftHp,
        string flag) => Send(
        "play_terrain",
        $"{terrainId}{fightRoomNum}{eventRoomNum}{rewardRoomNum}{maxHp}{enterHp}{leftHp}{flag}");

    public static void Restore(bool isRestore, string restoreLevel) => Send("restore", $"{isRestore}{restoreLevel}");

    public static void ChapterClear(
        string itemDrop, ChapterClearResult result, int monsterNum, int monsterDefeatNum, int playTime, string flag) =>
        Send("chapter_clear", $"{itemDrop}{result}{monsterNum}{monsterDefeatNum}{playTime}{flag}");

    public static void Npc(int npcID, int goldCost, string flag) => Send("npc", $"{npcID}{goldCost}{flag}");

    /// <summary>
    /// The flag comes first here, while the other events that have one put it last.
    /// </summary>
    public static void DailyChallenge(
        string flag, DailyChallengeResult result, long startTime, int playTime, int eventId, int playTimes, int buyTimes) =>
        Send("daily_challenge", $"{flag}{result}{startTime}{playTime}{eventId}{playTimes}{buyTimes}");
}
