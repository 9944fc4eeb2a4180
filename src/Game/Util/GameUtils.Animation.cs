using System.Collections;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <content>Values that follow a curve, and clips posed without playing.</content>
public static partial class GameUtils
{
    /// <summary>Answers <c>a + b × delta</c>.</summary>
    public delegate T ByCurveAdditiontHandle<T>(in T a, in T b, float delta);

    private const double ShortestTween = 0.01;

    /// <summary>Scales a node. The routine belongs to <paramref name="binding"/>, or else to a component of the node.</summary>
    public static Routine? DoScaleByCurve(
        Node target, float duration, Curve curve, Vector3 endValue, Action<Node>? callback = null, Component? binding = null) =>
        StartByCurve(target, binding, _DoValueByCurve(
            target, endValue, node => node.Scale, (node, scale) => node.Scale = scale, endValue - target.Scale,
            (in Vector3 a, in Vector3 b, float delta) => a + b * delta, duration, curve, callback));

    /// <summary>Moves an interface rectangle in its parent.</summary>
    public static Routine? DoAnchorPositionByCurve(
        Rect target, float duration, Curve curve, Vector2 finalPos, Action<Rect>? onCompleted = null, Component? binding = null) =>
        StartByCurve(target.Node, binding, _DoValueByCurve(
            target, finalPos, rect => rect.AnchoredPosition, (rect, place) => rect.AnchoredPosition = place,
            finalPos - target.AnchoredPosition,
            (in Vector2 a, in Vector2 b, float delta) => a + b * delta, duration, curve, onCompleted));

    public static IEnumerator _DoValueByCurve<T1, T2>(
        T1 t, T2 finalValue, Func<T1, T2> getter, Action<T1, T2> setter, T2 diff, ByCurveAdditiontHandle<T2> deltaCalcer,
        float duration, Curve curve, Action<T1>? onCompleted)
    {
        if (duration >= ShortestTween)
        {
            var origin = getter(t);
            var start = Host.Current.Time.Now;
            for (var time = 0f; time < duration; time = (float)(Host.Current.Time.Now - start))
            {
                setter(t, deltaCalcer(origin, diff, curve.Evaluate(time / duration)));
                yield return null;
            }
        }

        setter(t, finalValue);
        onCompleted?.Invoke(t);
    }

    /// <summary>Poses a clip at a part of its length, without playing it.</summary>
    public static void SetAnimationProgress(ClipPlayer? clips, string name, float normalisedTime)
    {
        if (clips != null && clips.Has(name))
            clips.Sample(name, normalisedTime);
    }

    /// <summary>Poses the clips that start by themselves in everything below a node.</summary>
    public static void SetAllSubAnimationProgress(Node root, float normalisedTime)
    {
        foreach (var clips in root.FindAll<ClipPlayer>(includeInactive: true).Where(clips => clips.Node != root))
            SetAnimationProgress(clips, clips.AutoPlay, normalisedTime);
    }

    /// <summary>Stops whatever plays and shows a clip's beginning.</summary>
    public static void ToFirstFrame(ClipPlayer clips, string name) => Rest(clips, name, 0);

    /// <summary>Stops whatever plays and shows a clip's end.</summary>
    public static void ToLastFrame(ClipPlayer clips, string name) => Rest(clips, name, 1);

    /// <summary>The model's clip of that name, or null.</summary>
    public static Clip? GetAnimationClip(ModelView model, string name) => model.Model.Clip(name);

    /// <summary>Length of a model's clip in seconds; 0 when there is none.</summary>
    public static float GetAnimDuration(ModelView model, string name) => GetAnimationClip(model, name)?.Length ?? 0;

    /// <summary>Seconds into an action at which it gives a cue; 0 when there is none.</summary>
    public static float GetEventFireTime(ModelView model, string name, string eventName) =>
        model.Model.Actions.GetValueOrDefault(name)?.Cues.FirstOrDefault(cue => cue.Kind == eventName).Time ?? 0;

    /// <summary>Waits until a task has completed, whatever became of it.</summary>
    public static IEnumerator AsRoutine(Task task)
    {
        while (!task.IsCompleted)
            yield return null;
    }

    private static void Rest(ClipPlayer clips, string name, float normalisedTime)
    {
        if (!clips.Has(name))
            return;

        clips.Stop();
        clips.Sample(name, normalisedTime);
    }

    private static Routine? StartByCurve(Node target, Component? binding, IEnumerator steps)
    {
        binding ??= target.Get<Component>();
        if (binding == null)
            target.Host.Log.Error("animation", $"{target} needs a component to run the routine.");
        return binding?.StartRoutine(steps);
    }
}
