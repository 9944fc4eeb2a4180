using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Events;

/// <content>Who comes, goes and changes, and what the hero meets.</content>
public static partial class BattleEvents
{
    /// <summary>Sent before an object leaves, so that it can still be asked everything.</summary>
    public sealed class OnBattleObjectDestroy : KGameEventBaseNoDefaultCreate<OnBattleObjectDestroy>, IEventAbout
    {
        public BattleObject obj = null!;
        public DestroyBattleObjectReason reason;

        public object? About => obj;

        public static OnBattleObjectDestroy Create(BattleObject obj, DestroyBattleObjectReason reason) =>
            Create((obj, reason), static (made, v) => (made.obj, made.reason) = v);
    }

    public sealed class OnBattleObjectRevive : ObjectEvent<OnBattleObjectRevive>;

    /// <summary>An object was hidden or shown; its state tells which.</summary>
    public sealed class OnBattleObjectVisibleChanged : ObjectEvent<OnBattleObjectVisibleChanged>;

    /// <summary>An object can be hit again, or no longer.</summary>
    public sealed class OnBattleObjectColliderBridgeVisibleChanged
        : KGameEventBaseNoDefaultCreate<OnBattleObjectColliderBridgeVisibleChanged>, IEventAbout
    {
        public BattleObject obj = null!;
        public bool visiable;

        public object? About => obj;

        public static OnBattleObjectColliderBridgeVisibleChanged Create(BattleObject obj, bool visiable) =>
            Create((obj, visiable), static (made, v) => (made.obj, made.visiable) = v);
    }

    public sealed class OnMonsterCreated : KGameEventBaseNoDefaultCreate<OnMonsterCreated>
    {
        public Creature monster = null!;

        public static OnMonsterCreated Create(Creature monster) => Create(monster, static (made, value) => made.monster = value);
    }

    /// <summary>A dying monster left others behind.</summary>
    public sealed class MonstersSplit : KGameEventBase<MonstersSplit>;

    /// <summary>A boss fell and comes back in another form.</summary>
    public sealed class BossReturns : KGameEventBaseNoDefaultCreate<BossReturns>
    {
        /// <summary>The row of his new form.</summary>
        public int monster;

        public static BossReturns Create(int monster) => Create(monster, static (made, value) => made.monster = value);
    }

    /// <summary>The last monster of the room is gone.</summary>
    public sealed class OnAllMonsterDied : KGameEventBase<OnAllMonsterDied>;

    /// <summary>A new wave of monsters stands in the room.</summary>
    public sealed class LayerMonstersRefresh : KGameEventBase<LayerMonstersRefresh>;

    /// <summary>The hero gained a level.</summary>
    public sealed class LevelUp : KGameEventBase<LevelUp>;

    /// <summary>The hero may gain more levels in this battle than before.</summary>
    public sealed class PlayerLevelMaxUp : KGameEventBaseNoDefaultCreate<PlayerLevelMaxUp>
    {
        public int level;

        public static PlayerLevelMaxUp Create(int level) => Create(level, static (made, value) => made.level = value);
    }

    public sealed class OnCreaturePropertyChanged : KGameEventBaseNoDefaultCreate<OnCreaturePropertyChanged>
    {
        public PropertyAdjType type;

        public static OnCreaturePropertyChanged Create(PropertyAdjType type) =>
            Create(type, static (made, value) => made.type = value);
    }

    /// <summary>The hero was put somewhere else.</summary>
    public sealed class PlayerResetPosition : KGameEventBase<PlayerResetPosition>;

    /// <summary>The hero leaves the room through a gate.</summary>
    public sealed class PlayerEnterGate : KGameEventBase<PlayerEnterGate>;

    /// <summary>The hero walked up to something that waits for him.</summary>
    public sealed class PlayerEnterAny : KGameEventBaseNoDefaultCreate<PlayerEnterAny>
    {
        public SendEventWhenPlayerEnter ability = null!;

        public enum EvtType
        {
            GATE,
            NPC,
            CHEST,
        }

        public static PlayerEnterAny Create(SendEventWhenPlayerEnter ability) =>
            Create(ability, static (made, value) => made.ability = value);
    }
}
