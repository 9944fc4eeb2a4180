using Varrowmede.Data.Battle;

namespace Varrowmede.Data.Meta;

/// <summary>What brings activity points each day. Of every type only the first row counts.</summary>
public sealed class KTableDailyMission : KTable<int, KTableDailyMission.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>The floor that the player must have reached.</summary>
        [RowOf<KTableMapTerrain>] public int OpenLevel { get; init; }
        public int Order { get; init; }

        /// <summary>Takes <see cref="TypeParam"/>.</summary>
        [TextId] public string MissionDesc { get; init; } = "";
        public DailyMissionType Type { get; init; }

        /// <summary>How often it must be done.</summary>
        public int TypeParam { get; init; }
        public int ActivityPoint { get; init; }
        [Asset] public string Icon { get; init; } = "";
    }
}
