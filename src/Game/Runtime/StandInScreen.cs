/*
 * Copies the state of StandInDialogs, the game's start-up task and the settings onto one view at
 * each late update, so nothing has to tell it of a change. Input goes the other way: answer
 * buttons lead through Choose to the question on screen, and the toggles write to KGameSettings.
 * The next update then shows the result.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol.Api;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Runtime;

/// <summary>STAND-IN until there are dialogs: one plain screen that shows what <see cref="StandInDialogs"/> knows.</summary>
public sealed class StandInScreen : Component
{
    /// <summary>
    /// Looks up the callback when the button is pressed, so one shared question serves whatever
    /// ShowWelcome was given last.
    /// </summary>
    private static readonly StandInDialogs.Question Welcome = new(
        "Varrowmede", [new("TID_UI_OK", () => Dialogs.Welcome?.Invoke(Credential.Types.CredentialType.Device))]);

    private StandInView view = null!;
    private StandInDialogs.Question? shown;

    private static StandInDialogs Dialogs => StandInDialogs.Instance;

    protected override void OnCreate()
    {
        Node.Add<Rect>().Fill();
        Node.Add<Canvas>();
        view = Layouts.Build<StandInView>("layouts/stand-in", Node);
        // Hidden by hand, because shown starts as null and Show(null) returns before it touches
        // the view.
        view.question.SetActive(false);
        GameUtils.AddListener(view.btnAnswer[0], () => Choose(0));
        GameUtils.AddListener(view.btnAnswer[1], () => Choose(1));
        view.togMusic.Changed.Add(isOn => KGameSettings.Instance.MusicEnabled = isOn);
        view.togSound.Changed.Add(isOn => KGameSettings.Instance.SoundEnabled = isOn);
    }

    protected override void OnLateUpdate()
    {
        // An asked question goes before the welcome, which appears only while its dialog is on
        // top. Once the question is answered, the welcome comes back by itself.
        Show(Dialogs.Asked ?? (Dialogs.Open is [.., Dialog.Welcome_Dialog] ? Welcome : null));
        view.loading.SetActive(Dialogs.Open.Contains(Dialog.Main_Loading_Dialog));
        view.home.SetActive(Dialogs.Open.Contains(Dialog.Main_Dialog));
        view.progress.Value = Dialogs.Progress;
        // A waiting text hides the name of the current start-up task until HideWaiting sets it to
        // null.
        view.txtTask.Value = Dialogs.Waiting ?? KGameRuntime.Instance.InitTask.currentTask;
        view.txtOpen.Value = string.Join('\n', Dialogs.Open);
        view.togMusic.Show(KGameSettings.Instance.MusicEnabled);
        view.togSound.Show(KGameSettings.Instance.SoundEnabled);
    }

    private void Choose(int answer)
    {
        // The welcome question is never in Asked, so Dialogs.Choose would not find it; its answer
        // is called directly and the screen stays until the dialog is popped.
        if (shown == Welcome)
            Welcome.Answers[answer].Chosen();
        else
            Dialogs.Choose(answer);
    }

    private void Show(StandInDialogs.Question? question)
    {
        // Records compare their members, and the answers are an array compared by reference, so a
        // new question with the same text but an array of its own is still shown afresh.
        if (shown == question)
            return;

        shown = question;
        view.question.SetActive(shown != null);
        view.txtQuestion.Value = GameUtils.Localization(shown?.Text ?? "");
        for (var i = 0; i < view.btnAnswer.Count; i++)
        {
            // Gives null past the last answer, which hides the button: the welcome has one answer,
            // so button 0 shows and button 1 goes away and can't ask for an answer that isn't
            // there.
            var answer = shown?.Answers.ElementAtOrDefault(i);
            view.btnAnswer[i].Node.SetActive(answer != null);
            view.btnAnswer[i].Label!.Value = GameUtils.Localization(answer?.Text ?? "");
        }
    }

    private sealed class StandInView : View
    {
        public required Node loading;
        public required Slider progress;
        public required Text txtTask;
        public required Node home;
        public required Text txtOpen;
        public required Toggle togMusic;
        public required Toggle togSound;
        public required Node question;
        public required Text txtQuestion;
        public required List<Button> btnAnswer;
    }
}
