using System.Numerics;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Draws all stages of a host: those of the interface into textures, the others to the window.</summary>
public sealed class SceneRenderer : IDisposable
{
    /// <summary>A figure in the interface stands alone and is looked at closely: all renderers can afford it.</summary>
    private const float PictureDetail = 2;

    private readonly List<Stage> stages;
    private readonly Display display;
    private readonly DrawList list = new();
    private readonly Lettering lettering;
    private readonly FlatRenderer flats = new();
    private readonly ModelRenderer models;
    private readonly ModelRenderer closeModels = new(new ModelBaker(PictureDetail));
    private readonly Backdrop backdrop;
    private readonly Haze haze = new();
    private readonly EdgeSmoother? smoother = SceneQuality.HasSamples() ? null : new EdgeSmoother();
    private readonly Dictionary<Stage, Target> pictures = [];

    public SceneRenderer(Host host)
    {
        stages = host.Service<StageList>().Stages;
        display = host.Display;
        lettering = host.Service<Lettering>();
        models = new ModelRenderer(new ModelBaker(SceneQuality.FindDetail()));
        backdrop = new Backdrop(models, flats);
        var library = host.Service<ModelLibrary>();
        library.Added += models.Prepare;
        library.Emptied += models.Forget;
        library.Emptied += closeModels.Forget;
    }

    /// <summary>Draw calls of the last picture.</summary>
    public int Calls { get; private set; }

    /// <summary>Damage numbers and other texts of the last picture, to be drawn right over it.</summary>
    public QuadList Letters { get; } = new();

    /// <summary>Call before each tick: drawing glides from where things stand now.</summary>
    public void KeepPlaces()
    {
        foreach (var stage in stages)
            stage.KeepPlaces();
    }

    /// <summary>Draws into the window.</summary>
    /// <param name="window">Its size in pixels.</param>
    /// <param name="between">How far real time has come from the last tick to the next, 0 to 1.</param>
    public void Draw(Vector2 window, float between)
    {
        Calls = 0;
        Letters.Clear();
        GlState.BeginScene();
        foreach (var stage in stages)
        {
            if (stage.IsActive && stage.PictureSize > 0)
                DrawPicture(stage, between);
        }

        // each fills the whole window
        var shown = stages.FindLast(stage => stage.IsActive && stage.PictureSize == 0);
        GlState.Clear(shown?.Background ?? display.Border);
        if (shown != null)
            DrawToWindow(shown, window, between);

        GlState.EndScene();
        DropPictures();
    }

    /// <summary>
    /// The picture of a stage that has a picture size; its alpha is multiplied in. 0 before the first drawing.
    /// </summary>
    public uint TextureOf(Stage stage) => pictures.TryGetValue(stage, out var picture) ? picture.Colour : 0;

    public void Dispose()
    {
        smoother?.Dispose();
        haze.Dispose();
        backdrop.Dispose();
        models.Dispose();
        closeModels.Dispose();
        flats.Dispose();
        foreach (var picture in pictures.Values)
            picture.Dispose();
    }

    private void DrawPicture(Stage stage, float between)
    {
        // twice as fine as wanted: scaled down by the interface, this smooths the edges
        var side = stage.PictureSize * 2;
        var picture = pictures[stage] = Target.Fit(pictures.GetValueOrDefault(stage), side, side);
        (stage.Camera.Aspect, stage.Camera.Spread) = (1, 1);
        stage.Draw(list, between);
        picture.Begin();
        var view = new View(list.Centre, list.Size);
        DrawSolid(view, closeModels, stage.Light);
        DrawAir(view);
        Target.End();
    }

    /// <summary>Frees what was drawn for stages that are gone.</summary>
    private void DropPictures()
    {
        foreach (var (stage, picture) in pictures)
        {
            if (stage.IsAlive)
                continue;

            picture.Dispose();
            pictures.Remove(stage);
        }
    }

    private void DrawToWindow(Stage stage, Vector2 pixels, float between)
    {
        // the interface covers its middle; the land goes on at both sides
        var covered = Display.Width * display.PixelsPerUnit;
        (stage.Camera.Aspect, stage.Camera.Spread) = (pixels.Y / covered, pixels.X / covered);
        if (!backdrop.Prepare(stage, covered / stage.Camera.Width))
            return;

        stage.Draw(list, between);
        var view = new View(list.Centre, list.Size);
        if (stage.Floor != null)
        {
            view = backdrop.Align(view, pixels);
            backdrop.Draw(view);
            Calls++;
        }

        DrawSolid(view, models, stage.Light);
        if (smoother != null)
        {
            smoother.Draw(view, pixels);
            Calls++;
        }

        DrawAir(view);
        if (stage.Floor != null)
        {
            haze.Draw();
            Calls++;
        }

        WriteTexts(view, pixels);
    }

    private void WriteTexts(in View view, Vector2 pixels)
    {
        var density = pixels.X / view.Size.X;
        foreach (var text in list.Texts)
        {
            var middle = pixels / 2 + text.At * new Vector2(density, -density);
            var size = text.Size * density;
            lettering.Write(Letters, text.Text, middle, size, text.Colour, size * 0.075f, text.Rim);
        }
    }

    private void DrawSolid(in View view, ModelRenderer renderer, SceneLight light)
    {
        Calls += flats.Draw(list.Ground, view, onGround: true);
        Calls += renderer.Draw(list.Models, view, light);
    }

    private void DrawAir(in View view) => Calls += flats.Draw(list.Air, view, onGround: false);
}
