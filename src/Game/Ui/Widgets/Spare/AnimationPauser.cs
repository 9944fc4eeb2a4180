using Varrowmede.Battle.Events;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Lets the clip of its node stand still while the battle does.</summary>
public sealed class AnimationPauser : KComponentBase
{
    private AnimationStateInfo? info;

    private ClipPlayer? Moving => Node.Get<ClipPlayer>() is { IsPlaying: true, Speed: not 0 } clips ? clips : null;

    /// <summary>The clip that plays now; empty: none.</summary>
    public string GetCurAnimationName() => Moving?.Current ?? "";

    /// <summary>Halts the clip; who waits for its end still hears of it later.</summary>
    /// <returns>What <see cref="ResumePlay"/> needs; null when nothing plays.</returns>
    public AnimationStateInfo? Pause()
    {
        if (Moving is not { } clips)
            return null;

        var state = new AnimationStateInfo(clips.Current, clips.Time, clips.Speed);
        clips.Speed = 0;
        return state;
    }

    /// <summary>Lets a clip go on from where it was, unless another one has taken its place.</summary>
    public void ResumePlay(AnimationStateInfo state)
    {
        if (Node.Get<ClipPlayer>() is not { } clips)
            return;

        clips.Speed = state.speed;
        if (!clips.IsPlaying)
            clips.Play(state.name);
        if (clips.Current == state.name)
            clips.Time = state.time;
    }

    protected override void OnCreate() => GetEventComp().Listen<BattleEvents.OnBattlePauseStateChanged>(sent =>
    {
        if (!sent.pause && info is { } state)
            ResumePlay(state);
        info = sent.pause ? Pause() : null;
    });

    /// <param name="time">Seconds from its start.</param>
    public readonly record struct AnimationStateInfo(string name, float time, float speed);
}
