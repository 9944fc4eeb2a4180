using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Engine.Timing;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// Something floats beside its owner and flies at an enemy now and then: for ever, or a while after a double tap.
/// </summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgFlySword : CfgOwnShots
{
    /// <summary>Skills of one group take turns, and so fly more often.</summary>
    public int Group { get; init; } = 1;

    /// <summary>Seconds after a double tap; 0 or less: for ever.</summary>
    public float Time { get; init; } = -1;

    /// <summary>Seconds between two flights with one of them, rounded up.</summary>
    public float Interval { get; init; } = 1;

    /// <summary>Seconds for which it takes aim where it floats.</summary>
    public float StayTime { get; init; }

    public string PlayerEffect { get; init; } = "";

    /// <summary>Where it floats: to the right of its owner, and above the ground.</summary>
    public Place EffectPos { get; init; } = new(0.7f, 1);

    /// <summary>Stands in for it until it is back: it returns from the first time to the second.</summary>
    public string BulletSpawnEffect { get; init; } = "";

    public float EffectTime { get; init; }

    public float PlayerEffectAppearTime { get; init; } = 0.5f;

    public Curve FlyCurve { get; init; } = Curve.Parse("0 0, 1 1");

    public string[] ShootAudios { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner)
    {
        var ability = owner.GetAbilities<FlySword>().Find(known => known.Group == Group) ?? owner.AddAbility(new FlySword(Group));
        ability.Add(this);
        return ability;
    }

    public readonly record struct Place(float X, float Y);
}

public sealed class FlySword(int group) : AbilityBase, IDoubleClickAbility
{
    private const float FollowShare = 0.2f;
    private const float Width = 0.2f;

    private readonly List<Sword> swords = [];
    private FxEffect floating;
    private FxEffect returning;
    private Vector3 place;
    private Vector3 returnFrom;
    private float timer;
    private float interval;
    private float removeTimer;
    private float awayTimer = float.MaxValue;
    private int index;

    public int Group => group;

    private CfgFlySword First => swords[0].Config;

    private bool IsAway => awayTimer < swords[index].Config.PlayerEffectAppearTime;

    public void Add(CfgFlySword config)
    {
        swords.Add(new Sword(config, new Emitter(this, config.Emitters, CastProjectile), config.Bullet.CreatePlugins()));
        interval = MathF.Ceiling(First.Interval / swords.Count);
        (timer, removeTimer) = (0, 0);
    }

    /// <summary>The hero was made anew: it goes on for the time that is left.</summary>
    public void Init(float time)
    {
        if (!Battle.DoubleTapTimes.TryGetValue(First.Id, out var since) || First.Time <= time - since)
            return;

        Active = true;
        removeTimer = time - since;
    }

    public bool OnDoubleClick(float time)
    {
        Battle.DoubleTapTimes[First.Id] = time;
        Active = true;
        removeTimer = 0;
        return true;
    }

    protected override void OnActive()
    {
        place = FloatingPlace();
        Float();
    }

    protected override void OnDeactive()
    {
        removeTimer = 0;
        floating.Remove();
        returning.Remove();
    }

    protected override void BattleUpdate()
    {
        removeTimer += First.Time > 0 ? BattleDeltaTime : 0;
        if (First.Time > 0 && removeTimer > First.Time)
        {
            Active = false;
            return;
        }

        var target = FindTarget();
        timer += BattleDeltaTime;
        if (timer > interval)
        {
            timer -= interval;
            if (target != null)
                Shoot(target);
        }

        Follow(target);
    }

    protected internal override void DestroyAbility()
    {
        floating.Remove();
        returning.Remove();
        base.DestroyAbility();
    }

    /// <summary>It also flies at whom its owner's weapon does not reach.</summary>
    private BattleObject? FindTarget() =>
        Owner.Soul?.GetAttackTarget() ?? Battle.FindNearestEnemy(Camp.PLAYER, null, place, float.MaxValue);

    private void Float()
    {
        if (!floating.IsAlive)
            floating = Effect.LoadFx(First.PlayerEffect).To(place);
    }

    private void Shoot(BattleObject target)
    {
        index = (index + 1) % swords.Count;
        swords[index].Emitter.Emit(Owner.Position, (target.Position - Owner.Position) with { Y = 0 }, target.Position);
    }

    private Vector3 FloatingPlace()
    {
        var right = Vector3.Cross(Vector3.UnitY, Owner.Forward);
        var wanted = Owner.Position + (right * First.EffectPos.X);
        return Battle.FindPointAvaliableInMap(Width, wanted) with { Y = First.EffectPos.Y };
    }

    private void Follow(BattleObject? target)
    {
        place = Vector3.Lerp(place, FloatingPlace(), FollowShare);
        var config = swords[index].Config;
        awayTimer += BattleDeltaTime;
        if (IsAway)
        {
            var share = (awayTimer - config.EffectTime) / MathF.Max(0.01f, config.PlayerEffectAppearTime - config.EffectTime);
            returning.To(Vector3.Lerp(returnFrom, place, config.FlyCurve.Evaluate(share)));
            return;
        }

        returning.Remove();
        Float();
        floating.To(place).Toward(target == null ? Owner.Forward : target.Position - Owner.Position);
    }

    private Projectile CastProjectile(
        int emitter, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount)
    {
        var (config, _, plugins) = swords[index];
        var from = place;
        var aim = target with { Y = from.Y };
        var made = config.CreateShot(Owner, FindTarget()?.BattleObjectId ?? 0, plugins);
        made.Position = from;
        made.TurnTo(aim - from);
        floating.Remove();
        returning.Remove();
        returning = Effect.LoadFx(config.BulletSpawnEffect).To(from).Toward(aim - from);
        (awayTimer, returnFrom) = (0, from);
        var launch = new ProjectileParam(emitter, Owner.Position, from, GameUtils.Normalized(aim - from), aim);

        // the wait is the shot's own: it ends with the shot, and not with whoever sent it
        made.DelayInvoke(config.StayTime, () =>
        {
            made.Launch(launch);
            PlayRandomSound(config.ShootAudios);
        });
        return made;
    }

    private sealed record Sword(CfgFlySword Config, Emitter Emitter, List<IProjectilePlugin> Plugins);
}
