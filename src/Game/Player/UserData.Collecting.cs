/*
 * Empties a building of its finished output. Collect works out how much is ready and chooses by
 * the kind of work: currency is added to what the player holds, a tech gains a level, and
 * everything else is rolled as forged pieces. Currency work stays in place and changes only its
 * start and reserve, while techs and forged pieces are orders that TakeFinished shortens or
 * removes.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Player;

// Fetching what buildings have made.
public sealed partial class UserData
{
    /// <summary>Kept for the lesson that shows the first piece from the forge.</summary>
    private const int FirstForgedPiece = 0;

    /// <summary>
    /// Collects what is ready. STORAGE_FULL: currencies without room stay in the building, pieces without room go by
    /// mail.
    /// </summary>
    /// <param name="collectRes">Receives what was made.</param>
    /// <param name="reserveOverflow">Keep what has no room as a number, as the building changes its speed.</param>
    public DataOperationResult<PickRewardResultCode> Collect(
        int id, List<GameItem>? collectRes = null, bool reserveOverflow = false)
    {
        if (GetBuilding(id) is not { } building || GetCreatingInfo(building) is not { } creating)
            return PickRewardResultCode.EXCEPTION;

        var state = GetProduceInfo(building);
        // Currency is handled before the check below, so having made nothing yet is not in itself
        // an error for it, as it is for the other kinds.
        if (creating.Type == CreatingType.Item)
            return CollectCurrency(building, creating, state.produced, collectRes, reserveOverflow);
        if (state.produced < 1)
            return PickRewardResultCode.EXCEPTION;

        return creating.Type == CreatingType.Tech
            ? CollectTech(building, creating, state, collectRes)
            : CollectForged(building, creating, state, collectRes ?? []);
    }

    private PickRewardResultCode CollectCurrency(
        BuildingData building, CreatingInfo creating, int produced, List<GameItem>? collectRes, bool reserveOverflow)
    {
        if (ProducerRowOf(building) is not { } row)
            return PickRewardResultCode.EXCEPTION;

        var item = row.ProductItemType;
        var (pickable, overflow) = ProcessCurrencyPick(item, produced);
        collectRes?.Add(new GameItem(item, produced));
        var reason = item == Currency.IRON ? "ITEM_GAIN_REASON_BUILDING_IRON" : "ITEM_GAIN_REASON_BUILDING_PART";
        AddItem(item, pickable, reason, NewGroup);
        // With nothing made the start stays, so time already spent on the first unit is not lost.
        if (produced > 0)
        {
            // Leftovers become time again: if 30 of 100 find no room, the start is set as far
            // before now as 30 take, and the next visit finds them. When the speed changes, that
            // time would yield another number, so the 30 are kept as a count.
            creating.Time = reserveOverflow ? ServerTs : ServerTs - TimeOfOutput(row, overflow);
            creating.ReserveCount = reserveOverflow ? overflow : 0;
            MarkDirty();
        }

        return overflow > 0 ? PickRewardResultCode.STORAGE_FULL : PickRewardResultCode.OK;
    }

    private PickRewardResultCode CollectForged(
        BuildingData building, CreatingInfo creating, ProduceInfo state, List<GameItem> pieces)
    {
        const string reason = "ITEM_GAIN_REASON_BUILDING_FORGE";
        var group = NewGroup;
        // One generator serves all units; a new one for each, seeded with the same second, would
        // repeat the same roll.
        var random = new SeededRandom(unchecked((int)ServerTs));
        var menu = KTableManager.GetRecipeByID(creating.Id)?.Result ?? 0;
        for (var i = 0; i < state.produced; i++)
            KTableManager.GetDropMenu().RollDrop(menu, pieces, random);

        var bagIds = new List<int>();
        var fits = PickItemToBagOrMail(pieces, reason, fillBagFirst: false, SendMailType.FORGE, group, bagIds);
        if (fits && bagIds.Count > 0 && !IntroSaveValue(FirstForgedPiece, out _))
            AddIntroSaveValue(FirstForgedPiece, bagIds[0]);

        // The order shrinks even when pieces did not fit, as those went by mail and must not be
        // made twice.
        TakeFinished(building.Id, creating, state);
        OnForgeCollect(state.produced);
        return fits ? PickRewardResultCode.OK : PickRewardResultCode.STORAGE_FULL;
    }

    private PickRewardResultCode CollectTech(
        BuildingData building, CreatingInfo creating, ProduceInfo state, List<GameItem>? collectRes)
    {
        data.Techs[creating.Id] = new TechData { Level = GetTechLevel((TechType)creating.Id) + 1 };
        collectRes?.Add(new GameItem(creating.Id, 0));
        TakeFinished(building.Id, creating, state);
        OnTechFinishLearn();
        return PickRewardResultCode.OK;
    }

    /// <summary>
    /// Takes the finished units off an order. The unit in work keeps its progress; an empty order ends.
    /// </summary>
    private void TakeFinished(int buildingId, CreatingInfo creating, ProduceInfo state)
    {
        if (state.produced < creating.TargetCount)
        {
            // Of 5 units at 60 seconds each, 2 are finished after 130 seconds: 3 remain, and the
            // start moves on by 120, leaving 10 seconds of progress. Without that move the same 2
            // would count as finished again.
            creating.TargetCount -= state.produced;
            creating.Time += state.produced * state.eachCostTime;
        }
        else
        {
            data.Citadel.Creatings.Remove(buildingId);
        }

        MarkDirty();
    }
}
