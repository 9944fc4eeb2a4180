/*
 * Starts the game against a server in the same process and times whole frames of the window on the
 * home page, in the town at rest, while it is dragged and while it is zoomed. The town is filled
 * only after the home page has been measured. Dragging and zooming feed the input of the host
 * before each picture, and both go on with the same angle.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Raylib;
using Varrowmede.Meta.Town;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Server;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Bench;

/// <summary>Drags and zooms a town in which every place is built on, beside the home screen, at 540 x 960.</summary>
internal static class TownBench
{
    private const int Pictures = 300;

    public static void Run()
    {
        using var server = new GameServer(new ServerOptions());
        using var host = new Host(new HostOptions { Seed = 1 });
        using var scope = host.Enter();
        host.SetService(new BuildSettings
        {
            GameServer = server.Address, StatisticsServer = server.Address, Lessons = false, Open = OpenParts.Town,
        });
        using var window = new GameWindow(host, "bench");
        new Node("First").Add<KGameRuntime>();
        while (!KGameRuntime.Instance.IsReady)
            host.Tick();

        Show(MainPageType.BATTLE);
        Measure.Steps("home", Pictures, Picture);
        Fill();
        Show(MainPageType.CITADEL);
        Measure.Steps("town", Pictures, Picture);

        var middle = host.Display.Size / 2;
        // Held down through the whole next measurement, so that each move is a drag. It has to be
        // released before the zooming begins.
        host.Input.Press(middle);
        var turn = 0f;
        Measure.Steps("town, dragged", Pictures, () =>
        {
            turn += 0.05f;
            // The two axes swing at different speeds, so the pointer wanders over an area instead
            // of along a line. It stays within 200 of the middle on each axis.
            host.Input.Move(middle + (new Vector2(MathF.Sin(turn), MathF.Cos(turn * 0.7f)) * 200));
            Picture();
        });
        host.Input.Release();
        Measure.Steps("town, zoomed", Pictures, () =>
        {
            turn += 0.05f;
            // Swings between -0.3 and 0.3, so the wheel turns both ways in turn and the zoom does
            // not just run to one end.
            host.Input.TurnWheel(new Vector2(0, MathF.Sin(turn) * 0.3f));
            Picture();
        });

        void Picture() => window.Frame(Clock.Step);

        void Show(MainPageType page)
        {
            MenuDialog.GetCurrent()!.ToPage(page);
            // Shows 100 pictures unmeasured, so that the change of page does not fall into the
            // measurement.
            for (var i = 0; i < 100; i++)
                Picture();
        }
    }

    private static void Fill()
    {
        foreach (var place in PedestrianGraph.Load().MapAreaPositions.SelectMany(area => area.PositionList))
        {
            // Places that have a building already keep it; only the free ones are built on.
            if (UserData.Current.GetBuildingByPos(place.Pos) == null)
                UserData.Current.BuildingAdd(place.Pos, 3, BuildingType.BUILDING_IRON, "bench", BuildingStatus.Normal, out _);
        }
    }
}
