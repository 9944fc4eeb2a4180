using Varrowmede.Data.Battle;
using Varrowmede.Meta.Intro;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

// Which lessons and stories the player has behind him, and what lessons remember and give.
public sealed partial class UserData
{
    /// <summary>So far ahead does a lesson put the start of an upgrade, to have something long to speed up.</summary>
    private const int LessonDelay = 10_000_000;

    public bool IsIntroFinished(int id) => data.FinishedIntros.Contains(id);

    public void FinishIntro(int id)
    {
        if (!IsIntroFinished(id))
            data.FinishedIntros.Add(id);
        MarkDirty();
    }

    /// <summary>Who has played before there were lessons is not taught again.</summary>
    public void SpareOldPlayer(IEnumerable<int> lessons)
    {
        const int key = (int)SaveValues.KNOWS_LESSONS;
        if (IntroSaveValue(key, out _))
            return;

        if (data.BattleUuid != "")
        {
            foreach (var lesson in lessons)
                FinishIntro(lesson);
        }

        AddIntroSaveValue(key, 1);
    }

    /// <summary>Whether a lesson has seen a situation.</summary>
    public bool IntroSaveState(int value) => data.SavedIntroValues.Contains(value);

    public void AddIntroSaveState(int value)
    {
        if (!IntroSaveState(value))
            data.SavedIntroValues.Add(value);
        MarkDirty();
    }

    /// <summary>A number that a lesson keeps under a key.</summary>
    public bool IntroSaveValue(int key, out int value) => data.SavedIntroValues2.TryGetValue(key, out value);

    /// <summary>The first value stays.</summary>
    public void AddIntroSaveValue(int key, int value)
    {
        if (!data.SavedIntroValues2.ContainsKey(key))
            data.SavedIntroValues2[key] = value;
        MarkDirty();
    }

    /// <summary>A present of a lesson.</summary>
    public void PresentIntroItem(IEnumerable<GameItem> items, List<int>? bagIds = null) =>
        AddItems(items, ITEM_GAIN_REASON_GUIDE_PRESENT, bagIds: bagIds);

    /// <summary>Makes speeding up free and gives a building a long time to wait, for the lesson about it.</summary>
    public void PrepareForSpeedUpIntro(int buildingId)
    {
        SpeedUpCostHandler = FreeSpeedUpCostHandler;
        if (GetBuilding(buildingId) is { } building)
            building.UpgradeTime = ServerTs + LessonDelay;
    }

    /// <summary>For <see cref="SpeedUpCostHandler"/>.</summary>
    public static int FreeSpeedUpCostHandler(int seconds) => 0;

    /// <summary>A story that belongs to a lesson is over with the lesson.</summary>
    public bool IsStoryFinished(KTableStory.Entry? story) =>
        story == null || (story.Intro != 0 ? IsIntroFinished(story.Intro) : data.FinishedStory.Contains(story.Id));

    /// <summary>During a battle the story is saved with the next change.</summary>
    public void FinishStory(KTableStory.Entry? story)
    {
        if (story is null or { Intro: not 0 } || data.FinishedStory.Contains(story.Id))
            return;

        data.FinishedStory.Add(story.Id);
        if (!KGlobalValues.InBattle)
            MarkDirty();
    }
}
