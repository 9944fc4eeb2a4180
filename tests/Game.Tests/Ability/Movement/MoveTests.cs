/*
 * Runs the movement abilities on a bare object and checks where it is after a given time. Thing is
 * the owner that the moves report to; it counts arrivals and corners. Send puts a move on it and
 * starts it after one idle step, so measured time begins with the first real step. Positions and
 * counters carry over within a test, which is why later parts set the thing back to zero.
 */
using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Movement;

public sealed class MoveTests : FightTest
{
    private readonly Thing thing = new();

    public MoveTests()
    {
        Open(".......", ".......", ".......");
        Scene.Add(thing, new ThingView(new Node("thing", Scene.ObjectRoot)));
    }

    [Fact]
    public void A_ray_gains_speed_and_ends_after_its_distance()
    {
        // The first step of 0.02 s still goes at the initial speed: 2 × 0.02 = 0.04. Gaining 10
        // per second, the speed reaches its cap of 5 after 0.3 s. By 0.32 s a little over 1.1 is
        // covered, so the end at 1.2 falls into the last 0.1 s.
        var gain = new Acceleration(InitSpeed: 2, MaxSpeed: 5, Rate: 10);
        var move = Send(new MoveRay { Direction = Vector3.UnitX, MoveDistance = 1.2f, AccelerationParam = gain });

        Tick();
        Assert.Equal(0.04f, thing.Position.X, 4);
        Tick(0.3f);
        Assert.Equal(5, move.Speed, 3);
        Assert.Equal(0, thing.Arrivals);
        Tick(0.1f);
        Assert.Equal(1, thing.Arrivals);
        Assert.False(move.Active);
    }

    [Fact]
    public void An_arc_takes_its_time_and_rises_to_its_height()
    {
        var move = new ParabolicMove { Height = 3, Target = new Vector3(2, 0, 0) };
        // The flight lasts 0.8 s, not the 0.2 s that a straight 2 at speed 10 would take. The top
        // is at half time, and 0.78 s and 0.82 s enclose the arrival.
        move.SetCustomSpeed(10);
        Send(move);

        Tick(0.4f);
        Assert.Equal(0, Vector3.Distance(new Vector3(1, 3, 0), thing.Position), 3);
        Tick(0.38f);
        Assert.Equal(0, thing.Arrivals);
        Tick(0.04f);
        Assert.Equal(1, thing.Arrivals);
    }

    [Fact]
    public void A_follower_gives_up_when_it_turned_or_flew_too_far_or_its_target_fell()
    {
        var monster = Scene.CreateMonster(new Vector3(3, 0, 0), 1101)!;
        // Turning at 120 degrees per second, it has come round by about 60 degrees after 0.5 s,
        // which puts X near 0.87.
        var move = Follow(monster, maxAngle: 180);
        Tick(0.5f);
        Assert.True(move.Direction.X > 0.5f);

        // Once the target has fallen, the thing keeps flying the way it was heading, and this
        // counts as no arrival.
        Scene.DestroyBattleObject(monster, DestroyBattleObjectReason.KILLED);
        var before = move.Direction;
        Tick(0.2f);
        Assert.Equal(before, move.Direction);

        move = Follow(Scene.CreateMonster(new Vector3(9, 0, 0), 1101)!, maxAngle: 30);
        Tick(1);
        // The turn ends once 30 degrees are used up: sin 30° = 0.5, with room for the last step
        // going slightly beyond.
        Assert.InRange(move.Direction.X, 0.5f, 0.6f);
        // The way already flown counts. At speed 1 about 1 is behind it, so 1.5 is reached within
        // the next second. Counted from here, it would not be.
        move.MoveDistance = 1.5f;
        Tick(1);
        Assert.Equal((1, false), (thing.Arrivals, move.Active));
    }

    [Fact]
    public void A_circle_comes_back_and_a_wave_swings_to_both_sides()
    {
        // Half a circle in 1 s lies two radii to the side, at -4, and a full one in 2 s returns to
        // the start. The sign of the radius picks the side.
        Send(new RoundMove { Direction = Vector3.UnitZ, Radius = -2, AngularSpeed = 180 });
        Tick(1);
        Assert.Equal(-4, thing.Position.X, 3);
        Tick(1);
        Assert.Equal(0, thing.Position.X, 3);

        thing.Position = Vector3.Zero;
        // Amplitude is the full width of the swing, so the thing goes 1 to either side. A quarter
        // of the wavelength of 4 takes 1 s, and three quarters give the opposite peak.
        var wave = new MoveSine { Direction = Vector3.UnitZ, Amplitude = 2, WaveLength = 4 };
        wave.SetCustomSpeed(1);
        Send(wave);
        Tick(1);
        Assert.Equal((1f, 1f), (MathF.Round(thing.Position.X, 3), MathF.Round(thing.Position.Z, 3)));
        Tick(2);
        Assert.Equal(-1, thing.Position.X, 3);
    }

    [Fact]
    public void A_way_tells_its_corners_and_a_line_turns_at_its_ends()
    {
        var path = new PathMove();
        path.SetCustomSpeed(10);
        Send(path);
        // Three legs of 0.5 take 0.15 s at speed 10. There are two turns between them, and the end
        // counts as an arrival, not as a corner.
        path.SetPathway([new(0.5f, 0, 0), new(0.5f, 0, 0.5f), new(0, 0, 0.5f)]);
        Tick(0.2f);
        Assert.Equal(2, thing.Corners);
        Assert.Equal(1, thing.Arrivals);

        var line = new MoveLine { From = Vector3.Zero, To = Vector3.UnitX };
        line.SetCustomSpeed(1);
        thing.Position = Vector3.Zero;
        Send(line);
        // After 1.5 s it is halfway back, and after 2.5 s halfway out again. A line that stopped
        // at its end would stay at 1.
        Tick(1.5f);
        Assert.InRange(thing.Position.X, 0.4f, 0.6f);
        Tick(1);
        Assert.InRange(thing.Position.X, 0.4f, 0.6f);
    }

    private TrackingMove Follow(BattleObject target, float maxAngle)
    {
        thing.Position = Vector3.Zero;
        return Send(new TrackingMove
        {
            Direction = Vector3.UnitZ,
            TargetId = target.BattleObjectId,
            TrackingParam = new Tracking(120, maxAngle),
            AccelerationParam = new Acceleration(1, 1),
        });
    }

    private T Send<T>(T move)
        where T : Move
    {
        // Earlier moves stay on the thing as abilities. Left active, they would shift it along
        // with the new one.
        foreach (var other in thing.GetAbilities<Move>())
            other.Active = false;
        thing.AddAbility(move);
        // Switched off for one step, so the ability is taken in without moving the thing yet.
        move.Active = false;
        Tick();
        move.Active = true;
        return move;
    }

    private sealed class Thing : BattleObject, IMoveOwner
    {
        public int Arrivals { get; private set; }

        public int Corners { get; private set; }

        public void OnReachTarget() => Arrivals++;

        public void OnDirectionChanged(Vector3 direction) => Corners++;
    }

    private sealed class ThingView(Node root) : IBattleObjectView
    {
        public Node Root => root;

        public ColliderBridge? Trigger => null;
    }
}
