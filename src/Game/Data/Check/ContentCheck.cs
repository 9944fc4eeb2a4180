using Varrowmede.Engine;

namespace Varrowmede.Data.Check;

/// <summary>
/// Reads the whole content as the game does and tells what is broken in it. A rule is a method that reports to the check;
/// a new one needs its line in <see cref="Rules"/>.
/// </summary>
public sealed class ContentCheck
{
    /// <summary>What content already names although it is still to be made, one name a line. At the end it is empty.</summary>
    private const string AwaitedList = "awaited";

    private static readonly Action<ContentCheck>[] Rules =
    [
        check => check.assets.TryAll(),
        ReferenceRules.TablesAreSound,
        ReferenceRules.EverythingNamedExists,
        SkillRules.SkillsNameWhatExists,
        SkillRules.SkillsNameTheRightKind,
        SkillRules.MembersHaveAMeaning,
        SkillRules.EffectsNameTheirSounds,
        TextRules.TextsCanBeFilledIn,
        InterfaceRules.LayoutsCanBeBuilt,
        InterfaceRules.ViewsCanBeBound,
        LootRules.SomethingCanBeDrawn,
        BattleRules.FloorsRiseWithTheWay,
        BattleRules.FloorsCanBeLaidOut,
        BattleRules.MapsCanBePlayed,
        BattleRules.PlacesCanBeBuilt,
        BattleRules.RoomsNameTheirGuests,
        BattleRules.ChaptersCanBePlayed,
        BattleRules.TasksAreRewarded,
        BattleRules.CharactersOfferWhatExists,
        MetaRules.FixedRowsExist,
        MetaRules.ItemsNameWhatTheyAre,
        MetaRules.PacksHoldWhatTheySell,
        MetaRules.EveryDayHasItsGift,
        MetaRules.SeasonsCanBeClimbed,
        MetaRules.EveryChestOfTheDayCanBeOpened,
        MetaRules.TalentsRise,
        MetaRules.LevelsOfEquipmentArePaid,
        MetaRules.LandscapesCanBeBuilt,
        TownRules.TownHasRoom,
        TownRules.BuildingsWork,
        ReachRules.EverythingCanBeMet,
        LessonRules.LessonsCanBeTaken,
    ];

    private readonly AssetStore assets;
    private readonly List<ContentError> mistakes = [];
    private readonly HashSet<string> awaited;
    private readonly HashSet<string> missing = [];

    private ContentCheck(AssetStore assets)
    {
        this.assets = assets;
        awaited = [.. (assets.Text(AwaitedList) ?? "").Split('\n').Where(line => line.Length > 0 && line[0] != '#')];
        assets.Failed += mistakes.Add;
    }

    public IReadOnlyList<ContentError> Mistakes => mistakes;

    /// <summary>Skills, items and monsters that no way leads to. They are told, but no mistake.</summary>
    public List<string> Unreachable { get; } = [];

    /// <summary>What the content names and the list of awaited things excuses.</summary>
    public IEnumerable<string> Awaited => awaited.Intersect(missing).Order(StringComparer.Ordinal);

    /// <summary>What the list may forget, because it is there by now or nobody names it.</summary>
    public IEnumerable<string> Arrived => awaited.Except(missing).Order(StringComparer.Ordinal);

    /// <summary>The command <c>check</c>: tells every mistake and answers whether there is none.</summary>
    public static bool Tell(string assetFolder, TextWriter output, bool tidy = false)
    {
        var check = Run(assetFolder);
        foreach (var mistake in check.Mistakes)
            output.WriteLine(mistake);

        if (check.Unreachable.Count > 0)
            output.WriteLine($"Nobody can ever meet or get:\n  {string.Join("\n  ", check.Unreachable)}");
        output.WriteLine($"{check.Mistakes.Count} mistakes, {check.Awaited.Count()} things awaited");
        if (tidy)
            check.Tidy();
        else if (check.Arrived.Any())
            output.WriteLine($"{check.Arrived.Count()} awaited things are there: check --tidy takes them off the list");
        return check.Mistakes.Count == 0;
    }

    public static ContentCheck Run(string assetFolder)
    {
        using var host = new Host(new HostOptions { AssetFolder = assetFolder });
        using var scope = host.Enter();
        var check = new ContentCheck(host.Assets);
        KTableUtil.ReloadTable();
        foreach (var rule in Rules)
            rule(check);
        return check;
    }

    public void Mistake(ContentError error) => mistakes.Add(error);

    public void Mistake(KTableInterface table, KTableEntry? row, string mistake) =>
        mistakes.Add(new ContentError(table.File, row?.Line ?? 0, 0, mistake));

    /// <summary>Reports that something is named and not there, unless it is awaited.</summary>
    public void Missing(string file, int line, string name, string namedBy)
    {
        missing.Add(name);
        if (!awaited.Contains(name))
            mistakes.Add(new ContentError(file, line, 0, $"{namedBy}: there is no {name}"));
    }

    /// <summary>Takes off the list what is no longer awaited.</summary>
    private void Tidy()
    {
        if (assets.FileOf(AwaitedList) is { } file)
            File.WriteAllLines(file, File.ReadAllLines(file).Except(Arrived));
    }
}
