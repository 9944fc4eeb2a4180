/*
 * Answers deaths in battle with states, blasts, last attacks or shots. OnDeathSkill hears of each
 * destroyed object, keeps creatures that were killed, and calls OnSelfDeath or OnEnemyDeath; the
 * skills override the one they need. Those for fallen enemies act at the place of the fallen but
 * with the owner's property. DeathCast works through a dummy instead, since its owner is gone, and
 * KillSelfAfterAttack clears that dummy away when its attacks are over.
 */
using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Data;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>Acts when its owner or one of his enemies is beaten. Whoever leaves in another way does not count.</summary>
public abstract class OnDeathSkill<TConfig> : Passive<TConfig>
    where TConfig : SkillConfig
{
    /// <summary>
    /// Listens in Awake, so a skill with a Start of its own does not replace this; one that
    /// overrides Awake must call the base or it hears of no death.
    /// </summary>
    protected override void Awake() => Listen<BattleEvents.OnBattleObjectDestroy>(OnDestroy);

    protected virtual void OnSelfDeath() { }

    protected virtual void OnEnemyDeath(Creature fallen) { }

    private void OnDestroy(BattleEvents.OnBattleObjectDestroy gone)
    {
        if (gone.reason != DestroyBattleObjectReason.KILLED || gone.obj is not Creature fallen)
            return;

        // The owner is tested first, since the camps are compared only for others. Creatures of
        // his own camp and those of the chest type lead to neither call.
        if (fallen == Owner)
            OnSelfDeath();
        else if (fallen.Camp != Owner.Camp && fallen.Property!.CreatureType != KTableUtil.CREATUR_TYPE_HIT_CHEST)
            OnEnemyDeath(fallen);
    }
}

/// <summary>Whoever falls lays a state on those of his own around him.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDeathRangeBuff : SkillConfig
{
    public float Range { get; init; }

    public int BuffId { get; init; }

    public string Effect { get; init; } = "";

    public float EffectTime { get; init; } = 1;

    public string Audio { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<DeathAddBuffInRange>().With(this);
}

public sealed class DeathAddBuffInRange : OnDeathSkill<CfgDeathRangeBuff>
{
    protected override void OnEnemyDeath(Creature fallen)
    {
        Effect.LoadFx(Config.Effect).To(fallen.Position).LifeTime(Config.EffectTime);
        KAudio.Instance.PlaySound(Config.Audio);
        // The circle lies around the fallen one, while the camp and the property are the owner's:
        // he decides who counts as an enemy and from whom the state comes.
        Battle.ApplyToNearbyEnemies(
            Owner.Camp, fallen.Position, Config.Range,
            other => ContinueEffectRunner.Add(Config.BuffId, other, Owner.Property), fallen.BattleObjectId);
    }
}

/// <summary>Whoever falls bursts among his own.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDeathBomb : SkillConfig
{
    public float Range { get; init; } = 3;

    /// <summary>Times the damage of the skill's owner.</summary>
    public float Scale { get; init; }

    public string Effect { get; init; } = "explosion";

    public float EffectTime { get; init; } = 1;

    public string Audio { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<DeathBomb>(owner).With(this);
}

public sealed class DeathBomb : OnDeathSkill<CfgDeathBomb>
{
    protected override void OnEnemyDeath(Creature fallen)
    {
        var blast = CfgExplode.Direct(Config.Range, Config.Scale, Config.Effect, Config.EffectTime, Config.Audio);
        // The filter leaves out the fallen one, who is at the very centre of the blast.
        Bomb.Explode(blast, Battle, Owner.Property!, fallen.Position, (enemy, _, _) => enemy != fallen);
    }
}

/// <summary>Its owner strikes once more when he falls.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDeathCast : SkillConfig
{
    public int[] SkillIds { get; init; } = [];

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<DeathCast>(owner).With(this);
}

public sealed class DeathCast : OnDeathSkill<CfgDeathCast>
{
    protected override void OnSelfDeath()
    {
        var property = Owner.Property!;
        // The attacks need a living body in the battle; the dummy stands where the owner fell and
        // uses his property.
        var dummy = Battle.CreateDummy(Owner.Position, property);
        property.OwnerBattleObjectId = Owner.BattleObjectId; // what happens in his name is still his doing
        var end = dummy.AddAbility<KillSelfAfterAttack>();
        foreach (var id in Config.SkillIds)
        {
            // An id that yields no Attack is passed over, and the others still strike.
            if (SkillConfig.AddSubAbility<Attack>(dummy, id) is not { } attack)
                continue;

            attack.Option = Attack.AnimOption.NO_ANIM;
            attack.BeginAt(Battle.AttackTarget(Owner, null));
            // Added once begun, because KillSelfAfterAttack judges by Active and would take an
            // attack that has not started for a finished one.
            end.Attacks.Add(attack);
        }
    }
}

/// <summary>Takes its owner out of the battle as soon as none of these attacks goes on.</summary>
public sealed class KillSelfAfterAttack : AbilityBase
{
    public List<Attack> Attacks { get; } = [];

    protected override void BattleUpdate()
    {
        // An empty list counts as finished, so a dummy that got no attack leaves at its first
        // update. DISAPPEAR keeps this from being taken for a kill by the death skills.
        if (!Attacks.Exists(attack => attack.Active))
            Battle.DestroyBattleObject(Owner, DestroyBattleObjectReason.DISAPPEAR);
    }
}

/// <summary>Whoever falls lets shots fly.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDeathNova : CfgOwnShots
{
    public string BulletSpawnEffect { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<DeathNova>(owner).With(this);
}

public sealed class DeathNova : OnDeathSkill<CfgDeathNova>
{
    private const float AimDistance = 10;

    /// <summary>
    /// Made once in Start and handed to every shot of this ability, so whatever a plugin remembers
    /// is common to them.
    /// </summary>
    private List<IProjectilePlugin> plugins = [];
    private Emitter emitter = null!;

    protected override void Start()
    {
        base.Start();
        (plugins, emitter) = (Config.Bullet.CreatePlugins(), new Emitter(this, Config.Emitters, CastProjectile));
    }

    protected override void OnEnemyDeath(Creature fallen)
    {
        var place = BattleEffectPlayer.GetBtObjPosition(fallen, EffectPositionType.BODY);
        Effect.LoadFx(Config.BulletSpawnEffect).To(place);
        // A fallen enemy gives no aim, so the direction is fixed along the Z axis.
        emitter.Emit(place, Vector3.UnitZ, Vector3.UnitZ * AimDistance);
    }

    private Projectile CastProjectile(
        int emitter, Vector3 spawn, Vector3 target, Vector3 direction, int lineCount, int bulletCount)
    {
        var made = Config.CreateShot(Owner, targetId: 0, plugins);
        // the fallen one shoots, not the owner far away: nobody between them is hit
        made.Launch(new ProjectileParam(emitter, spawn, spawn, direction, target with { Y = spawn.Y }));
        return made;
    }
}
