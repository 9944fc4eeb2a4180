using Varrowmede.Data;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Tools;

/// <summary>What players have by the time a place opens for them: the chapters before it, and what these have paid for.</summary>
public static class Veteran
{
    /// <summary>What a chapter gives until it is won, with the gifts of its evenings.</summary>
    private const int GemsOfChapter = 250;
    private const int RunsOfChapter = 8;

    /// <summary>Gives the player what he has by then, and answers how many runs have taught him.</summary>
    public static int Prepare(int place)
    {
        var chapter = KTableManager.GetChapterLevelByID(place)?.ChapterId ?? place;
        var opening = KTableManager.GetEvent().Entries.FirstOrDefault(row => row.GetRelatedChapterEntry()?.Id == chapter)?.Chapter
            ?? chapter;
        RunBot.WinAllBefore(opening);
        var won = KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike).Count(before => before.Id < opening);
        if (won > 0)
            Spend(GemsOfChapter * won);
        return RunsOfChapter * won;
    }

    /// <summary>First for the next hero, and all that is left for his talent.</summary>
    private static void Spend(int gems)
    {
        var player = UserData.Current;
        player.AddItem(Currency.GEM, gems, "trial");
        var next = KTableManager.GetHero().Entries.Where(hero => !player.IsHeroUnlocked(hero.Id)).MinBy(hero => hero.UnlockParam);
        if (next != null && player.BuyHeroWithGems(next.Id).Is(CostOperation.Result.OK))
            player.SetHeroId(next.Id);
        while (player.TalentLearnOrUpgradeByGroupId(player.GetSelectedTalentGroupId(), 0).Is(CostOperation.Result.OK)) { }
    }
}
