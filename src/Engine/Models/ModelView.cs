using System.Numerics;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Models;

/// <summary>
/// Shows a model on its node and plays its clips. All times hold without a window too: they come from the files and
/// the stage's clock, never from a picture.
/// </summary>
public sealed class ModelView : Visual
{
    /// <summary>A halo is so many outlines wide, and far enough behind its figure to cover no part of it.</summary>
    private const float HaloWidth = 4;
    private const float HaloBehind = 1;

    private const float BlendSeconds = 0.08f;

    private static readonly Colour ShadowColour = new(0x2A, 0x1F, 0x4A);

    private readonly Dictionary<string, string> slots = [];
    private Clip? clip;
    private ClipTime previous;
    private Clip? over;
    private double overAt;
    private double startedAt;
    private double changedAt = double.NegativeInfinity;
    private Jolts jolts = new();
    private float rate = 1;
    private float frozenAt;
    private string? held;

    public ModelData Model { get; private set; } = ModelData.None;

    /// <summary>Name of the clip or slot that was played last.</summary>
    public string Playing { get; private set; } = "";

    /// <summary>Seconds that the clip takes as it is played now; 0 when the model lacks it.</summary>
    public float Length => clip == null ? 0 : clip.Length / rate;

    public bool Loops => clip is { Loops: true };

    /// <summary>Whether a clip that does not loop has reached its end. One that is missing ends at once.</summary>
    public bool IsOver => clip == null || (!clip.Loops && ClipSeconds(Now) >= clip.Length - 1e-4);

    /// <summary>How far the clip has come, from 0 to 1. Setting it jumps there.</summary>
    public float Fraction
    {
        get => clip == null ? 1 : clip.Wrap(ClipSeconds(Now)) / clip.Length;
        set => JumpTo(value * (clip?.Length ?? 0));
    }

    /// <summary>Speed of the clip, 1 as its file tells it.</summary>
    public float Speed
    {
        get => rate;
        set
        {
            var seconds = ClipSeconds(Now);
            rate = MathF.Max(value, 1e-4f);
            JumpTo(seconds);
        }
    }

    /// <summary>Holds the pose until switched off again.</summary>
    public bool Frozen
    {
        get;
        set
        {
            if (field == value)
                return;

            frozenAt = (float)ClipSeconds(Now);
            field = value;
            JumpTo(frozenAt);
        }
    }

    /// <summary>Multiplies all colours.</summary>
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>A colour laid over the figure, as by frost or fire; its alpha is the strength.</summary>
    public Colour Wash { get; set; } = Colour.Clear;

    public float Opacity { get; set; } = 1;

    /// <summary>Strength of the contact shadow.</summary>
    public float Shadow { get; set; } = 1;

    /// <summary>Share of the model's outline; above 1 makes a figure stand out.</summary>
    public float Outline { get; set; } = 1;

    public bool Mirrored { get; set; }

    /// <summary>A rim round the whole figure, over everybody behind it; clear: none.</summary>
    public Colour Halo { get; set; } = Colour.Clear;

    /// <summary>Units that the model is drawn nearer than it stands, to settle which of two covers the other.</summary>
    public float Nearer { get; set; }

    /// <summary>The place above the head, where bars and names stand.</summary>
    public Vector3 Top
    {
        get
        {
            var place = CurrentPlace();
            return place.At + new Vector3(0, Model.Height * place.Scale.Y, 0);
        }
    }

    /// <summary>Shows the model behind an address, with a weapon in its hands if wanted.</summary>
    public void Show(string address, string? held = null)
    {
        this.held = held;
        Model = Host.Service<ModelLibrary>().Load(address, held);
        clip = null;
        previous = default;
        if (IsStill && Stage != null)
            Stage.StillVersion++;
        Play("Idle");
    }

    /// <summary>Exchanges the weapon and goes on with the same clip.</summary>
    public void Hold(string? address)
    {
        if (address == held)
            return;

        held = address;
        Model = Host.Service<ModelLibrary>().Load(Model.Address.Split('+')[0], held);
        clip = clip == null ? null : Model.Clip(clip.Name);
    }

    /// <summary>Makes a slot such as Idle, Show, Walk or Die play another clip; null restores its own.</summary>
    public void Replace(string slot, string? clipName)
    {
        if (clipName == null)
            slots.Remove(slot);
        else
            slots[slot] = clipName;
    }

    /// <summary>Plays a clip from its start, or from a fraction of it, and returns its length in seconds.</summary>
    /// <param name="seconds">Stretches the clip to this length; 0 leaves its own.</param>
    public float Play(string slot, float seconds = 0, float from = 0)
    {
        previous = new ClipTime(clip, clip?.Wrap(ClipSeconds(Now)) ?? 0);
        Playing = slot;
        clip = Model.Clip(slots.GetValueOrDefault(slot, slot));
        rate = seconds > 0 && clip != null ? clip.Length / seconds : 1;
        changedAt = Now;
        JumpTo(from * (clip?.Length ?? 0));
        return Length;
    }

    /// <summary>Plays the clip of an action, stretched to the action's length or to the one given.</summary>
    public float Play(ModelAction action, float seconds = 0)
    {
        var length = seconds > 0 ? seconds : action.Length;
        var stretched = Model.Clip(slots.GetValueOrDefault(action.Clip, action.Clip)) is { Loops: false };
        Play(action.Clip, stretched ? length : 0);
        return length;
    }

    /// <summary>Plays a short clip on top of what the figure does. One that is missing changes nothing.</summary>
    public void PlayOver(string clipName) => (over, overAt) = (Model.Clip(clipName), Now);

    /// <summary>Lights up for a moment, as when hit.</summary>
    public void Flash(float strength = 1) => jolts.Flash(Now, strength);

    /// <summary>Jerks by a way and swings back. Only the picture does: the node stays.</summary>
    public void Throw(Vector3 way) => jolts.Throw(Now, way);

    /// <summary>Leans over that way, and rises again.</summary>
    public void Tilt(Vector3 way, float angle) => jolts.Tilt(Now, way, angle);

    /// <summary>Is pressed flat for a moment.</summary>
    public void Squash() => jolts.Squash(Now);

    /// <summary>Breaks into embers, most of it at once.</summary>
    public void Dissolve(float seconds = 0.5f) => jolts.Dissolve(Now, seconds);

    /// <summary>Takes back all that was changed, for the next user of a pooled figure.</summary>
    public void Restore()
    {
        slots.Clear();
        Frozen = false;
        (Tint, Wash, Halo, Opacity, Shadow) = (Colour.White, Colour.Clear, Colour.Clear, 1, 1);
        (Outline, Mirrored, Nearer) = (1, false, 0);
        (jolts, over) = (new Jolts(), null);
        Play("Idle");
    }

    /// <summary>Leaves a picture of the present pose behind, which fades.</summary>
    public void LeaveImage(Colour colour, float seconds = 0.16f)
    {
        if (Stage != null)
            Stage.Images.Add(Model, PoseAt(Now), Matrix(CurrentPlace(), Stage.Camera.Enlarge), colour, seconds);
    }

    /// <summary>
    /// Where a point of the model, or else a part of that name, is on the stage right now, as rules see it.
    /// </summary>
    public Vector3 PlaceOf(string name)
    {
        if (Model.Points.TryGetValue(name, out var point))
            return CurrentPlace().Point(point);
        if (Model.Part(name) is not { } part)
            return CurrentPlace().At;

        Span<Matrix4x4> joints = stackalloc Matrix4x4[Model.Joints.Count];
        Model.Pose(PoseAt(Now), default, 1, Matrix(CurrentPlace(), 1), joints);
        return Vector3.Transform(part.Place.Translation, joints[part.Joint]);
    }

    protected internal override void Draw(DrawList list, in Moment moment)
    {
        var place = jolts.Move(PlaceAt(moment), moment.Time);
        var enlarge = Model.IsTrueSize ? 1 : list.Enlarge;
        var size = place.Scale.X * enlarge;
        var dissolved = jolts.DissolvedAt(moment.Time);
        if (dissolved >= 1 || Opacity <= 0 || !list.Sees(place.At, 1.5f * Model.Height * size + Model.Radius))
            return;

        DrawShadow(list, place, size, Shadow * Opacity * (1 - dissolved));
        Span<Matrix4x4> joints = stackalloc Matrix4x4[Model.Joints.Count];
        var share = (float)Math.Clamp((moment.Time - changedAt) / BlendSeconds, 0, 1);
        if (previous.Clip == null)
            share = 1;
        Model.Pose(PoseAt(moment.Time), previous, share, Matrix(place, enlarge), joints, OverAt(moment.Time));
        var paint = new ModelPaint
        {
            Tint = Tint.Rgb,
            Wash = Wash,
            Flash = jolts.FlashAt(moment.Time),
            Dissolved = dissolved,
            Opacity = Opacity,
            Outline = Model.Outline * Outline * enlarge,
            Nearer = Nearer,
            Mirrored = Mirrored,
        };
        list.Add(Model, joints, paint);
        if (Halo.A > 0)
            list.Add(Model, joints, paint with { Wash = Halo, IsFlat = true, Outline = HaloWidth * paint.Outline, Nearer = Nearer - HaloBehind });
    }

    private void DrawShadow(DrawList list, in Place place, float size, float strength)
    {
        if (Model.Shadow <= 0 || strength <= 0)
            return;

        // shifted away from the sun, and wider than high: the ground is seen at a slant
        var half = Model.Shadow * size / 2;
        var at = new Vector3(place.At.X + half * 0.16f, 0, place.At.Z - half * 0.1f);
        list.Lie(at, new Vector2(1.16f, 0.92f) * half, new FlatLook(ShadowColour.Fade(0.5f * strength), half * 0.62f));
    }

    private ClipTime PoseAt(double time) => new(clip, clip?.Wrap(ClipSeconds(time)) ?? 0);

    private ClipTime OverAt(double time)
    {
        var seconds = (float)(time - overAt);
        return seconds < over?.Length ? new ClipTime(over, MathF.Max(seconds, 0)) : default;
    }

    private double ClipSeconds(double time) => Frozen ? frozenAt : (time - startedAt) * rate;

    private void JumpTo(double clipSeconds)
    {
        frozenAt = (float)clipSeconds;
        startedAt = Now - clipSeconds / rate;
    }

    private Matrix4x4 Matrix(in Place place, float enlarge)
    {
        var scale = new Vector3(Mirrored ? -1 : 1, 1, 1) * place.Scale * enlarge;
        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(place.Turn);
        matrix.Translation = place.At with { Y = place.At.Y * enlarge };
        return matrix;
    }
}
