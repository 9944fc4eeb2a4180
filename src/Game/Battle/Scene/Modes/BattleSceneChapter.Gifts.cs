/*
 * Carries out what characters give, bet and lend. Gifts are booked at once and then shown flying
 * to the hero. Lent equipment is laid over what he wears through BattleGameDataChapter, and he is
 * rebuilt after such a change. Bets and trials become events in the battle data, which
 * KeepPromises counts after a level, before the next characters are called.
 */
using System.Collections;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Npc;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <content>What characters give, lend and promise where it lasts for several levels.</content>
public partial class BattleSceneChapter
{
    private const float SecondsOfGifts = 1;

    /// <summary>
    /// HandOver raises it while gifts fall and fly. WaitForNpcs and ShowNextNpc stand still until
    /// it drops, so neither the next character nor the end of the level cuts in.
    /// </summary>
    private bool isProcessingNpcOption;

    public override void OnCollectNPCRewards(IReadOnlyList<GameItem> items) => StartRoutine(HandOver(items));

    /// <summary>
    /// KeepPromises counts the rounds; once the bet is finished, LoadAndShowNpc queues the rewarder
    /// for the middle of the map.
    /// </summary>
    public override void OnGamblerTask(int rounds, int rewarder)
    {
        Tell("TID_CODE_NPCTALK_CHALLENGE", GameUtils.Localization("TID_CODE_NPCTALK_CHALLENGE_INFO", rounds));
        var bet = BattleGameData.AddNpcTaskEvent(rewarder, rounds);
        Ui?.AddNpcEvent(bet);
        Statistics.NpcGamble++;
    }

    public override void OnSelectEquipment(KTableItem.Entry item, int level, int npcId)
    {
        var rounds = KTableUtil.BattleConfig.EquipmentTryOnTurns;
        var title = GameUtils.Localization("TID_CODE_NPCTALK_EQUIPMENT_TRY", GameUtils.Localization(item.Title));
        Tell(title, GameUtils.Localization("TID_CODE_EQUIPMENT_TRY_INFO", rounds));
        // Wear replaces one place. If an earlier trial filled another place, its item would stay
        // on unless it is taken back here.
        foreach (var old in BattleGameData.GetNpcEvent<NpcTryEquimentEvent>())
            BattleGameDataChapter.OverrideEquipment(PlaceOf(old.EquipmentId), null);
        var trial = BattleGameData.AddNpcTryEquipmentEvent(item.Id, rounds, npcId);
        Ui?.AddNpcEvent(trial);
        Wear(item.Id, level);
        if (KTableUtil.GetEquipmentByItemId(item.Id) is { } equipment)
            UserData.TryEquipment(equipment.Id);
        Statistics.NpcEquipmentTimes++;
    }

    /// <summary>
    /// No trial is entered here, so KeepPromises has nothing to count for this item and does not
    /// take it back.
    /// </summary>
    public override void OverrideEquipment(KTableItem.Entry item) => Wear(item.Id, level: 1);

    public override void OnBuyTriedEquipment(int itemId)
    {
        BattleGameDataChapter.OverrideEquipment(PlaceOf(itemId), null);
        StartRoutine(RecreatePlayer());
    }

    private static EquipmentPos PlaceOf(int itemId) => KTableUtil.GetEquipmentByItemId(itemId)?.Pos ?? EquipmentPos.WEAPON;

    private void Tell(string title, string text) => GetEventComp().Send(BattleEvents.BattleTips.Create(title, text));

    private void Wear(int itemId, int level)
    {
        BattleGameDataChapter.OverrideEquipment(PlaceOf(itemId), GameItem.NewNonStackable(itemId, level, 0, 0, 0));
        StartRoutine(RecreatePlayer(() => (Player!.Soul as SoulPlayer)?.UpdateWeapon()));
    }

    /// <summary>Counts the level for all promises. What was lent long enough goes back, and is for sale from then on,
    /// unless the player has bought it already.</summary>
    private IEnumerator KeepPromises()
    {
        // A level without monsters does not count as a round.
        if (Map.HasMonster())
            BattleGameData.ProcessNpcEvent(NpcProcessType.MONSTER_CLEAR, 1);
        var ended = BattleGameData.TryEndNpcEvent<NpcTryEquimentEvent>(onlyFinished: true);
        if (ended.Count == 0)
            yield break;

        foreach (var trial in ended)
        {
            BattleGameDataChapter.OverrideEquipment(PlaceOf(trial.EquipmentId), null);
            // No package, or one that is still purchasable, leads to an offer; a package that is
            // not purchasable leads to none.
            if (KTableManager.GetNpcByID(trial.NpcId)?.PackageWith(trial.EquipmentId) is not { } package
                || UserData.Current.Offers.IsPurchasable(package))
                BattleGameData.AddNpcRecommendedPurchaseEvent(trial.EquipmentId, trial.NpcId);
        }

        // One rebuild serves all ended trials, so it comes after the loop has cleared their
        // places.
        yield return RecreatePlayer();
        BattleGameData.DoEndNpcEvents<NpcTryEquimentEvent>();
    }

    /// <summary>Things fall out of whoever gives them and fly to the hero. The next one waits until they are there.</summary>
    private IEnumerator HandOver(IReadOnlyList<GameItem> items)
    {
        isProcessingNpcOption = true;
        // The full amount is booked before anything is shown: of 200 coins the hero gets 200,
        // though 3 to 5 pieces fly.
        BattleGameData.CollectDrops(items);
        if (focusedNpc != null)
        {
            // of many coins a few are enough to be seen
            var seen = items.Select(item => item.ItemId == Currency.COIN ? new GameItem(item.ItemId, GameUtils.Rng.Next(3, 6)) : item);
            var drops = FieldDropEffect.FieldDrop(this, seen, focusedNpc.Position);
            yield return Wait.Seconds(SecondsOfGifts);
            // Max starts each flight and yields the longest one; with no pieces it is 0.
            yield return Wait.Seconds(drops.Select(drop => drop.Collect(Player!.Node, FlySpeed)).DefaultIfEmpty().Max());
        }

        isProcessingNpcOption = false;
    }
}
