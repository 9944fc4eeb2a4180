using Varrowmede.Ability;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Trial;

/// <summary>The command <c>fights</c>: plays fights by chance and tells which ones go wrong.</summary>
public static class FightCommand
{
    private const int KindsInRoom = 3;
    private const int FirstMonster = 1101;
    private const int FirstBoss = 1900;
    private const int SkillsOfHero = 3;

    /// <summary>Answers whether every fight came to an end without a mistake.</summary>
    /// <param name="numbers">How many, and the number of the first.</param>
    /// <param name="order">The fight that is played again and again, see <see cref="FightOrder"/>; null: any.</param>
    public static bool Run(int[] numbers, string? order, string assetFolder, TextWriter output)
    {
        var count = numbers.Length > 0 ? numbers[0] : 100;
        var first = numbers.Length > 1 ? numbers[1] : 1;
        var (won, bad, seconds, health) = (0, 0, 0f, 0);
        for (var seed = first; seed < first + count; seed++)
        {
            var errors = new List<string>();
            var (room, report) = PlayOne(seed, order, assetFolder, errors);
            won += report.Result == TrialResult.WON ? 1 : 0;
            seconds += report.Seconds;
            health += report.HeroHp;
            if (report.Result != TrialResult.OPEN && errors.Count == 0)
                continue;

            bad++;
            output.WriteLine($"fight {seed} in {room}: {report}");
            foreach (var error in errors.Distinct().Take(3))
                output.WriteLine($"  {error}");
        }

        output.WriteLine($"{count} fights, {won} won, {seconds / count:0.0} s and {health / count} health left each, {bad} went wrong");
        return bad == 0;
    }

    /// <summary>Plays the fight that belongs to a number: always the same one.</summary>
    public static (string Fight, FightReport Report) PlayOne(int seed, string? order, string assetFolder, List<string> errors)
    {
        using var host = new Host(new HostOptions { AssetFolder = assetFolder, Seed = seed });
        using var scope = host.Enter();
        host.Log.OnError(entry => errors.Add(entry.Message));
        KTableUtil.ReloadTable();
        var fight = order ?? Draw(seed);
        var (data, skills) = FightOrder.Prepare(fight);
        return (fight, TrialFight.Play(data, skills));
    }

    private static string Draw(int seed)
    {
        var rooms = Rooms();
        var room = rooms[seed % rooms.Count];
        var weapons = Playable(
            KTableManager.GetItem().Entries.Where(row => row.Type == ItemType.WEAPON),
            row => KTableManager.GetWeaponTypeByID(row.SubId)?.AttackSkill ?? 0);
        var monsters = Playable(
            KTableManager.GetMonster().Entries.Where(row => row.Id is >= FirstMonster and < FirstBoss), row => row.Behavior);
        var skills = Playable(KTableManager.GetSkill().Entries, row => row.Id);
        GameUtils.Shuffle(skills);
        IEnumerable<int> ids =
        [
            .. Enumerable.Range(0, KindsInRoom).Select(_ => GameUtils.RandomElement(monsters).Id),
            weapons[seed / rooms.Count % weapons.Count].Id,
            .. skills.Take(SkillsOfHero).Select(skill => skill.Id),
        ];
        return string.Join('+', ids.Select(id => $"{id}").Prepend(room));
    }

    /// <summary>The rooms of the first chapter in which somebody waits.</summary>
    private static List<string> Rooms() =>
    [
        .. Host.Current.Assets.AddressesBelow(MapFile.Folder + "dust_")
            .Order(StringComparer.Ordinal)
            .Select(address => address[MapFile.Folder.Length..])
            .Where(room => MapFile.Load(room)!.Map.HasMonster()),
    ];

    /// <summary>The rows whose skill has its file.</summary>
    private static List<T> Playable<T>(IEnumerable<T> rows, Func<T, int> skill) =>
        [.. rows.Where(row => Host.Current.Assets.Exists($"{SkillLibrary.Folder}{skill(row)}"))];
}
