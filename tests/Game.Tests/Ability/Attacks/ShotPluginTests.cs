/*
 * Plug-ins and skills that change shots are tested in a small hall, judged by the health a ghoul
 * loses, by the path of a shot or by what is left in the scene. Begin puts hero and ghoul in place
 * and leaves an inactive gun in the attack field. Shoot switches that gun on and returns a bullet,
 * Tick moves the scene on, and HitsOn turns lost health into a number of hits. Begin has to run
 * first, because Shoot and the tests that add further plug-ins use the field it fills.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ability.Attacks;

/// <summary>Kinds of skills that change the flight of shots, without a file of their own.</summary>
public sealed class ShotPluginTests : FightTest
{
    private const int DustGhoul = 1101;

    /// <summary>
    /// Filled by Begin, so it is null until a test has called that.
    /// </summary>
    private FixedCastingAttack attack = null!;

    [Fact]
    public void A_boomerang_hits_twice_and_comes_back()
    {
        // The ghoul stands 3 before the hero, so a way of 5 leads the shot through him before it
        // turns, and it can hit him again coming back.
        var victim = Begin(new CfgBoomerang(), new CfgBullet { MoveDistance = 5 });
        var shot = Shoot();
        while (HitsOn(victim) < 2 && !shot.IsGone)
            Tick();
        // The hero steps aside only after the second hit. The shot must therefore end where he is
        // now, not where it was fired.
        Hero.MoveTo(new Vector3(2, 0, 1));
        var place = shot.Position;
        // The position is taken before each tick, so the last one kept is from just before the
        // shot was gone.
        for (; !shot.IsGone; Tick())
            place = shot.Position;
        Assert.Equal(2, HitsOn(victim));
        Assert.InRange(GameUtils.DistanceXZ(Hero.Position, place), 0, 0.4f);
    }

    [Fact]
    public void A_boomerang_that_also_pierces_and_hops_is_no_weaker()
    {
        var victim = Begin(new CfgBoomerang(), new CfgBullet { MoveDistance = 5 });
        // With Scale 0, a weakening by the piercing would leave the hit on the way back worth
        // nothing, and the count would be 1 instead of 2.
        attack.AddProjectilePlugin(new CfgPiercingAttack { Scale = 0 }.CreateProjectilePlugin());
        attack.AddProjectilePlugin(new CfgBounceBetweenObject { Count = 1 }.CreateProjectilePlugin());
        Shoot();
        Tick(2);
        Assert.Equal(2, HitsOn(victim));
    }

    [Fact]
    public void A_boomerang_that_also_bounces_comes_back_from_a_wall()
    {
        Begin(new CfgBoomerang());
        attack.AddProjectilePlugin(new CfgRebound { Times = 2 }.CreateProjectilePlugin());
        var shot = Shoot();
        var place = shot.Position;
        // Leaving the map ends the loop too, so a shot that flew out through the wall fails on its
        // last place inside instead of being followed further.
        for (; !shot.IsGone && Scene.InMap(shot.Position); Tick())
            place = shot.Position;
        Assert.InRange(GameUtils.DistanceXZ(Hero.Position, place), 0, 0.4f);
    }

    [Fact]
    public void A_shot_through_the_wall_does_not_fly_for_ever()
    {
        Begin(null);
        // Neither walls nor enemies stop this shot, so something else has to end it within 5.
        attack.AddProjectilePlugin(new ThroughObstacleAndEnemyAttack());
        var shot = Shoot();
        Tick(5);
        Assert.True(shot.IsGone);
    }

    [Fact]
    public void What_is_lobbed_aside_comes_down_aside()
    {
        var victim = Begin(
            null, new CfgBullet { MoveType = BattleMoveType.Parabolic, CollisionWithCreature = false, ExplodeRadius = 1 });
        // The shots to the sides must land beyond the blast radius of 1 around the ghoul. If they
        // curved in to the target as well, he would be hit more than once.
        new CfgAddAttackDirection { Group = EmitterGroup.SIDE }.Build(Hero);
        Shoot();
        Tick(2);
        Assert.Equal(1, HitsOn(victim));
    }

    [Fact]
    public void A_shot_can_circle()
    {
        Begin(null, new CfgBullet { MoveType = BattleMoveType.Round, RoundParam = new(Radius: 1, AngularSpeed: 180) });
        var shot = Shoot();
        var start = shot.Position;
        // At 180 degrees per unit of time the shot has turned by 198 degrees after 1.1. On a
        // circle of radius 1 that is 1 - cos 198°, about 1.95 to the side, close to the full
        // diameter of 2.
        Tick(1.1f);
        Assert.InRange(shot.Position.X - start.X, 1.8f, 2.1f);
    }

    [Fact]
    public void Blasts_side_by_side_are_as_weak_as_their_shots()
    {
        // MoveDistance 3 is just the way from the hero at 1 to the ghoul at 4, so the shots burst
        // beside him without touching him.
        var victim = Begin(null, new CfgBullet { CollisionWithCreature = false, MoveDistance = 3, ExplodeRadius = 1 });
        new CfgAddAttackDirection { Damping = 0.5f }.Build(Hero);
        Shoot();
        Tick(2);
        // Two blasts of half strength add up to one hit, 0.5 + 0.5. Blasts that ignored the
        // damping would give 2.
        Assert.Equal(1, HitsOn(victim));
    }

    [Fact]
    public void A_shot_becomes_a_burst()
    {
        Begin(new CfgBulletSplitAfterTime { FlyTime = 0.2f, AttackAnim = "", Emitters = [new(-30), new(0), new(30)] });
        var shot = Shoot();
        // Long enough for the split at 0.2, and short enough that the three pieces are still
        // flying when they are counted.
        Tick(0.34f);
        Assert.True(shot.IsGone);
        Assert.Equal(3, Scene.Objects.OfType<Bullet>().Count());
    }

    [Fact]
    public void A_rocket_bursts_at_an_enemy_and_at_the_wall_behind_him()
    {
        var burst = new CfgExplodeWrapper { Config = CfgExplode.Direct(radius: 2, scale: 1, fx: "", fxLifeTime: 0) };
        // At speed 1000 the whole hall is crossed in about 0.009, so the enemy and the wall both
        // have to be noticed even when they fall into one tick.
        var victim = Begin(burst, new CfgBullet { BulletSpeed = 1000 });
        // Close to the far wall, so that a blast of radius 2 there reaches him too.
        victim.MoveTo(new Vector3(0, 0, 9.5f));
        Shoot();
        Tick(0.3f);
        Assert.Equal(2, HitsOn(victim));
    }

    [Fact]
    public void Whom_two_cards_deal_anew_at_once_keeps_his_wounds()
    {
        // The only id to choose is his own kind, so the new monster cannot be told from the old
        // one by its kind, only by the old one being gone.
        var victim = Begin(new CfgTransgenic { Ids = [DustGhoul] });
        var other = Stand(3, 8, DustGhoul);
        new CfgAddAttackDirection { Damping = 0 }.Build(Hero);
        Shoot();
        Tick(1);
        Assert.True(victim.IsGone);
        // Single throws unless exactly one monster besides the bystander is left, so this also
        // proves that two shots at once did not make two new ones.
        Assert.Equal(1, HitsOn(Scene.Monsters.Single(monster => monster != other)));
    }

    [Fact]
    public void Damage_grows_with_the_time_in_the_air()
    {
        var victim = Begin(new CfgTimeChangeDamage { MinScale = 1, MaxScale = 3, MaxTime = 0.1f });
        Shoot();
        Tick(1);
        // One shot counts as 3 here, because HitsOn measures damage and not contacts: the flight
        // over 3 outlasts MaxTime, so the scale has reached its upper end.
        Assert.Equal(3, HitsOn(victim));
    }

    [Fact]
    public void A_trail_turns_with_its_shot_and_stays_for_a_while()
    {
        var trail = new CfgBulletTrail { TrailConfig = new TrailConfig { Aoe = new CfgAOE { Radius = 0.3f, AoeDuration = 3 } } };
        // The shot itself passes through the ghoul, so the health he loses comes from the trails.
        var victim = Begin(trail, new CfgBullet { CollisionWithCreature = false });
        attack.AddProjectilePlugin(new CfgRebound { Times = 1 }.CreateProjectilePlugin());
        var shot = Shoot();
        Tick(2.2f);
        Assert.True(shot.IsGone);
        // One trail for the way out and one for the way back after the bounce, each hurting him
        // once.
        Assert.Equal(2, Scene.Objects.OfType<AOE>().Count());
        Assert.Equal(2, HitsOn(victim));
        // By now 4.2 have passed, and the second trail has outlived its duration of 3 as well.
        Tick(2);
        Assert.Empty(Scene.Objects.OfType<AOE>());
    }

    [Fact]
    public void Shots_from_the_wall_fly_like_from_a_mirror()
    {
        Begin(null);
        var mirror = new ReboundShoot(new CfgReboundShoot { Times = 3 });
        var shot = Shoot();
        Tick(0.2f);
        // Switching it on is what throws the new shots, so it is held back until the hit has been
        // reported.
        shot.AddAbility(mirror).Active = false;
        // The wall's normal points back at the hero, against the flight along +Z. Mirrored shots
        // therefore fly along -Z.
        mirror.OnHitObstacle(shot, shot.Position, -Vector3.UnitZ);
        mirror.Active = true;
        var thrown = Scene.Objects.OfType<Bullet>().Where(other => other != shot).ToList();
        Assert.Equal(3, thrown.Count);
        Assert.All(thrown, back => Assert.True(back.Forward.Z < -0.99f));
    }

    [Fact]
    public void Stars_fall_on_whom_the_owner_shoots()
    {
        // The hero's own shot cannot hurt the ghoul, so all three hits come from the stars.
        var victim = Begin(null, new CfgBullet { CollisionWithCreature = false });
        var stars = new CfgShootingStar { TriggerRate = 1, Count = 3, TimeInterval = 0.1f, DelayTime = 0.2f, Damping = 1 };
        stars.Build(Hero);
        Tick();
        Shoot();
        Tick(1);
        Assert.Equal(3, HitsOn(victim));
    }

    [Fact]
    public void A_blade_wipes_the_enemys_shots_away()
    {
        var victim = Begin(null);
        var shots = SkillConfig.AddSubAbility<FixedCastingAttack>(victim, 111041)!;
        var blade = SkillConfig.AddSubAbility<KnifeAttack>(Hero, 3104)!;
        Tick(0.1f);
        shots.TargetObject = Hero;
        // Without an animation the shot leaves as soon as the attack is active, and the next lines
        // can look for it without a tick.
        shots.Option = Attack.AnimOption.NO_ANIM;
        shots.Active = true;
        var shot = Assert.Single(Scene.Objects.OfType<Bullet>());
        Scene.EraseBullets(blade, 2);
        // A shot that had not been erased would have time to cross the 3 between them and hurt the
        // hero.
        Tick(1);
        Assert.True(shot.IsGone);
        Assert.Equal(Hero.Life!.MaxHp, Hero.Life.CurrentHp);
    }

    [Fact]
    public void A_charged_attack_comes_when_the_weapon_is_full()
    {
        HaveWills = true;
        Begin(null);
        var weapon = ((SoulPlayer)Hero.Soul!).CurrentWeapon!;
        var blow = (RechargeCloseAttack)new CfgRechargeCloseAttack { AttackAnim = "", RechargeTime = 2 }.Build(Hero)!;
        // Selecting the attack makes its RechargeTime of 2 the energy that the weapon needs.
        blow.OnSelected();
        Tick(0.1f);
        weapon.Energy = 2;
        Assert.Equal((2, 1), (weapon.NeededEnergy, blow.TriggerChance));
        // The blow uses up the full charge, so its chance falls from 1 back to 0.
        blow.Active = true;
        Assert.Equal(0, blow.TriggerChance);
    }

    /// <summary>Puts a ghoul before the hero, whose gun has the plug-in.</summary>
    private Creature Begin(object? plugin, CfgBullet? bullet = null)
    {
        OpenHall(7, 9);
        Hero.MoveTo(new Vector3(0, 0, 1));
        Hero.TurnTo(Vector3.UnitZ);
        var victim = Scene.CreateMonster(new Vector3(0, 0, 4), DustGhoul)!;
        // Inactive at first, so that plug-ins can still be added before anything is fired. Direct
        // damage keeps the loss in whole multiples of the hero's Damage, which HitsOn relies on.
        attack = Hero.AddAbility(new FixedCastingAttack(new CfgFixedBulletAttack
        {
            AttackAnim = "", LockTarget = true, DamageCalc = DamageCalType.DIRECT, Bullet = bullet ?? new CfgBullet(),
        }) { Active = false });
        // Anything that is not a plug-in config is passed over silently, null included.
        if (plugin is IProjectilePluginConfig config)
            attack.AddProjectilePlugin(config.CreateProjectilePlugin());
        Tick(0.3f);
        attack.TargetObject = victim;
        return victim;
    }

    /// <summary>
    /// Takes the bullet standing last among the scene's objects. If the attack fires several at
    /// once this is only one of them, and if it fires none, Last throws.
    /// </summary>
    private Bullet Shoot()
    {
        attack.Active = true;
        return Scene.Objects.OfType<Bullet>().Last();
    }

    /// <summary>
    /// Measures lost health in units of the hero's present Damage and rounds it: with Damage 10, a
    /// loss of 20 is 2 hits. A skill that changes Damage between hit and count would distort the
    /// result.
    /// </summary>
    private int HitsOn(Creature victim) =>
        (int)MathF.Round((victim.Life!.MaxHp - victim.Life.CurrentHp) / Hero.Property!.GetFloat(PName.Damage));
}
