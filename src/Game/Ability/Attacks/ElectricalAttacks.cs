/*
 * Holds three electrical attacks, each built by its own config. The curtain attack may teleport
 * first and then sends pairs of walls along the depth of the room; the grid attack lays still
 * lines across it; both make their areas with CastProjectile. The third strikes from a hand of its
 * owner through Bomb.Electric. The room is centred on X, from minus half its width to plus half,
 * while Z runs from 0 to its depth, and the positions worked out here rely on that.
 */
using System.Numerics;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>Curtains of sparks sweep through the room, each with a gap to slip through.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgElectricalCurrentCasting : CfgCastingAttack
{
    public float Speed { get; init; } = 3;

    public int LineCount { get; init; } = 1;

    /// <summary>From one curtain to the next.</summary>
    public float LineDistance { get; init; } = 3;

    /// <summary>The width of the gap.</summary>
    public float LineGap { get; init; } = 2;

    /// <summary>It keeps so far away from its target, and else goes elsewhere first.</summary>
    public float MinDistance { get; init; }

    public CfgAOE Aoe { get; init; } = new();

    /// <summary>The teleport by which it does.</summary>
    public int Transfer { get; init; }

    public override IProjectileCfg ProjectileConfig => Aoe;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ElectricalCurrentCastingAttack(this));
}

public sealed class ElectricalCurrentCastingAttack(CfgElectricalCurrentCasting config) : CastingAttack
{
    private const float MiddleWidth = 0.1f;
    private const int MostDraws = 20;

    private Teleport? transfer;
    private bool transfering;
    private int casting;

    public override CfgCastingAttack CastingConfig => config;

    /// <summary>
    /// The action counts as unfinished while the teleport runs or curtains are still to come.
    /// </summary>
    public override bool HasPendingAttack => casting > 0 || transfering;

    private Vector3 TargetPosition => TargetObject?.Position ?? Owner.Position;

    protected override void Start()
    {
        base.Start();
        transfer = SkillConfig.AddSubAbility<Teleport>(Owner, config.Transfer);
    }

    protected override void OnActive()
    {
        // Well placed means in the middle of the width and further than MinDistance from the
        // target in depth. Without a teleport it attacks from where it stands.
        var isPlaced = MathF.Abs(Owner.Position.X) < MiddleWidth
            && MathF.Abs(Owner.Position.Z - TargetPosition.Z) > config.MinDistance;
        if (isPlaced || transfer == null)
        {
            base.OnActive();
            return;
        }

        // The base activation is put off until BattleUpdate sees that the teleport is over; the
        // flag marks this time of waiting.
        transfering = true;
        transfer.SetTransferTarget(new Vector3(0, 0, FindDepth()));
        transfer.BeginAt(TargetObject);
    }

    protected override void BattleUpdate()
    {
        if (!transfering)
        {
            base.BattleUpdate();
        }
        else if (!transfer!.Active)
        {
            transfering = false;
            base.OnActive();
        }
    }

    protected override void OnDeactive()
    {
        // Clears both marks, or an action cut short would still count as pending in the next one.
        base.OnDeactive();
        (transfering, casting) = (false, 0);
    }

    protected override void Hit(int index, int point)
    {
        var from = Owner.Position;
        // Origin and direction are taken once for the whole series, so later curtains start at the
        // same depth even if the owner moves.
        var way = from.Z > TargetPosition.Z ? -Vector3.UnitZ : Vector3.UnitZ;
        casting++;
        // The wait is the time a curtain needs to travel LineDistance: 3 units at speed 3 give one
        // second, so they stay 3 units apart. The last callback takes back the count raised above.
        ScheduleTimes(
            config.LineDistance / config.Speed, config.LineCount, _ => Release(from, way), () => casting--, callOnInit: true);
    }

    private float FindDepth()
    {
        var depth = Battle.Map.SizeInUnit.Y;
        var z = Owner.Position.Z;
        // Keeps the present depth if it is far enough, else draws until one is. With the target at
        // 10 and a MinDistance of 4, 8 is drawn again and 15 is taken. After the last draw the
        // value is used even if too near, so the loop cannot hang.
        for (var i = 0; i < MostDraws && z > 0 && z < depth && MathF.Abs(z - TargetPosition.Z) < config.MinDistance; i++)
            z = BattleField.RandomRange(0, depth);
        return z;
    }

    /// <summary>Two walls from the sides of the room to the gap.</summary>
    private void Release(Vector3 from, Vector3 way)
    {
        var half = Battle.Map.SizeInUnit.X / 2;
        // This is the middle of the gap. In a room 12 wide, a gap of 2 around 1 leaves walls from
        // -6 to 0 and from 2 to 6.
        var gap = BattleField.RandomRange(-half, half);
        Lay(from, way, -half, gap - (config.LineGap / 2));
        Lay(from, way, gap + (config.LineGap / 2), half);
    }

    private void Lay(Vector3 from, Vector3 way, float left, float right)
    {
        // A gap that reaches the side leaves no wall there: around 5.5 in that room, the right
        // wall would run from 6.5 to 6.
        if (right <= left)
            return;

        var start = new Vector3(left, 0, from.Z);
        var area = (AOE)CastProjectile(0, start, start, Vector3.UnitX, lineCount: 1, bulletCount: 1);
        area.Span(start, start with { X = right });

        // The way left to the wall ahead: from Z 5 in a room 20 deep it is 15 going up and 5 going
        // down. The same number sets the goal of the sweep and, divided by the speed, the time
        // after which the area is removed.
        var depth = way.Z > 0 ? Battle.Map.SizeInUnit.Y - from.Z : from.Z;
        // not a ray, which would turn it to where it goes
        var sweep = area.AddAbility(new MoveLine
        {
            From = area.Position, To = area.Position + (way * depth), Rotation = Move.RotationMode.NOT_ROTATE,
        });
        sweep.SetCustomSpeed(config.Speed);
        area.DelayInvoke(depth / config.Speed, area.OnRemove);
    }
}

/// <summary>Lines of sparks across the whole room, another pattern with every blow.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgElectricalGridCasting : CfgCastingAttack
{
    public Grid[] Sequence { get; init; } = [];

    /// <summary>One line; a ray reaches from wall to wall.</summary>
    public CfgAOE Aoe { get; init; } = new() { IsRay = true };

    public override IProjectileCfg ProjectileConfig => Aoe;

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ElectricalGridCastingAttack(this));

    public readonly record struct Grid(int Row, int Column);
}

public sealed class ElectricalGridCastingAttack(CfgElectricalGridCasting config) : CastingAttack
{
    /// <summary>Rays begin a little inside the wall, or they would end there.</summary>
    private const float FromWall = 0.1f;

    /// <summary>
    /// Not reset between actions, so the next action goes on with the pattern after the last one
    /// used.
    /// </summary>
    private int seqIndex;

    public override CfgCastingAttack CastingConfig => config;

    protected override void Hit(int index, int point)
    {
        // The remainder below would divide by zero on an empty sequence.
        if (config.Sequence.Length == 0)
            return;

        var (rows, columns) = config.Sequence[seqIndex++ % config.Sequence.Length];
        var size = Battle.Map.SizeInUnit;
        // Lines split the room evenly and leave the walls free: 3 rows in a depth of 20 lie at 5,
        // 10 and 15, and 2 columns in a width of 12 at -2 and 2. A count of 0 lays none.
        for (var i = 1; i <= rows; i++)
            Line(new Vector3(FromWall - (size.X / 2), 0, size.Y / (rows + 1) * i), Vector3.UnitX);
        for (var i = 1; i <= columns; i++)
            Line(new Vector3((size.X / (columns + 1) * i) - (size.X / 2), 0, FromWall), Vector3.UnitZ);

        void Line(Vector3 place, Vector3 direction) => CastProjectile(0, place, place, direction, lineCount: 1, bulletCount: 1);
    }
}

/// <summary>Lightning from its hands to those around; the ground shows how far it will reach.</summary>
[ClassName(ClassTag.ATTACK)]
public sealed record CfgElectricAttack : AttackConfigBase
{
    public CfgExploreElectric Electric { get; init; } = new();

    public override AbilityBase? Build(BattleObject owner) => Add(owner, new ElectricAttack(this));
}

public sealed class ElectricAttack(CfgElectricAttack config) : Attack
{
    public override AttackConfigBase Config => config;

    protected override void HitStart()
    {
        base.HitStart();
        // The disc has the range of the lightning and lasts until the blow; without a timeline
        // there is no such moment to show.
        if (Timeline != null)
            Warn(Effect.WarnDisc(config.Electric.Range, Timeline.SecondsToBlow)
                .To(Owner, EffectRootType.ANCHOR, EffectPositionType.FEET));
    }

    protected override void Hit(int index, int point)
    {
        // The target decides whether there is lightning at all, but it is not passed on: the
        // strike is given the hand and the electric config.
        if (TargetObject == null)
            return;

        var hands = Owner.GetAttackPoint(config.AttackAnim, point, Owner.Position);
        Bomb.Electric(Battle, Owner.Property!, hands, config.Electric, ignoreId: 0);
    }
}
