using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Timing;
using Varrowmede.Player;

namespace Varrowmede.Battle.Drops;

/// <summary>How a thing looks on the floor, and how it sounds when it falls and when it is taken.</summary>
internal sealed record LootLook(string Model, string DropSound = "", string CollectSound = "")
{
    /// <summary>Seconds from the throw until a thing lies still.</summary>
    public const float DURATION = 0.5f;

    /// <summary>Where on the hero things arrive.</summary>
    public static readonly Vector3 Chest = new(0, 1.5f, 0);

    private const float BounceHeight = 4;

    /// <summary>Room that a thing needs between obstacles.</summary>
    private const float Size = 0.3f;

    /// <summary>Back a little first, and then the faster the nearer.</summary>
    private static readonly Curve dropItemCollectMoveCurve = Curve.Parse("0 0 -0.7, 0.25 -0.06 0.2, 1 1 2.2");

    private static readonly LootLook Coin = new("models/coin", "coin_drop", "coin_gain");

    public static LootLook Of(KTableItem.Entry item) => (item.Id, item.Type) switch
    {
        (Currency.COIN or Currency.COIN_BATTLE, _) => Coin,
        (Currency.GEM, _) => new("models/gem"),
        (Currency.IRON, _) => new("models/ingot"),
        (Currency.POINT, _) => new("models/star"),
        (_, ItemType.POTION) => new("models/heart", "potion_drop"),
        (_, ItemType.WEAPON) => Thing($"models/{KTableManager.GetWeaponTypeByID(item.SubId)?.Model}"),
        (_, ItemType.BLUEPRINT) => Thing("models/scroll"),
        _ => Thing("models/parcel"),
    };

    /// <summary>Shows a model or an effect at a place of the room, with which it ends at the latest.</summary>
    public static Visual Show(BattleScene battle, string address, Vector3 at)
    {
        var node = new Node(address, battle.ThisLvObjectRoot) { Position = at };
        if (address.StartsWith("effects/", StringComparison.Ordinal))
        {
            var effect = node.Add<EffectView>();
            effect.Play(address);
            return effect;
        }

        var model = node.Add<ModelView>();
        model.Show(address);
        return model;
    }

    /// <summary>Where a thing that falls somewhere around a place comes to lie.</summary>
    public static Vector3 FindPlace(BattleScene battle, Vector3 around, float minRange, float maxRange) =>
        battle.FindCastTargetRandomInCircle(around, minRange, maxRange, Obstacles.STONE | Obstacles.WATER, Size);

    /// <summary>Throws a picture up and lets it bounce until it lies at its place.</summary>
    public static Visual DropFxBounce(BattleScene battle, string address, Vector3 spawn, Vector3 target)
    {
        var picture = Show(battle, address, spawn);
        Tween.Of(0f, 1f, DURATION, Bounce).Run(picture);
        return picture;

        void Bounce(float r) =>
            picture.Node.Position = Vector3.Lerp(spawn, target, r) with { Y = BounceHeight * CurveUtils.BounceDrop(r) };
    }

    /// <summary>Sends a picture to the hero, from wherever its bounce has brought it.</summary>
    public static Tween Collect(Visual picture, Node hero, float seconds)
    {
        Tween.Kill(picture);
        return CurveUtils.FlyToTarget(picture, hero, seconds, Chest, dropItemCollectMoveCurve);
    }

    private static LootLook Thing(string model) => new(model, "item_drop", "item_collect");
}
