using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Timing;
using Varrowmede.Runtime;

namespace Varrowmede.Battle.Scene;

/// <summary>Looks at the room: follows the hero without showing much of what lies outside, and greets bosses.</summary>
public sealed class Cameras : Component
{
    /// <summary>Units that are seen from left to right.</summary>
    private const float WideView = 16;
    private const float NarrowView = 12;

    /// <summary>How much is seen beside and beyond the room.</summary>
    private const float PaddingX = 2.5f;
    private const float PaddingY = 12;

    private const float SmoothTime = 0.2f;
    private const float CloseUpSeconds = 1.2f;
    private const float ReturnSeconds = 0.6f;

    private Vector2 mapSize;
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

    private SceneCamera Camera => Node.Get<Stage>()!.Camera;

    /// <param name="size">Of the room, in units.</param>
    public void Setup(Mode mode, Vector2 size)
    {
        (this.mode, mapSize) = (mode, size);
        Camera.Width = mode == Mode.V1 ? NarrowView : WideView;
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
        if (player is not { IsAlive: true })
            return;

        var goal = Within(player.WorldPosition);
        if (Node.Get<Stage>() is not { Paused: true })
            Camera.Centre = SmoothDamp(Camera.Centre, goal);
    }

    private Vector2 Within(Vector3 place)
    {
        if (mode == Mode.V1)
            return new Vector2(0, place.Z);

        var aside = MathF.Max(0, (mapSize.X + (2 * PaddingX) - WideView) / 2);
        var beyond = (PaddingY - (Camera.Width * Camera.Aspect / 2)) / SceneCamera.DepthFactor;
        var (least, most) = (-beyond, mapSize.Y + beyond);
        return new Vector2(
            Math.Clamp(place.X, -aside, aside),
            least > most ? mapSize.Y / 2 : Math.Clamp(place.Z, least, most));
    }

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
