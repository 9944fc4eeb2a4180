using System.Numerics;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Events;

/// <content>The way through the rooms, what is found there, and the player's hand.</content>
public static partial class BattleEvents
{
    /// <summary>Asks to set a reason for standing still, or to take it away.</summary>
    public sealed class Pause : KGameEventBaseNoDefaultCreate<Pause>
    {
        public PauseType type;
        public bool value;

        public static Pause Create(PauseType type, bool value) =>
            Create((type, value), static (made, v) => (made.type, made.value) = v);
    }

    public sealed class OnBattlePauseStateChanged : KGameEventBaseNoDefaultCreate<OnBattlePauseStateChanged>
    {
        public bool pause;

        public static OnBattlePauseStateChanged Create(bool pause) => Create(pause, static (made, value) => made.pause = value);
    }

    /// <summary>The hero leaves the battle for the home menu.</summary>
    public sealed class BeforeBattleExit : KGameEventBaseNoDefaultCreate<BeforeBattleExit>
    {
        public GameClearInfo Info = null!;

        public static BeforeBattleExit Create(GameClearInfo info) => Create(info, static (made, value) => made.Info = value);
    }

    /// <summary>The way out of the room is open.</summary>
    public sealed class OnOpenGate : KGameEventBase<OnOpenGate>;

    public sealed class OnToNextMapLayer : KGameEventBaseNoDefaultCreate<OnToNextMapLayer>
    {
        public int layerNum;

        public static OnToNextMapLayer Create(int layerNum) => Create(layerNum, static (made, value) => made.layerNum = value);
    }

    /// <summary>The hero carries something more or less than before.</summary>
    public sealed class OnUpdateBattleSceneRewards : KGameEventBase<OnUpdateBattleSceneRewards>;

    public sealed class OnPlayerCollectDrop : KGameEventBaseNoDefaultCreate<OnPlayerCollectDrop>
    {
        public KTableItem.Entry drop = null!;

        public static OnPlayerCollectDrop Create(KTableItem.Entry drop) =>
            Create(drop, static (made, value) => made.drop = value);
    }

    /// <summary>A weapon on the floor has come within the hero's reach, is nearer or farther there, or is out of it.</summary>
    public sealed class OnWeaponInfoVisibleChanged : KGameEventBaseNoDefaultCreate<OnWeaponInfoVisibleChanged>
    {
        public AutoResponseEffect effect = null!;
        public bool isShow;
        public float distance;

        public static OnWeaponInfoVisibleChanged Create(AutoResponseEffect effect, bool isShow, float distance) =>
            Create((effect, isShow, distance), static (made, v) => (made.effect, made.isShow, made.distance) = v);
    }

    /// <summary>Asks to show a short notice.</summary>
    public sealed class BattleTips : KGameEventBaseNoDefaultCreate<BattleTips>
    {
        public string title = "";
        public string desc = "";

        public static BattleTips Create(string title, string desc) =>
            Create((title, desc), static (made, v) => (made.title, made.desc) = v);
    }

    public sealed class OnBattleTaskUpdate : KGameEventBaseNoDefaultCreate<OnBattleTaskUpdate>
    {
        public BattleTaskInfo TaskInfo = null!;

        public static OnBattleTaskUpdate Create(BattleTaskInfo taskInfo) =>
            Create(taskInfo, static (made, value) => made.TaskInfo = value);
    }

    /// <summary>Asks for a button with which the player speaks to a character.</summary>
    public sealed class OnShowNpcInteractiveBtn : KGameEventBaseNoDefaultCreate<OnShowNpcInteractiveBtn>
    {
        public INPCDialogContentDataSource entry = null!;
        public Action onClicked = null!;

        public static OnShowNpcInteractiveBtn Create(INPCDialogContentDataSource entry, Action onClicked) =>
            Create((entry, onClicked), static (made, v) => (made.entry, made.onClicked) = v);
    }

    public sealed class OnHideNpcInteractiveBtn : KGameEventBase<OnHideNpcInteractiveBtn>;

    /// <summary>A character looks different now.</summary>
    public sealed class OnChangeNpcModel : KGameEventBase<OnChangeNpcModel>;

    /// <summary>A character took coins from what the hero carries.</summary>
    public sealed class OnConsumeRewardsByNpc : KGameEventBaseNoDefaultCreate<OnConsumeRewardsByNpc>
    {
        public int costCoinNum;

        public static OnConsumeRewardsByNpc Create(int costCoinNum) =>
            Create(costCoinNum, static (made, value) => made.costCoinNum = value);
    }

    /// <summary>Asks for a character in the middle of the room.</summary>
    public sealed class CreateNpc : KGameEventBaseNoDefaultCreate<CreateNpc>
    {
        public int npcId;

        public static CreateNpc Create(int npcId) => Create(npcId, static (made, value) => made.npcId = value);
    }

    /// <summary>Asks for a chest in the middle of the room.</summary>
    public sealed class CreateChest : KGameEventBaseNoDefaultCreate<CreateChest>
    {
        public int chestId;

        public static CreateChest Create(int chestId) => Create(chestId, static (made, value) => made.chestId = value);
    }

    /// <summary>Asks to give the hero something to carry.</summary>
    public sealed class CreateRewardsInBattleRL : KGameEventBaseNoDefaultCreate<CreateRewardsInBattleRL>
    {
        public int itemId;
        public int count;

        public static CreateRewardsInBattleRL Create(int itemId, int count) =>
            Create((itemId, count), static (made, v) => (made.itemId, made.count) = v);
    }

    /// <summary>The promise of a character came a step nearer.</summary>
    public sealed class NpcEventProcessed : NpcEventStep<NpcEventProcessed>;

    public sealed class NpcEventFinished : NpcEventStep<NpcEventFinished>;

    public abstract class NpcEventStep<T> : KGameEventBaseNoDefaultCreate<T>
        where T : NpcEventStep<T>, new()
    {
        public NpcEvent evt = null!;

        public static T Create(NpcEvent evt) => Create(evt, static (made, value) => made.evt = value);
    }

    /// <summary>The stick was let go.</summary>
    public sealed class OnJoystickCancel : KGameEventBaseNoDefaultCreate<OnJoystickCancel>
    {
        public float time;
        public float distance;
        public Vector3 dir;

        public static OnJoystickCancel Create(float time, float distance, Vector3 dir) =>
            Create((time, distance, dir), static (made, v) => (made.time, made.distance, made.dir) = v);
    }

    /// <summary>Two taps in a row, with their times.</summary>
    public sealed class OnDoubleClick : KGameEventBaseNoDefaultCreate<OnDoubleClick>
    {
        public float firstTime;
        public float secondTime;

        public static OnDoubleClick Create(float firstTime, float secondTime) =>
            Create((firstTime, secondTime), static (made, v) => (made.firstTime, made.secondTime) = v);
    }

    /// <summary>A room of the first lesson was entered; told once more after some seconds.</summary>
    public sealed class OnEnterBeginnerBattleLevel : KGameEventBaseNoDefaultCreate<OnEnterBeginnerBattleLevel>
    {
        public BattleScene scene = null!;
        public int delay;

        public static OnEnterBeginnerBattleLevel Create(BattleScene scene, int delay) =>
            Create((scene, delay), static (made, v) => (made.scene, made.delay) = v);
    }
}
