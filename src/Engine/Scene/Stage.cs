using System.Numerics;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Scene;

/// <summary>
/// A place that is drawn, with everything below its node: the room of a battle, or a figure shown in the interface. It
/// has a clock of its own, so that clips and effects stand still while it is paused.
/// </summary>
public sealed class Stage : Component, IPicture
{
    private readonly List<Visual> visuals = [];
    private readonly List<EffectView> idleEffects = [];
    private readonly List<EffectView> playingEffects = [];
    private readonly FloatingTexts texts;
    private int seeds;

    public Stage()
    {
        Images = new AfterImages(this);
        texts = new FloatingTexts(this);
    }

    public SceneCamera Camera { get; } = new();

    /// <summary>Seconds that were not paused.</summary>
    public double Time { get; private set; }

    public bool Paused { get; set; }

    /// <summary>Who has to be seen at any moment: no cloud and no number covers him.</summary>
    public ModelView? Star { get; set; }

    /// <summary>
    /// Side in pixels of the square picture with alpha that is drawn for the interface; 0 draws to the window.
    /// </summary>
    public int PictureSize { get; set; }

    Vector2 IPicture.Size => new(PictureSize);

    bool IPicture.RunsUp => true;

    /// <summary>The ground of the room; none leaves the background.</summary>
    public RoomFloor? Floor
    {
        get;
        set
        {
            field = value;
            StillVersion++;
        }
    }

    public SceneLight Light
    {
        get;
        set
        {
            field = value;
            StillVersion++;
        }
    } = SceneLight.Afternoon;

    public Colour Background { get; set; } = new(0x39, 0x30, 0x5E);

    /// <summary>Changes with everything that is drawn once and kept.</summary>
    public int StillVersion { get; internal set; }

    internal AfterImages Images { get; }

    internal List<Visual> Visuals => visuals;

    /// <summary>Plays an effect at a place and forgets it when it is over.</summary>
    public EffectView Play(string effect, Vector3 at, float turn = 0, float scale = 1)
    {
        if (idleEffects.Count == 0)
        {
            var node = new Node("effect", Node);
            node.SetActive(false);
            idleEffects.Add(node.Add<EffectView>());
        }

        var view = idleEffects[^1];
        idleEffects.RemoveAt(idleEffects.Count - 1);
        playingEffects.Add(view);
        view.Node.Position = at;
        view.Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(turn));
        view.Node.Scale = new Vector3(scale);
        view.Node.SetActive(true);
        view.Play(effect);
        return view;
    }

    /// <summary>Lets a short text, such as a damage number, pop up at a place and float away.</summary>
    /// <param name="clear">So much at both sides of the place stays free, for what hangs there already.</param>
    public void Say(string text, Vector3 at, Colour colour, float size = 0.44f, float clear = 0, Colour? rim = null) =>
        texts.Add(text, at, colour, rim ?? Colour.Ink, size, clear);

    /// <summary>
    /// Call before each tick while somebody watches, so that pictures between two ticks can be drawn.
    /// </summary>
    public void KeepPlaces()
    {
        Camera.KeepPlace();
        foreach (var visual in visuals)
            visual.KeepPlace();
    }

    /// <summary>Fills a list with all that moves, as it looks between the last two ticks.</summary>
    public void Draw(DrawList list, float between)
    {
        var time = Paused ? Time : Time - (1 - between) * Clock.Step;
        var place = Camera.PlaceAt(between, time);
        list.Begin(place with { Z = place.Z * Camera.Spread }, Camera.Aspect / Camera.Spread, Camera.Enlarge);
        var moment = new Moment(time, between);
        list.Star = Star is { IsAlive: true } star ? star.Node.WorldPosition + new Vector3(0, star.Model.Height / 2, 0) : null;
        foreach (var visual in visuals)
        {
            if (!visual.IsStill)
                visual.Draw(list, moment);
        }

        Images.Draw(list, moment);
        texts.Draw(list, moment);
    }

    /// <summary>Fills a list with what is drawn once and kept, as it looked at a time of the stage.</summary>
    public void DrawStill(DrawList list, Vector3 view, float aspect, double time)
    {
        list.Begin(view, aspect, 1);
        foreach (var visual in visuals)
        {
            if (visual.IsStill)
                visual.Draw(list, new Moment(time, 1));
        }
    }

    /// <summary>Luck for the sparks of one effect: the same battle gives the same pictures.</summary>
    internal int NextSeed() => ++seeds;

    internal void Add(Visual visual)
    {
        visuals.Add(visual);
        if (visual.IsStill)
            StillVersion++;
    }

    internal void Remove(Visual visual)
    {
        visuals.Drop(visual);
        if (visual.IsStill)
            StillVersion++;
    }

    protected override void OnCreate() => Host.Service<StageList>().Stages.Add(this);

    protected override void OnDestroy() => Host.Service<StageList>().Stages.Remove(this);

    protected override void OnFixedUpdate()
    {
        if (!Paused)
            Time += Clock.Step;
    }

    protected override void OnLateUpdate()
    {
        for (var i = playingEffects.Count - 1; i >= 0; i--)
        {
            var view = playingEffects[i];
            if (view.IsAlive && !view.IsOver)
                continue;

            playingEffects.RemoveAt(i);
            if (!view.IsAlive)
                continue;

            view.Node.SetActive(false);
            idleEffects.Add(view);
        }
    }
}

/// <summary>All stages of a host, for whoever draws them.</summary>
public sealed class StageList
{
    public List<Stage> Stages { get; } = [];
}
