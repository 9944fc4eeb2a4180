/*
 * Works out each place afresh from the starting point and the elapsed time, so a change of Speed
 * or Direction in flight shifts the whole way flown so far.
 */
using System.Numerics;

namespace Varrowmede.Ability.Movement;

/// <summary>Flies on in a wave.</summary>
public sealed class MoveSine : Move
{
    private Vector3 origin;
    private Vector3 waveDirection;
    private float elapsed;

    /// <summary>From crest to trough.</summary>
    public float Amplitude { get; set; }

    /// <summary>From crest to crest; 0 flies straight.</summary>
    public float WaveLength { get; set; }

    public override BattleMoveType MoveType => BattleMoveType.Sine;

    protected override void OnActive()
    {
        base.OnActive();
        (origin, elapsed) = (Owner.Position, 0);
        // Direction turned a quarter about the vertical: (0, 0, 1) gives (1, 0, 0).
        waveDirection = new Vector3(Direction.Z, Direction.Y, -Direction.X);
    }

    protected override void BattleFixedUpdate()
    {
        elapsed += BattleDeltaTime;
        var way = elapsed * Speed;
        // Amplitude 2 and WaveLength 4 give sin(π/2) * 1 = 1 after one unit.
        var swing = WaveLength > 0 ? MathF.Sin(way * MathF.Tau / WaveLength) * Amplitude / 2 : 0;
        var place = origin + (Direction * way) + (waveDirection * swing);
        if (TurnsAlong)
            Owner.TurnTo(place - Owner.Position);
        Owner.MoveTo(place, keepOnGround: false);
    }
}
