using System.Numerics;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Raylib.Ui;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Engine.Raylib;

/// <summary>Draws a host into the open window: the scene, then the interface over it.</summary>
internal sealed class ScreenPainter : IDisposable
{
    private readonly Host host;
    private readonly Atlas atlas;
    private readonly SceneRenderer scene;
    private readonly TextureStore textures;
    private readonly QuadRenderer renderer;
    private readonly QuadList quads = new();
    private Target? copy;

    public ScreenPainter(Host host)
    {
        this.host = host;
        atlas = host.Service<Atlas>();
        scene = new SceneRenderer(host);
        textures = new TextureStore(atlas, scene.TextureOf);
        renderer = new QuadRenderer(textures);
    }

    /// <summary>Draw calls of the last picture.</summary>
    public int Calls { get; private set; }

    /// <summary>Call before each tick, so that drawing can show what lies between two.</summary>
    public void KeepPlaces()
    {
        scene.KeepPlaces();
        host.Display.KeepPlaces();
    }

    /// <param name="window">Its size in pixels.</param>
    /// <param name="between">How far real time has come from the last tick to the next, 0 to 1.</param>
    public void Draw(Vector2 window, float between)
    {
        atlas.BeginPicture();
        textures.Sweep();
        var isDrawn = DrawSnapshots(window);

        // also begins to paint its new sprites
        quads.Clear();
        host.Display.Paint(quads, between);
        if (!isDrawn)
            Calls = Draw(window, between, quads);
    }

    /// <summary>What the window shows: four bytes a pixel, rows from the top.</summary>
    public byte[] Read(Vector2 window)
    {
        copy = Target.Fit(copy, (int)window.X, (int)window.Y);
        copy.TakeWindow();
        copy.MakeSolid();
        return PixelReader.Texture(copy);
    }

    public void Dispose()
    {
        copy?.Dispose();
        renderer.Dispose();
        textures.Dispose();
        scene.Dispose();
    }

    private int Draw(Vector2 window, float between, QuadList interfaceQuads)
    {
        scene.Draw(window, between);
        // new sprites are still painted meanwhile
        textures.TakeNews();
        return scene.Calls + renderer.Draw(scene.Letters, window) + renderer.Draw(interfaceQuads, window);
    }

    /// <summary>
    /// Answers whether one of them shows the whole screen. It stays in the window for this picture: to draw what has come
    /// since as well would take twice as long.
    /// </summary>
    private bool DrawSnapshots(Vector2 window)
    {
        var waiting = host.Service<SnapshotQueue>().Waiting;
        if (waiting.Count == 0)
            return false;

        // whoever gets his picture may order the next one
        Snapshot[] ordered = [.. waiting];
        waiting.Clear();
        foreach (var snapshot in ordered)
        {
            if (snapshot.HasScene)
            {
                Draw(window, 1, snapshot.Quads);
                snapshot.Take((int)window.X, (int)window.Y, Read(window));
            }
            else
            {
                DrawAlone(snapshot);
            }
        }

        return ordered.Any(snapshot => snapshot.HasScene);
    }

    private void DrawAlone(Snapshot snapshot)
    {
        var (width, height) = ((int)MathF.Ceiling(snapshot.Area.X), (int)MathF.Ceiling(snapshot.Area.Y));
        using var target = new Target(width, height);
        target.Begin();
        renderer.Draw(snapshot.Quads, new Vector2(width, height));
        Target.End();
        snapshot.Take(width, height, PixelReader.Texture(target));
    }
}
