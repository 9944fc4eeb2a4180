using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Intro;

/// <summary>
/// Teaches the game. It hears what happens, begins the step of a lesson that waits for just that, and ends it when the
/// player has done what it asks for. One step runs at a time, and a lesson that has begun comes before all others. Only
/// whole lessons are remembered: who leaves in the middle begins that one anew.
/// </summary>
public sealed partial class IntroManager : Singleton<IntroManager>
{
    /// <summary>The device's note that its player has seen how the story begins.</summary>
    public const string KEY_OPENING = "k.intro.openting.rl";

    private const string OpeningScene = "Video/video_01";

    private readonly List<IntroGroup> intros = [];

    /// <summary>The place of the running step, or of the next one, in the lesson that has begun.</summary>
    private int runningIdx;

    /// <summary>The lesson that has begun; 0: none.</summary>
    private int runningGroup;

    public bool IntroRunning => RunningStep != null;

    public Step? RunningStep { get; private set; }

    /// <summary>What the conditions of a step have found for its actions.</summary>
    public Dictionary<string, object> Stash { get; } = [];

    private static bool HasLessons => Host.Current.Service<BuildSettings>().Lessons && !DebugSetting.CloseIntro;

    private static UserData Player => UserData.Current;

    public static void Log(string message) => Host.Current.Log.Info("intro", $"{message} @[{Host.Current.Time.Tick}]");

    /// <summary>Who plays for the first time on this device sees the opening instead of the loading screen.</summary>
    public static LoadingMode InitMode() =>
        Host.Current.Service<Preferences>().GetInt(KEY_OPENING) == 1 || !HasLessons || ProjectConfig.IsBattleEditor
            ? LoadingMode.NORMAL
            : LoadingMode.INTRO;

    /// <summary>Plays the opening while the game loads. It leads into the first lesson, or home.</summary>
    /// <param name="finished">Hears whether the lesson has begun.</param>
    public void IntroLoadingTasks(Action<bool> finished) => VideoDialog.Show(OpeningScene, () =>
    {
        GetEventComp().Send(GameEvents.OnOpeningVideoFinished.Create());
        if (!IntroRunning)
            OnOpengingIntroFinished();
        finished(IntroRunning);
    });

    public void OnLoadingFinished() => VideoDialog.OnBackgroundTaskFinished(skip: true);

    /// <summary>The opening, and the lesson that goes with it, are over for good.</summary>
    public void OnOpengingIntroFinished()
    {
        var stored = Host.Service<Preferences>();
        stored.Set(KEY_OPENING, 1);
        stored.Save();
        const int lesson = (int)IntroGroupName.BEGINNER_BATTLE;
        if (!Player.IsIntroFinished(lesson))
            SaveGroup(lesson);
        if (runningGroup == lesson)
            Leave();
    }

    /// <summary>Takes up all lessons that the player has not taken yet.</summary>
    public void LoadIntros()
    {
        if (!HasLessons)
            return;

        Player.SpareOldPlayer(IntroDefine.Groups);
        foreach (var id in IntroDefine.Groups)
        {
            if (Player.IsIntroFinished(id))
            {
                Log($"skip {id}, finished");
                if (id == (int)IntroGroupName.BEGINNER_BATTLE)
                    OnOpengingIntroFinished();
            }
            else if (IntroDefine.LoadIntro(id) is { } group)
            {
                intros.Add(group);
                Log($"add {id}");
            }
        }
    }

    /// <summary>Forgets the lessons of an account that was left. What the running step has opened is closed.</summary>
    public void CleanUp()
    {
        intros.Clear();
        Leave();
    }

    /// <summary>Begins with the lessons of another account. True: one runs, and leads on.</summary>
    public bool Restart()
    {
        CleanUp();
        LoadIntros();
        GetEventComp().Send(GameEvents.OnOpeningVideoFinished.Create());
        if (IntroRunning)
            KGameRuntime.Instance.CleanLoading();
        return IntroRunning;
    }

    /// <summary>Ends the step that runs now, whichever that is.</summary>
    /// <param name="endGroup">The whole lesson counts as taken.</param>
    public void EndCurrentStep(bool endGroup)
    {
        if (RunningStep is not { } step)
        {
            if (endGroup && runningGroup != 0)
                SaveGroup(runningGroup);
            return;
        }

        var isLast = IsRunningStepLastStep();
        step.End();
        if (isLast || step.SaveStep || endGroup)
            SaveGroup(step.Group);
        Stash.Clear();
        RunningStep = null;
        (runningIdx, runningGroup) = isLast ? (0, 0) : (runningIdx + 1, runningGroup);
        StartRoutine(SendFinishEvent(step.Group, step.Id));
    }

    /// <summary>Ends a step if it still runs.</summary>
    public void EndStep(Step? step, bool endGroup)
    {
        if (step != null && step == RunningStep)
            EndCurrentStep(endGroup);
    }

    public bool IsRunningStepLastStep() =>
        RunningStep is { } step && intros.Find(group => group.Id == step.Group)?.Steps[^1] == step;

    /// <summary>Begins the step that waits for this event, if there is one and its conditions hold.</summary>
    /// <param name="onExec">Hears of each trigger that fits whether its step began.</param>
    private void TryStartStep<TEvent, TTrigger>(TEvent heard, Action<TEvent, bool>? onExec)
        where TTrigger : Trigger, IHears<TEvent>
    {
        if (IntroRunning || !KGlobalValues.IsLoggedIn)
            return;

        foreach (var group in intros)
        {
            var isNext = runningGroup == 0 ? !Player.IsIntroFinished(group.Id) : runningGroup == group.Id;
            if (!isNext || group.Steps.ElementAtOrDefault(runningIdx) is not { } step)
                continue;

            foreach (var trigger in step.Wired.OfType<TTrigger>().Where(trigger => trigger.Matches(heard)))
            {
                Stash.Clear();
                var isAllowed = CheckCondition(step);
                onExec?.Invoke(heard, isAllowed);
                if (!isAllowed)
                    continue;

                (RunningStep, runningGroup) = (step, group.Id);
                step.Execute();
                return;
            }
        }
    }

    private bool CheckCondition(Step step)
    {
        if (step.Wired.OfType<Condition>().FirstOrDefault(condition => !condition.Check()) is not { } failed)
            return true;

        Log($"CheckCondition {step.Id} {failed.GetType().Name} not pass {failed.FinishGroup}");
        if (failed.FinishGroup)
            SaveGroup(step.Group);
        return false;
    }

    private void TryEndStep<TEvent, TTrigger>(TEvent heard)
        where TTrigger : Trigger, IHears<TEvent>
    {
        if (RunningStep?.Wired.OfType<TTrigger>().Any(trigger => trigger.Matches(heard)) == true)
            EndCurrentStep(endGroup: false);
    }

    internal void SaveGroup(int group)
    {
        Log($"save {group}");
        Player.FinishIntro(group);
    }

    /// <summary>Breaks off whatever runs.</summary>
    private void Leave()
    {
        var step = RunningStep;
        (RunningStep, runningIdx, runningGroup) = (null, 0, 0);
        Stash.Clear();
        step?.End();
    }

    /// <summary>A moment later, so that the next step never begins inside the end of this one.</summary>
    private IEnumerator SendFinishEvent(int group, int step)
    {
        yield return null;
        GetEventComp().Send(GameEvents.OnIntroStepFinished.Create(group, step));
    }
}
