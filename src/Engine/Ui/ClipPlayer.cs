using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Plays the named clips of a layout: movements of its nodes, its own or shared ones. One plays at a time. A clip that
/// is not there is over at once.
/// </summary>
public sealed class ClipPlayer : Component
{
    private const string SoundCue = "sound";

    private readonly Dictionary<string, ClipData> clips = [];
    private readonly Dictionary<string, Node?> nodes = [];
    private readonly Dictionary<Node, Vector2> moved = [];
    private ClipData? playing;
    private Action? finished;
    private float time;

    public IReadOnlyCollection<string> Names => clips.Keys;

    /// <summary>Name of the clip that plays or played last.</summary>
    public string Current { get; private set; } = "";

    public bool IsPlaying => playing != null;

    /// <summary>Speed of the running clip and of those to come: 1 is normal, -1 backwards, 0 halts.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds from the start of the running clip.</summary>
    public float Time
    {
        get => time;
        set
        {
            time = value;
            if (playing != null)
                Pose(playing, time);
        }
    }

    /// <summary>Starts by itself whenever the node is switched on; empty: none.</summary>
    public string AutoPlay { get; set; } = "";

    /// <summary>Called with the name and the value of each cue that a clip passes. Sounds play by themselves.</summary>
    public List<Action<string, string>> Cued { get; } = [];

    public bool Has(string name) => clips.ContainsKey(name);

    /// <summary>Length in seconds; 0 when there is no such clip.</summary>
    public float LengthOf(string name) => clips.GetValueOrDefault(name)?.Length ?? 0;

    /// <summary>
    /// Plays a clip from its start, or from its end when the speed is negative, and stops any other. It calls back at
    /// the end, also when its node is switched off before.
    /// </summary>
    public void Play(string name, Action? finished = null)
    {
        Stop();
        if (!IsActive || !clips.TryGetValue(name, out var clip))
        {
            finished?.Invoke();
            return;
        }

        (playing, Current, this.finished) = (clip, name, finished);
        Time = Speed < 0 ? clip.Length : 0;
    }

    /// <summary>Stops where it is, without a callback.</summary>
    public void Stop() => (playing, finished) = (null, null);

    /// <summary>Poses the nodes as at a part of a clip, from 0 to 1, without playing it.</summary>
    public void Sample(string name, float share)
    {
        if (clips.TryGetValue(name, out var clip))
            Pose(clip, clip.Length * share);
    }

    internal void Add(ClipData clip) => clips[clip.Name] = clip;

    protected override void OnEnable()
    {
        if (AutoPlay != "")
            Play(AutoPlay);
    }

    protected override void OnDisable()
    {
        if (playing == null || !IsAlive)
            return;

        if (!playing.Loops)
            Pose(playing, Speed < 0 ? 0 : playing.Length);
        Finish();
    }

    protected override void OnUpdate()
    {
        if (playing is not { } clip || Speed == 0)
            return;

        var next = time + Clock.Step * Speed;
        CallCues(clip, time, next);
        if (playing != clip)
            return;

        if (clip.Loops && clip.Length > 0)
            next -= MathF.Floor(next / clip.Length) * clip.Length;
        // sums of ticks are not exact; a clip must not take a tick more for that, nor stop short of its last keys
        var isOver = !clip.Loops && (Speed < 0 ? next <= 1e-4f : next >= clip.Length - 1e-4f);
        Time = isOver ? (Speed < 0 ? 0 : clip.Length) : next;
        if (isOver)
            Finish();
    }

    private void Finish()
    {
        var callback = finished;
        Stop();
        if (callback != null)
            Host.Guard($"end of a clip on {Node}", callback);
    }

    private void CallCues(ClipData clip, float from, float to)
    {
        foreach (var cue in clip.Cues)
        {
            if (cue.Time < from || cue.Time >= to)
                continue;

            if (cue.Call == SoundCue)
                Host.Sounds.Play(cue.Value);
            foreach (var listener in Cued.ToArray())
                Host.Guard($"cue of {Node}", () => listener(cue.Call, cue.Value));
        }
    }

    private void Pose(ClipData clip, float time)
    {
        foreach (var track in clip.Tracks)
        {
            var value = track.Keys.At(time);
            foreach (var name in track.Nodes)
            {
                if (FindNode(name) is { IsAlive: true } node)
                    Apply(node, track.Kind, value);
            }
        }
    }

    private Node? FindNode(string name)
    {
        if (!nodes.TryGetValue(name, out var node) || node is { IsAlive: false })
            nodes[name] = node = name == "" ? Node : Node.Find(name);
        return node;
    }

    private void Apply(Node node, TrackKind kind, Vector3 value)
    {
        switch (kind)
        {
            case TrackKind.Move:
                var way = new Vector2(value.X, value.Y);
                node.Rect!.AnchoredPosition += way - moved.GetValueOrDefault(node);
                moved[node] = way;
                break;
            case TrackKind.Scale:
                node.Scale = value with { Z = 1 };
                break;
            case TrackKind.Turn:
                var turn = value * (MathF.PI / 180);
                node.Rotation = Quaternion.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z);
                break;
            case TrackKind.Alpha:
                node.GetOrAdd<Group>().Alpha = value.X;
                break;
            default:
                node.SetActive(value.X >= 0.5f);
                break;
        }
    }
}
