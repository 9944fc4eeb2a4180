using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>The way of a saw: it runs between two places and begins at a third.</summary>
public sealed record SawRail(Vector3 Start, Vector3 End, Vector3 Position);

/// <content>What belongs to a room and acts: traps, and gates that notice the hero.</content>
public abstract partial class BattleScene
{
    private readonly List<SendEventWhenPlayerEnter> gates = [];

    protected override void SetupGear(BattleObjectCategory category, Node gear) => AddGear(category, gear, null);

    protected override void SetupSaw(Node saw, Vector3 start, Vector3 end, Vector3 position) =>
        AddGear(BattleObjectCategory.TILE_SAW, saw, new SawRail(start, end, position));

    /// <summary>The hero came to something that waits for him. Modes add what is no gate.</summary>
    protected virtual void OnPlayerEnterAny(BattleEvents.PlayerEnterAny meeting)
    {
        if (meeting.ability.EventType == BattleEvents.PlayerEnterAny.EvtType.GATE)
            PlayerEnterGate(GateOrientationFromIdx((int)meeting.ability.Owner.ExtraData!));
    }

    private void AddGear(BattleObjectCategory category, Node node, object? extraData)
    {
        var property = new GearProperty(category, BattleGameData.TrapStrength, UserData.GetTechParam(TechType.TRAP_HARM));
        var gear = Add(new BattleObject(), new PlainView(node), property, extraData);
        Res.LoadConfig(property.SoulId)?.Build(gear);
        SetupWeapon(gear.View.Trigger!, Camp.MONSTER);
    }

    private void WatchGates()
    {
        for (var i = 0; i < Gates.Count; i++)
        {
            var gate = Add(new BattleObject(), new PlainView(Gates[i].Gate), null, i);
            gates.Add(gate.AddAbility(new SendEventWhenPlayerEnter(BattleEvents.PlayerEnterAny.EvtType.GATE)));
        }
    }
}
