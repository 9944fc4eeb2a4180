/*
 * Rebuilds the developers' line in each update from the start-up task, a smoothed frame time, the
 * first touch and the shared extra lines.
 */
using System.Text;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Runtime;

/// <summary>A line for developers: the running start-up task, frames a second, what is touched, and more.</summary>
public sealed class KDebugState : KComponentBase
{
    private readonly StringBuilder sb = new();
    private double lastFrame;
    private double deltaTime = Clock.Step;

    /// <summary>More lines, by their heading.</summary>
    public static Dictionary<string, string> others => Host.Current.Service<Shared>().Others;

    /// <summary>
    /// Returned by reference, so that a caller can assign to it and switch the line off for all who
    /// share it.
    /// </summary>
    public static ref bool hide => ref Host.Current.Service<Shared>().Hide;

    public required Text label { get; init; }

    protected override void OnUpdate()
    {
        var now = Host.Time.Real;
        // Moves the average a tenth of the way to the newest frame: from 0.020 with a frame of
        // 0.030 it becomes 0.021, shown as 47.6.
        deltaTime += (now - lastFrame - deltaTime) * 0.1;
        lastFrame = now;
        label.Value = hide ? "" : Describe();
    }

    private string Describe()
    {
        sb.Clear().Append(KGameRuntime.Instance.InitTask.currentTask).Append($"{1 / deltaTime:F1}");
        if (Host.Input.Touches is [{ Over: { } touched }, ..])
            sb.Append($" {touched.FindUp<View>()?.Node.Name} {touched.Name}");
        foreach (var (heading, text) in others)
            sb.Append($"\n{heading} {text}");
        return sb.ToString();
    }

    private sealed class Shared
    {
        public bool Hide;

        public Dictionary<string, string> Others { get; } = [];
    }
}
