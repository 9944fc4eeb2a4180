/*
 * Keeps monsters of one collide type out of its owner's trigger circle. Start registers it as a
 * collider listener; enter and stay contacts both end in Push, so the shove repeats while the
 * contact lasts.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Ability;

/// <summary>Shoves monsters aside that must not stand where its owner stands.</summary>
public sealed class PushEnemyAway : AbilityBase
{
    /// <summary>The kind of monsters that give way, see their table.</summary>
    private const int GivesWay = 2;

    protected override void Start() => Owner.AddColliderListener(this);

    protected override void TriggerEnter(ColliderBridge bridge, Collider other) => Push(other);

    protected override void TriggerStay(ColliderBridge bridge, Collider other) => Push(other);

    private void Push(Collider other)
    {
        // A monster whose body ignores the owner's body is left alone; if either has no body, it
        // is pushed.
        if (BattleObject.Of(other) is not Creature { Property.CollideType: GivesWay } creature || RushesThrough(creature))
            return;

        var way = (creature.Position - Owner.Position) with { Y = 0 };
        // Trigger radii 1 and 0.5 at a flat distance of 1.2 overlap by 0.3; from 1.5 on nothing
        // moves.
        var overlap = Owner.GetRadius(BattleObject.RadiusType.TRIGGER) + creature.GetRadius(BattleObject.RadiusType.TRIGGER) - way.Length();
        if (overlap > 0)
            creature.Move(way * overlap);
    }

    private bool RushesThrough(Creature creature) =>
        creature.View.Body is { } body && Owner.View.Body is { } own && body.Ignores(own);
}
