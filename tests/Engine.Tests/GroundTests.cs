/*
 * Checks casts, overlaps, sliding movers and contact callbacks on the ground plane, where X and Z
 * count for collision. Add and AddMover place nodes in the host that the fixture has entered, and
 * queries fill the shared hits list. Ears writes down callbacks as text built from node names, so
 * the names given in the helpers are part of the expected results. Movement and blocking take
 * effect within Move, while contact callbacks are awaited with Host.Tick.
 */
using System.Numerics;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Engine.Tests;

public sealed class GroundTests : HostFixture
{
    private readonly List<GroundHit> hits = [];

    /// <summary>
    /// The way (0, 7, 5) is flattened and its length ignored, so distance runs along Z. For a
    /// circle at 4 and a radius of 0.5, the centres meet at 4 - 1 - 0.5 = 2.5, and the touched
    /// point lies at 2.5 + 0.5 = 3. The start is 0.1 off the axis, which shifts results by less
    /// than the tolerance of 0.01.
    /// </summary>
    [Theory]
    [InlineData("circle", 0, 3)]
    [InlineData("circle", 0.5f, 2.5f)]
    [InlineData("stadium", 0, 2)]
    [InlineData("box", 0, 2)]
    [InlineData("box", 0.5f, 1.5f)]
    public void A_cast_tells_where_it_touched(string shape, float radius, float distance)
    {
        var collider = Add(shape, 0, 4);
        Host.Ground.Cast(hits, new Vector3(0.1f, 0.5f, 0), new Vector3(0, 7, 5), 10, radius: radius);

        var hit = Assert.Single(hits);
        Assert.Same(collider, hit.Collider);
        Assert.Equal(distance, hit.Distance, 0.01f);
        Assert.Equal(distance + radius, hit.Point.Z, 0.01f);
        Assert.Equal(0.5f, hit.Point.Y);
        Assert.Equal(-1, hit.Normal.Z, 0.01f);
    }

    /// <summary>
    /// Compares Sweep with plain touching tests on 2000 seeded pairs: 0.002 before the reported
    /// distance the outlines must be apart, 0.002 after it they must touch.
    /// </summary>
    [Fact]
    public void A_sweep_stops_exactly_where_the_outlines_meet()
    {
        var random = new Random(5);
        var met = 0;
        for (var i = 0; i < 2000; i++)
        {
            var resting = RandomOutline(4);
            var moving = RandomOutline(0.5f).MovedTo(new Vector2(-6, 0));
            var way = Vector2.Normalize(new Vector2(1, random.NextSingle() - 0.5f));
            if (!Between(moving, resting).Sweep(way, 12, out var distance, out _))
                distance = 12;
            else
                met++;

            Assert.False(TouchesAfter(distance - 0.002f));
            Assert.True(distance == 12 || TouchesAfter(distance + 0.002f));
            // A missed outline is tried again halfway, where it is roughly abreast of the resting
            // one at the origin and an overlooked meeting would show.
            Assert.False(distance == 12 && TouchesAfter(6));

            bool TouchesAfter(float length) =>
                Between(moving.MovedTo(moving.Centre + way * length), resting).IsTouching;
        }

        // Keeps the test meaningful: at least 1000 pairs must meet and at least one must miss.
        Assert.InRange(met, 1000, 1999);

        static Clearance Between(Outline a, Outline b) => new(a, b, new Vector2[8]);

        // Turns in steps of 15 degrees. With size 4 the half extents are 0, 1 or 2 and the
        // rounding 0.5 or 1, so circles and stadiums arise as boxes without width or depth.
        Outline RandomOutline(float size)
        {
            var (sin, cos) = MathF.SinCos(random.Next(24) * MathF.PI / 12);
            var half = new Vector2(random.Next(3), random.Next(3)) * size / 4;
            return new Outline(Vector2.Zero, new Vector2(sin, cos), half, random.Next(1, 3) * size / 8);
        }
    }

    [Fact]
    public void Queries_give_the_nearest_first_and_say_what_holds_their_start()
    {
        var far = Add("circle", 0, 9);
        var trigger = Add("circle", 0, 5, trigger: true);
        var around = Add("box", 0, 0);
        var hidden = Add("circle", 0, 3, layer: 4);

        // The mask leaves out layer 4, so the circle at 3 is passed over. The box around the
        // origin comes first and is marked as holding the start.
        Host.Ground.Cast(hits, Vector3.Zero, Vector3.UnitZ, float.PositiveInfinity, ~(1 << 4));
        Assert.Equal([around, trigger, far], hits.Select(hit => hit.Collider));
        Assert.Equal([true, false, false], hits.Select(hit => hit.StartsInside));

        // The second size runs along the facing. Facing X, the box covers Z from 6.5 to 7.5 and
        // fits between the circles ending at 6 and starting at 8; facing Z, it covers 5.9 to 8.1
        // and touches both.
        Host.Ground.CastBox(hits, new Vector3(0, 0, 7), new Vector2(1, 2.2f), Vector3.UnitX, 0);
        Assert.Empty(hits);
        Host.Ground.CastBox(hits, new Vector3(0, 0, 7), new Vector2(1, 2.2f), Vector3.UnitZ, 0);
        Assert.Equal([far, trigger], hits.Select(hit => hit.Collider));

        // Nearness goes by outline, not centre: the point lies inside the hidden circle, 0.5 from
        // the box and 1.5 from the trigger. The far circle is 5.5 away, beyond the radius of 2.
        Host.Ground.Overlap(hits, new Vector3(0, 0, 2.5f), 2);
        Assert.Equal([hidden, around, trigger], hits.Select(hit => hit.Collider));
        Host.Ground.Overlap(hits, Vector3.Zero, float.PositiveInfinity);
        Assert.Equal(4, hits.Count);
    }

    [Fact]
    public void A_mover_slides_along_what_is_solid_and_reports_it()
    {
        Add("box", 0, 4);
        Add("box", 4, 4);
        Add("circle", 0, 0, trigger: true);
        var mover = AddMover(-2, 0);
        var ears = mover.Node.Add<Ears>();

        // The path leads into the trigger circle, which neither stops the mover nor counts as
        // blocking. Height is carried along untouched.
        Assert.Equal(new Vector3(1, 3, 0), mover.Move(new Vector3(1, 3, 0)));
        Assert.Empty(ears.Heard);

        // The two boxes form one front at Z = 2 from X = -2 to 6. The mover stops its own radius
        // short, at 1.5, and still makes the full 4 along X across the seam between them.
        var made = mover.Move(new Vector3(4, 0, 40));
        Assert.Equal(4, made.X, 0.001f);
        Assert.Equal(1.5f, made.Z, 0.001f);
        Assert.Equal(new Vector3(3, 3, 1.5f), Rounded(mover.Node.Position));
        Assert.Equal(["blocked by box", "blocked by box"], ears.Heard);

        ears.Heard.Clear();
        // Gliding along a surface it already touches must not be reported as blocked.
        mover.Move(new Vector3(-5, 0, 0));
        Assert.Empty(ears.Heard);
    }

    [Fact]
    public void Movers_meet_by_layer_and_pass_what_they_ignore()
    {
        Host.Ground.SetContacts((1, 2), (1, 3));
        var wall = Add("box", 0, 4, layer: 2);
        var other = AddMover(0, 9, layer: 3);
        var mover = AddMover(0, 0, layer: 1);
        // Stands right in the way, but the pair (1, 1) is not among the contacts, so it does not
        // block.
        AddMover(0, 1.2f, layer: 1);

        Assert.Equal(1.5f, mover.Move(new Vector3(0, 0, 20)).Z, 0.001f);

        mover.Ignore(wall);
        // With the wall ignored, the next obstacle is the mover at 9. Two radii of 0.5 stop the
        // centre at 8, which is 6.5 on from 1.5.
        Assert.Equal(6.5f, mover.Move(new Vector3(0, 0, 20)).Z, 0.001f);
        Assert.Equal(0, other.Move(new Vector3(0, 0, -1)).Z, 0.001f);

        mover.Enabled = false;
        // A disabled mover still carries its node the whole way.
        Assert.Equal(-20, mover.Move(new Vector3(0, 0, -20)).Z);
    }

    /// <summary>
    /// The mover starts 0.6 too deep: the front is at 2, so its centre belongs at 1.5, not 2.1. A
    /// step of at most 0.16, of which 0.05 goes sideways, leaves about 0.15 for pushing out, so it
    /// takes four moves or more.
    /// </summary>
    [Fact]
    public void One_that_was_put_into_a_stone_comes_out_bit_by_bit()
    {
        Add("box", 0, 4);
        var mover = AddMover(0, 2.1f);
        for (var i = 0; i < 20; i++)
            Assert.InRange(mover.Move(new Vector3(0.05f, 0, 0)).Length(), 0.04f, 0.16f);
        Assert.Equal(1.5f, mover.Node.Position.Z, 0.001f);
    }

    [Fact]
    public void Contacts_enter_stay_and_exit_on_both_sides()
    {
        var trigger = Add("circle", 0, 0, trigger: true);
        var part = new Node("part", trigger.Node).Add(new Collider { IsTrigger = true, Shape = GroundShape.Circle(0.1f) });
        // This part lies inside the trigger's own circle. Layer 7 is in no pair passed to
        // SetContacts, so the part must add nothing to what is heard.
        part.Node.Layer = 7;
        var mover = AddMover(-1, 0);
        Host.Ground.SetContacts((0, 0));
        var (a, b) = (trigger.Node.Add<Ears>(), mover.Node.Add<Ears>());

        Host.Tick();
        Host.Tick();
        // Ends the overlap between ticks; the third tick then tells the exit and the fourth must
        // stay silent.
        mover.Move(new Vector3(-5, 0, 0));
        Host.Tick();
        Host.Tick();
        Assert.Equal(["enter mover", "stay mover", "exit mover"], a.Heard);
        Assert.Equal(["enter circle", "stay circle", "exit circle"], b.Heard);
    }

    [Fact]
    public void A_pooled_collider_starts_afresh_and_a_switched_one_does_not()
    {
        var trigger = Add("circle", 0, 0, trigger: true);
        var mover = AddMover(0, 0);
        var ears = trigger.Node.Add<Ears>();
        Host.Tick();

        // Switching the collider off and on between two ticks keeps the contact, so the next tick
        // says stay. Doing the same to the node, as a pool does, ends the contact and begins a new
        // one: exit, then enter.
        mover.Enabled = false;
        mover.Enabled = true;
        Host.Tick();
        mover.Node.SetActive(false);
        mover.Node.SetActive(true);
        Host.Tick();
        mover.Node.Destroy();
        Host.Tick();
        Assert.Equal(["enter mover", "stay mover", "exit mover", "enter mover", "exit mover"], ears.Heard);
    }

    [Fact]
    public void Callbacks_may_remove_what_is_still_to_be_told()
    {
        var first = Add("circle", 0, 0, trigger: true).Node.Add<Ears>();
        var second = Add("circle", 0.5f, 0, trigger: true).Node.Add<Ears>();
        var third = Add("circle", 1, 0, trigger: true).Node.Add<Ears>();
        // Runs while the first tick is still handing out contacts. The three circles overlap, so
        // without a fresh check the destroyed and the inactive listener would be told of contacts
        // found earlier.
        first.WhenEntered = () =>
        {
            second.Node.Destroy();
            third.Node.SetActive(false);
        };

        Host.Tick();
        Host.Tick();
        Assert.Equal(["enter circle"], first.Heard.Take(1));
        Assert.Empty(second.Heard);
        Assert.Empty(third.Heard);
    }

    /// <summary>
    /// Takes off the tiny remainder a slide leaves, so that places can be compared for equality.
    /// </summary>
    private static Vector3 Rounded(Vector3 place) =>
        new(MathF.Round(place.X, 3), MathF.Round(place.Y, 3), MathF.Round(place.Z, 3));

    /// <summary>
    /// Names the node after its shape, and sets shape, layer and place before the collider joins
    /// it. A name other than circle or stadium gives a box of 4 by 4.
    /// </summary>
    private static Collider Add(string shape, float x, float z, bool trigger = false, int layer = 0)
    {
        var node = new Node(shape) { Position = new Vector3(x, 0, z), Layer = layer };
        return node.Add(new Collider
        {
            IsTrigger = trigger,
            Shape = shape switch
            {
                "circle" => GroundShape.Circle(1),
                "stadium" => GroundShape.Stadium(1, 4),
                _ => GroundShape.Box(4, 4),
            },
        });
    }

    private static Mover AddMover(float x, float z, int layer = 0)
    {
        var node = new Node("mover") { Position = new Vector3(x, 0, z), Layer = layer };
        return node.Add(new Mover { Shape = GroundShape.Circle(0.5f) });
    }

    private sealed class Ears : Component, IContactListener
    {
        public List<string> Heard { get; } = [];

        public Action? WhenEntered { get; set; }

        public void OnContactEnter(Collider own, Collider other)
        {
            Heard.Add($"enter {other.Node.Name}");
            WhenEntered?.Invoke();
        }

        public void OnContactStay(Collider own, Collider other) => Heard.Add($"stay {other.Node.Name}");

        public void OnContactExit(Collider own, Collider other) => Heard.Add($"exit {other.Node.Name}");

        public void OnBlocked(Mover own, GroundHit hit) => Heard.Add($"blocked by {hit.Collider.Node.Name}");
    }
}
