/*
 * Puts a buddy with a threat value on the map when its owner enters a battle. CfgScarecrow
 * supplies the effect, its trigger names the moment, and OnTrigger first asks CanSummon, which
 * outside the battle editor wants monsters on the map and a fight or boss room.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>A scarecrow stands in for the hero in every fight.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgScarecrow : TriggeredConfig
{
    protected override TriggeredEffect CreateEffect() => new CreateScarecrow();
}

public sealed class CreateScarecrow : TriggeredEffect
{
    private const int Scarecrow = 1001;
    private const int Threat = 100;

    public override EffectTrigger Trigger => EffectTrigger.ENTER_BATTLE;

    /// <summary>
    /// The owner must be a Creature, or the cast throws. If CreateBuddy gives null, no threat is
    /// set.
    /// </summary>
    protected internal override void OnTrigger(KGameEvent? happened)
    {
        var battle = Owner.Battle;
        if (!CanSummon(battle))
            return;

        var size = battle.Map.SizeInUnit;
        var place = battle.FindMovePointRandomReachableInRange((Creature)Owner, size.X, 0, size.Y, 0);
        battle.CreateBuddy(Scarecrow, place)?.Property!.SetInt(PropertyAdjType.THREAT, Threat);
    }

    // a room that was cleared before has no monsters left
    private static bool CanSummon(BattleScene battle) => ProjectConfig.IsBattleEditor
        || (battle.Map.HasMonster()
            && battle.BattleGameData is BattleGameDataRL { MapRoomEntry.RoomType: RoomType.FIGHT or RoomType.BOSS });
}
