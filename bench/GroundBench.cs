/*
 * Fills a room at random with still boxes, moving monsters and flying triggers, and times the
 * ticks of the host. Walker and Flyer move their nodes in OnFixedUpdate and listen to contacts: a
 * walker turns away from what blocks it, and a flyer adds to the Counter service of the host. Run
 * reads that counter after the measurement to tell how busy the room was.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Bench;

/// <summary>A crowded room: 200 stones, 30 monsters that walk and get hit, 200 shots. Budget: 0.3 ms a tick.</summary>
internal static class GroundBench
{
    private const int Ticks = 20_000;
    /// <summary>
    /// The layers of the nodes. Only the pairs given to SetContacts are to meet, so monsters pass
    /// through each other and shots do not touch the body of a monster, only its receiver.
    /// </summary>
    private const int Obstacle = 0;
    private const int Monster = 1;
    private const int Receiver = 2;
    private const int Shot = 3;
    /// <summary>
    /// Lies on the ground: X bounds the X of a position, and Y bounds its Z.
    /// </summary>
    private static readonly Vector2 Room = new(26, 40);

    public static void Run()
    {
        using var host = new Host();
        using var scope = host.Enter();
        host.Ground.SetContacts((Monster, Obstacle), (Shot, Receiver), (Shot, Obstacle));

        // A fixed seed gives the same room in each run, so that results can be compared.
        var random = new Random(1);
        for (var i = 0; i < 200; i++)
            AddNode("stone", Obstacle).Add(new Collider { Shape = GroundShape.Box(1, 1.15f) });
        for (var i = 0; i < 30; i++)
        {
            var monster = AddNode("monster", Monster);
            monster.Add(new Mover { Shape = GroundShape.Circle(0.4f) });
            monster.Add<Walker>().Direction = RandomDirection();
            // A child with a layer of its own: shots meet this trigger of radius 0.5, while stones
            // block the mover of radius 0.4.
            new Node("receiver", monster) { Layer = Receiver }
                .Add(new Collider { IsTrigger = true, Shape = GroundShape.Circle(0.5f) });
        }

        for (var i = 0; i < 200; i++)
        {
            var shot = AddNode("shot", Shot);
            shot.Add(new Collider { IsTrigger = true, Shape = GroundShape.Circle(0.15f) });
            shot.Add<Flyer>().Direction = RandomDirection();
        }

        Measure.Steps("tick", Ticks, host.Tick);
        // Measure.Steps does all steps once more as a warm-up, and the counter runs through both
        // rounds. So the sum belongs to 2 * 20 000 = 40 000 ticks.
        Console.WriteLine($"{host.Service<Counter>().Contacts / (2.0 * Ticks):0.#} contacts a tick");

        Node AddNode(string name, int layer) => new(name)
        {
            Layer = layer,
            Position = new Vector3(random.NextSingle() * Room.X, 0, random.NextSingle() * Room.Y),
        };

        Vector3 RandomDirection()
        {
            // Sine and cosine of one angle give a vector of length 1, so the factors in Walker and
            // Flyer are distances a tick.
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            return new Vector3(sin, 0, cos);
        }
    }

    private sealed class Counter
    {
        public int Contacts { get; set; }
    }

    private sealed class Walker : Component, IContactListener
    {
        public Vector3 Direction { get; set; }

        /// <summary>
        /// Mirrors the way at the surface: (1, 0, 0) against a normal of (-1, 0, 0) becomes (-1, 0,
        /// 0).
        /// </summary>
        public void OnBlocked(Mover own, GroundHit hit) => Direction = Vector3.Reflect(Direction, hit.Normal);

        protected override void OnFixedUpdate() => Node.Get<Mover>()!.Move(Direction * 0.06f);
    }

    private sealed class Flyer : Component, IContactListener
    {
        public Vector3 Direction { get; set; }

        public void OnContactEnter(Collider own, Collider other) => Host.Service<Counter>().Contacts++;

        /// <summary>
        /// Counts as well as the beginning does, so a touch that lasts goes on adding.
        /// </summary>
        public void OnContactStay(Collider own, Collider other) => Host.Service<Counter>().Contacts++;

        protected override void OnFixedUpdate()
        {
            var place = Node.Position + Direction * 0.2f;
            // Turns only after the step is computed, so a shot may stand just outside for one
            // tick. From X = 25.9 straight along X it goes to 26.1, turns, and is back at 25.9 a
            // tick later.
            if (place.X < 0 || place.X > Room.X || place.Z < 0 || place.Z > Room.Y)
                Direction = -Direction;
            Node.Position = place;
        }
    }
}
