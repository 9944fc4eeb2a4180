using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using static Varrowmede.Battle.Scene.BattleSnapshot;

namespace Varrowmede.Tools;

/// <summary>
/// Writes down beside a game what its player has, moment by moment. After the program was killed it tells whether he finds
/// all of it again: the record must be one of the last, and the run must be the one that belongs to it.
/// </summary>
public sealed class KillWitness(string file)
{
    /// <summary>Stands for a run whose scene is not there yet.</summary>
    private const string Unseen = "?";

    private Moment last = new();
    private int revivesAtFall = -1;

    private static UserData Player => UserData.Current;

    public static BattleScene? FindRun() => KUIManager.Instance.FindDialog<GameDialog>()?.Scene;

    /// <summary>Compares a fresh login with what was written down before, and begins anew from there.</summary>
    /// <param name="fault">What is not as it should be; null when all is well.</param>
    /// <returns>What has become of the last run.</returns>
    public RestoreResult Examine(out string? fault)
    {
        var save = DigestFile();
        var result = Restore(this, out var data);
        var found = LookAtRecord();
        if (result == RestoreResult.OK)
            found = found with { Run = save };
        else if (result == RestoreResult.BATTLE_OVER)
            found = found with { Ending = ThingsWith(data!.FindRewards(data.IsWon)) };

        List<Moment> before = File.Exists(file)
            ? [.. File.ReadLines(file).Select(line => JsonSerializer.Deserialize<Moment>(line)!)]
            : [];
        fault = before.Count == 0 ? null : Compare(before, found);

        // a level that begins anew was saved so
        last = found with { IsSaved = true, Run = result == RestoreResult.OK ? DigestFile() : "" };
        File.WriteAllText(file, JsonSerializer.Serialize(last) + "\n");
        return result;
    }

    /// <summary>Writes down what has changed. Call it after each tick.</summary>
    /// <returns>What was promised at the end of a run and didn't come; null when all is well.</returns>
    public string? Note()
    {
        var now = LookAtRun(LookAtRecord() with { IsSaved = KGameRuntime.Instance.GetLogic<UserDataSaveLogic>()!.IsSaved });
        if (now == last)
            return null;

        var isLost = last is { IsSettled: false, Ending: not "" } && (now.IsSettled || now.Battle != last.Battle)
            && now.Things != last.Ending;
        var fault = isLost ? $"the run has not brought what was found: {now}, before {last}" : null;
        last = now;
        File.AppendAllText(file, JsonSerializer.Serialize(now) + "\n");
        return fault;
    }

    private static string? Compare(List<Moment> before, Moment found)
    {
        var candidates = before.Skip(Math.Max(0, before.FindLastIndex(moment => moment.IsSaved))).ToList();
        if (!candidates.Exists(moment => moment.HasRecordOf(found)))
            return $"the record is none of the last {candidates.Count}: {found}, before {before[^1]}";

        var due = before.FindLast(moment => (moment.Battle, moment.Revives) == (found.Battle, found.Revives));
        if (due?.Run == Unseen)
            return null;

        var (run, ending) = found.IsSettled || due == null ? ("", "") : (due.Run, due.Ending);
        return (run, ending) == (found.Run, found.Ending) ? null : $"the run does not fit the record: {found}, before {due}";
    }

    private static Moment LookAtRecord()
    {
        var chapter = Player.HighestChapterReached(GameMode.Roguelike)!.Id;
        return new Moment
        {
            Battle = Player.BattleUuid,
            IsSettled = !Player.IsBattleOpen(Player.BattleUuid),
            Revives = Player.BattleRevives,
            Things = ThingsWith([]),
            Belongings = DescribeHome(),
            Progress = $"{chapter} {Player.GetBattleRecord(chapter).LevelProgress}",
        };
    }

    /// <summary>Whatever a run can bring home or cost, together with some more.</summary>
    private static string ThingsWith(List<GameItem> more) => string.Join(' ', KTableManager.GetItem().Entries
        .Where(item => item.Id is Currency.GEM or Currency.REVIVAL_PROP || item.Type is ItemType.MATERIAL or ItemType.BLUEPRINT)
        .Select(item => (item.Id, Count: Player.GetItemCountByItemId(item.Id)
            + more.Where(extra => extra.ItemId == item.Id).Sum(extra => extra.Count)))
        .Where(thing => thing.Count > 0)
        .Select(thing => $"{thing.Count} x {thing.Id}"));

    /// <summary>What he has bought and made at home.</summary>
    private static string DescribeHome()
    {
        var heroes = KTableManager.GetHero().Entries.Count(hero => Player.IsHeroUnlocked(hero.Id));
        var talent = Player.GetTalentStateByGroupId(Player.GetSelectedTalentGroupId()).TalentId;
        return $"{heroes} heroes, talent {talent}, weapon {Player.Workshop.GetCraftedWeapon()?.WeaponId}, paid {Player.GetAllPaidAmount()}";
    }

    private static string DigestFile() =>
        Digest(Host.Current.Files.Exists(BattleGameDataFileName) ? Read(BattleGameDataFileName) ?? "" : "");

    private static string Digest(string save) => save == ""
        ? ""
        : Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(save)))[..8];

    /// <summary>Adds what a restart would have to bring back besides the record.</summary>
    private Moment LookAtRun(Moment now)
    {
        var isSame = now.Battle == last.Battle;
        if (now.IsSettled)
            return now with { Ending = isSame && last.IsSettled ? last.Ending : now.Things };
        if (FindRun() is not { } scene)
            return now with { Run = isSame ? last.Run : Unseen, Ending = isSame ? last.Ending : "" };

        revivesAtFall = !scene.PlayerDead ? -1 : revivesAtFall < 0 ? now.Revives : revivesAtFall;
        return revivesAtFall == now.Revives
            ? now with { Ending = ThingsWith(scene.BattleGameData.FindRewards(success: false)) }
            : now with { Run = Digest(scene.BattleGameData.LastSave) };
    }

    private sealed record Moment
    {
        public string Battle { get; init; } = "";

        public bool IsSettled { get; init; }

        public int Revives { get; init; }

        public string Things { get; init; } = "";

        public string Progress { get; init; } = "";

        public string Belongings { get; init; } = "";

        /// <summary>The server has all of this.</summary>
        public bool IsSaved { get; init; }

        /// <summary>The saved run that has to go on.</summary>
        public string Run { get; init; } = "";

        /// <summary>What the player has once the result of a run that is over is in his record.</summary>
        public string Ending { get; init; } = "";

        public bool HasRecordOf(Moment other) =>
            (Battle, IsSettled, Revives, Things, Progress, Belongings)
            == (other.Battle, other.IsSettled, other.Revives, other.Things, other.Progress, other.Belongings);
    }
}
