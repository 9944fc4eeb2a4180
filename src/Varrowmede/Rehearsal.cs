using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Raylib;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Tools;

namespace Varrowmede;

/// <summary>
/// A trial player's first run, which nobody sees. By the time the player's own begins, the code of it is compiled and its
/// sprites are painted, so that nothing stutters when it opens for the first time.
/// </summary>
public static class Rehearsal
{
    private const int TicksForPicture = 4;

    /// <summary>Draws a room once, and plays the run beside the present host where a processor has nothing else to do.</summary>
    public static void Begin(GameWindow window)
    {
        DrawRoom(window);
        if (Environment.ProcessorCount <= 2)
            return;

        var (atlas, size) = (Host.Current.Service<Atlas>(), Host.Current.Display.Pixels);
        new Thread(() => TrialPlayers.Play(seed: 1, hasLessons: true, () => Play(atlas, size), errors: []))
        {
            IsBackground = true, Priority = ThreadPriority.BelowNormal,
        }.Start();
    }

    private static void DrawRoom(GameWindow window)
    {
        var stage = new Node("rehearsal").Add<Stage>();
        stage.Floor = new RoomFloor(stage.Host.Assets.Load<RoomTheme>("rooms/valley")!, 13, 21);
        var dresser = new RoomDresser(stage.Floor, stage.Node);
        dresser.Dress();
        dresser.DressYard();
        new Node("hero", stage.Node).Add<ModelView>().Show("models/hero");
        var ghost = new Node("ghost", stage.Node).Add<ModelView>();
        ghost.Show("models/hero");
        ghost.Opacity = 0.5f;
        new Node("bar", stage.Node).Add<BarView>();
        stage.Say("1", default, Colour.White);
        window.Rehearse();
        stage.Node.Destroy();
    }

    private static RunReport Play(Atlas atlas, Vector2 window)
    {
        var host = Host.Current;
        host.Service<Atlas>().PaintAheadFor(atlas);
        host.Display.Resize(window);
        host.Display.SettleSize();
        var quads = new QuadList();
        return new RunBot(advance: Advance).Play();

        void Advance()
        {
            host.Display.KeepPlaces();
            host.Tick();
            if (host.Time.Tick % TicksForPicture != 0)
                return;

            quads.Clear();
            host.Display.Paint(quads);
        }
    }
}
