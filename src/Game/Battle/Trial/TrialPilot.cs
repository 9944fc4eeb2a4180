using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Util;

namespace Varrowmede.Battle.Trial;

/// <summary>
/// Plays the hero where nobody holds the stick: stands to shoot, and steps away from whoever comes near. As good as a
/// player on his first evening.
/// </summary>
public sealed class TrialPilot
{
    private const float StandSeconds = 0.9f;
    private const float WalkSeconds = 0.4f;
    private const float Fear = 3.2f;

    private Vector2 way;
    private float until;

    /// <summary>What the stick says now, see <see cref="IBattleScreen.Joystick"/>.</summary>
    public Vector3 Steer(BattleScene scene)
    {
        if (scene.Player == null)
            return Vector3.Zero;

        if (scene.Time >= until)
        {
            way = way == Vector2.Zero ? WayOut(scene) : Vector2.Zero;
            until = scene.Time + (way == Vector2.Zero ? StandSeconds : WalkSeconds);
        }

        return way == Vector2.Zero ? Vector3.Zero : new Vector3(way, PlayerMove.FullDeflection);
    }

    private static Vector2 WayOut(BattleScene scene)
    {
        var place = scene.Player!.Position;
        var middle = new Vector3(0, 0, scene.Map.SizeInUnit.Y / 2);
        var push = (middle - place) * 0.05f;
        var isNear = false;
        foreach (var monster in scene.Monsters)
        {
            var gap = place - monster.Position;
            var distance = MathF.Max(gap.Length(), 0.1f);
            if (distance > Fear)
                continue;

            isNear = true;
            push += gap / (distance * distance);
        }

        // nobody in reach: he looks for somebody
        if (!isNear || !HitsSomebody(scene))
            push = Search(scene);
        return push == Vector3.Zero ? Vector2.UnitY : Vector2.Normalize(new Vector2(push.X, push.Z));
    }

    /// <summary>He shoots, and not at a stone.</summary>
    private static bool HitsSomebody(BattleScene scene) =>
        scene.Player is { InAttacking: true, Soul: { } soul } hero && soul.GetAttackTarget() is { } target
        && IsClear(scene, hero, target.Position, BattleDefines.BULLET_W);

    private static bool IsClear(BattleScene scene, Creature hero, Vector3 place, float radius) =>
        !scene.HasBarrierOnLine(hero.Position, place, Obstacles.STONE, radius, includeCreatures: false);

    private static Vector3 Search(BattleScene scene)
    {
        var hero = scene.Player!;
        if (!HitsSomebody(scene))
        {
            // somebody may come only when he is further up the room
            var goal = scene.FindNearestMonster(hero.Position, null, float.MaxValue)?.Position ?? FarEnd(scene);
            var way = new List<Vector3>();
            scene.FindPath(way, hero, goal, hero.GetRadius(BattleObject.RadiusType.MODEL), 0.5f);
            // as far along the way as no corner catches him
            var width = hero.GetRadius(BattleObject.RadiusType.MODEL);
            var next = way.Take(4).LastOrDefault(point => IsClear(scene, hero, point, width));
            if (next != default)
                return next - hero.Position;
        }

        return GameUtils.RotateDirection(Vector3.UnitZ, GameUtils.NextFloatRange(GameUtils.Rng, 0, 360));
    }

    private static Vector3 FarEnd(BattleScene scene) => new(0, 0, scene.Map.SizeInUnit.Y - 1);
}
