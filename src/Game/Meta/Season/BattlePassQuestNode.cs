/*
 * Draws an errand in one of three states: still under way, ready to be handed in, or handed in.
 * Show sets all of it from the quest and its row, and leaves the handing in to the player's pass.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Season;

/// <summary>An errand, how far it has come, and the button that hands it in.</summary>
public sealed class BattlePassQuestNode : View
{
    public required Image imgIcon;
    public required Text txtDesc;
    public required Slider progress;
    public required Text txtProgress;
    public required Text txtExp;

    /// <summary>It is not done yet.</summary>
    public required Button btnCollect0;

    /// <summary>Hands it in.</summary>
    public required Button btnCollect1;
    public required Node objComplete;

    public void Show(BattlePassQuest quest, KTableBattlepassQuest.Entry row)
    {
        // Reaching the target is enough, and more is not cut off: 7 of 5 is done and reads 7/5.
        var isDone = quest.Data >= row.Target;
        imgIcon.Address = row.Image;
        txtDesc.Value = GameUtils.Localization(row.Desc, row.Target);
        // The cast keeps the fraction; the target has to be above 0.
        progress.Value = (float)quest.Data / row.Target;
        progress.Fill!.Address = isDone ? "ui/bar-fill-green" : "ui/bar-fill-amber";
        txtProgress.Value = $"{quest.Data}/{row.Target}";
        txtExp.Value = $"+{row.Exp}";
        btnCollect0.Node.SetActive(!isDone);
        // An errand that is done but not handed in shows this button; afterwards objComplete is
        // shown instead.
        btnCollect1.Node.SetActive(isDone && !quest.Completed);
        objComplete.SetActive(quest.Completed);
        GameUtils.SetListener(btnCollect0, () => GameUtils.Prompt("TID_TIPS_BATTEPASS_QUEST_UNFINISHED"));
        GameUtils.SetListener(btnCollect1, () => UserData.Current.BattlePass.TryFinishQuest(quest));
    }
}
