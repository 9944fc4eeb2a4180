using System.Collections;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Stays while the game starts or another account opens: how far it has come, and something to read.</summary>
public sealed class KMainLoadingDialog : KGameDialogBase<LoadingView>
{
    private const float DURATION = 5;
    private const float FirstProgress = 0.05f;

    public override ResBar ResBarMask => ResBar.ResNone;

    public float Progress => view.progressBar.Value;

    public void SetLoadingProgress(float p)
    {
        view.progressBar.Node.SetActive(p >= FirstProgress);
        view.progressBar.Value = p;
        view.txtProgress.Value = $"{(int)(p * 100)} %";
    }

    /// <summary>Begins with the tips, which stand in a table.</summary>
    public void OnTableLoaded()
    {
        KLocalizeLabel.SetText(view.txtTask, "TID_UI_ACCOUNT_LOADING");
        StartRoutine(ShowTips());
    }

    public override Rect MatchIpxOrReturnTarget() => Node.Rect!;

    public override void OnPush()
    {
        SetLoadingProgress(0);
        view.speech.SetActive(false);
        if (KTableManager.GetLoadingTips().Entries.Count > 0)
            OnTableLoaded();
    }

    public override void OnBackKey() { }

    /// <summary>Each tip comes at its time and only once; those of the last time go on to change.</summary>
    private IEnumerator ShowTips()
    {
        var passed = 0;
        List<KTableLoadingTips.Entry> tips = [];
        foreach (var group in KTableManager.GetLoadingTips().Entries.GroupBy(tip => tip.LoadingTime))
        {
            yield return Wait.Seconds(group.Key - passed);
            passed = group.Key;
            ShowOneOf(tips = [.. group]);
        }

        while (tips.Count > 0)
        {
            yield return Wait.Seconds(DURATION);
            ShowOneOf(tips);
        }
    }

    private void ShowOneOf(List<KTableLoadingTips.Entry> tips)
    {
        if (tips.Count == 0)
            return;

        var tip = GameUtils.RandomElement(tips);
        tips.Remove(tip);
        view.speech.SetActive(true);
        view.txtTip.Value = tip.En;
    }
}

[Layout("Main_Loading_Dialog")]
public sealed class LoadingView : DialogViewBase
{
    public required Slider progressBar;
    public required Text txtProgress;
    public required Node speech;
    public required Text txtTip;

    /// <summary>What the game does meanwhile.</summary>
    public required Text txtTask;
}
