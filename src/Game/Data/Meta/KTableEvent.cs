using System.Globalization;
using Varrowmede.Data.Battle;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Data.Meta;

/// <summary>The timed game modes: when they are open, what they cost and what they promise.</summary>
public sealed class KTableEvent : KTable<int, KTableEvent.Entry>
{
    public const string PERIOD_TYPE_DAILY = "daily";
    public const string PERIOD_TYPE_WEEKLY = "weekly";
    public const string PERIOD_TYPE_ONCE = "once";
    public const string PERIOD_TYPE_BEGINNER = "beginner";

    private static readonly string[] Periods =
        [PERIOD_TYPE_DAILY, PERIOD_TYPE_WEEKLY, PERIOD_TYPE_ONCE, PERIOD_TYPE_BEGINNER];

    private ILookup<string, Entry> groupByPeriodType = Enumerable.Empty<Entry>().ToLookup(row => row.PeriodType);

    /// <summary>The events that this client offers, in the order of the file.</summary>
    public IReadOnlyList<Entry> LocalEventEntries { get; private set; } = [];

    public IEnumerable<Entry> FindByMode(GameMode mode) => LocalEventEntries.Where(row => row.Type == mode);

    public IEnumerable<Entry> FindEventsByPeriodType(string periodType) => groupByPeriodType[periodType];

    /// <summary>Adds what the first event of a mode promises, without counts.</summary>
    public void GetPreviewOfRewardByMode(GameMode mode, List<GameItem> items)
    {
        var first = FindByMode(mode).MinBy(row => row.Id);
        items.AddRange((first?.RewardItem ?? []).Where(id => id > 0).Select(id => new GameItem(id, 0)));
    }

    public override void AfterTablesLoaded()
    {
        LocalEventEntries = [.. Entries.Where(row => row.Flag == 0)];
        groupByPeriodType = LocalEventEntries.ToLookup(row => row.PeriodType);
        foreach (var row in Entries)
            ReadPeriod(row);
    }

    private void ReadPeriod(Entry row)
    {
        if (!Periods.Contains(row.PeriodType))
            Report(row, $"there is no period '{row.PeriodType}'");
        else if (row.PeriodType == PERIOD_TYPE_WEEKLY)
            row.OpenDayOfWeek = [.. ReadNumbers(row, row.PeriodTypeParamA).Select(day => (day, row.Duration))];
        else if (row.PeriodType == PERIOD_TYPE_BEGINNER)
            row.DaysOfBeginner = ReadNumbers(row, row.PeriodTypeParamA).FirstOrDefault();
        else if (row.PeriodType == PERIOD_TYPE_ONCE)
            row.Date = ReadDate(row);
    }

    private DateTime ReadDate(Entry row)
    {
        if (!DateTime.TryParseExact(
            row.PeriodTypeParamA, "yyyyMMdd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date))
            Report(row, $"'{row.PeriodTypeParamA}' is no date like 20260131");
        return date;
    }

    public sealed class Entry : KTableEntry, ScheduleHelper.IDataSource
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [TextId] public string Tilte { get; init; } = "";
        public GameMode Type { get; init; }
        [Asset] public string Icon { get; init; } = "";
        [TextId] public string Desc { get; init; } = "";

        /// <summary>0: this client offers it.</summary>
        public int Flag { get; init; }
        [RowOf<KTableItem>] public int[] RewardItem { get; } = new int[3];

        /// <summary>The chapter whose levels are played.</summary>
        [RowOf<KTableChapter>] public string EventParam { get; init; } = "";
        public int Order { get; init; }

        /// <summary>The chapter that opens it.</summary>
        [RowOf<KTableChapter>] public int Chapter { get; init; }

        /// <summary>
        /// daily; weekly on the days 1,2 and so on; once from a date on; beginner: some days after the first one.
        /// </summary>
        public string PeriodType { get; init; } = "";
        public string PeriodTypeParamA { get; init; } = "";

        /// <summary>For how many days it stays open.</summary>
        public int PeriodTypeParamB { get; init; }
        public int Notification { get; init; }

        /// <summary>Entries in each period: the free ones, and those that can be bought after them.</summary>
        public int FreeChance { get; init; }
        public int FreeCostEnergy { get; init; }
        public int PaidChance { get; init; }
        public int PaidCostGem { get; init; }

        public ScheduleHelper.Period SchedulePeriod =>
            PeriodType == PERIOD_TYPE_WEEKLY ? ScheduleHelper.Period.WEEKLY : ScheduleHelper.Period.DAILY;

        public IReadOnlyList<(int Day, TimeSpan Duration)> OpenDayOfWeek { get; internal set; } = [];

        internal TimeSpan Duration => TimeSpan.FromDays(PeriodTypeParamB);

        internal int DaysOfBeginner { get; set; }

        internal DateTime Date { get; set; }

        /// <summary>
        /// Whether it is open at a time of the player's clock, and the period that this time lies in.
        /// </summary>
        public bool IsOpen(DateTime now, out DateTime start, out DateTime end)
        {
            var resetTime = KTableUtil.GameConfig.ResetTime;
            if (PeriodType is not (PERIOD_TYPE_ONCE or PERIOD_TYPE_BEGINNER))
                return ScheduleHelper.IsOpen(this, now, resetTime, out start, out end);

            var day = PeriodType == PERIOD_TYPE_ONCE ? Date : FirstDayOfPlayer().AddDays(DaysOfBeginner);
            start = day.AddHours(resetTime);
            return ScheduleHelper.CheckDay(now, start, Duration, out end);
        }

        public KTableChapter.Entry? GetRelatedChapterEntry() =>
            int.TryParse(EventParam, CultureInfo.InvariantCulture, out var chapter)
                ? KTableManager.GetChapterByID(chapter)
                : null;

        private static DateTime FirstDayOfPlayer()
        {
            var player = UserData.Current;
            return player.ToUserDateTime(player.CreateTime).Date;
        }
    }
}
