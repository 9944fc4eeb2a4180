using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Tools;

/// <summary>
/// Decides where a hero walks: stands to shoot while nothing threatens him, steps aside from shots and claws, and speaks to
/// everybody before he goes on to the next level.
/// </summary>
/// <param name="practice">0 for whoever plays for the first time, 1 for somebody who can't get better.</param>
public class RunPilot(BattleScene scene, float practice)
{
    /// <summary>How far ahead he looks.</summary>
    private const float Foresight = 0.6f;

    /// <summary>How far off he notices a shot: in his first run he looks at monsters only, at his best he sees the whole room.</summary>
    private const float NearestSight = 1;
    private const float FarthestSight = 7;

    /// <summary>How far he keeps from monsters. He learns that some reach further than others. With a blade he has to go near.</summary>
    private const float NearestMonster = 2.4f;
    private const float FarthestMonster = 3;
    private const float WithBlade = 0.8f;

    private const float TouchWidth = 0.75f;

    /// <summary>He stands and shoots as long as staying is no worse than this.</summary>
    private const float Courage = 0.5f;

    /// <summary>Seconds until he sees that he can't stay: in his first run, and at his best.</summary>
    private const float SlowestReaction = 0.45f;
    private const float QuickestReaction = 0.2f;

    /// <summary>He dashes out of a danger like this. It takes practice to think of it.</summary>
    private const float DashFrom = 0.4f;

    /// <summary>How much he fears marked ground once he knows it well. Newcomers don't look down.</summary>
    private const float FearOfMarks = 2;

    private const float Near = 0.4f;

    /// <summary>From here he sees the way through an open gate.</summary>
    private const float SillDepth = 3.2f;

    /// <summary>Nobody stands nearer to the wall.</summary>
    private const float WallGap = 0.3f;

    private const float SecondsInVain = 3;
    private const float SecondsRound = 1.5f;
    private const float StandSeconds = 0.45f;
    private const float StepSeconds = 0.3f;

    private readonly float reaction = float.Lerp(SlowestReaction, QuickestReaction, practice);
    private readonly float respect = float.Lerp(NearestMonster, FarthestMonster, practice);
    private readonly float sight = float.Lerp(NearestSight, FarthestSight, practice);
    private readonly List<GroundHit> shots = [];
    private readonly List<Vector3> path = [];
    private Dictionary<int, Vector3> before = [];
    private Dictionary<int, Vector3> now = [];
    private float lastLook;
    private float sinceLook;
    private bool isOnSill;
    private Vector2 way;
    private float since;
    private float until;
    private Vector3 lastPlace;
    private float lastProgress;
    private int lastHealth;
    private float lastHit;
    private int roundsInVain;

    private Creature Hero => scene.Player!;

    private float Bravery => Courage * (1 + roundsInVain);

    private Vector3 Middle => new(0, 0, scene.Map.SizeInUnit.Y / 2);

    /// <summary>For whoever plays him: a room holds more than its fight.</summary>
    public static RunPilot For(BattleScene scene, float practice) => scene switch
    {
        BattleSceneBeginner lesson => new LessonPilot(lesson, practice),
        BattleSceneRL rooms => new RoomPilot(rooms, practice),
        _ => new RunPilot(scene, practice),
    };

    /// <summary>He is in such danger that a step aside is too slow.</summary>
    public bool WantsDash { get; private set; }

    /// <summary>He has spoken to whoever waits here.</summary>
    public virtual void MarkVisited() { }

    /// <summary>The way that he takes now; nothing to stand.</summary>
    public Vector2 Steer()
    {
        // a weapon is given back by walking out
        if (scene.PlayerDead || scene.Phase is BattlePhase.STARTING or BattlePhase.LEAVING
            || scene is { Phase: BattlePhase.FINISHED, IsDoorOpen: false })
            return Vector2.Zero;

        Look();
        WantsDash = false;
        var isCaught = way == Vector2.Zero && scene.Time >= since + reaction && IsHit(Vector2.Zero);
        if (scene.Time < until && !isCaught)
            return way;

        isOnSill = false;
        var isFight = scene.Monsters.Count > 0;
        var aim = isFight ? AimInFight() : AimInPeace();
        var next = isOnSill ? aim : Dodge(aim);

        // whoever only runs never shoots: after each step aside he stands for a moment
        var hasStepped = isFight && aim == Vector2.Zero && way != Vector2.Zero && !IsHit(Vector2.Zero);
        way = hasStepped ? Vector2.Zero : next;
        since = scene.Time;
        until = scene.Time + (!isFight ? 0 : way == Vector2.Zero ? StandSeconds : StepSeconds);
        return way;
    }

    /// <summary>Nothing while he can hit somebody from here; else the way to the nearest.</summary>
    protected virtual Vector2 AimInFight()
    {
        if (!IsInVain() && Hero.Soul is SoulPlayer { CurrentWeapon.Main: { } attack }
            && scene.Monsters.Any(monster => attack.CanAttack(CanAttackChecker.FIND_TARGET, monster).IsOk))
            return Vector2.Zero;

        var nearest = scene.FindNearestMonster(Hero.Position, null, float.MaxValue);
        return nearest == null ? Vector2.Zero : WayTo(nearest.Position);
    }

    /// <summary>
    /// He shoots and shoots, and nobody is the worse for it: something is in the way, and he goes round it. Each time
    /// that this doesn't help he goes further, and minds his skin less.
    /// </summary>
    private bool IsInVain()
    {
        var health = scene.Monsters.Sum(monster => monster.Life?.CurrentHp ?? 0);
        if (health != lastHealth)
            (lastHealth, lastHit, roundsInVain) = (health, scene.Time, 0);
        else if (scene.Time - lastHit > SecondsInVain + (SecondsRound * (1 + roundsInVain)))
            (lastHit, roundsInVain) = (scene.Time, roundsInVain + 1);
        return scene.Time - lastHit > SecondsInVain;
    }

    private Vector2 AimInPeace()
    {
        // the next wave may wait for him further up the room
        if (scene.Phase == BattlePhase.FIGHTING)
            return WayTo(Middle + (scene.Map.SizeInUnit.Y / 4 * Vector3.UnitZ));

        return scene.Phase == BattlePhase.OPEN || scene.IsDoorOpen ? WayOn() : WayToSomebody();
    }

    /// <summary>The way to what is left to do in a room that is open, or out of it.</summary>
    protected virtual Vector2 WayOn() => WayThrough(BattleMap.GateOrientation.UP);

    /// <summary>Nobody opens the gate until he has spoken to all who came.</summary>
    private Vector2 WayToSomebody() =>
        scene.Objects.FirstOrDefault(met => met is { IsGone: false, ExtraData: KTableNpc.Entry }) is { } somebody
            ? WayTo(somebody.Position)
            : Vector2.Zero;

    protected Vector2 WayThrough(BattleMap.GateOrientation gate)
    {
        var opening = scene.Gates[BattleField.GateIndexFromOrientation(gate)];
        var sill = opening.Root.WorldPosition - (opening.Gate.WorldPosition - opening.Root.WorldPosition);
        isOnSill = Vector3.Distance(Hero.Position, opening.Gate.WorldPosition) < SillDepth;
        return isOnSill ? Flat(opening.Gate.WorldPosition - Hero.Position) : WayTo(sill);
    }

    protected Vector2 WayTo(Vector3 place)
    {
        if (BattleField.BGDistance(Hero.Position, place) < Near)
            return Vector2.Zero;

        scene.FindPath(path, Hero, place, tRange: 0, range: 0);
        var next = path.Count < 2 ? place : path[1];
        return Flat(next - Hero.Position);
    }

    /// <summary>Takes the way that is best for its aim and for his skin.</summary>
    private Vector2 Dodge(Vector2 aim)
    {
        var stuck = SecondsStuck();
        if (stuck is > 3 and < 6)
            return aim;
        // in peace it is a chest or a corner that stands in his way: he goes round it, on one side or the other
        if (stuck % 10 > 7)
            return scene.Monsters.Count > 0 ? aim : new Vector2(aim.Y, -aim.X) * (scene.Time % 20 < 10 ? 1 : -1);

        var (best, least) = (aim, Danger(aim) - Bravery);
        WantsDash = scene.Monsters.Count > 0 && least * practice > DashFrom;
        for (var i = 0; i < 8 && least > 0; i++)
        {
            var way = new Vector2(MathF.Sin(i * MathF.PI / 4), MathF.Cos(i * MathF.PI / 4));
            var harm = Danger(way) - (Bravery * Vector2.Dot(way, aim));
            if (harm < least)
                (best, least) = (way, harm);
        }

        return best;
    }

    /// <summary>How long nobody has hurt him, and still he has not come on. Then he walks through the thorns.</summary>
    private float SecondsStuck()
    {
        if (Vector3.Distance(Hero.Position, lastPlace) > 1.5f || scene.Monsters.Any(monster => monster.InAttacking))
            (lastPlace, lastProgress) = (Hero.Position, scene.Time);
        return scene.Time - lastProgress;
    }

    /// <summary>Remembers where shots are, to see where they fly.</summary>
    private void Look()
    {
        (before, now) = (now, before);
        (sinceLook, lastLook) = (scene.Time - lastLook, scene.Time);
        now.Clear();
        scene.Host.Ground.Overlap(shots, Hero.Position, sight, 1 << BattleField.LAYER_PROJECTILE_MONSTER);
        foreach (var shot in shots)
            now[shot.Collider.Node.Id] = shot.Collider.Node.WorldPosition;
        foreach (var shot in scene.Objects.OfType<Projectile>().Where(shot => shot.Camp != Camp.PLAYER))
        {
            if (Vector3.Distance(shot.Position, Hero.Position) < sight)
                now[shot.Node.Id] = shot.Position;
        }
    }

    private float Danger(Vector2 way)
    {
        var step = new Vector3(way.X, 0, way.Y) * Hero.Property!.GetFloat(PName.MoveSpeed);
        var end = Hero.Position + (step * Foresight);
        var danger = 0f;
        var keepAway = Hero.Property!.Weapon.Type == WeaponType.MELEE ? WithBlade : respect;
        foreach (var monster in scene.Monsters.Where(monster => monster.ExtraData is not KTableChestRl.Entry))
        {
            var gap = BattleField.BGDistance(end, monster.Position) - monster.GetRadius(BattleObject.RadiusType.MODEL);
            danger += gap < keepAway ? (keepAway - gap) / keepAway * 2 : 0;
        }

        return danger + Harm(way) + (IsFree(end) ? 0 : 3);
    }

    private bool IsHit(Vector2 way) => Harm(way) > Bravery;

    /// <summary>Shots that hit him on this way, and at its end marked ground or a line of aim.</summary>
    private float Harm(Vector2 way)
    {
        var step = new Vector3(way.X, 0, way.Y) * Hero.Property!.GetFloat(PName.MoveSpeed);
        var end = Hero.Position + (step * Foresight);
        var danger = 0f;
        foreach (var (id, place) in now)
        {
            var flight = before.TryGetValue(id, out var last) ? (place - last) / sinceLook : Vector3.Zero;
            for (var time = 0f; time <= Foresight; time += Foresight / 5)
            {
                var gap = BattleField.BGDistance(Hero.Position + (step * time), place + (flight * time));
                danger += gap < TouchWidth ? 1 - (time / 2) : 0;
            }
        }

        var width = Hero.GetRadius(BattleObject.RadiusType.TRIGGER);
        var isMarked = scene.Effect.IsMarked(end, width)
            || scene.Monsters.Any(monster => monster.GetAbility<DrawBulletPath>()?.Crosses(end, width) == true);
        return danger + (isMarked ? FearOfMarks * practice : 0);
    }

    private bool IsFree(Vector3 place)
    {
        var half = (scene.Map.SizeInUnit.X / 2) - WallGap;
        return MathF.Abs(place.X) < half && place.Z > WallGap && place.Z < scene.Map.SizeInUnit.Y - WallGap
            && scene.NavigateMap.CanCreate(0, place, Obstacles.STONE | Obstacles.WATER);
    }

    private static Vector2 Flat(Vector3 way) => way == Vector3.Zero ? Vector2.Zero : Vector2.Normalize(new Vector2(way.X, way.Z));
}
