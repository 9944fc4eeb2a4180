using Varrowmede.Battle.Scene;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Begin a battle in a chapter. It is paid for.</summary>
    public sealed class StartBattle : KGameEventBaseNoDefaultCreate<StartBattle>
    {
        public BattleGameData data = null!;

        public static StartBattle Create(BattleGameData data) => Create(data, static (made, value) => made.data = value);

        public static StartBattle Create(GameMode mode, int chapterId) =>
            Create(BattleGameData.NewData(mode, chapterId, UserData.Current));

        /// <summary>Begins the battle of an event, in whose record the entry is counted already.</summary>
        public static StartBattle SimpleEvent(GameMode mode, BattleRecordEx? record) =>
            Create(BattleGameData.NewData(mode, record?.Clone(), UserData.Current));

        /// <summary>Begins a battle for the player's guild.</summary>
        public static StartBattle Dungeon(BattleEnterArgsDungeon args) =>
            Create(BattleGameData.NewData(GameMode.Dungeon, args, UserData.Current));
    }

    /// <summary>Begin a battle on a map that is being drawn.</summary>
    public sealed class TestBattleMap : KGameEventBaseNoDefaultCreate<TestBattleMap>
    {
        public BattleGameData gameData = null!;

        public static TestBattleMap Create(BattleGameData gameData) =>
            Create(gameData, static (made, value) => made.gameData = value);
    }

    /// <summary>A battle's screen has just opened.</summary>
    public sealed class EnterBattle : KGameEventBase<EnterBattle>
    {
        public BattleGameData data = null!;

        public static EnterBattle Create(BattleGameData data) => Create(data, static (made, value) => made.data = value);
    }

    /// <summary>The battle stands and begins.</summary>
    public sealed class BattleLoadingFinished : KGameEventBaseNoDefaultCreate<BattleLoadingFinished>
    {
        public BattleGameData data = null!;

        public static BattleLoadingFinished Create(BattleGameData data) =>
            Create(data, static (made, value) => made.data = value);
    }

    public sealed class ShowEditor : KGameEventBase<ShowEditor>;

    /// <summary>Take up the battle that was saved last.</summary>
    public sealed class DebugRestore : KGameEventBase<DebugRestore>;

    public sealed class ShowMonsterTowerDialog : ShowBattleEvent<ShowMonsterTowerDialog>;

    public sealed class ShowBossRushDialog : ShowBattleEvent<ShowBossRushDialog>;

    /// <summary>Open the dialog of one of the battles that come and go with the seasons.</summary>
    public abstract class ShowBattleEvent<T> : KGameEventBase<T>
        where T : ShowBattleEvent<T>, new()
    {
        public BattleRecordEx recordEx = null!;
        public KTableEvent.Entry entry = null!;

        public static T Create(KTableEvent.Entry entry, BattleRecordEx recordEx) =>
            Create((entry, recordEx), static (made, v) => (made.entry, made.recordEx) = v);
    }

    /// <summary>Take up a guild's battle again if the saved one belongs to this activity.</summary>
    public sealed class EventTryRestoreDungeonBattle : KGameEventBaseNoDefaultCreate<EventTryRestoreDungeonBattle>
    {
        public string GuildId = "";
        public GuildActivityInfo activity = null!;

        public static EventTryRestoreDungeonBattle Create(string gid, GuildActivityInfo activity) =>
            Create((gid, activity), static (made, v) => (made.GuildId, made.activity) = v);
    }

    /// <summary>Show a "+N" for a currency that was picked up.</summary>
    public sealed class ShowCurrencyCollectTips : KGameEventBaseNoDefaultCreate<ShowCurrencyCollectTips>
    {
        public int itemType;
        public int addNum;

        public static ShowCurrencyCollectTips Create(int itemType, int addNum) =>
            Create((itemType, addNum), static (made, v) => (made.itemType, made.addNum) = v);
    }
}
