using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player.Season;

/// <summary>The rewards of a level: one for everybody, two for those who have the ticket.</summary>
public enum BattlePassRewardId
{
    FREE,
    PAID_1,
    PAID_2,
}

/// <summary>Which rewards of a level were taken. The numbers are stored.</summary>
[Flags]
public enum BattlePassRewardState
{
    NOT_PICKED = 0,
    FREE_PICKED = 1,
    PAID_1_PICKED = 2,
    PAID_2_PICKED = 4,
}

/// <summary>How far somebody has come in a season, and what he can take. It is worked out anew for every look.</summary>
public sealed class BattlePassLevelDetail
{
    private const int MaxLoops = 5;

    /// <param name="levelData">The rewards taken, by level.</param>
    public BattlePassLevelDetail(
        KTableBattlepass.Entry season, IReadOnlyDictionary<int, int> levelData, bool bought, int exp)
    {
        (entry, paid) = (season, bought);

        // the season's own chance: what is shown is what will be given
        var random = new SeededRandom(season.Id);
        var sum = 0;
        var rows = KTableManager.GetBattlepass().GetBattlePassLevel(season.Id);
        foreach (var (i, row) in rows.Index())
        {
            var passed = exp >= sum;
            if (passed)
                (highest, got) = (i, exp - sum);
            else if (target < 0)
                target = i;
            lvs.Add(new Item(this, row, passed, (BattlePassRewardState)levelData.GetValueOrDefault(row.Level)));
            lvs[i].Roll(row.FreeDropId, row.PaidDropId, random);
            if (i < rows.Count - 1)
                sum += row.Exp;
        }

        clampedExp = Math.Min(exp, sum + (MaxLoops * season.CircleExp));
        inLoop = clampedExp >= sum;
        if (inLoop && season.CircleExp > 0)
        {
            loopCount = (clampedExp - sum) / season.CircleExp;
            got = clampedExp - sum == season.CircleExp ? season.CircleExp : (clampedExp - sum) % season.CircleExp;
        }

        loopRewards = new Item(this, null, loopCount > 0, BattlePassRewardState.NOT_PICKED);
        loopRewards.Roll(season.FreeDropId, season.PaidDropId, random);
        pickable = [.. lvs.Append(loopRewards).Where(item => item.CanPickSomething)];
    }

    public KTableBattlepass.Entry entry { get; }

    /// <summary>The player has the ticket.</summary>
    public bool paid { get; }

    public List<Item> lvs { get; } = [];

    /// <summary>The levels that hold something to take, and behind them the reward that repeats.</summary>
    public List<Item> pickable { get; }

    /// <summary>The place of the highest level that is reached; -1 without any.</summary>
    public int highest { get; } = -1;

    /// <summary>The place of the next level; -1 when all are reached.</summary>
    public int target { get; } = -1;

    /// <summary>Experience towards the next level, or the next repetition.</summary>
    public int got { get; }

    /// <summary>All levels are reached.</summary>
    public bool inLoop { get; }

    /// <summary>How often the reward behind the last level waits.</summary>
    public int loopCount { get; }

    public Item loopRewards { get; }

    /// <summary>The experience without what is too much.</summary>
    public int clampedExp { get; }

    /// <summary>A level with its rewards, or without a row the reward that repeats.</summary>
    public sealed class Item(
        BattlePassLevelDetail detail, KTableBattlepassLevel.Entry? entry, bool passed, BattlePassRewardState pickMask)
    {
        public enum State
        {
            /// <summary>It needs the ticket.</summary>
            LOCKED,
            CAN_NOT_PICK,
            CAN_PICK,
            PICKED,
            NO_REWARD,
        }

        public KTableBattlepassLevel.Entry? entry { get; } = entry;

        public bool passed { get; } = passed;

        /// <summary>By <see cref="BattlePassRewardId"/>.</summary>
        public GameItem?[] reward { get; } = new GameItem?[3];

        public bool LoopItem => entry == null;

        /// <summary>The experience that it takes to take this.</summary>
        public int LoopCostExp => LoopItem ? detail.loopCount * detail.entry.CircleExp : 0;

        public bool CanPickSomething => Enum.GetValues<BattlePassRewardId>().Any(track => GetState(track) == State.CAN_PICK);

        public State GetState(BattlePassRewardId track)
        {
            if (reward[(int)track] == null)
                return State.NO_REWARD;
            if (track != BattlePassRewardId.FREE && !detail.paid)
                return State.LOCKED;
            if (!passed)
                return State.CAN_NOT_PICK;
            return pickMask.HasFlag(FlagOf(track)) ? State.PICKED : State.CAN_PICK;
        }

        /// <summary>Adds all that can be taken to a list, and answers what it was.</summary>
        public BattlePassRewardState PickAll(List<GameItem> items)
        {
            var picked = BattlePassRewardState.NOT_PICKED;
            foreach (var track in Enum.GetValues<BattlePassRewardId>().Where(track => GetState(track) == State.CAN_PICK))
            {
                for (var i = LoopItem ? detail.loopCount : 1; i > 0; i--)
                    items.Add(reward[(int)track]!.Clone());
                picked |= FlagOf(track);
            }

            return picked;
        }

        internal void Roll(int freeDropId, int paidDropId, SeededRandom random)
        {
            reward[0] = Draw(freeDropId).FirstOrDefault();
            var ofTicket = Draw(paidDropId);
            (reward[1], reward[2]) = (ofTicket.ElementAtOrDefault(0), ofTicket.ElementAtOrDefault(1));

            List<GameItem> Draw(int menu)
            {
                var items = new List<GameItem>();
                KTableManager.GetDropMenu().RollDrop(menu, items, random);
                return items;
            }
        }

        private static BattlePassRewardState FlagOf(BattlePassRewardId track) => (BattlePassRewardState)(1 << (int)track);
    }
}
