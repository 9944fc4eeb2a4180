/*
 * Subscribes to the player record at game start and turns its changes into game events for whoever
 * listens. An item change takes the longest path: it refreshes the fragment drops if need be,
 * reaches the tips, is tracked as a cost or a gain, and goes out as a currency or a bag event.
 * Gems have tracking calls of their own, apart from other items. Beside the handlers, a routine
 * looks at the energy every second while somebody is logged in.
 */
using System.Collections;
using System.Globalization;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Meta.Items;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

/// <summary>
/// Tells the rest of the game what changed in the record, and the statistics what was gained and spent.
/// </summary>
public sealed class UserDataGameLogic : KLogicBase
{
    /// <summary>
    /// Null until OnGameStart sets it, which must come before the subscriptions and the energy
    /// routine that use it.
    /// </summary>
    private UserData player = null!;

    public override void OnGameStart()
    {
        base.OnGameStart();
        player = UserData.Current;
        var events = GetEventComp();
        player.OnBuildingUpgradeStateChanged += (id, type) =>
            events.Send(GameEvents.BuildingUpgradeStateChanged.Create(id, type));
        player.OnTalentUpgradeCompleted += TellTalent;
        player.OnItemChanged += OnItemChanged;
        player.OnSocialInfoChanged += () => events.Send<UserDataEvents.OnSocialInfosChanged>();
        TipsHelper.Instance.Init();
        player.OnToNextChapter += () => events.Send<UserDataEvents.OnToNextChapter>();
        StartRoutine(LetEnergyGrow());
    }

    /// <summary>Only a look at the energy lets it grow, and a late one loses part of a point. In a battle nobody else looks.</summary>
    private IEnumerator LetEnergyGrow()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            // Asked anew each round, so the routine outlasts a logout and goes on after the next
            // login.
            if (KGlobalValues.IsLoggedIn)
                player.GetEnergy();
        }
    }

    private void TellTalent(int talentId, int oldPower)
    {
        GetEventComp().Send(UserDataEvents.OnTalentUpgradedEvent.Create(talentId));
        // The event brings the power from before the upgrade; the tip is left out when the present
        // power equals it.
        if (player.GetPlayerPower() != oldPower)
            GetEventComp().Send(GameEvents.ShowPowerTips.Create(oldPower, player.GetPlayerPower()));
    }

    private void OnItemChanged(ItemChangedInfo info)
    {
        // Done before the event is sent, so that its listeners find the drops refreshed.
        if (info.entry.Type == ItemType.FRAGMENT)
            player.RefreshFragmentDropInc(info.entry);
        TipsHelper.Instance.OnItemChanged(info);
        TrackingItemChange(info);
        GetEventComp().Send(info.entry.IsCurrency
            ? UserDataEvents.CurrencyCountChanged.Create(info)
            : UserDataEvents.PlayerBagChanged.Create(info));
    }

    private void TrackingItemChange(ItemChangedInfo info)
    {
        // A reason is a name with optional details behind '#'. Split gives at least one part, so
        // the first can be read unchecked, but later ones may be missing.
        var reason = info.reason.Split('#');
        if (reason[0] == "")
            Host.Log.Error("player", $"OnCurrencyCountChanged bad reason {info.reason}");
        else if (info.change == ItemEntityChangedType.COST)
            TrackCost(info, reason);
        else if (info.change == ItemEntityChangedType.ADD)
            TrackGain(info, reason);
    }

    private void TrackCost(ItemChangedInfo info, string[] reason)
    {
        if (info.entry.Id != Currency.GEM)
        {
            var sence = KGlobalValues.InBattle ? ItemUseSence.LEVEL : ItemUseSence.OTHER;
            ItemUse(info.entry.Id, sence, info.before - info.after, info.before, info.after, player.BattleUuid);
            return;
        }

        // For the gem reason, details "1" and "500" give the coin purchase with 500 as its number.
        // A missing or unreadable number leaves 0.
        var (name, itemId, itemNum) = (reason[0], 0, 0);
        if (name == ITEM_GAIN_REASON_GEM)
        {
            if (reason.ElementAtOrDefault(1) == "1")
                (name, itemId) = (GEM_COST_REASON_BUY_COIN, Currency.COIN);
            _ = int.TryParse(reason.ElementAtOrDefault(2), CultureInfo.InvariantCulture, out itemNum);
        }
        else if (name == GEM_COST_REASON_BUY_ENERGY)
        {
            itemId = Currency.ENERGY;
        }

        GemCost(name, info.before - info.after, info.before, info.after, itemId, itemNum, player.BattleUuid);
    }

    private void TrackGain(ItemChangedInfo info, string[] reason)
    {
        var gained = info.after - info.before;
        // Only a purchase carries an order id, in its second part; other gains report an empty
        // one.
        var orderId = reason[0] == ITEM_GAIN_REASON_IAP ? reason.ElementAtOrDefault(1) ?? "" : "";
        if (info.entry.Id != Currency.GEM)
        {
            ItemGain(info.entry.Id, reason[0], gained, info.before, info.after, orderId, player.BattleUuid);
            return;
        }

        // Reasons without an arm here are counted as DAILY_MISSION.
        var source = reason[0] switch
        {
            ITEM_GAIN_REASON_MAIL => GemGainReason.MAIL,
            ITEM_GAIN_REASON_WATCH_VIDEO => GemGainReason.GEM_VIDEO,
            ITEM_GAIN_REASON_IAP => GemGainReason.IAP,
            ITEM_GAIN_REASON_MONSTER_TOWER => GemGainReason.MONSTER_TOWER,
            ITEM_GAIN_REASON_BEGINNER_LOGIN_REWARD => GemGainReason.BEGINNER_LOGIN_REWARD,
            _ => GemGainReason.DAILY_MISSION,
        };
        GemGain(source, gained, info.before, info.after, player.BattleUuid, orderId);
    }
}
