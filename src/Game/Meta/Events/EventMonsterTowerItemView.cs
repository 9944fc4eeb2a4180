/*
 * Fills the tower's card with the player's progress and the energy price of a climb. A press
 * starts no battle here but sends the event that asks for the tower dialog, and only while the
 * tower still has a state.
 */
using Varrowmede.Data;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>The card of the tower, which has as many tries as the player has energy.</summary>
public sealed class EventMonsterTowerItemView : MainEventItemViewBase
{
    protected override void ShowTries(BattleRecordEx record)
    {
        var floors = Entry.GetRelatedChapterEntry()?.Levels.Count ?? 0;
        // ProgressId runs one past the last floor once all are cleared, so 31 in a tower of 30
        // still reads 30 of 30.
        KLocalizeLabel.SetText(
            tries, "TID_CODE_MONSTER_TOWER_PROGRESS", Math.Min(floors, record.ProgressId), floors);
        KLocalizeLabel.SetText(challengeButton.subContent!, "TID_UI_CLIMB");
        challengeButton.ShowPrice(KTableUtil.GameConfig.MonsterTowerEnergyNum, canPay: true);
    }

    protected override void Enter()
    {
        if (Player.CheckEventState(Entry.Id) is { } record)
            KGameRuntime.Instance.GetEventComp().Send(GameEvents.ShowMonsterTowerDialog.Create(Entry, record));
    }
}
