/*
 * Runs a small world twice from the same seed and compares a sum over the places reached. Walkers,
 * stones and turns draw from one Random, so a change in the order of calls shifts every later draw
 * and shows up in the sum. Blocked moves, timers, tweens and routines all feed back into a
 * walker's direction or speed, which its next move makes visible.
 */
using System.Collections;
using System.Numerics;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Tests;

public sealed class RepeatTests
{
    [Fact]
    public void Ten_thousand_ticks_are_bit_for_bit_the_same_twice() => Assert.Equal(Run(10_000), Run(10_000));

    /// <summary>Lets walkers, casts, timers, tweens and routines act on each other and sums up every place they reach.</summary>
    private static HashCode128 Run(int ticks)
    {
        using var host = new Host();
        using var scope = host.Enter();
        var random = new Random(3);
        for (var i = 0; i < 20; i++)
            AddNode("stone").Add(new Collider { Shape = GroundShape.Box(1 + i % 3, 1) });
        // ToList creates the walkers once. Left lazy, each pass over them would add a new dozen.
        var walkers = Enumerable.Range(0, 12).Select(_ => AddNode("walker").Add(new Walker(random))).ToList();

        var sum = new HashCode128();
        for (var i = 0; i < ticks; i++)
        {
            host.Tick();
            foreach (var walker in walkers)
                sum = sum.Add(walker.Node.Position);
        }

        // Guards against a run in which the walkers hardly met and equal sums would prove little.
        Assert.True(walkers.Sum(walker => walker.Bumps) > 100);
        return sum;

        Node AddNode(string name) => new(name)
        {
            Position = new Vector3(random.Next(-8, 8), 0, random.Next(-8, 8)),
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, random.NextSingle() * 6),
        };
    }

    /// <summary>
    /// Mixes in the exact bits of X and Z, so the smallest difference counts. Multiplying after
    /// each step makes the order matter, and overflow simply wraps.
    /// </summary>
    private readonly record struct HashCode128(ulong Low, ulong High)
    {
        public HashCode128 Add(Vector3 place) => new(
            (Low ^ BitConverter.SingleToUInt32Bits(place.X)) * 1099511628211,
            (High ^ BitConverter.SingleToUInt32Bits(place.Z)) * 1099511628211);
    }

    private sealed class Walker(Random random) : Component, IContactListener
    {
        private readonly List<GroundHit> hits = [];
        private Vector3 direction = Vector3.UnitX;
        private float speed = 0.05f;
        private Mover mover = null!;

        public int Bumps { get; private set; }

        public void OnBlocked(Mover own, GroundHit hit) => Turn(hit.Normal);

        public void OnContactEnter(Collider own, Collider other) => Bumps++;

        protected override void OnCreate()
        {
            mover = Node.Add(new Mover { Shape = GroundShape.Circle(0.4f) });
            new Node("reach", Node).Add(new Collider { IsTrigger = true, Shape = GroundShape.Circle(0.8f) });
            Node.Add<KoraTimerRunner>().Schedule(0.7f, _ => Turn(Vector3.Zero));
            StartRoutine(Hurry());
        }

        protected override void OnUpdate()
        {
            Host.Ground.Cast(hits, Node.Position, direction, 2, radius: 0.3f);
            // Turns back before reaching a stone, but a walker beyond 12 from the centre is sent
            // inward whatever the cast found.
            if (hits.Exists(hit => hit.Collider.Node.Name == "stone"))
                Turn(-direction);
            if (Node.Position.Length() > 12)
                direction = -Vector3.Normalize(Node.Position);
            mover.Move(direction * speed);
        }

        /// <summary>
        /// The unequal offsets matter when toward is zero: two draws of 0.5 give (0, 0, 0.0001),
        /// which can be normalised, where a zero vector would give undefined numbers.
        /// </summary>
        private void Turn(Vector3 toward) => direction = Vector3.Normalize(
            toward + new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.4999f));

        private IEnumerator Hurry()
        {
            while (true)
            {
                // The wait of at least 1 second outlasts the tween of 0.5, so two of them do not
                // write speed at the same time.
                yield return Wait.Seconds(1 + random.NextSingle());
                Tween.Of(0.2f, 0.05f, 0.5f, value => speed = value, EaseType.BackOut).Run(this);
            }
        }
    }
}
