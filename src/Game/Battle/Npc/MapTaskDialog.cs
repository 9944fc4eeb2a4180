/*
 * Shows the run's one task in a dialog whose single button follows the task's stage. OnCreate
 * fills the view once from the task's table row and its saved record, then binds the button to
 * accepting, claiming or plain closing. Accept and Claim let the scene's task manager change the
 * stage and then close the dialog; popping it announces the task's state and lets the battle go
 * on.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>The run's task: to be accepted, under way, or done and waiting for its reward. The battle waits meanwhile.</summary>
/// <param name="npcObj">Who offers it, if he stands there. He leaves when it is accepted.</param>
public sealed class MapTaskDialog(BattleSceneRL scene, BattleObject? npcObj) : KGameDialogBase<MapTaskView>
{
    public BattleTaskBase? Task { get; } = scene.Tasks.CurrentTask;

    public override ResBar ResBarMask => ResBar.ResNone;

    public override void OnPush() => scene.Pause(PauseType.TASK_DIALOG, true);

    public override void OnPop()
    {
        // Sent on every close, even if nothing was chosen. A task still at COMPLETE also has its
        // handicap lifted by this call.
        scene.Tasks.OnTaskStateChange();
        scene.Pause(PauseType.TASK_DIALOG, false);
    }

    /// <summary>
    /// Goes through the button, so the key does whatever the stage has bound to it.
    /// </summary>
    public override void OnConfirmKey() => view.funcBtn.Click();

    protected override void OnCreate()
    {
        base.OnCreate();
        if (Task is not { Row: var row, Info: var info })
            return;

        var npc = KTableManager.GetNpcByID(row.StartNpc);
        KLocalizeLabel.SetText(view.txtTalk, npc?.Npctalk[0] ?? "");
        KAudio.Instance.PlaySound(npc?.Sound ?? "");
        view.npcImg.Address = row.NpcPicture;
        KLocalizeLabel.SetText(view.titleTxt, row.TaskName);
        KLocalizeLabel.SetText(view.descTxt, row.TaskDesc);
        // With 3 images and a Star of 2, the first two are filled and the last is empty.
        for (var i = 0; i < view.stars.Count; i++)
            view.stars[i].Address = i < row.Star ? "ui/star" : "ui/star-empty";

        view.limit.SetActive(row.ExtraLimit != 0);
        view.noLimit.SetActive(row.ExtraLimit == 0);
        view.limitImage.Address = row.ExtraIcon;
        KLocalizeLabel.SetText(view.limitTxt, row.ExtraDesc);
        KLocalizeLabel.SetText(view.targetTxt, row.TaskTarget, info.Progress, row.TargetNum);
        // The cast comes before the division, so 3 of 4 gives 0.75 and not 0.
        view.progress.Value = (float)info.Progress / row.TargetNum;
        ShowReward(info);
        InitButton(info.Stage);
    }

    private void ShowReward(BattleTaskInfo info)
    {
        // Null when the reward's row or item is in no table any more; icon and text then stay
        // untouched.
        if (BattleTaskManager.RewardOf(info) is not { } reward || KTableManager.GetItemByID(reward.ItemId) is not { } item)
            return;

        view.reward.UpdateIcon(ItemIconCom.STANDARD, item, reward, ItemIconAction.NULL);
        KLocalizeLabel.SetText(view.txtReward, item.Title);
    }

    private void InitButton(BattleTaskState stage)
    {
        // ACCEPTED and REWARDED both take the last case, which only closes.
        var (text, act) = stage switch
        {
            BattleTaskState.OFFERED => ("TID_CODE_NPCTALK_CHALLENGE", Accept),
            BattleTaskState.COMPLETE => ("TID_CODE_FINISHED", Claim),
            _ => ("TID_CODE_IN_PROGRESS", (Action)OnClose),
        };
        KLocalizeLabel.SetText(view.funcBtnTxt, text);
        GameUtils.AddListener(view.funcBtn, act);
    }

    private void Accept()
    {
        // The stage must change before closing, so that the update sent on pop shows the task as
        // accepted.
        scene.Tasks.GetTask();
        OnClose();
        if (npcObj != null)
            scene.DestroyBattleObject(npcObj, DestroyBattleObjectReason.DISAPPEAR);
    }

    private void Claim()
    {
        // Pays only from COMPLETE and moves on to REWARDED, so a second call hands over nothing.
        scene.Tasks.GetTaskReward();
        OnClose();
    }
}

[Layout("Map_Task_Dialog")]
public sealed class MapTaskView : DialogViewBase
{
    public required Text titleTxt;
    public required List<Image> stars;
    public required Text txtTalk, descTxt, targetTxt;
    public required Slider progress;

    /// <summary>The handicap, or the good news that there is none.</summary>
    public required Node limit, noLimit;
    public required Text limitTxt;
    public required Image limitImage;
    public required Image npcImg;
    public required ItemIcon reward;
    public required Text txtReward;
    public required Text funcBtnTxt;
    public required Button funcBtn;
    public required Button btnClose;
}
