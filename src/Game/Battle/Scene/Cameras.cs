using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Runtime;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// Looks at the room: at all of it where it fits between the parts of the screen, else where the hero is. It never shows much
/// of what lies outside, and it greets bosses.
/// </summary>
public sealed class Cameras : Component
{
    /// <summary>Units behind the width of the interface, at the most and at the least.</summary>
    private const float WideView = 16;
    private const float NarrowView = 11.5f;

    /// <summary>What is seen of the walls and the land behind them, in units of the picture.</summary>
    private const float Aside = 1.2f;
    private const float Beyond = 2;
    private const float Before = 1.3f;

    /// <summary>So far the near end of a long room goes down among the controls, to show who waits at the far one.</summary>
    private const float Lowered = 2.5f;

    private const float SmoothTime = 0.2f;
    private const float CloseUpSeconds = 1.2f;
    private const float ReturnSeconds = 0.6f;

    private Vector2 mapSize;
    private (Vector2 Display, float Side) fittedTo;

    /// <summary>The part of the picture that is left for the room, in its units from its middle.</summary>
    private Box free;
    private float before;
    private Vector2 velocity;
    private Node? player;
    private Mode mode;

    public enum Mode
    {
        /// <summary>Up a long room; it never looks aside.</summary>
        V1,

        /// <summary>All around in a room.</summary>
        V2,
    }

    /// <summary>How far up the room the picture reaches.</summary>
    public float FarEnd => Camera.ToGround(Camera.ViewSize / 2).Z;

    private SceneCamera Camera => Node.Get<Stage>()!.Camera;

    /// <param name="size">Of the room, in units.</param>
    public void Setup(Mode mode, Vector2 size)
    {
        (this.mode, mapSize) = (mode, size);
        Fit();
    }

    /// <param name="resetPos">Jumps to him instead of gliding.</param>
    public void StartFollowPlayer(Node player, bool resetPos)
    {
        (this.player, velocity) = (player, Vector2.Zero);
        if (!resetPos)
            return;

        Camera.Centre = Within(player.WorldPosition);
        Camera.Jump();
    }

    public void StopFollowPlayer() => player = null;

    /// <summary>Comes close to bosses, and then goes back to where the hero is.</summary>
    /// <param name="depth">How far up the room they stand.</param>
    public void BossAppearFx(float depth, bool multi, Vector3 finalPos)
    {
        StopFollowPlayer();
        var (from, to, zoom) = (new Vector2(0, depth), Within(finalPos), multi ? 1.2f : 1.8f);
        (Camera.Centre, Camera.Zoom) = (from, zoom);
        Camera.Jump();
        new Sequence()
            .Wait(CloseUpSeconds)
            .Append(Tween.Of(0f, 1f, ReturnSeconds, Return, EaseType.CubicOut))
            .Run(this);

        void Return(float share) =>
            (Camera.Centre, Camera.Zoom) = (Vector2.Lerp(from, to, share), 1 / float.Lerp(1 / zoom, 1, share));
    }

    /// <summary>Shakes the picture, unless the player has switched that off.</summary>
    public void Shake()
    {
        if (KGameSettings.Instance.ShakeEnabled)
            Camera.Shake(Node.Get<Stage>()!.Time);
    }

    protected override void OnLateUpdate()
    {
        if (fittedTo != (Host.Display.Size, Host.Display.Side))
            Fit();
        if (player is not { IsAlive: true })
            return;

        var goal = Within(player.WorldPosition);
        if (Node.Get<Stage>() is not { Paused: true })
            Camera.Centre = SmoothDamp(Camera.Centre, goal);
    }

    /// <summary>Comes as near as the room allows in the larger of the places that the screen leaves for it.</summary>
    private void Fit()
    {
        var display = Host.Display;
        fittedTo = (display.Size, display.Side);
        Camera.Width = float.MaxValue;
        var room = new Vector2(mapSize.X + (2 * Aside), (mapSize.Y * SceneCamera.DepthFactor) + Beyond + Before);
        var all = new Box(Vector2.Zero, display.Size);
        foreach (var place in Node.Get<BattleScene>()?.Ui?.RoomPlaces.DefaultIfEmpty(all) ?? [all])
        {
            if (place.IsEmpty)
                continue;

            // nobody sees all of a long map
            var share = room / place.Size;
            var width = Math.Clamp(
                Display.Width * (mode == Mode.V1 ? share.X : MathF.Max(share.X, share.Y)), NarrowView, WideView);
            if (width >= Camera.Width)
                continue;

            Camera.Width = width;
            var unit = width / Display.Width;
            free = new Box((place.Min - (display.Size / 2)) * unit, (place.Max - (display.Size / 2)) * unit);
            before = Before - (mode == Mode.V1 ? MathF.Min(Lowered, place.Min.Y * unit) : 0);
        }
    }

    private Vector2 Within(Vector3 place)
    {
        var side = (mapSize.X / 2) + Aside;
        return new Vector2(
            Keep(place.X - free.Centre.X, -side - free.Min.X, side - free.Max.X),
            Keep(
                place.Z - (free.Centre.Y / SceneCamera.DepthFactor),
                -(before + free.Min.Y) / SceneCamera.DepthFactor,
                mapSize.Y + ((Beyond - free.Max.Y) / SceneCamera.DepthFactor)));
    }

    /// <summary>What fits whole stands in the middle.</summary>
    private static float Keep(float wanted, float least, float most) =>
        least > most ? (least + most) / 2 : Math.Clamp(wanted, least, most);

    /// <summary>Moves like on a spring that never swings over.</summary>
    private Vector2 SmoothDamp(Vector2 now, Vector2 goal)
    {
        const float Stiffness = 2 / SmoothTime;
        const float X = Stiffness * Clock.Step;
        const float Decay = 1 / (1 + X + (0.48f * X * X) + (0.235f * X * X * X));
        var way = now - goal;
        var pull = (velocity + (Stiffness * way)) * Clock.Step;
        velocity = (velocity - (Stiffness * pull)) * Decay;
        return goal + ((way + pull) * Decay);
    }
}
