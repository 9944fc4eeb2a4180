namespace Varrowmede.Data.Battle;

public enum StoryTrigger
{
    NULL,
    ENTER_CHAPTER_LEVEL,
    FINISH_CHAPTER_LEVEL,
}

/// <summary>The scenes that play when a level is entered or finished.</summary>
public sealed class KTableStory : KTable<int, KTableStory.Entry>
{
    public Entry? GetStoryByCharpterLevelId(int chapterLevelId, StoryTrigger trigger) =>
        Entries.FirstOrDefault(story => story.TriggerParam == chapterLevelId && story.TriggerType == trigger);

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public StoryTrigger TriggerType { get; init; }
        [RowOf<KTableChapterLevel>] public int TriggerParam { get; init; }

        /// <summary>0: may be skipped.</summary>
        public int Skip { get; init; }

        /// <summary>The lesson whose end counts as having seen the story; 0: the story counts for itself.</summary>
        public int Intro { get; init; }
    }
}
