/*
 * Drops items as pictures and keeps them in one list until they are collected. Drop filters the
 * item and throws it once per count, each throw adding a model and perhaps a glow to the list.
 * Collect later sends the whole list to a target, announces what arrives and destroys the node,
 * which takes the pictures with it.
 */
using System.Numerics;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Battle.Drops;

/// <summary>Things that lie on the floor until the room is won, and then fly to the hero all together.</summary>
public sealed class FieldDropEffect : KComponentBase
{
    private readonly List<Kit> fxEffects = [];

    /// <summary>One picture; what is announced and what is heard when it arrives.</summary>
    private readonly record struct Kit(Visual Fx, KTableItem.Entry? Item, string CollectAudio);

    /// <summary>Lets each of some things fall somewhere around a place.</summary>
    public static List<FieldDropEffect> FieldDrop(BattleScene battle, IEnumerable<GameItem> drops, Vector3 position) =>
        [.. drops.Select(item => Drop(battle, item.ItemId, item.Count, position, range: 1))];

    /// <summary>
    /// Returns a component even for an unknown or unseen item. Its list is then empty, so Collect
    /// answers 0.
    /// </summary>
    public static FieldDropEffect Drop(BattleScene battle, int itemId, int count, Vector3 spawn, float range)
    {
        var drop = new Node("loot", battle.ThisLvObjectRoot).Add<FieldDropEffect>();
        if (KTableManager.GetItemByID(itemId) is not { } item || !IsSeen(battle, item))
            return drop;

        // A count of 3 makes three throws, each with its own place; zero or less makes none.
        for (var i = 0; i < count; i++)
        {
            var target = LootLook.FindPlace(battle, spawn, 0, range);
            drop.Throw(battle, item, spawn, target);
        }

        return drop;
    }

    /// <summary>Sends everything to the hero and answers how long the last thing flies.</summary>
    public float Collect(Node target, float speed)
    {
        var longest = 0f;
        foreach (var kit in fxEffects)
        {
            // Pictures share a speed, not a time: 10 units at speed 20 take 0.5 seconds, 4 units
            // take 0.2. Speed must be above zero, since it divides.
            var seconds = Vector3.Distance(kit.Fx.Node.Position, target.WorldPosition + LootLook.Chest) / speed;
            longest = MathF.Max(longest, seconds);
            LootLook.Collect(kit.Fx, target, seconds).Then(() => Arrive(kit));
        }

        // The node has to outlive the longest flight, because its end destroys the pictures.
        this.Delay(longest, Node.Destroy);
        return longest;
    }

    protected override void OnDestroy()
    {
        foreach (var kit in fxEffects)
            kit.Fx.Node.Destroy();
    }

    /// <summary>
    /// Iron shows only until the run's limit for it is reached; of the other currencies, just the
    /// four named here do.
    /// </summary>
    private static bool IsSeen(BattleScene battle, KTableItem.Entry item) => item.Type switch
    {
        ItemType.CURRENCY when item.Id == Currency.IRON => !battle.BattleGameData.IsDropCurrencyFull(Currency.IRON),
        ItemType.CURRENCY => item.Id is Currency.COIN or Currency.GEM or Currency.POINT or Currency.PART,
        _ => item.Type is ItemType.POTION or ItemType.EQUIPMENT or ItemType.FRAGMENT or ItemType.ALLOY or ItemType.TOOLS,
    };

    private void Throw(BattleScene battle, KTableItem.Entry item, Vector3 spawn, Vector3 target)
    {
        var look = LootLook.Of(item);
        var isPoint = item.Id == Currency.POINT;
        // Parts are a currency but count as things, so their arrival is announced.
        var isThing = item.Id == Currency.PART || item.Type is not (ItemType.CURRENCY or ItemType.POTION);
        Add(look.Model, isThing ? item : null, isThing ? "" : look.CollectSound);
        // The glow carries no item, so a thing is announced once though two pictures arrive.
        // Points take the glow of quality 1, whatever their own.
        if ((isThing || isPoint)
            && KTableManager.GetEquipmentQualityUpByID(isPoint ? 1 : item.Quality) is { DropEffect: not "" and var glow })
            Add($"effects/{glow}", null, look.CollectSound);
        KAudio.Instance.PlaySound(look.DropSound);

        void Add(string address, KTableItem.Entry? told, string sound) =>
            fxEffects.Add(new Kit(LootLook.DropFxBounce(battle, address, spawn, target), told, sound));
    }

    private void Arrive(Kit kit)
    {
        if (kit.Item != null)
            GetEventComp().Send(BattleEvents.OnPlayerCollectDrop.Create(kit.Item));
        KAudio.Instance.PlaySound(kit.CollectAudio);
    }
}
