using System.Collections;
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>Where characters wait after a level.</summary>
public enum NPCLocation
{
    MIDDLE,

    /// <summary>Before the exit.</summary>
    UPSIDE,
}

/// <content>Characters who come after a level. The gate stays shut until the hero has spoken to all of them.</content>
public partial class BattleSceneChapter
{
    private readonly List<(NPCLocation Place, int Npc)> npcQueue = [];
    private readonly Dictionary<NPCLocation, BattleObject> currentNpcs = [];
    private BattleObject? focusedNpc;
    private bool npcUntouchable;
    private bool hasRolledNpcs;

    public bool HasWaitingNpc => npcQueue.Count > 0 || currentNpcs.Count > 0;

    protected override void OnPlayerEnterAny(BattleEvents.PlayerEnterAny meeting)
    {
        base.OnPlayerEnterAny(meeting);
        if (meeting.ability.EventType == BattleEvents.PlayerEnterAny.EvtType.NPC && focusedNpc == null)
            SpeakTo(meeting.ability.Owner);
    }

    /// <summary>They appear while the hero still rises, and listen only when he is done.</summary>
    private IEnumerator LevelUpBesideNpcs()
    {
        LoadAndShowNpc();
        yield return LevelUp();
    }

    private IEnumerator WaitForNpcs()
    {
        // who goes on with a saved battle stands where one of them appears
        if (!hasRolledNpcs)
        {
            LoadAndShowNpc();
            SeparateNPCAndPlayer();
        }

        npcUntouchable = false;
        foreach (var npc in currentNpcs.Values)
            npc.GetAbility<SendEventWhenPlayerEnter>()!.Active = true;
        yield return Wait.Until(() => !HasWaitingNpc && !isProcessingNpcOption);
        BattleGameData.DoEndNpcEvents();
        BattleGameDataChapter.OnNpcClear(Player!.Life!);
    }

    private void LoadAndShowNpc()
    {
        npcUntouchable = hasRolledNpcs = true;
        if (!HasWaitingNpc)
            BattleGameDataChapter.RollNPC((place, npc) => npcQueue.Add((place, npc)));

        // whoever has won a bet is expected with the reward
        npcQueue.AddRange(BattleGameData.TryEndNpcEvent<NpcTaskEvent>(onlyFinished: true)
            .Select(bet => (NPCLocation.MIDDLE, bet.RewardNpcId)));

        // whoever has got a weapon back comes to sell it
        if (ProjectConfig.IsOpen(OpenParts.Gear))
            npcQueue.AddRange(BattleGameData.GetNpcEvent<NpcRecommendedPurchaseEvent>()
                .Select(offer => (NPCLocation.UPSIDE, offer.NpcId)));
        ShowNPC();
    }

    /// <summary>Lets the next one come to each place that is free.</summary>
    private void ShowNPC()
    {
        foreach (var (place, id) in npcQueue.DistinctBy(waiting => waiting.Place).Where(next => !currentNpcs.ContainsKey(next.Place)).ToList())
        {
            npcQueue.Remove((place, id));
            if (KTableManager.GetNpcByID(id) is not { } row)
                continue;

            var npc = CreatePlayerEnterTriggerObject(
                row.Model, Map.PositionOfCoordinate(FindAvaiableCoordinate(place)), row, BattleEvents.PlayerEnterAny.EvtType.NPC);
            npc.AddAbility<NpcAnimator>();
            npc.GetAbility<SendEventWhenPlayerEnter>()!.Active = !npcUntouchable;
            currentNpcs[place] = npc;
            Ui?.OnNpcCreated(npc, row);
            if (row.NPCTypeReadable == NPCTypeReadable.COWBOY)
                UserData.Equipment.RecordTryingEquipmentNpc(id);
        }
    }

    /// <summary>The place itself, or the nearest free cell of its column.</summary>
    private Cell FindAvaiableCoordinate(NPCLocation place)
    {
        var (column, row) = (Map.Size.X / 2, place == NPCLocation.UPSIDE ? Map.Size.Y - 3 : (Map.Size.Y / 2) + 2);
        return Enumerable.Range(0, Map.Size.Y)
            .OrderBy(y => Math.Abs(y - row)).ThenBy(y => y)
            .Select(y => new Cell(column, y))
            .FirstOrDefault(IsFree, new Cell(column, (int)Map.PlayerBornPoint.Z));
    }

    private bool IsFree(Cell cell) => Map.InsideMap(cell) && Map.GetTile(cell) == BattleObjectCategory.EMPTY;

    private void SpeakTo(BattleObject npc)
    {
        focusedNpc = npc;
        var row = (KTableNpc.Entry)npc.ExtraData!;
        if (Ui == null)
            RetireNpc(npc);
        else
            Ui.SpeakTo(row, () => RetireNpc(npc));
    }

    private void RetireNpc(BattleObject npc)
    {
        var (place, _) = currentNpcs.First(standing => standing.Value == npc);
        var (id, met) = (((KTableNpc.Entry)npc.ExtraData!).Id, Statistics.ChapterOccurredNpcs);
        if (!met.Contains(id))
            met.Add(id);
        focusedNpc = null;
        DestroyBattleObject(npc, DestroyBattleObjectReason.DISAPPEAR);
        currentNpcs.Remove(place);
        StartRoutine(ShowNextNpc());
    }

    private IEnumerator ShowNextNpc()
    {
        yield return Wait.Until(() => !isProcessingNpcOption);
        ShowNPC();

        // somebody may have heard the hero come while he spoke to the last one
        if (focusedNpc == null
            && currentNpcs.Values.FirstOrDefault(npc => npc.GetAbility<SendEventWhenPlayerEnter>() is { IsMet: true }) is { } next)
            SpeakTo(next);
    }

    /// <summary>Moves the hero down from whoever stands before the exit.</summary>
    private void SeparateNPCAndPlayer()
    {
        if (!currentNpcs.TryGetValue(NPCLocation.UPSIDE, out var npc))
            return;

        var place = Map.CoordinateOfPosition(npc.Position);
        for (var y = place.Y - 2; y >= 0; y--)
        {
            if (!IsFree(place with { Y = y }))
                continue;

            SetPlayerPositionAndRotation(Map.PositionOfCoordinate(place.X, y), Quaternion.Identity, resetCamPos: true);
            return;
        }
    }
}
