using System.Globalization;
using Varrowmede.Data.Battle;
using Varrowmede.Runtime;

namespace Varrowmede.Data.Meta;

/// <summary>The seasons. Each has a pass with a ladder of levels, and a reward that repeats behind the last one.</summary>
public sealed class KTableBattlepass : KTable<int, KTableBattlepass.Entry>
{
    /// <summary>The season that is open at a moment. Seasons change at the reset hour, as days do.</summary>
    public Entry? GetEntryByDate(long timestamp) =>
        Entries.FirstOrDefault(row => row.RoundAt(timestamp, KTableUtil.GameConfig.ResetTime) != null);

    /// <summary>The levels of a season, from the lowest.</summary>
    public List<KTableBattlepassLevel.Entry> GetBattlePassLevel(int seasonId) =>
        [.. KTableManager.GetBattlepassLevel().Entries.Where(row => row.RoundId == seasonId).OrderBy(row => row.Level)];

    public override void AfterTablesLoaded()
    {
        foreach (var row in Entries)
        {
            var day = $"{row.OpenYear}-{row.OpenMonth}-{row.OpenDay}";
            if (DateTime.TryParseExact(day, "yyyy-M-d", CultureInfo.InvariantCulture, DateTimeStyles.None, out var opening))
                row.Opening = opening;
            else
                Report(row, $"there is no day {day}");
        }
    }

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public int OpenYear { get; init; }
        public int OpenMonth { get; init; }
        public int OpenDay { get; init; }

        /// <summary>Days.</summary>
        public int Duration { get; init; }

        /// <summary>1: it begins again as soon as it ends.</summary>
        public int Repeats { get; init; }
        [Asset] public string Image { get; init; } = "";

        /// <summary>The name of the season.</summary>
        [TextId] public string Desc { get; init; } = "";
        [Asset] public string PurchaseImage { get; init; } = "";

        /// <summary>What there is to say about it.</summary>
        [TextId] public string PurchaseDesc { get; init; } = "";

        /// <summary>Experience for one more reward behind the last level.</summary>
        public int CircleExp { get; init; }
        [RowOf<KTableDropMenu>] public int FreeDropId { get; init; }
        [RowOf<KTableDropMenu>] public int PaidDropId { get; init; }

        /// <summary>1: the way to the next level can be paid with gems.</summary>
        public int SpeedupEnable { get; init; }

        /// <summary>Midnight of the first day, as the device's calendar has it; null for a day that does not exist.</summary>
        internal DateTime? Opening { get; set; }

        /// <summary>Whether a moment lies in the season as a calendar shows it, from midnight to midnight.</summary>
        public bool Inside(long timestamp) => RoundAt(timestamp, hour: 0) != null;

        /// <summary>Whether even its first round has not begun by a moment.</summary>
        public bool IsStillToCome(long timestamp) => Opening > TimeUtils.ToDateTime(timestamp, utc: false);

        /// <summary>How long the season goes on; negative when it is over.</summary>
        /// <param name="hour">The hour of the day at which it ends.</param>
        public TimeSpan LeftTime(long timestamp, int hour = 0)
        {
            var rounds = 1 + (RoundAt(timestamp, hour) ?? 0);
            return (Opening ?? default).AddHours(hour).AddDays(rounds * Duration) - TimeUtils.ToDateTime(timestamp, utc: false);
        }

        /// <summary>How often the season had ended and begun again by a moment; null when it is not open then.</summary>
        /// <param name="hour">The hour of the day at which it begins.</param>
        public int? RoundAt(long timestamp, int hour)
        {
            if (Opening is not { } opening || Duration < 1)
                return null;

            var rounds = (TimeUtils.ToDateTime(timestamp, utc: false) - opening.AddHours(hour)) / TimeSpan.FromDays(Duration);
            return rounds > 0 && (rounds < 1 || Repeats == 1) ? (int)rounds : null;
        }
    }
}
