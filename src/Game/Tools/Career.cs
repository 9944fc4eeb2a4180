using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>What a player has after a run, and the gems that he has ever earned.</summary>
public readonly record struct Purse(int Earned, int Gems, int Materials, int Chapter);

/// <summary>
/// Many runs of one player, in each chapter until he has won it. At home he spends as players do: a hero as soon as he can, the next level of his talent while
/// that is cheap beside the next hero, and now and then a weapon if his materials wake one.
/// </summary>
public sealed class Career
{
    /// <summary>An evening is so many runs. Each brings the gift of the day, and the gems of the daily room and the tower; then he sleeps.</summary>
    private const int RunsOfEvening = 6;
    private const int GemsOfEvening = 30;

    private readonly List<(int Run, string What)> wins = [];
    private readonly List<Purse> purses = [];
    private readonly List<RunReport> reports = [];
    private int earned;

    /// <summary>Everything that was won for the first time, and before which run.</summary>
    public IReadOnlyList<(int Run, string What)> Wins => wins;

    /// <summary>One for each run.</summary>
    public IReadOnlyList<Purse> Purses => purses;

    /// <summary>One for each run.</summary>
    public IReadOnlyList<RunReport> Reports => reports;

    private static UserData Player => UserData.Current;

    /// <summary>Plays from the home screen on.</summary>
    public static Career Play(int runs)
    {
        var career = new Career { earned = Player.GetGem() };
        Player.OnItemChanged += career.CountGems;
        var chapters = KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike);
        var won = 0;
        var bot = new RunBot(isThrifty: true);
        for (var run = 1; run <= runs; run++)
        {
            var report = bot.Play(chapters[Math.Min(won, chapters.Count - 1)].Id);
            career.reports.Add(report);
            if (report.IsWon)
                won++;

            if (run % RunsOfEvening == 0)
                career.EndEvening();
            career.Spend(run);
            career.purses.Add(new Purse(
                career.earned, Player.GetGem(),
                Player.GetBag(BagFilter.TYPE_WORKSHOP).Sum(item => item.Count),
                won + 1));
        }

        return career;
    }

    private static string NameOf(string text) => GameUtils.Localization(text);

    private void EndEvening()
    {
        if (Player.LoginReward.IsLoginRewardActivityOpen())
            Player.LoginReward.GetLoginReward([]);
        Player.AddItem(Currency.GEM, GemsOfEvening, "trial");
        var held = Player.GetEnergy(out var max, out _);
        Player.AddItem(Currency.ENERGY, max - held, "trial");
    }

    /// <summary>Buys and makes at home what he can.</summary>
    public void Spend(int run)
    {
        BuyHeroes(run);
        RaiseTalent(run);
        Craft(run);
    }

    private void CountGems(ItemChangedInfo change)
    {
        if (change.entry.Id == Currency.GEM && change.change == ItemEntityChangedType.ADD)
            earned += change.after - change.before;
    }

    private static KTableHero.Entry? NextHero() => KTableManager.GetHero().Entries
        .Where(hero => !Player.IsHeroUnlocked(hero.Id)).MinBy(hero => hero.UnlockParam);

    private void BuyHeroes(int run)
    {
        if (NextHero() is not { } hero || !Player.BuyHeroWithGems(hero.Id).Is(CostOperation.Result.OK))
            return;

        Player.SetHeroId(hero.Id);
        Note(run, NameOf(hero.HeroName));
    }

    private void RaiseTalent(int run)
    {
        var group = Player.GetSelectedTalentGroupId();
        while (KTableManager.GetTalentByID(Player.GetTalentStateByGroupId(group).TalentId) is { } talent
            && talent.UpgradeCost * 2 <= (NextHero()?.UnlockParam ?? int.MaxValue)
            && Player.TalentLearnOrUpgradeByGroupId(group, 0).Is(CostOperation.Result.OK))
            Note(run, $"{NameOf(talent.TalentName)} {talent.TalentLevel + 1}");
    }

    /// <summary>Makes the best weapon for which he has three things, the blueprint first.</summary>
    private void Craft(int run)
    {
        if (Player.Workshop.GetCraftedWeapon() != null
            || !Player.IsChapterLevelReached(KTableUtil.GameConfigRl.ForgingWorkshopUnlockFloor))
            return;

        var recipes = KTableManager.GetForgingWorkshop().Entries.Where(weapon => weapon.CreateItem.Any(id => id != 0));
        foreach (var weapon in recipes.OrderByDescending(weapon => KTableManager.GetItemByID(weapon.WeaponId)?.Quality))
        {
            var parts = weapon.CreateItem.Reverse()
                .SelectMany(id => Enumerable.Repeat(id, Player.GetItemCountByItemId(id)))
                .Take(weapon.WakeItemNum).Select(id => new GameItem(id, 1)).ToList();
            if (parts.Count < weapon.WakeItemNum)
                continue;

            if (Player.Workshop.Craft(parts).Is(CraftResultCode.OK))
                Note(run, NameOf(KTableManager.GetItemByID(Player.Workshop.GetCraftedWeapon()!.WeaponId)!.Title));
            return;
        }
    }

    private void Note(int run, string what)
    {
        if (wins.TrueForAll(win => win.What != what))
            wins.Add((run, what));
    }
}
