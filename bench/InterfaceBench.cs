/*
 * Builds one layout that fills a canvas and times it in three ways: the ticks of the host, the
 * painting into a list of quads, and whole frames of the window.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Bench;

/// <summary>Ticks, lays out and draws a screen full of widgets at 540 x 960.</summary>
internal static class InterfaceBench
{
    public static void Run()
    {
        using var host = new Host();
        using var scope = host.Enter();
        using var window = new GameWindow(host, "bench");
        var layer = new Node("layer");
        layer.Add<Rect>().Fill();
        layer.Add<Canvas>();
        Layouts.Build("layouts/kit/everything", layer);

        var quads = new QuadList();
        Measure.Steps("tick", 500, host.Tick);
        Measure.Steps("quads", 500, () =>
        {
            // Emptied in each round, so the count printed at the end belongs to a single painting.
            quads.Clear();
            host.Display.Paint(quads);
        });
        Measure.Steps("tick and drawing", 200, () => window.Frame(Clock.Step));
        Console.WriteLine($"{quads.Count} quads, {window.Calls} draw calls");
    }
}
