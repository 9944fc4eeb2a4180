using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Util;

namespace Varrowmede.Battle.Effect.Spare;

/// <summary>Many copies of one thing that turn together about their middle, such as bees about a hat.</summary>
public sealed class Crowd(Template member) : Component
{
    private const float Radius = 5;

    public int Count { get; init; } = 100;

    /// <summary>Degrees a second about each axis.</summary>
    public Vector3 Speed { get; init; }

    protected override void OnCreate()
    {
        for (var i = 0; i < Count; i++)
        {
            var copy = member.Build(Node);
            copy.Position = Direction() * Radius * MathF.Cbrt((float)GameUtils.Rng.NextDouble());
            copy.Rotation = Quaternion.CreateFromAxisAngle(Direction(), GameUtils.NextFloatRange(GameUtils.Rng, 0, MathF.Tau));
        }
    }

    protected override void OnUpdate()
    {
        var turn = Speed * (float.DegreesToRadians(1) * Clock.Step);
        Node.Rotation *= Quaternion.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z);
    }

    /// <summary>Any way is as likely as any other.</summary>
    private static Vector3 Direction()
    {
        var y = GameUtils.NextFloatRange(GameUtils.Rng, -1, 1);
        var (sin, cos) = MathF.SinCos(GameUtils.NextFloatRange(GameUtils.Rng, 0, MathF.Tau));
        var width = MathF.Sqrt(1 - (y * y));
        return new Vector3(cos * width, y, sin * width);
    }
}
