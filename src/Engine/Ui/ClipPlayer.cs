using System.Numerics;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Plays the named clips of a layout: movements of its nodes, its own or shared ones. One plays at a time. A clip that
/// is not there is over at once.
/// </summary>
public sealed class ClipPlayer : Component
{
    private const string AnimSound = "sound";
    private const string AnimMusic = "music";

    private readonly Dictionary<string, ClipData> clips = [];
    private readonly Dictionary<string, Node?> nodes = [];
    private readonly Dictionary<Node, Vector2> moved = [];
    private ClipData? playing;
    private Action? finished;
    private float time;
    private float fading;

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
        set => GoTo(value);
    }

    /// <summary>Starts by itself whenever the node is switched on; empty: none.</summary>
    public string AutoPlay { get; set; } = "";

    /// <summary>Called with the name and the value of each cue that a clip passes. Sounds and music play by themselves.</summary>
    public List<Action<string, string>> Cued { get; } = [];

    public bool Has(string name) => clips.ContainsKey(name);

    /// <summary>Length in seconds; 0 when there is no such clip.</summary>
    public float LengthOf(string name) => clips.GetValueOrDefault(name)?.Length ?? 0;

    /// <summary>
    /// Plays a clip from its start, or from its end when the speed is negative, and stops any other. It calls back at
    /// the end, also when its node is switched off before.
    /// </summary>
    /// <param name="fade">Seconds in which its poses take over from the present one.</param>
    public void Play(string name, Action? finished = null, float fade = 0)
    {
        Stop();
        if (!IsActive || !clips.TryGetValue(name, out var clip))
        {
            finished?.Invoke();
            return;
        }

        (playing, Current, this.finished, fading) = (clip, name, finished, fade);
        GoTo(Speed < 0 ? clip.Length : 0, fade > 0 ? 0 : 1);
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
        // sums of ticks are not exact; a clip must not take a tick more for that, nor stop short of its last keys
        var isOver = !clip.Loops && (Speed < 0 ? next <= 1e-4f : next >= clip.Length - 1e-4f);
        CallCues(clip, time, isOver && Speed > 0 ? float.PositiveInfinity : next);
        if (playing != clip)
            return;

        var share = isOver || fading <= Clock.Step ? 1 : Clock.Step / fading;
        fading -= Clock.Step;
        GoTo(isOver ? (Speed < 0 ? 0 : clip.Length) : clip.Wrap(next), share);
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
            var ahead = clip.Wrap(cue.Time - from);
            if (ahead < 0 || ahead >= to - from)
                continue;

            if (cue.Call == AnimSound)
                AnimSoundPlay(cue.Value);
            else if (cue.Call == AnimMusic)
                Host.Sounds.PlayMusic(cue.Value);
            foreach (var listener in Cued.ToArray())
                Host.Guard($"cue of {Node}", () => listener(cue.Call, cue.Value));
        }
    }

    private void AnimSoundPlay(string soundName) => Host.Sounds.Play(soundName);

    /// <param name="share">How far the pose replaces the present one.</param>
    private void GoTo(float moment, float share = 1)
    {
        time = moment;
        if (playing != null)
            Pose(playing, time, share);
    }

    private void Pose(ClipData clip, float time, float share = 1)
    {
        foreach (var track in clip.Tracks)
        {
            var value = track.Keys.At(time);
            foreach (var name in track.Nodes)
            {
                if (FindNode(name) is { IsAlive: true } node)
                    Apply(node, track.Kind, value, share);
            }
        }
    }

    private Node? FindNode(string name)
    {
        if (!nodes.TryGetValue(name, out var node) || node is { IsAlive: false })
            nodes[name] = node = name == "" ? Node : Node.Find(name);
        return node;
    }

    private void Apply(Node node, TrackKind kind, Vector3 value, float share)
    {
        switch (kind)
        {
            case TrackKind.Move:
                var before = moved.GetValueOrDefault(node);
                var way = Vector2.Lerp(before, new Vector2(value.X, value.Y), share);
                node.Rect!.AnchoredPosition += way - before;
                moved[node] = way;
                break;
            case TrackKind.Scale:
                node.Scale = Vector3.Lerp(node.Scale, value with { Z = 1 }, share);
                break;
            case TrackKind.Turn:
                var angles = value * (MathF.PI / 180);
                var turn = Quaternion.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z);
                node.Rotation = share < 1 ? Quaternion.Slerp(node.Rotation, turn, share) : turn;
                break;
            case TrackKind.Alpha:
                var group = node.GetOrAdd<Group>();
                group.Alpha = float.Lerp(group.Alpha, value.X, share);
                break;
            default:
                node.SetActive(value.X >= 0.5f);
                break;
        }
    }
}
