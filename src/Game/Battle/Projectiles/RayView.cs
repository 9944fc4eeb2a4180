using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;

namespace Varrowmede.Battle.Projectiles;

/// <summary>Draws its node out to the next obstacle: a beam.</summary>
public sealed class RayView : Component
{
    /// <summary>It reaches a little into the wall that stops it.</summary>
    private const float Overlap = 0.2f;

    /// <summary>What stops it.</summary>
    public Obstacles Obstacle { get; set; } = Obstacles.BORDER | Obstacles.STONE;

    /// <summary>Answers how long it is now.</summary>
    /// <param name="root">What it starts from in place of its owner.</param>
    public float RefreshRay(BattleObject owner, float width, Node? root)
    {
        var asked = BattleEvents.GetRaySize.Create(owner);
        owner.Send(asked);
        var start = root?.WorldPosition ?? owner.Position;
        var direction = root == null ? owner.Forward : Vector3.Transform(Vector3.UnitZ, root.WorldRotation);
        var length = owner.Battle.NearestRayDistance(owner.Camp, start, direction, width, Obstacle) + Overlap;
        Node.Scale = new Vector3(asked.size, asked.size, length);
        if (root != null)
            (Node.WorldPosition, Node.WorldRotation) = (start, root.WorldRotation);
        return length;
    }
}

/// <summary>Its owner's rays are wider.</summary>
public sealed record CfgAdjustRay : SkillConfig
{
    public float Size { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new AdjustRay(this));
}

public sealed class AdjustRay(CfgAdjustRay cfg) : AbilityBase
{
    protected override void Awake() => Listen<BattleEvents.GetRaySize>(asked =>
    {
        if (asked.owner is AOE area && area.SourceProperty.OwnerBattleObjectId == Owner.BattleObjectId)
            asked.size += cfg.Size;
    });
}

/// <summary>Its owner's lightning jumps farther and strikes harder.</summary>
public sealed record CfgAdjustElectric : SkillConfig
{
    public float RangeValue { get; init; }

    public float DamageValue { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility(new AdjustElectric(this));
}

public sealed class AdjustElectric(CfgAdjustElectric cfg) : AbilityBase
{
    protected override void Awake() => Listen<BattleEvents.TryGetElectricParam>(asked =>
    {
        if (asked.property.OwnerBattleObjectId != Owner.BattleObjectId)
            return;

        asked.rangeParam += cfg.RangeValue;
        asked.damageParam += cfg.DamageValue;
    });
}
