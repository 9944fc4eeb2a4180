/*
 * Draws the line on which each emitter of an aiming attack will shoot, bent at walls, and sends
 * the bullets along it. Start gathers the owner's attacks and joins their projectile plugins;
 * BattleUpdate then picks the one that aims and traces its lines anew. OnProjectileLaunch reads
 * the same points to give a bullet its path. A line and its emitter share one index, which ties
 * what is drawn to what flies. Line views are emptied and used again until DestroyAbility removes
 * them.
 */
using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Scene;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>Shows where shots will fly while their owner takes aim, walls included; and there they fly.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDrawBulletPath : SkillConfig
{
    /// <summary>Attacks that keep their secret.</summary>
    public int[] BlackList { get; init; } = [];

    public float LineHeight { get; init; } = 0.6f;

    public Colour LineColour { get; init; } = new(0xFF, 0xF6, 0xE3, 0x90);

    /// <summary>
    /// An owner has one of these at most: a second config finds the first ability and its own
    /// settings are not used.
    /// </summary>
    public override AbilityBase? Build(BattleObject owner) =>
        owner.GetAbility<DrawBulletPath>() ?? owner.AddAbility(new DrawBulletPath(this));
}

public sealed class DrawBulletPath(CfgDrawBulletPath config) : AbilityBase, IProjectilePlugin
{
    private const float RayLength = 100;
    private const float MuzzleShare = 0.7f;
    private const float LineWidth = 0.14f;

    private readonly List<FixedCastingAttack> attacks = [];
    private readonly List<LineView> lines = [];
    private readonly List<GroundHit> hits = [];
    private FixedCastingAttack? attack;

    int IProjectilePlugin.Order => 2;

    /// <summary>Nothing spoils the aim.</summary>
    public override bool CanKnockback => attack == null;

    /// <summary>Whether a line that is shown now runs over somebody of this width.</summary>
    public bool Crosses(Vector3 place, float radius) => lines.Exists(line =>
    {
        for (var i = 1; i < line.Points.Count; i++)
        {
            var (start, way) = (line.Points[i - 1], line.Points[i] - line.Points[i - 1]);
            // Share is how far along the segment the nearest point lies, held between its ends.
            // From (0, 0) to (10, 0), a place at (4, 3) gives 40 / 100 = 0.4, so the nearest point
            // is (4, 0) at a distance of 3, and a radius of 3.5 is crossed.
            var share = Math.Clamp(Vector3.Dot(place - start, way) / way.LengthSquared(), 0, 1);
            if (Vector3.Distance((start + (way * share)) with { Y = place.Y }, place) < radius)
                return true;
        }

        return false;
    });

    public void OnProjectileLaunch(Projectile projectile, in ProjectileParam launch)
    {
        var index = launch.EmitterIndex;
        // The shared plugin list tells that the shot comes from the aiming attack. Emptied or
        // unbounded lines have fewer than two points and leave the bullet its own flight, and so
        // does an emitter with several lines, as just one is traced for it.
        if (projectile is not Bullet bullet || attack == null || !ReferenceEquals(projectile.Plugins, attack.ProjectilePlugins)
            || index >= lines.Count || lines[index].Points.Count < 2 || attack.Emitters[index].LineCount != 1)
            return;

        var points = lines[index].Points;
        var path = new PathMove();
        bullet.SetMove(path, (points[1] - points[0]).Normalized());
        // The first point is where the drawing begins, not a place to fly to, so it is left out;
        // the others are lifted to the height of the bullet.
        path.SetPathway([.. points.Skip(1).Select(point => point with { Y = bullet.Position.Y })]);
    }

    protected override void Start()
    {
        ListenOwn<BattleEvents.ProcessDie>(_ => lines.ForEach(static line => line.Points.Clear()));
        foreach (var found in Owner.GetAbilities<FixedCastingAttack>())
        {
            if (config.BlackList.Contains(found.Config.Id))
                continue;

            attacks.Add(found);
            found.AddProjectilePlugin(this);
        }
    }

    protected override void BattleUpdate()
    {
        // Null while nobody aims, which empties the lines below and allows knockback again. If
        // several aim, the last one found counts.
        attack = attacks.FindLast(static found => found.IsAiming);
        // Runs over the longer of the two lists, so that lines of an earlier attack are wiped.
        // With 3 lines and 1 emitter, the first is traced and the other two are just cleared.
        for (var i = 0; i < Math.Max(lines.Count, attack?.Emitters.Count ?? 0); i++)
        {
            if (i == lines.Count)
                lines.Add(NewLine());
            lines[i].Points.Clear();
            if (i < attack?.Emitters.Count)
                Trace(attack, attack.Emitters[i], lines[i].Points);
        }
    }

    protected internal override void DestroyAbility()
    {
        // The nodes hang under the battle's object root and not under the owner, so they have to
        // be destroyed here.
        foreach (var line in lines)
            line.Node.Destroy();
        lines.Clear();
        base.DestroyAbility();
    }

    private LineView NewLine()
    {
        var line = new Node("aim", Battle.ObjectRoot).Add<LineView>();
        (line.Width, line.Colour, line.Edge) = (LineWidth, config.LineColour, config.LineColour);
        return line;
    }

    private void Trace(FixedCastingAttack aimed, BulletEmitter emitter, List<Vector3> points)
    {
        var place = Owner.Position with { Y = config.LineHeight };
        var muzzle = Owner.GetAttackPoint(aimed.Config.AttackAnim, 1, Owner.Position);
        // The drawing starts near the muzzle, but the first ray below starts at the owner's
        // middle, so a wall closer than the muzzle is still found.
        points.Add(Vector3.Lerp(place, muzzle, MuzzleShare) with { Y = config.LineHeight });
        var direction = GameUtils.RotateDirection(emitter.IsAbsDirection ? Vector3.UnitX : Owner.Forward, emitter.Direction);
        var bounces = aimed.ProjectilePlugins.OfType<BulletRebound>().FirstOrDefault()?.Times ?? 0;
        // One stretch more than there are bounces: 2 bounces meet up to 3 walls and give up to 4
        // points. The line ends early where no wall is within reach.
        for (var bounce = 0; bounce <= bounces && FindWall(aimed, place, direction) is { } wall; bounce++)
        {
            place = wall.Point with { Y = config.LineHeight };
            points.Add(place);
            // The normal is flattened to keep the line level. A direction of (0.6, 0, 0.8) against
            // a wall with normal (-1, 0, 0) goes on as (-0.6, 0, 0.8).
            direction = Vector3.Reflect(direction, (wall.Normal with { Y = 0 }).Normalized()).Normalized();
        }
    }

    private GroundHit? FindWall(CastingAttack aimed, Vector3 from, Vector3 direction)
    {
        // Starts a little way along the ray, or it could hit the wall from which it has just
        // bounced.
        Battle.Host.Ground.Cast(
            hits, from + (direction * GameUtils.kFloatApproximateEpsilon), direction, RayLength, BattleField.ObstacleLayerMask);
        // The first match wins, so the order in which Cast fills the list decides. Obstacles that
        // the projectile's config does not name are passed over.
        foreach (var hit in hits)
        {
            var kind = ObstacleTools.AsObstacle(BattleField.GetBattleObjectCategory(hit.Collider, Owner.Camp));
            if (!hit.StartsInside && (kind & aimed.CastingConfig.ProjectileConfig.Obstacle) != 0)
                return hit;
        }

        return null;
    }
}
