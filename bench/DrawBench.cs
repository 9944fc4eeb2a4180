/*
 * Opens a window, fills a stage with a fight and times three things in turn: ticks alone,
 * gathering the draw list alone, and ticks together with real drawing. Run and RunCrowd differ
 * only in the number of monsters and shots. All three measurements share one stage, host and
 * renderer, so each goes on from the state in which the one before left the fight.
 */
using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib.Scene;
using Varrowmede.Engine.Scene;
using Varrowmede.Gallery.Scenes;
using Window = Raylib_cs.Raylib;

namespace Varrowmede.Bench;

/// <summary>Draws the fullest fight at 540 x 960. Budget on a machine without graphics card: 33 ms a frame.</summary>
internal static class DrawBench
{
    private const int Frames = 200;

    public static void Run() => Run(monsters: 30, shots: 200);

    public static void RunCrowd() => Run(monsters: 300, shots: 1000);

    private static void Run(int monsters, int shots)
    {
        Window.SetTraceLogLevel(TraceLogLevel.Warning);
        var size = new Vector2(540, 960);
        Window.InitWindow((int)size.X, (int)size.Y, "bench");
        using var host = new Host();
        host.Display.Resize(size);
        using var scope = host.Enter();
        var stage = new Node("fight").Add<Stage>();
        _ = new FullFight(stage, "rooms/valley", monsters, shots);
        using var renderer = new SceneRenderer(host);

        Measure.Steps("tick", Frames, Tick);
        var list = new DrawList();
        Measure.Steps("gathering what is seen", Frames, () => stage.Draw(list, 0.5f));
        Measure.Steps("tick and drawing", Frames, () =>
        {
            Tick();
            Window.BeginDrawing();
            renderer.Draw(size, 0.5f);
            Window.EndDrawing();
        });
        Console.WriteLine($"{renderer.Calls} draw calls");

        void Tick()
        {
            // Has to come before the tick moves anything, the same order that GameWindow.Frame
            // keeps.
            renderer.KeepPlaces();
            host.Tick();
        }
    }
}
