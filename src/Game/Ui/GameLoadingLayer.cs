using System.Collections;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// Hides the change from one screen to another: a gate on the way into a battle and home again, a short darkness from
/// room to room.
/// </summary>
public sealed class GameLoadingLayer : KComponentBase
{
    private const string Close = "gate_close";
    private const string Open = "gate_open";
    private const float TRANSITION_FADE_IN_TIME = 0.2f;
    private const float TRANSITION_FADE_OUT_TIME = 0.2f;
    private const float TRANSITION_IDLE_TIME = 0.25f;

    /// <summary>Whoever has not opened the gate by then never will.</summary>
    private const float Patience = 30;

    private LoadingLayerView view = null!;
    private InputLock? shut;

    /// <summary>The gate is on its way over the old screen.</summary>
    public bool IsShutting => view.loading.Node.ActiveSelf && view.loading.IsPlaying;

    protected override void OnCreate()
    {
        view = Layouts.Bind<LoadingLayerView>(Node);
        var events = GetEventComp();
        events.Listen<GameEvents.ShowGameLoading>(wish => Show(wish.isEnter, wish.title));
        events.Listen<GameEvents.HideGameLoading>(wish => Hide(wish.reason));
        events.Listen<GameEvents.BattleLoadingFinished>(OnBattleLoaded);
        events.Listen<GameEvents.ShowGameTransition>(() => StartAlone(Transition()));
    }

    /// <summary>
    /// The gate shuts over a picture of the old screen, for that may go at once. Until it opens, keys reach nothing either.
    /// </summary>
    private void Show(bool isEnter, string title)
    {
        Host.Log.Info("ui", "ShowGameLoading:");
        StopRoutines();
        shut ??= new InputLock(this);
        view.blackMask.Node.SetActive(false);
        view.before.Source = Host.Display.CaptureAll();
        view.txtTitle.Value = GameUtils.Localization(
            title != "" ? title : isEnter ? "TID_UI_LOADING_OUT" : "TID_UI_LOADING_HOME");
        view.txtTip.Value = KTableManager.GetLoadingTips().AnyTip();
        view.loading.Node.SetActive(true);
        view.loading.Play(Close, () => view.before.Source = null);
        StartRoutine(LeadHome());
    }

    /// <summary>A battle that could not be made must not keep the player behind the gate.</summary>
    private IEnumerator LeadHome()
    {
        yield return Wait.Seconds(Patience);
        Host.Log.Error("ui", "Nobody opened the gate. Back to the home screen.");
        GetEventComp().Send(GameEvents.ShowMenu.NormalCreate(
            GameEvents.ShowMenu.OnFinished.HIDE_GAME_LOADING, clearDialog: true));
    }

    private void OnBattleLoaded(GameEvents.BattleLoadingFinished sent)
    {
        if (sent.data.ShowLoading)
            Hide("battle");
    }

    private void Hide(string reason)
    {
        Host.Log.Info("ui", $"HideGameLoading:{reason}");
        if (view.loading.Node.ActiveSelf)
            StartAlone(OpenGate());
    }

    private IEnumerator OpenGate()
    {
        yield return Wait.Until(() => !view.loading.IsPlaying);
        Unlock();
        view.loading.Play(Open);
        yield return Wait.Seconds(view.loading.LengthOf(Open));
        view.loading.Node.SetActive(false);
    }

    private IEnumerator Transition()
    {
        Unlock();
        view.loading.Node.SetActive(false);
        view.blackMask.Node.SetActive(true);
        FadeMask(0, 1, TRANSITION_FADE_IN_TIME);
        yield return Wait.Seconds(TRANSITION_IDLE_TIME);
        FadeMask(1, 0, TRANSITION_FADE_OUT_TIME);
        yield return Wait.Seconds(TRANSITION_FADE_OUT_TIME);
        view.blackMask.Node.SetActive(false);
    }

    private void Unlock()
    {
        shut?.Dispose();
        shut = null;
    }

    private void StartAlone(IEnumerator steps)
    {
        StopRoutines();
        StartRoutine(steps);
    }

    private void FadeMask(float from, float to, float seconds) =>
        Tween.Of(from, to, seconds, alpha => GameUtils.SetAlpha(view.blackMask, alpha)).Run(this);

    [Layout("Game_Loading_Layer")]
    private sealed class LoadingLayerView : View
    {
        public required ClipPlayer loading;
        public required Picture before;
        public required Text txtTitle;
        public required Text txtTip;
        public required Image blackMask;
    }
}
