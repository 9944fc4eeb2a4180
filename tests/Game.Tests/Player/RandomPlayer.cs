/*
 * Applies one random change to a player record each time Act is called: items gained or spent,
 * fights, purchases, talents, mail and revival. The kind of change and its amounts are drawn from
 * the one generator handed in, so an added draw or case shifts everything that follows for the
 * same seed. Chapters, heroes and talents are picked from the loaded tables, which must therefore
 * hold entries before Act runs.
 */
using Varrowmede.Data;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Player;

/// <summary>Somebody who does everything that changes a record, in any order.</summary>
public sealed class RandomPlayer(UserData player, SeededRandom random)
{
    private const int Materials = 3001;
    private const int Vest = 5902;

    public void Act()
    {
        switch (random.Next(12))
        {
            case 0:
                player.AddItem(Currency.GEM, 1 + random.Next(50), "test");
                break;
            case 1:
                player.AddItem(Materials + random.Next(8), 1 + random.Next(3), "test");
                break;
            case 2:
                // The + 1 lets the whole balance go and keeps the bound above zero for a player
                // without gems: with 7 gems the cost is 0 to 7.
                player.CostItem(Currency.GEM, random.Next(player.GetGem() + 1), "test");
                break;
            case 3:
                player.TryBeginFight(GameMode.Roguelike, 0, useTicket: false);
                break;
            case 4:
                player.OnMainlineBattleFinished(random.Next(2) == 0, Pick(KTableManager.GetMapRoom().Entries));
                break;
            case 5:
                GameItem[] rewards = [new(Currency.GEM, 1 + random.Next(20)), new(Materials, 1 + random.Next(300))];
                player.CollectBattleRewards([.. rewards], "test");
                break;
            case 6:
                player.BuyEnergyWithGems(UserData.ServerTs, UserData.GetEnergyBuyPrice(player.GetEnergyBuyTimes()));
                break;
            case 7:
                player.BuyHeroWithGems(Pick(KTableManager.GetHero().Entries).Id);
                break;
            case 8:
                player.TalentLearnOrUpgradeByGroupId(Pick(KTableManager.GetTalent().Entries).TalentGroup, 60);
                break;
            // Takes the last letter; with no mail the pattern fails and the draw falls through to
            // default.
            case 9 when player.GetLocalMail() is [.., var mail]:
                player.CollectMailRewards(mail.Rewards.Select(item => new GameItem(item.ItemId, item.Count)));
                player.RemoveMailFromLocalMailById(mail.Id);
                break;
            case 10:
                player.Revive(ReviveType.GEM);
                break;
            // Reached by 11, and by 9 when there is no mail.
            default:
                player.AddItem(Vest, 1, "test");
                break;
        }
    }

    private T Pick<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];
}
