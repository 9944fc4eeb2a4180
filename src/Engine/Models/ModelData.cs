using System.Numerics;

namespace Varrowmede.Engine.Models;

/// <summary>A part that clips can move. Joint 0 is the model itself.</summary>
/// <param name="Base">From the joint's parent part to the parent joint.</param>
public readonly record struct Joint(string Name, int Parent, Vector3 At, Vector3 Turn, Vector3 Scale, Matrix4x4 Base);

/// <summary>A part with its place in the joint that carries it, and the colour it has or inherits.</summary>
public readonly record struct PlacedPart(Part Part, int Joint, Matrix4x4 Place, Colour Colour);

/// <summary>A clip at a time; without a clip the model stands as it was built.</summary>
public readonly record struct ClipTime(Clip? Clip, float Time);

/// <summary>
/// A figure or thing, ready for rules and picture: sizes, actions and points on one side, parts, joints and clips on
/// the other. One instance serves all who look like it.
/// </summary>
public sealed class ModelData
{
    public const int MaxJoints = 62;

    /// <summary>Nothing to see: what a view shows before it is given a model.</summary>
    public static readonly ModelData None = new(new ModelFile(""), null, []);

    private readonly List<Joint> joints = [new("", -1, default, default, Vector3.One, Matrix4x4.Identity)];
    private readonly List<PlacedPart> parts = [];
    private readonly Dictionary<string, (Clip Clip, MovedJoint[] Moves)> clips = [];

    internal ModelData(ModelFile file, ModelFile? held, IReadOnlyList<Clip> sharedClips)
    {
        Address = held == null ? file.Address : $"{file.Address}+{held.Address}";
        (Height, Radius, Outline, Shadow, Stride) = (file.Height, file.Radius, file.Outline, file.Shadow, file.Stride);
        IsTrueSize = file.IsTrueSize;
        Actions = file.Actions.Concat(held?.Actions ?? []).GroupBy(action => action.Name)
            .ToDictionary(group => group.Key, group => group.Last());
        Points = file.Points.Concat(held?.Points ?? new Dictionary<string, Vector3>()).GroupBy(point => point.Key)
            .ToDictionary(group => group.Key, group => group.Last().Value);

        var all = sharedClips.Concat(file.Clips).GroupBy(clip => clip.Name).Select(group => group.Last()).ToList();
        var moved = all.SelectMany(clip => clip.Tracks).SelectMany(track => track.Parts).ToHashSet();
        foreach (var part in file.Parts)
            Place(part, 0, Matrix4x4.Identity, Colour.White, moved, held);
        foreach (var clip in all)
            clips[clip.Name] = (clip, [.. clip.Tracks.SelectMany(MovesOf)]);
    }

    public string Address { get; }

    /// <summary>From the feet to the head, in true units.</summary>
    public float Height { get; }

    public float Radius { get; }

    /// <summary>Width of the outline.</summary>
    public float Outline { get; }

    /// <summary>Width of the contact shadow; 0: none.</summary>
    public float Shadow { get; }

    /// <summary>Ground, walls and traps stay as large as they are where figures are drawn larger.</summary>
    public bool IsTrueSize { get; }

    /// <summary>Units that one turn of the clip Walk covers.</summary>
    public float Stride { get; }

    public IReadOnlyDictionary<string, ModelAction> Actions { get; }

    /// <summary>Named places in true units from the feet, such as a muzzle.</summary>
    public IReadOnlyDictionary<string, Vector3> Points { get; }

    public IEnumerable<string> ClipNames => clips.Keys;

    public IReadOnlyList<Joint> Joints => joints;

    public IReadOnlyList<PlacedPart> Parts => parts;

    public Clip? Clip(string name) => clips.TryGetValue(name, out var found) ? found.Clip : null;

    /// <summary>The part of that name, or null.</summary>
    public PlacedPart? Part(string name)
    {
        foreach (var part in parts)
        {
            if (part.Part.Name == name)
                return part;
        }

        return null;
    }

    /// <summary>
    /// Computes where all joints stand. A share below 1 blends from an earlier pose, so that a change of clip does not
    /// jump.
    /// </summary>
    /// <param name="over">A second clip on top of that, such as a jolt.</param>
    public void Pose(
        ClipTime now, ClipTime before, float share, in Matrix4x4 place, Span<Matrix4x4> target, ClipTime over = default)
    {
        Span<JointPose> pose = stackalloc JointPose[joints.Count];
        Sample(now, pose);
        if (share < 1)
        {
            Span<JointPose> old = stackalloc JointPose[joints.Count];
            Sample(before, old);
            for (var i = 1; i < pose.Length; i++)
                pose[i] = JointPose.Lerp(old[i], pose[i], share);
        }

        Apply(over, pose);

        target[0] = place;
        for (var i = 1; i < pose.Length; i++)
            target[i] = Transform(pose[i].At, pose[i].Turn, pose[i].Scale) * joints[i].Base * target[joints[i].Parent];
    }

    /// <summary>Scale, turn about z, x and y, move: in this order.</summary>
    internal static Matrix4x4 Transform(Vector3 at, Vector3 turn, Vector3 scale)
    {
        const float Radians = MathF.PI / 180;
        var matrix = turn == default
            ? Matrix4x4.CreateScale(scale)
            : Matrix4x4.CreateScale(scale)
                * Matrix4x4.CreateFromYawPitchRoll(turn.Y * Radians, turn.X * Radians, turn.Z * Radians);
        matrix.Translation = at;
        return matrix;
    }

    private void Sample(ClipTime sample, Span<JointPose> pose)
    {
        for (var i = 0; i < pose.Length; i++)
            pose[i] = new JointPose(joints[i].At, joints[i].Turn, joints[i].Scale);
        Apply(sample, pose);
    }

    private void Apply(ClipTime sample, Span<JointPose> pose)
    {
        if (sample.Clip == null || !clips.TryGetValue(sample.Clip.Name, out var found))
            return;

        foreach (var (joint, track) in found.Moves)
        {
            var value = track.Keys.At(sample.Time);
            ref var target = ref pose[joint];
            switch (track.Kind)
            {
                case TrackKind.Move: target.At += value; break;
                case TrackKind.Turn: target.Turn += value; break;
                default: target.Scale *= value; break;
            }
        }
    }

    private IEnumerable<MovedJoint> MovesOf(Track track)
    {
        foreach (var part in track.Parts)
        {
            var joint = joints.FindIndex(1, candidate => candidate.Name == part);
            if (joint > 0)
                yield return new MovedJoint(joint, track);
        }
    }

    private void Place(
        Part part, int joint, Matrix4x4 place, Colour colour, HashSet<string> moved, ModelFile? held)
    {
        if (moved.Contains(part.Name) && joints.Count < MaxJoints)
        {
            joints.Add(new Joint(part.Name, joint, part.At, part.Turn, part.Scale, place));
            (joint, place) = (joints.Count - 1, Matrix4x4.Identity);
        }
        else
        {
            place = Transform(part.At, part.Turn, part.Scale) * place;
        }

        colour = part.Colour ?? colour;
        parts.Add(new PlacedPart(part, joint, place, colour));
        foreach (var child in part.Children)
            Place(child, joint, place, colour, moved, held);
        if (held != null && (part.Name == "hand" || part.Name == "hand2" && held.InBothHands))
        {
            foreach (var child in held.Parts)
                Place(child, joint, place, colour, moved, null);
        }
    }

    private readonly record struct MovedJoint(int Joint, Track Track);

    private record struct JointPose(Vector3 At, Vector3 Turn, Vector3 Scale)
    {
        public static JointPose Lerp(in JointPose from, in JointPose to, float share) => new(
            Vector3.Lerp(from.At, to.At, share),
            Vector3.Lerp(from.Turn, to.Turn, share),
            Vector3.Lerp(from.Scale, to.Scale, share));
    }
}
