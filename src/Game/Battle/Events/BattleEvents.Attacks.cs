using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Meta;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Events;

/// <content>Attacks, shots and weapons.</content>
public static partial class BattleEvents
{
    /// <summary>An attack of the owner begins.</summary>
    public sealed class BeginHit : OwnerEvent<BeginHit>;

    public sealed class OnAttackEnd : ObjectEvent<OnAttackEnd>;

    public sealed class OnBattleObjectShoot : KGameEventBaseNoDefaultCreate<OnBattleObjectShoot>, IEventAbout
    {
        public BattleObject? target;
        public BattleObject owner = null!;

        /// <summary>Shots taken from the magazine.</summary>
        public int costBullet;

        public object? About => owner;

        public static OnBattleObjectShoot Create(BattleObject owner, BattleObject? target, int costBullet) =>
            Create((owner, target, costBullet), static (made, v) => (made.owner, made.target, made.costBullet) = v);
    }

    /// <summary>Shots were taken from the magazine for something else than a shot.</summary>
    public sealed class OnBattleObjectCostBullet : KGameEventBaseNoDefaultCreate<OnBattleObjectCostBullet>, IEventAbout
    {
        public BattleObject owner = null!;
        public int costBullet;

        public object? About => owner;

        public static OnBattleObjectCostBullet Create(BattleObject owner, int costBullet) =>
            Create((owner, costBullet), static (made, v) => (made.owner, made.costBullet) = v);
    }

    /// <summary>A shot hurt somebody. Whoever clears <see cref="isRemove"/> lets it fly on.</summary>
    public sealed class OnBulletHurtTarget : KGameEventBaseNoDefaultCreate<OnBulletHurtTarget>, IEventAbout
    {
        public BattleObject bullet = null!;
        public bool isCrital;
        public bool isRemove;

        public object? About => bullet;

        public static OnBulletHurtTarget Create(BattleObject bullet, bool isCrital) =>
            Create((bullet, isCrital), static (made, v) =>
                (made.bullet, made.isCrital, made.isRemove) = (v.bullet, v.isCrital, true));
    }

    /// <summary>The way of a shot that can be caught: it left, hit somebody, hit an obstacle.</summary>
    public sealed class OnBulletLunch : ObjectEvent<OnBulletLunch>;

    public sealed class OnBulletHitTarget : ObjectEvent<OnBulletHitTarget>;

    public sealed class OnBulletHitObstacle : ObjectEvent<OnBulletHitObstacle>;

    /// <summary>Something begins to fall, and the ground below it can be marked.</summary>
    public sealed class CreateDropTarget : ObjectEvent<CreateDropTarget>;

    /// <summary>Asks what skills add to the lightning of a creature.</summary>
    public sealed class TryGetElectricParam : KGameEventBaseNoDefaultCreate<TryGetElectricParam>, IEventAbout
    {
        public float rangeParam;
        public float damageParam;
        public BattleProperty property = null!;

        public object? About => property;

        public static TryGetElectricParam Create(BattleProperty property) =>
            Create(property, static (made, value) => (made.property, made.rangeParam, made.damageParam) = (value, 0, 0));
    }

    /// <summary>Asks for the width of somebody's ray.</summary>
    public sealed class GetRaySize : KGameEventBaseNoDefaultCreate<GetRaySize>, IEventAbout
    {
        public float size;
        public BattleObject owner = null!;

        public object? About => owner;

        public static GetRaySize Create(BattleObject owner) =>
            Create(owner, static (made, value) => (made.owner, made.size) = (value, 1));
    }

    /// <summary>Asks what skills make of a share of the owner's magazine: how much is filled in,</summary>
    public sealed class TryGetBulletPct : MagazineQuestion<TryGetBulletPct>;

    /// <summary>how much a shot takes,</summary>
    public sealed class TryGetBulletCostPct : MagazineQuestion<TryGetBulletCostPct>;

    /// <summary>how much more it holds,</summary>
    public sealed class TryGetBulletMaxCountPct : MagazineQuestion<TryGetBulletMaxCountPct>;

    /// <summary>and how much longer it takes to fill.</summary>
    public sealed class TryGetCartridgeChangeTimePct : MagazineQuestion<TryGetCartridgeChangeTimePct>;

    public abstract class MagazineQuestion<T> : KGameEventBaseNoDefaultCreate<T>, IEventAbout
        where T : MagazineQuestion<T>, new()
    {
        public float pct;

        /// <summary>The magazine.</summary>
        public AbilityBase holder = null!;

        public object? About => holder.Owner;

        public static T Create(AbilityBase holder, float pct = 0) =>
            Create((holder, pct), static (made, v) => (made.holder, made.pct) = v);
    }

    /// <summary>The owner's magazine holds another number of shots now.</summary>
    public sealed class BulletMaxCountChange : OwnerEvent<BulletMaxCountChange>;

    /// <summary>The hero may shoot. Listeners add the effects that show at his feet one after another.</summary>
    public sealed class OnPlayerCanShoot : KGameEventBase<OnPlayerCanShoot>
    {
        public readonly List<string> initEffects = [];

        public static new OnPlayerCanShoot Create()
        {
            var made = KGameEventBase<OnPlayerCanShoot>.Create();
            made.initEffects.Clear();
            return made;
        }
    }

    /// <summary>The battle runs at another speed.</summary>
    public sealed class TimeScaleChange : KGameEventBaseNoDefaultCreate<TimeScaleChange>
    {
        public float scale;

        public static TimeScaleChange Create(float scale) => Create(scale, static (made, value) => made.scale = value);
    }

    public sealed class OnWeaponChanged : KGameEventBaseNoDefaultCreate<OnWeaponChanged>
    {
        public KTableItem.Entry newWeapon = null!;

        /// <summary>The hero was made anew for it.</summary>
        public bool recreatePlayer;

        public static OnWeaponChanged Create(KTableItem.Entry newWeapon, bool recreatePlayer) =>
            Create((newWeapon, recreatePlayer), static (made, v) => (made.newWeapon, made.recreatePlayer) = v);
    }

    /// <summary>Asks to put another weapon into the hero's hands.</summary>
    public sealed class ReplaceWeapon : WeaponEvent<ReplaceWeapon>;

    /// <summary>The hero was given a weapon.</summary>
    public sealed class GetNewWeapon : WeaponEvent<GetNewWeapon>;

    public abstract class WeaponEvent<T> : KGameEventBaseNoDefaultCreate<T>
        where T : WeaponEvent<T>, new()
    {
        public KTableItem.Entry newWeapon = null!;

        public static T Create(KTableItem.Entry newWeapon) => Create(newWeapon, static (made, value) => made.newWeapon = value);
    }

    /// <summary>The hero stands near enough to a weapon to take it.</summary>
    public sealed class OnCanPickWeapon : KGameEventBaseNoDefaultCreate<OnCanPickWeapon>
    {
        public int weaponId;

        public static OnCanPickWeapon Create(int weaponId) => Create(weaponId, static (made, value) => made.weaponId = value);
    }

    /// <summary>Asks to lay a weapon on a cell of the room.</summary>
    public sealed class CreateWeapon : KGameEventBaseNoDefaultCreate<CreateWeapon>
    {
        public Cell coordinate;
        public int weaponId;

        public static CreateWeapon Create(Cell coordinate, int weaponId) =>
            Create((coordinate, weaponId), static (made, v) => (made.coordinate, made.weaponId) = v);
    }
}
