using System.Collections;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>The parts of a result dialog that move.</summary>
public interface IStandardClearDialogAnim
{
    /// <summary>The family of clips: victory or well_done.</summary>
    string AnimStatus { get; }

    ClipPlayer Anims { get; }

    KGameDialogBase ClearDialog { get; }

    RewardList RewardList { get; }
}

/// <summary>How the result dialogs of all modes open and close.</summary>
public static class StandardClearDialogAnimation
{
    private const float BeforeRewards = 2;
    private const float BetweenRows = 0.14f;
    private const float FadeSeconds = 0.25f;
    private const float RiseSeconds = 0.5f;
    private const float Rise = 18;

    /// <summary>Opens the dialog with its clip and, meanwhile, lets the rewards fly in.</summary>
    public static void UpdateAnimClipAndOpenSound(IStandardClearDialogAnim dialog, bool success)
    {
        dialog.ClearDialog.StartRoutine(PlayOpenAnim(dialog, success));
        dialog.ClearDialog.StartRoutine(PlayRewardAnim(dialog));
    }

    /// <summary>Calls back at the end of the closing clip.</summary>
    public static void PlayCloseAnim(IStandardClearDialogAnim dialog, Action? callback) =>
        dialog.Anims.Play($"game_clear_{dialog.AnimStatus}_disappear", callback);

    private static IEnumerator PlayOpenAnim(IStandardClearDialogAnim dialog, bool success)
    {
        // seen only from the first moment of the clip on
        dialog.ClearDialog.SetVisible(false);
        yield return null;
        dialog.ClearDialog.SetVisible(true);

        // whoever has pressed Escape by now is on his way out, and needs the end of that clip
        if (dialog.Anims.IsPlaying)
            yield break;

        dialog.Anims.Play($"game_clear_{dialog.AnimStatus}_appear");
        KAudio.Instance.PlaySound(success ? "victory" : "well_done");
    }

    private static IEnumerator PlayRewardAnim(IStandardClearDialogAnim dialog)
    {
        yield return Wait.Seconds(BeforeRewards);
        var list = dialog.RewardList;
        list.Node.SetActive(true);
        list.Host.Display.Refresh();
        // from here on the icons move by themselves
        var grid = list.content.Get<Grid>()!;
        grid.Enabled = false;
        var icons = list.content.FindAll<BagItemIcon>();
        for (var i = 0; i < icons.Count; i++)
        {
            if (i % grid.Columns == 0)
                dialog.ClearDialog.Delay(i / grid.Columns * BetweenRows, () => KAudio.Instance.PlaySound("item_claim_02"));
            RewardElementAnim(icons[i], i / grid.Columns * BetweenRows);
        }
    }

    /// <summary>Lets an icon rise to its place while it fades in.</summary>
    private static void RewardElementAnim(BagItemIcon icon, float delay)
    {
        var (rect, group) = (icon.Node.Rect!, icon.Node.GetOrAdd<Group>());
        var place = rect.AnchoredPosition;
        group.Alpha = 0;
        Tween.Of(0, 1, FadeSeconds, alpha => group.Alpha = alpha).Run(icon, delay);
        Tween.Of(place - new Vector2(0, Rise), place, RiseSeconds, at => rect.AnchoredPosition = at).Run(icon, delay);
    }
}
