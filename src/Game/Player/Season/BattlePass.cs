using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Player.Season;

/// <summary>
/// The pass of the season: errands bring experience, and that leads up a ladder of rewards. When a season ends, what its
/// player has earned and not taken goes to him by mail, and the next one begins at its foot.
/// </summary>
public sealed partial class BattlePass(UserData player) : UserData.Topic(player)
{
    /// <summary>The season that was going on is over.</summary>
    public event Action? OnBattlePassIdChanged;

    /// <summary>The season that is open to this player now.</summary>
    public KTableBattlepass.Entry? CurrentBattlePass => IsVisible && Player.IsChapterLevelReached(KTableUtil.GameConfig.BattlepassUnlockChapterLevelId)
        ? KTableManager.GetBattlepass().GetEntryByDate(UserData.ServerTs)
        : null;

    public int BattlePassExp => Record.BattlePassExp;

    /// <summary>Whether the ticket of the running season was bought.</summary>
    public bool BattlePassBought => CurrentBattlePass is { } season && IsBought(season);

    /// <summary>
    /// Ends the season that the record is about when its time is over, and begins the next. Whoever deals with the season
    /// asks first whether there is one.
    /// </summary>
    public bool UpdateBattlePassData()
    {
        // a season that is only out of sight is not over
        if (!IsVisible)
            return false;

        // nor one that is still to come by a clock that has lost its date
        if (KTableManager.GetBattlepassByID(Record.BattlePassId)?.IsStillToCome(UserData.ServerTs) == true)
            return false;

        var season = CurrentBattlePass;
        var round = season == null ? 0 : RoundAt(season, UserData.ServerTs) ?? 0;

        // a traveller's clock may go back for some hours, but no season comes back
        if (season?.Id == Record.BattlePassId && round <= Record.BattlePassRound)
        {
            // by more than a day it was a wrong date that had begun another
            if (RoundAt(season, UserData.ServerTs + TimeSpan.SecondsPerDay) < Record.BattlePassRound)
            {
                Record.BattlePassRound = round;
                MarkDirty();
            }

            return true;
        }

        if (Record.BattlePassId != 0)
        {
            HandleUnCollectedRewards();
            ClearAllBattlePassData();
        }

        if (season == null)
            return false;

        (Record.BattlePassId, Record.BattlePassRound) = (season.Id, round);
        MarkDirty();
        return true;
    }

    /// <summary>The ladder as it stands; null without a season.</summary>
    public BattlePassLevelDetail? GetCurrentBattlePassLevelDetail() => CurrentBattlePass is { } season ? DetailOf(season) : null;

    /// <summary>Whether something waits to be taken.</summary>
    public bool ShowBattlePassHint() => IsSomeQuestCompleted() || GetCurrentBattlePassLevelDetail()?.pickable.Count > 0;

    /// <summary>Gives what can be taken of some levels.</summary>
    /// <param name="loots">Gets all of it.</param>
    /// <returns>STORAGE_FULL: a part of it went by mail.</returns>
    public PickRewardResultCode CollectBattlePassRewards(
        IEnumerable<BattlePassLevelDetail.Item> items, List<GameItem> loots)
    {
        var result = PickRewardResultCode.OK;
        foreach (var item in items)
        {
            if (CollectBattlePassRewards(item, loots) != PickRewardResultCode.OK)
                result = PickRewardResultCode.STORAGE_FULL;
        }

        return result;
    }

    /// <summary>Writes down for which season a ticket is: clocks and time zones change.</summary>
    public void Admit(IAPRecord ticket)
    {
        UpdateBattlePassData();
        (ticket.Season, ticket.SeasonRound) = (Record.BattlePassId, Record.BattlePassRound);
    }

    /// <summary>Pays the way to the next level.</summary>
    /// <param name="gap">The experience that is missing.</param>
    public CostOperation BattlePassSpeedUp(KTableBattlepassLevel.Entry levelRow, int gap)
    {
        if (!UpdateBattlePassData())
            return CostOperation.Exception;

        var result = Player.CheckCost(Currency.GEM, levelRow.SpeedupCost);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        Player.CostItem(Currency.GEM, levelRow.SpeedupCost, "BattlePassSpeedUp", NewGroup);
        AddExp(gap);
        return result;
    }

    private static bool IsVisible => ProjectConfig.IsOpen(OpenParts.Gear);

    private static int? RoundAt(KTableBattlepass.Entry season, long time) => season.RoundAt(time, KTableUtil.GameConfig.ResetTime);

    private PickRewardResultCode CollectBattlePassRewards(BattlePassLevelDetail.Item seen, List<GameItem> loots)
    {
        // what the player saw may be taken or over by now
        if (!UpdateBattlePassData()
            || GetCurrentBattlePassLevelDetail()!.pickable.Find(now => now.entry == seen.entry) is not { } item)
            return PickRewardResultCode.OK;

        var picked = new List<GameItem>();
        var flags = item.PickAll(picked);
        if (item.entry is { } level)
            Record.BattlePassData[level.Level] = Record.BattlePassData.GetValueOrDefault(level.Level) | (int)flags;
        else
            Record.BattlePassExp -= item.LoopCostExp;
        MarkDirty();
        loots.AddRange(picked.Select(reward => reward.Clone()));
        return Player.PickItemToBagOrMail(
            picked, "CollectBattlePassRewards", fillBagFirst: false, SendMailType.BATTLE_PASS, NewGroup)
            ? PickRewardResultCode.OK
            : PickRewardResultCode.STORAGE_FULL;
    }

    private BattlePassLevelDetail DetailOf(KTableBattlepass.Entry season) =>
        new(season, Record.BattlePassData, IsBought(season), Record.BattlePassExp);

    /// <summary>A ticket of earlier versions only tells when it was paid. One that was paid by a date ahead counts until then.</summary>
    private bool IsBought(KTableBattlepass.Entry season) => Record.Iaps.Values.Any(paid =>
        KTableManager.GetIapStoreByID(paid.Id)?.Type == IapItemType.BATTLEPASS
        && (paid.Season == 0
            ? RoundAt(season, paid.Ts) == Record.BattlePassRound
            : paid.Season == season.Id && paid.SeasonRound >= Record.BattlePassRound));

    private void AddExp(int exp)
    {
        Record.BattlePassExp += exp;
        if (GetCurrentBattlePassLevelDetail() is { } detail)
            Record.BattlePassExp = detail.clampedExp;
        MarkDirty();
    }

    private void HandleUnCollectedRewards()
    {
        if (KTableManager.GetBattlepassByID(Record.BattlePassId) is not { } season)
            return;

        var left = new List<GameItem>();
        DetailOf(season).pickable.ForEach(item => item.PickAll(left));
        if (left.Count == 0)
            return;

        left.GroupById();
        Player.CreateItemMail(left, SendMailType.BATTLE_PASS);
        KLocalStorage.SetBool(LSKey.EXPIRED_BATTLE_PASS_RWDS, true);
    }

    private void ClearAllBattlePassData()
    {
        (Record.BattlePassId, Record.BattlePassRound, Record.BattlePassExp) = (0, 0, 0);
        Record.BattlePassData.Clear();
        Record.BattlePassQuest.Clear();
        MarkDirty();
        OnBattlePassIdChanged?.Invoke();
    }
}
