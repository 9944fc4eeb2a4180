using System.Numerics;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Battle.Drops;

/// <summary>
/// A thing on the floor of a run that answers the hero: most things fly to him when he comes near, a weapon lets the
/// player choose.
/// </summary>
public sealed class AutoResponseEffect : KComponentBase
{
    private const float INTERVAL = 0.1f;
    private const float FLY_RES_SPEED = 20;
    private const float ShortestFlight = 0.1f;

    /// <summary>Straight ahead, whatever is bent would look like the cap of a mushroom on the light below it.</summary>
    private static readonly Quaternion Askew = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(60));

    private BattleSceneRL battleScene = null!;
    private LootLook look = null!;
    private Visual? fxDropBg;
    private float duration = 1;
    private bool stopAutoCollect;
    private bool isWeaponInResponse;
    private float weaponDistance;
    private float responseDistance;

    public KTableItem.Entry ItemEntry { get; private set; } = null!;

    /// <summary>The picture of the thing; null for what nobody can take.</summary>
    public Visual? FxIcon { get; private set; }

    /// <summary>Its number in the record of the room.</summary>
    public int Uid { get; private set; }

    public bool IsWeapon => ItemEntry.Type == ItemType.WEAPON;

    /// <summary>Throws a thing to a place somewhere around. Null when nobody knows the item.</summary>
    public static AutoResponseEffect? Drop(
        BattleSceneRL battle, int itemId, int udid, Vector3 spawn, float maxRange, float minRange)
    {
        var target = LootLook.FindPlace(battle, spawn, minRange, maxRange);
        return Put(battle, itemId, udid, spawn, target with { Y = 0 }, restore: false);
    }

    /// <summary>Puts a thing where it lay before.</summary>
    public static AutoResponseEffect? Restore(BattleSceneRL battle, int itemId, int udid, Vector3 spawn) =>
        Put(battle, itemId, udid, spawn, spawn, restore: true);

    /// <summary>The player takes this weapon: it flies into the hero's hands.</summary>
    public void OnCollectWeapon()
    {
        if (stopAutoCollect)
            return;

        stopAutoCollect = true;
        Collect();
    }

    /// <summary>The hero leaves: what flies to him, or is about to, arrives at once.</summary>
    public void Hurry()
    {
        if (stopAutoCollect || (!IsWeapon && FindDistance() <= responseDistance))
            Arrive();
    }

    // loot also flies while the battle stands still
    protected override void OnUpdate()
    {
        if (stopAutoCollect)
            return;

        duration += (float)Host.Time.Delta;
        if (duration < INTERVAL)
            return;

        duration = 0;
        var distance = FindDistance();
        if (IsWeapon)
            Announce(distance);
        else if (distance <= responseDistance)
            OnCollectWeapon();
    }

    protected override void OnDestroy()
    {
        if (isWeaponInResponse)
            Tell(isShow: false, int.MaxValue);
        FxIcon?.Node.Destroy();
        fxDropBg?.Node.Destroy();
    }

    private static AutoResponseEffect? Put(
        BattleSceneRL battle, int itemId, int udid, Vector3 spawn, Vector3 target, bool restore)
    {
        if (KTableManager.GetItemByID(itemId) is not { } item)
        {
            battle.Host.Log.Error("掉落错误", $"掉落物配错了，找不到物品，id:{itemId}");
            return null;
        }

        var drop = new Node("loot", battle.ThisLvObjectRoot) { Position = target }.Add<AutoResponseEffect>();
        (drop.battleScene, drop.ItemEntry, drop.Uid, drop.look) = (battle, item, udid, LootLook.Of(item));
        if (drop.IsWeapon)
            drop.responseDistance = KTableManager.GetWeaponTypeByID(item.SubId)?.ResponseDistance ?? 0;
        else if (item.Id is Currency.GEM or Currency.COIN_BATTLE || item.Type == ItemType.POTION || item.IsKept)
            drop.responseDistance = KTableUtil.GameConfigRl.CoinCollectDistance;
        else
            return drop;

        drop.FxIcon = Picture(drop.look.Model);
        if (drop.IsWeapon)
            drop.FxIcon.Node.Rotation = Askew;
        if (!restore)
        {
            // what was thrown is seen to land before it answers
            drop.duration = INTERVAL - LootLook.DURATION;
            KAudio.Instance.PlaySound(drop.look.DropSound);
        }

        if ((drop.IsWeapon || item.IsKept)
            && KTableManager.GetEquipmentQualityUpByID(item.Quality) is { WeaponDropEffect: not "" and var glow })
            drop.fxDropBg = Picture($"effects/{glow}");
        return drop;

        Visual Picture(string address) => restore
            ? LootLook.Show(battle, address, target)
            : LootLook.DropFxBounce(battle, address, spawn, target);
    }

    /// <summary>How far the hero is away. What nobody can take is out of reach.</summary>
    private float FindDistance() => FxIcon != null && battleScene.Player is { } hero
        ? GameUtils.DistanceXZ(hero.Position, FxIcon.Node.Position)
        : float.PositiveInfinity;

    private void Announce(float distance)
    {
        if (distance > responseDistance)
        {
            if (isWeaponInResponse)
                Tell(isShow: false, distance);
        }
        else if (!isWeaponInResponse || !GameUtils.FloatEqual(distance, weaponDistance))
        {
            weaponDistance = distance;
            Tell(isShow: true, distance);
        }
    }

    private void Tell(bool isShow, float distance)
    {
        isWeaponInResponse = isShow;
        battleScene.GetEventComp().Send(BattleEvents.OnWeaponInfoVisibleChanged.Create(this, isShow, distance));
    }

    private void Collect()
    {
        if (FxIcon == null || battleScene.Player is not { } hero)
            return;

        var way = Vector3.Distance(FxIcon.Node.Position, hero.Position + LootLook.Chest);
        LootLook.Collect(FxIcon, hero.View.Root, MathF.Max(ShortestFlight, way / FLY_RES_SPEED)).Then(Arrive);
    }

    private void Arrive()
    {
        battleScene.BattleGameDataRoguelike.PickDropLoot(Uid);
        if (ItemEntry.Type == ItemType.POTION)
            battleScene.OnGetPotion(1);
        else if (ItemEntry.IsKept)
            battleScene.GetEventComp().Send(BattleEvents.OnPlayerCollectDrop.Create(ItemEntry));
        if (!IsWeapon)
            KAudio.Instance.PlaySound(look.CollectSound);
        Node.Destroy();
    }
}
