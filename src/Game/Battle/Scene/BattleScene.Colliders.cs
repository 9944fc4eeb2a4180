using Varrowmede.Battle.Entity;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Scene;

/// <content>The layers on which the colliders of battle objects meet.</content>
public abstract partial class BattleScene
{
    /// <summary>A collider that hurts whoever touches it.</summary>
    public static void SetupWeapon(ColliderBridge bridge, Camp camp)
    {
        SetupProjectile(bridge.Node, camp);
        bridge.Collider.IsTrigger = true;
    }

    /// <summary>A collider that stops the shots of the other side.</summary>
    public static void SetupShield(ColliderBridge bridge, Camp camp)
    {
        bridge.Node.Layer = camp == Camp.PLAYER ? LAYER_DR_PLAYER : LAYER_DR_MONSTER;
        bridge.Node.Tag = TAG_SHIELD;
        bridge.Collider.IsTrigger = true;
    }

    /// <summary>The area where an object is hit, and the body with which it stands in the way.</summary>
    public void SetupDamageReceiver(BattleObject obj, ColliderBridge bridge)
    {
        bridge.Collider.IsTrigger = true;
        if (obj.Camp is not (Camp.PLAYER or Camp.MONSTER))
        {
            // its node may have been somebody else's before
            bridge.Node.Layer = LayerOfProbes;
            obj.View.Body?.Node.Layer = LayerOfProbes;
            return;
        }

        var isOurs = obj.Camp == Camp.PLAYER;
        bridge.Node.Layer = isOurs ? LAYER_DR_PLAYER : LAYER_DR_MONSTER;
        if (obj.View.Body is not { } body)
            return;

        // monsters of kind 0 let the hero pass, those of kind 1 take more room than their feet need
        var collideType = obj.Property?.CollideType;
        body.Node.Layer = isOurs ? LAYER_PLAYER : collideType == 0 ? LAYER_DR_MONSTER : LAYER_MONSTER;
        if (!isOurs && collideType == 1)
            body.Shape = GroundShape.Circle(obj.GetRadius(BattleObject.RadiusType.TRIGGER));
    }

    /// <summary>Lets an object run through the hero, or stops it at him again.</summary>
    public void IgnoreMoveBlock(BattleObject obj, bool ignore)
    {
        if (obj.View.Body is { } body && Player?.View.Body is { } hero && body != hero)
            body.Ignore(hero, ignore);
    }
}
