/*
 * Checks a loot row by statistics: it rolls the row many times and sets the counts beside the odds
 * that the table states. Run parses the words, starts a Host and reloads the tables, which must
 * come first because RollOf and OddsOf look rows up in them. RollOf picks a function that makes
 * one roll and gives names with counts, or null for an unknown kind or row. Run calls it in a
 * loop, then OddsOf describes the same row from its weights, and both go into the summary. Bad
 * words lead to Explain and false.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Varrowmede.Data;
using Varrowmede.Data.Loot;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>The command <c>drops</c>: rolls a row of a loot table often, with the game's own dice, and counts what comes.</summary>
public static class DropTest
{
    private const int Rolls = 100000;
    private const int SkillsOfOffer = 3;

    /// <summary>Writes every roll and their sum into two files that spreadsheets read.</summary>
    /// <param name="words">list, menu, level or skill; the row; perhaps how many rolls, and how much more fragments weigh.</param>
    public static bool Run(string[] words, string assetFolder, TextWriter output)
    {
        var (id, count, more) = (0, Rolls, 0f);
        if (words.Length < 2
            || !int.TryParse(words[1], CultureInfo.InvariantCulture, out id)
            || (words.Length > 2 && !int.TryParse(words[2], CultureInfo.InvariantCulture, out count))
            || (words.Length > 3 && !float.TryParse(words[3], CultureInfo.InvariantCulture, out more)))
            return Explain(output);

        using var host = new Host(new HostOptions { AssetFolder = assetFolder, RealTime = TimeProvider.System, Seed = Environment.TickCount });
        using var scope = host.Enter();
        KTableUtil.ReloadTable();
        if (RollOf(words[0], id, more) is not { } roll)
            return Explain(output);

        var (detail, tally) = (new StringBuilder(), new OrderedDictionary<string, int>());
        // A count of zero or less makes no rolls, yet both files are still written, with the odds
        // and no sums.
        for (var i = 0; i < count; i++)
        {
            foreach (var (name, times) in roll())
            {
                // Insert at the end with a repeat count writes the name as often as the item's
                // count, while the tally rises by one for each drop. A drop of 3 pieces puts the
                // name three times into the detail line and adds 1 to its sum, which matches how
                // the odds are stated.
                detail.Insert(detail.Length, $"{name},", times);
                tally[name] = tally.GetValueOrDefault(name) + 1;
            }

            detail.Append('\n');
        }

        // OddsOf is not given the extra fragment weight, so these are the table's own odds even
        // when MORE_FRAGMENTS shifts the rolls.
        var odds = OddsOf(words[0], id);
        var time = host.Time.UtcNow.ToLocalTime().ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture);
        var sums = string.Concat(tally.Select(result => $"{result.Key},{result.Value}\n"));
        File.WriteAllText($"detail {time}.csv", detail.ToString());
        File.WriteAllText($"{time}.csv", $"{odds}\n\n{sums}");
        output.Write($"{odds}\n\n{sums}");
        return true;
    }

    private static bool Explain(TextWriter output)
    {
        output.WriteLine("varrowmede drops list|menu|level|skill ID [COUNT [MORE_FRAGMENTS]]");
        return false;
    }

    private static Func<IEnumerable<(string Name, int Count)>>? RollOf(string kind, int id, float more)
    {
        return kind switch
        {
            "list" when KTableManager.GetDropListByID(id) != null =>
                () => Things(found => KTableManager.GetDropList().RollDrop(id, found)),
            "menu" when KTableManager.GetDropMenuByID(id) != null => () => Things(found => RollMenu(id, found)),
            "level" when KTableManager.GetChapterLevelByID(id) is { } level =>
                () => Things(found => Array.ForEach(level.DropMenu, menu => RollMenu(menu, found))),
            "skill" when KTableManager.GetSkillDropByID(id) != null => () => Skills(id),
            _ => null,
        };

        // The adjustment is handed over only when more is above zero, and only on this path, so
        // list and skill ignore MORE_FRAGMENTS.
        void RollMenu(int menu, List<GameItem> found) =>
            KTableManager.GetDropMenu().RollDrop(menu, found, adj: more > 0 ? FavourFragments : null);

        // With more at 0.5 a weight of 10 becomes 15. The new weight is computed for every item,
        // but true is returned for fragments only.
        bool FavourFragments(RandomType type, int item, float before, out float after)
        {
            after = before * (1 + more);
            return KTableManager.GetItemByID(item)?.Type == ItemType.FRAGMENT;
        }
    }

    /// <summary>What a row promises, to hold the rolls against.</summary>
    private static string OddsOf(string kind, int id) => kind switch
    {
        "list" => List(id, indent: 0),
        "menu" => Menu(id),
        "level" => string.Join('\n', KTableManager.GetChapterLevelByID(id)!.DropMenu.Where(menu => menu > 0).Select(Menu)),
        _ => Odds(KTableManager.GetSkillDropByID(id)!, 0, skill => $"{skill.Id}{GameUtils.Localization(skill.SkillName)}"),
    };

    private static string Menu(int id) =>
        KTableManager.GetDropMenuByID(id) is { } menu ? Odds(menu, 0, list => $"{List(list, indent: 1)}\n,") : "";

    private static string List(int id, int indent) => KTableManager.GetDropListByID(id) is { } list
        ? Odds(list, indent, item => $"{NameOf(item)}[{item.Count}]")
        : "null";

    private static string Odds<TWeight, T, TResult>(IDrop<TWeight, T, TResult> row, int indent, Func<TResult, string> tell)
        where TWeight : struct, INumber<TWeight>
    {
        var weights = row.Weight.Select(double.CreateChecked).ToList();
        var isDrawn = row.RandomType == RandomType.WEIGHT;
        // Drawn weights are shares of their sum, so 1 and 3 give 25.00% and 75.00%. Otherwise each
        // weight is a chance by itself, so 0.3 gives 30.00%.
        var all = isDrawn ? weights.Sum() : 1;
        // The name is that of the class around the row's type, so a row type that is not nested in
        // another would fail here.
        var text = new StringBuilder(new string(',', indent))
            .Append($"{row.GetType().DeclaringType!.Name}{row.Id},").Append(isDrawn ? $"抽取{row.RandomParam}个," : "随机,");
        for (var i = 0; i < weights.Count; i++)
        {
            if (weights[i] > 0)
                text.Append(CultureInfo.InvariantCulture, $"{weights[i] / all * 100:F2}% {(row.ProvideResult(i, out var result) ? tell(result!) : "null")},");
        }

        return text.ToString();
    }

    private static string NameOf(GameItem item) =>
        $"{item.ItemId} {GameUtils.Localization(KTableManager.GetItemByID(item.ItemId)?.Title ?? "")}";

    private static IEnumerable<(string Name, int Count)> Things(Action<List<GameItem>> roll)
    {
        List<GameItem> found = [];
        roll(found);
        return found.Select(item => (NameOf(item), item.Count));
    }

    private static IEnumerable<(string Name, int Count)> Skills(int pool)
    {
        List<Data.Battle.KTableSkill.Entry> found = [];
        KTableManager.GetSkillDrop().RollDrop(pool, SkillsOfOffer, found);
        return found.Select(skill => ($"{skill.Id} {GameUtils.Localization(skill.SkillName)}", 1));
    }
}
