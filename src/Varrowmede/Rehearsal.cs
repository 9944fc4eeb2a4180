using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Raylib;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Tools;
using Varrowmede.Ui;

namespace Varrowmede;

/// <summary>
/// A trial player's first runs, which nobody sees. By the time the player's own begins, the code of it is compiled and its
/// sprites are painted, so that nothing stutters when it opens for the first time.
/// </summary>
public static class Rehearsal
{
    private const int TicksForPicture = 4;

    /// <summary>Draws a room once, and plays beside the present host where a processor has nothing else to do.</summary>
    /// <returns>The thread on which he plays.</returns>
    public static Thread Begin(GameWindow window)
    {
        DrawRoom(window);
        var host = Host.Current;
        var (atlas, display) = (host.Service<Atlas>(), host.Display);
        var player = new Thread(() =>
        {
            var errors = new ConcurrentQueue<string>();
            if (TrialPlayers.Play(seed: 1, hasLessons: true, () => Play(atlas, display), errors) == null)
                host.Post(() => host.Log.Error("rehearsal", string.Join('\n', errors)));

            // all of his world is to go now, and not while somebody fights
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        })
        {
            IsBackground = true, Priority = ThreadPriority.BelowNormal,
        };
        if (Environment.ProcessorCount > 2)
            player.Start();
        return player;
    }

    private static void DrawRoom(GameWindow window)
    {
        // the largest room, seen as closely as any: the others share the memory of its picture
        var size = (Columns: 11, Rows: 19);
        var stage = new Node("rehearsal").Add<Stage>();
        stage.Floor = new RoomFloor(stage.Host.Assets.Load<RoomTheme>("rooms/valley")!, size.Columns, size.Rows);
        stage.Node.Add<Cameras>().Setup(Cameras.Mode.V1, new Vector2(size.Columns, size.Rows * RoomFloor.CellDepth));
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

    /// <summary>
    /// A run that fails at once, for whoever can't wait; then one that begins with a talk with everybody and leads past the boss.
    /// A newcomer is led into both: only the last one begins as all later ones do.
    /// </summary>
    private static RunReport Play(Atlas atlas, Display window)
    {
        var host = Host.Current;
        host.Service<Atlas>().PaintAheadFor(atlas);
        var (shapes, quads) = (new DrawList(), new QuadList());
        var isSafe = false;
        var player = new RunBot(advance: Advance);
        player.Play();
        isSafe = true;
        foreach (var character in KTableManager.GetNpc().Entries)
        {
            NpcTalkDialog.NPC_OVERRIDE = character.Id;
            Follow(DialogOpener.Open(Dialog.Game_Npctalk_Option_Dialog));
            KUIManager.Instance.ClearDialogsTillLevel(1);
        }

        player.Play();
        isSafe = false;
        return player.Play();

        void Follow(IEnumerator steps)
        {
            for (var way = KUIManager.Instance.StartRoutine(steps); way is { IsDone: false };)
                Advance();
            for (var i = 0; i < TicksForPicture; i++)
                Advance();
        }

        void Advance()
        {
            if (KUIManager.Instance.FindDialog<GameDialog>()?.Scene is { Player.Life: { CurrentHp: > 1 } life } scene)
            {
                if (isSafe)
                    scene.InvincibilityOnce(1);
                else
                    life.SetCurrentHpImmediately(1);
            }

            host.Display.KeepPlaces();
            host.Tick();
            if (host.Time.Tick % TicksForPicture != 0)
                return;

            // the player may change its size meanwhile
            host.Display.Resize(window.Pixels);
            host.Display.SettleSize();
            foreach (var stage in host.Service<StageList>().Stages)
                stage.Draw(shapes, 1);
            quads.Clear();
            host.Display.Paint(quads);
        }
    }
}
