/*
 * Holds the spoken lines of all stories in one table and hands out those of a single story, sorted
 * for playing.
 */
namespace Varrowmede.Data.Battle;

/// <summary>The lines of the stories.</summary>
public sealed class KTableStoryline : KTable<int, KTableStoryline.Entry>
{
    /// <summary>
    /// The ids alone decide the order, not the place in the table: rows 12, 10 and 11 come out as
    /// 10, 11, 12. Each call searches the whole table and builds a new list, which is empty for a
    /// story without lines.
    /// </summary>
    public List<Entry> GetStoryLinesByStoryId(int storyId) =>
        [.. Entries.Where(line => line.StoryId == storyId).OrderBy(line => line.Id)];

    public sealed class Entry : KTableEntry
    {
        [Column("Id")] public int Id { get; init; }
        public string Name { get; init; } = "";
        [RowOf<KTableStory>] public int StoryId { get; init; }

        /// <summary>Who speaks; "player" stands for the player's own name.</summary>
        public string RoleName { get; init; } = "";
        [Asset("models/{0}")] public string RoleModel { get; init; } = "";
        public string RoleAction { get; init; } = "";

        /// <summary>Where the speaker stands, from 0.</summary>
        public int RolePos { get; init; }
        [Asset] public string Scene { get; init; } = "";
        [TextId] public string Dialogue { get; init; } = "";
        [Sound] public string SoundEffect { get; init; } = "";
        public string SceneChangeEffect { get; init; } = "";
    }
}
