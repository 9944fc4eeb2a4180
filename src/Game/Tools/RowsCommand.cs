/*
 * Measures how hard and how long the fights of table rows are by playing each many times with a
 * piloted hero. FindRows picks the fight and boss rows, then Run plays them row by row, with the
 * fights of one row in parallel and each in a Host of its own. PlayOne sets up map, weapon and
 * skills and returns a Fight, from which Run prints averages and counts the rows that failed or
 * took too long.
 */
using System.Globalization;
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>
/// The command <c>rows</c>: plays the fights of floors, each with its own monsters and their strength, by heroes who have
/// what players have by then.
/// </summary>
public static class RowsCommand
{
    private const int Fights = 40;

    /// <summary>Half of the fights in a room are over by then, or it drags. A boss may take longer.</summary>
    private const float LongEnough = 45;
    private const float LongEnoughForBoss = 90;

    /// <summary>How well the heroes are played, see <see cref="RunPilot"/>.</summary>
    private const float Practice = 0.75f;

    /// <summary>Answers whether all fights came to an end without a mistake, and half of those in each room soon enough.</summary>
    /// <param name="numbers">How many in each room, and rooms, floors or chapters; by default all.</param>
    public static bool Run(int[] numbers, string assetFolder, TextWriter output)
    {
        // The first number is the count of fights and must be at least 1, because the median below
        // reads an element of the list.
        var count = numbers.Length > 0 ? numbers[0] : Fights;
        // Wishes are compared as leading digits of the row id: 12 picks 12, 120 and 1203 alike.
        var wishes = numbers.Skip(1).Select(wish => $"{wish}").DefaultIfEmpty("").ToList();
        var rows = FindRows(assetFolder, wishes);
        if (rows.Count == 0)
        {
            output.WriteLine("There is no such room, floor or chapter.");
            return false;
        }

        var bad = 0;
        foreach (var (row, name, patience) in rows)
        {
            var fights = new Fight[count];
            // Each fight writes just its own slot of the array, so no lock is needed. Seeds run
            // from 1 to count.
            Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount },
                i => fights[i] = PlayOne(i + 1, row, assetFolder));
            var seconds = fights.Select(fight => fight.Report.Seconds).Order().ToList();
            // With 40 fights this is element 20 of the sorted times, so at least 21 fights were
            // over by then.
            var half = seconds[count / 2];
            output.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"{row} {name}: won {fights.Average(fight => fight.Report.Result == TrialResult.WON ? 100 : 0):0} %, "
                + $"half are over after {half:0} s, the last after {seconds[^1]:0} s, "
                + $"{fights.Average(fight => fight.Lost) * 100:0} % health lost, {fights.Average(fight => fight.Most):0.#} at a time"));
            // A lost fight is no fault; one without an end is, and so is one that logged an error.
            var faults = fights.Where(fight => fight.Report.Result == TrialResult.OPEN || fight.Errors.Count > 0).ToList();
            foreach (var fault in faults.Take(3))
                output.WriteLine($"  {fault.Map} {fault.Report} {string.Join(" / ", fault.Errors.Distinct().Take(2))}");
            // A row counts once, however many of its fights failed. A median of exactly 45 s still
            // passes where that is the limit.
            bad += faults.Count > 0 || half > patience ? 1 : 0;
        }

        output.WriteLine($"{bad} rooms went wrong or drag");
        return bad == 0;
    }

    private static List<(int Row, string Name, float Patience)> FindRows(string assetFolder, List<string> wishes)
    {
        // This host serves only to read the tables. The rows are returned as plain values, so they
        // outlive it.
        using var host = new Host(new HostOptions { AssetFolder = assetFolder });
        using var scope = host.Enter();
        KTableUtil.ReloadTable();
        return
        [
            .. KTableManager.GetMapRoom().Entries
                .Where(row => row.RoomType is RoomType.FIGHT or RoomType.BOSS)
                .Where(row => wishes.Exists(wish => $"{row.Id}".StartsWith(wish, StringComparison.Ordinal)))
                .Select(row => (row.Id, row.Name, row.IsBossLevel ? LongEnoughForBoss : LongEnough)),
        ];
    }

    private static Fight PlayOne(int seed, int row, string assetFolder)
    {
        using var host = new Host(new HostOptions { AssetFolder = assetFolder, Seed = seed });
        using var scope = host.Enter();
        var errors = new List<string>();
        // Listening starts before the tables load, so errors from loading count against the fight
        // too.
        host.Log.OnError(entry => errors.Add(entry.Message));
        KTableUtil.ReloadTable();

        var room = KTableManager.GetMapRoomByID(row)!;
        var name = GameUtils.RandomElement(room.GetMaps(chapterPassed: false));
        var map = MapFile.Load(name)!.Read();
        // The hero starts just inside a randomly chosen gate, as if he had walked in through it.
        var gate = GameUtils.RandomElement(GatePlaces.Middles(map.Size).ToList()).Inside;
        map.PlayerBornPoint = map.PositionOfCoordinate(gate.X, gate.Y);
        var chapter = KTableManager.GetChapterByID(room.ChapterId)!;
        var skills = new List<KTableSkill.Entry>();
        // Level progress 1 gives 1 here and 3 gives 5. The list is passed in for the roll and
        // handed to the fight below.
        KTableManager.GetSkillDrop().RollDrop(chapter.SkillDrop, (2 * room.LevelProgress) - 1, skills);

        RunPilot? pilot = null;
        // Health starts at 1 so that the division at the end holds even if the hero never appears.
        var (most, health) = (0, 1);
        var report = TrialFight.Play(
            TrialData.Of(room, map, WeaponOf(chapter.Index), grit: chapter.Index + 2), skills.Select(skill => skill.Id),
            scene =>
            {
                if (scene.Player == null)
                    return Vector3.Zero;
                most = Math.Max(most, scene.Monsters.Count);
                health = scene.Player.Property!.GetInt(PName.MaxHp);
                // The pilot needs the scene, which exists only once the fight runs, so it is made
                // at the first call that finds a hero and kept from then on.
                var way = (pilot ??= new RunPilot(scene, Practice)).Steer();
                return way == Vector2.Zero ? Vector3.Zero : new Vector3(way, PlayerMove.FullDeflection);
            });
        // The share lost is measured against the last maximum seen. Health below zero counts as
        // zero: 30 left of 120 gives 0.75, and a dead hero gives 1.
        return new Fight(name, report, most, 1 - (Math.Max(0, report.HeroHp) / (float)health), errors);
    }

    /// <summary>Any weapon to shoot with of the quality that lies in the chapter's chests.</summary>
    private static int WeaponOf(int chapter) => GameUtils.RandomElement(KTableManager.GetItem().Entries
        .Where(item => item.Type == ItemType.WEAPON && item.Quality == 1 + (chapter / 2)
            && KTableUtil.GetWeaponByItemId(item.Id)?.Type != WeaponType.MELEE).ToList()).Id;

    /// <summary>
    /// Most is the largest number of monsters seen at once, and Lost is a share that Run multiplies
    /// by 100.
    /// </summary>
    private sealed record Fight(string Map, FightReport Report, int Most, float Lost, List<string> Errors);
}
