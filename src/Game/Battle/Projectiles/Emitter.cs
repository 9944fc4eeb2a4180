using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Util;

namespace Varrowmede.Battle.Projectiles;

public enum EmitShape
{
    LINE,

    /// <summary>A wedge with its middle in front.</summary>
    CONE,
}

/// <summary>Which way an emitter points, for skills that add more of a kind.</summary>
public enum EmitterGroup
{
    FRONT,
    DIAGONAL,
    SIDE,
}

/// <summary>One direction into which an attack shoots.</summary>
/// <param name="Direction">Degrees to the right of the aim.</param>
/// <param name="DirectionChange">Turns on by this with every blow of the action, not with every volley.</param>
/// <param name="IsAbsDirection">Counts from the right side of the room in place of the aim.</param>
/// <param name="BulletCount">Volleys one after another.</param>
/// <param name="LineCount">Projectiles side by side.</param>
public sealed record BulletEmitter(
    int Direction = 0,
    int DirectionChange = 0,
    bool IsAbsDirection = false,
    int BulletCount = 1,
    int LineCount = 1,
    EmitShape Shape = EmitShape.LINE,
    [property: EnumConditionHide(nameof(BulletEmitter.Shape), EmitShape.LINE)] float ShapeHorizontalGap = 0,
    [property: EnumConditionHide(nameof(BulletEmitter.Shape), EmitShape.LINE)] float ShapeVerticalGap = 0,
    EmitterGroup Group = EmitterGroup.FRONT);

/// <summary>When the projectiles of a shot leave, and how straight.</summary>
/// <param name="BulletInterval">Seconds between two emitters.</param>
/// <param name="MultiAttackInterval">Seconds between two volleys.</param>
/// <param name="MultiAttackChance">How often the volleys come again.</param>
/// <param name="BulletDither">Degrees by which they may go astray.</param>
public readonly record struct EmitRhythm(
    float BulletInterval = 0, float MultiAttackInterval = 0, float MultiAttackChance = 0, int MultiAttackTimes = 0,
    float BulletDither = 0);

/// <summary>Makes a projectile of a pattern and sends it off.</summary>
/// <param name="lineCount">How many fly side by side.</param>
/// <param name="bulletCount">How many volleys there are.</param>
public delegate Projectile ProjectileCreator(
    int emitter, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount);

/// <summary>Turns one shot of an attack into its pattern of projectiles.</summary>
public sealed class Emitter(AbilityBase caster, IReadOnlyList<BulletEmitter> emitters, ProjectileCreator create)
{
    private readonly Dictionary<int, int> rounds = [];

    public EmitRhythm Rhythm { get; set; }

    /// <summary>One of them sounds with every volley.</summary>
    public IReadOnlyList<string> Audios { get; init; } = [];

    /// <summary>How many emitters still shoot.</summary>
    public int CastingEmiter { get; private set; }

    /// <summary>Turning patterns begin again, and what was still to come is forgotten.</summary>
    public void ResetEmitter()
    {
        rounds.Clear();
        CastingEmiter = 0;
    }

    public void Emit(Vector3 spawn, Vector3 forward, Vector3 target)
    {
        CastingEmiter += emitters.Count;
        var astray = Rhythm.BulletDither * (SourceOf(caster)?.GetFloat(PropertyAdjType.BULLET_DITHER_SCALE) ?? 0);
        for (var i = 0; i < emitters.Count; i++)
        {
            var (direction, aim) = (forward, target);
            if (astray > 0)
            {
                direction = GameUtils.RotateDirection(forward, BattleField.RandomRange(-astray, astray));
                aim = spawn + (direction * Vector3.Distance(target, spawn));
            }

            if (Rhythm.BulletInterval * i > 0)
                ShotLater(i, spawn, direction, aim);
            else
                ShotOne(i, spawn, direction, aim);
        }
    }

    /// <summary>Whose numbers count for what an ability sends off; a projectile has those of its shooter.</summary>
    public static BattleProperty? SourceOf(AbilityBase caster) =>
        (caster.Owner as Projectile)?.SourceProperty ?? caster.Owner.Property;

    private void ShotLater(int index, Vector3 spawn, Vector3 forward, Vector3 target) =>
        caster.DelayInvoke(Rhythm.BulletInterval * index, () => ShotOne(index, spawn, forward, target));

    private void ShotOne(int index, Vector3 spawn, Vector3 forward, Vector3 target)
    {
        var emitter = emitters[index];
        var direction = GetEmitterDirection(index, forward);
        // what a skill sends aside in an arc comes down there, not on the target
        if (emitter.Group != EmitterGroup.FRONT)
            target = spawn + (direction * Vector3.Distance(target, spawn));
        var volleys = emitter.BulletCount;
        if (GameUtils.Posibility(Rhythm.MultiAttackChance))
            volleys *= Rhythm.MultiAttackTimes + 1;

        if (volleys > 1)
        {
            ShotSeveral(index, volleys, spawn, direction, target);
            return;
        }

        if (volleys == 1)
            Volley(index, spawn, direction, target);
        CastingEmiter--;
    }

    private void ShotSeveral(int index, int volleys, Vector3 spawn, Vector3 direction, Vector3 target) =>
        caster.ScheduleTimes(
            Rhythm.MultiAttackInterval, volleys, _ => Volley(index, spawn, direction, target), () => CastingEmiter--,
            callOnInit: true);

    private Vector3 GetEmitterDirection(int index, Vector3 forward)
    {
        var emitter = emitters[index];
        var round = rounds.GetValueOrDefault(index);
        rounds[index] = round + 1;
        var origin = emitter.IsAbsDirection ? Vector3.UnitX : forward;
        var turned = GameUtils.RotateDirection(origin, emitter.Direction + (emitter.DirectionChange * round));
        return (turned with { Y = 0 }).Normalized();
    }

    private void Volley(int index, Vector3 spawn, Vector3 direction, Vector3 target)
    {
        KAudio.Instance.PlayRandomSound(Audios);
        var emitter = emitters[index];
        for (var line = 0; line < emitter.LineCount; line++)
        {
            var place = line - ((emitter.LineCount - 1) / 2f);
            var formation = emitter.Shape == EmitShape.CONE
                ? new Formation(place * emitter.ShapeHorizontalGap, MathF.Abs(place) * emitter.ShapeVerticalGap)
                : new Formation(place * BattleDefines.BULLET_LINE_GAP, 0);
            var from = spawn + formation.OffsetFor(direction);
            create(index, from, target, direction, emitter.LineCount, emitter.BulletCount).Formation = formation;
        }
    }
}
