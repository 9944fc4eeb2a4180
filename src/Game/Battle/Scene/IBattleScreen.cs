using System.Numerics;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Battle.Scene;

/// <summary>What a battle asks of the screen that shows it. Without one it runs all the same.</summary>
public interface IBattleScreen
{
    /// <summary>Direction of the stick in x and y, and how far it is pushed in z.</summary>
    Vector3 Joystick => Vector3.Zero;

    /// <summary>Whether no dialog covers the battle.</summary>
    bool IsOnTop => true;

    /// <summary>The places on the canvas that no part of the screen covers: the room is seen in the best of them.</summary>
    IEnumerable<Box> RoomPlaces => [];

    void SetVisible(bool visible) { }

    void CancelJoystick() { }

    /// <summary>A room is built and about to begin.</summary>
    void OnEnterLevel(bool restore) { }

    /// <summary>Shows a line on the ground of the room; none without an id.</summary>
    void ShowRoomTip(string? textId) { }

    /// <summary>A rare weapon has come out of a chest.</summary>
    void ShowRareFind(KTableItem.Entry weapon) { }

    /// <summary>The hero leaves through a gate.</summary>
    void OnEnterGate() { }

    /// <summary>The run has moved on to another room, which is not built yet.</summary>
    void ToNextMap() { }

    /// <param name="isReached">The hero knows the room behind it.</param>
    void OnOpenGate(BattleMap.GateOrientation side, bool isReached) { }

    /// <summary>The hero shows himself on a new floor, or has done so; the player waits meanwhile.</summary>
    void OnEnterNewLayerPlayerShowTime(bool show) { }

    /// <summary>The last monster of a room fell for the first time, or the last one of a battle.</summary>
    void ShowClearRoomTips() { }

    /// <summary>Shows the magazine; with most 0 there is none.</summary>
    void ShowBullets(int count, int most) { }

    /// <summary>Shows how far the magazine is filled again; below 0 it is not being filled.</summary>
    void ShowReload(float share) { }

    /// <summary>Shows the seconds until the next wave.</summary>
    void UpdateRefreshTime(float seconds) { }

    /// <summary>Shows how many waves have come.</summary>
    void UpdateMonsterLayer(int layer) { }

    /// <summary>Asks the player to walk up the room.</summary>
    void StartUpTips() { }

    void EndUpTips() { }

    /// <summary>Tells a story, and then goes on.</summary>
    void TellStory(KTableStory.Entry story, Action finished) => finished();

    /// <summary>Lets the player choose one of three skills.</summary>
    void OfferSkills() { }

    /// <summary>Lets the player choose a skill so many times, and then goes on.</summary>
    /// <param name="level">The hero's new level, which the last choice is for.</param>
    void PopUpSkillSelectDialog(BattleSkillDialog.Reason reason, int count, Action onFinished, int level) => onFinished();

    /// <summary>Shows the hero's level, and the part of it that is done, until it is hidden again.</summary>
    void ShowExp(int level, int max, float share) { }

    void HideExp() { }

    /// <summary>Somebody who can be spoken to has come into the room.</summary>
    void OnNpcCreated(BattleObject figure, KTableNpc.Entry npc) { }

    /// <summary>Opens the talk with a character.</summary>
    /// <param name="finished">Runs when the talk is over.</param>
    void SpeakTo(KTableNpc.Entry npc, Action? finished) { }

    /// <summary>Shows the run's task: what to do, and what for.</summary>
    /// <param name="giver">Who offers it, if he stands here. He leaves when it is accepted.</param>
    void ShowTask(BattleObject? giver) { }

    /// <summary>Shows a promise that lasts for several levels, until it is kept.</summary>
    void AddNpcEvent(NpcEvent pending) { }

    /// <summary>The hero lies on the ground: the player may get him up, or the run ends.</summary>
    void OnPlayerDied() { }

    /// <summary>Shows the result, and then the way home.</summary>
    void OnBattleFinished(bool succ) { }
}
