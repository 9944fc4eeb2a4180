/*
 * Fills a SampleRoom with a staged fight that keeps moving with no battle rules behind it. The
 * constructor sets the hero, then monsters, shots, pickups and marks; after that the nested
 * components carry the show: Walker circles, Flyer loops its shot and Blows picks walkers to be
 * hit. One Random with a fixed seed serves the set-up and later Blows, so adding, dropping or
 * moving a draw changes what is drawn after it.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Gallery.Scenes;

/// <summary>
/// The fullest fight that drawing must keep up with: a hero, 30 monsters, 200 shots, loot, hits and numbers.
/// </summary>
internal sealed class FullFight
{
    private static readonly string[] Kinds = ["bat", "ghoul", "spitter", "roller", "gunner", "lobber"];
    private static readonly string[] Numbers = ["50", "59", "47", "118!"];
    private static readonly Colour[] NumberColours = [Colour.Parse("#FFF6E3"), Colour.Parse("#FFC23D")];

    private readonly Random random = new(5);
    private readonly SampleRoom room;
    /// <summary>
    /// Grows in AddMonster, where its count also decides the kind, the action and the bar of the
    /// next monster.
    /// </summary>
    private readonly List<Walker> walkers = [];

    public FullFight(Stage stage, string theme, int monsters = 30, int shots = 200)
    {
        room = new SampleRoom(stage, theme);
        var hero = room.Put("models/hero", room.Floor.At(4.9f, 2.5f), 6, "models/rifle");
        hero.Play(hero.Model.Actions["Attack"]);
        hero.Node.Add<EffectView>().Play("effects/hero_ring");
        hero.Node.Add(new BarView
        {
            Height = 1.42f,
            Width = 1.15f,
            Thickness = 0.18f,
            Value = 0.72f,
            Steps = 5,
            Colour = new Colour(0x6C, 0xC0, 0x4A),
        });

        foreach (var place in Spread(monsters))
            AddMonster(place, hero.Node.Position);
        // Must follow the monsters, since most shots start from the home of a random walker.
        for (var i = 0; i < shots; i++)
            AddShot(i, hero.Node.Position);
        for (var i = 0; i < 10; i++)
        {
            var place = room.Floor.At(1 + random.NextSingle() * 11, random.NextSingle() * 4);
            room.Put(i == 3 ? "models/heart" : "models/coin", place);
        }

        room.Put("models/saw", room.Floor.At(10.6f, 0.8f));
        room.Add<MarkView>("danger", room.Floor.At(1.9f, 2.9f)).Disc(1.4f, 2);
        room.Add<MarkView>("danger", room.Floor.At(10.1f, 4.6f)).Sector(3.4f, 34, 4);
        stage.Node.Add(new Blows(this));
    }

    /// <summary>Places that keep away from each other, in the upper part of the room.</summary>
    private List<Vector3> Spread(int count)
    {
        var places = new List<Vector3>();
        // The distance asked for shrinks by 0.2 % with each try, whether or not the place was
        // taken, so the loop comes to an end even for a crowded room: 2.2 at first, about 1.8
        // after a hundred tries.
        for (var distance = 2.2f; places.Count < count; distance *= 0.998f)
        {
            var place = new Vector3(random.NextSingle() * 11.2f - 5.6f, 0, 6.6f + random.NextSingle() * 11.7f);
            if (places.TrueForAll(other => Vector3.Distance(place, other) > distance))
                places.Add(place);
        }

        return places;
    }

    private void AddMonster(Vector3 place, Vector3 hero)
    {
        // Counted before the walker joins the list, so the first monster is a bat and the seventh
        // is a bat again.
        var kind = Kinds[walkers.Count % Kinds.Length];
        var view = room.Put("models/" + kind, place);
        var walker = view.Node.Add<Walker>();
        (walker.Home, walker.Target) = (place, hero);
        walkers.Add(walker);
        // Here the count already includes this monster: numbers 1, 6, 11 and so on attack. Number
        // 21 would too, but it is a spitter, and that test comes first.
        view.Play(kind == "spitter" ? "Idle" : walkers.Count % 5 == 1 ? "Attack" : "Walk");
        view.Fraction = random.NextSingle();
        // Numbers 3, 6, 9 and so on go without a bar. As the kinds repeat every six, these are the
        // spitters and the lobbers.
        if (walkers.Count % 3 != 0)
            view.Node.Add(new BarView { Height = view.Model.Height, Value = 0.2f + 0.7f * random.NextSingle() });
    }

    private void AddShot(int index, Vector3 hero)
    {
        // Shots 0, 6, 12 and so on are the hero's, which makes 34 of 200; the others aim at him.
        var isOwn = index % 6 == 0;
        var start = isOwn ? hero : walkers[random.Next(walkers.Count)].Home;
        var way = isOwn ? new Vector3(index % 3 * 0.2f - 0.2f, 0, 1) : Vector3.Normalize(hero - start);
        // Degrees from the Z axis, as Flyer moves along its turned Z: a way of (1, 0, 0) gives 90.
        // Monsters miss by -48, -24, 0, 24 or 48 degrees.
        var turn = MathF.Atan2(way.X, way.Z) * 180 / MathF.PI + (isOwn ? 0 : random.Next(-2, 3) * 24);
        var kind = isOwn ? "hero" : index % 2 == 0 ? "orb" : "bolt";
        // The random age puts each shot somewhere along its way at once: a monster's, at speed 4,
        // begins up to 12 ahead of its start.
        var flyer = room.Play("effects/shot_" + kind, start, turn).Node.Add<Flyer>();
        (flyer.From, flyer.Speed, flyer.Age) = (start with { Y = 0.6f }, isOwn ? 12 : 4, random.NextSingle() * 3);
    }

    /// <summary>Walks round its home and looks at its target.</summary>
    private sealed class Walker : Component
    {
        public Vector3 Home { get; set; }

        public Vector3 Target { get; set; }

        protected override void OnUpdate()
        {
            // The home's X shifts the phase, so that neighbours don't circle in step.
            var (sin, cos) = MathF.SinCos((float)Host.Time.Now + Home.X * 3);
            Node.Position = Home + new Vector3(cos, 0, sin) * 0.3f;
            var way = Target - Node.Position;
            Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
        }
    }

    /// <summary>Flies ahead and begins anew at the wall.</summary>
    private sealed class Flyer : Component
    {
        public Vector3 From { get; set; }

        public float Speed { get; set; }

        public float Age { get; set; }

        protected override void OnUpdate()
        {
            Age += Clock.Step;
            // Worked out anew from start and age, not added up, so setting the age to 0 is enough
            // to begin again.
            var place = From + Vector3.Transform(Vector3.UnitZ, Node.Rotation) * (Age * Speed);
            // A shot from Z 10 that flies straight down at speed 4 passes 0.4 at an age of 2.4 and
            // returns to its start.
            if (MathF.Abs(place.X) > 6.3f || place.Z is < 0.4f or > 19.2f)
                (Age, place) = (0, From);
            Node.Position = place;
        }
    }

    /// <summary>Lets the hero's shots land: three blows at a time are to be seen.</summary>
    private sealed class Blows(FullFight fight) : Component
    {
        protected override void OnUpdate()
        {
            if (Host.Time.Tick % 7 != 0)
                return;

            var victim = fight.walkers[fight.random.Next(fight.walkers.Count)];
            var at = victim.Node.Position + new Vector3(0, 0.8f, 0);
            // Each walker sits on a node that SampleRoom.Put made with a ModelView, hence the "!".
            victim.Node.Get<ModelView>()!.Flash();
            fight.room.Stage.Play("effects/hit", at);
            fight.room.Stage.Play("effects/dust", victim.Home);
            var number = fight.random.Next(Numbers.Length);
            // Halving the index pairs texts with colours: 0 and 1 take the first colour, 2 and 3
            // the second. A new text needs a colour to match.
            fight.room.Stage.Say(Numbers[number], at + Vector3.UnitY, NumberColours[number / 2]);
        }
    }
}
