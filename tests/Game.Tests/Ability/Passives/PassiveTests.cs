/*
 * Tries passive skills in a running fight: a test teaches the hero a skill, places monsters, and
 * then strikes, sends battle events or lets time pass. The base class has set the stage before,
 * with the hero at (0, 0, 4) in an empty hall and his critical chance lowered by 1, so that hits
 * are plain unless a test raises it. Results are read from properties, missing health or the log,
 * where a skill learned twice leaves a complaint. Wounds add up over a test, so later expectations
 * include earlier hits.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ability.Passives;

public sealed class PassiveTests : SkilledFightTest
{
    /// <summary>
    /// Read anew on each use, so a test that compares has to keep the old value in a local first.
    /// </summary>
    private float Strength => Hero.Property!.GetFloat(PName.Damage);

    [Fact]
    public void Attacks_of_the_right_weapon_come_once_more()
    {
        // The weapon in hand does not count as a pistol, so this skill alone gives no repetition;
        // the second one, which also names rifles, does.
        Learn(new CfgMultiAttack { WeaponType = WeaponType.PISTOL });
        Assert.Equal(0, Times());
        Learn(new CfgMultiAttack { WeaponType = WeaponType.RIFLE | WeaponType.PISTOL, Chance = 0.3f });
        // Sent twice because the repetition has to be set and not added up: two changes of weapon
        // still give 1.
        Scene.Bus.Send(BattleEvents.OnWeaponChanged.Create(KTableManager.GetItemByID(OldFaithful)!, false));
        Scene.Bus.Send(BattleEvents.OnWeaponChanged.Create(KTableManager.GetItemByID(OldFaithful)!, false));
        Assert.Equal(1, Times());
        Assert.Contains(Log, IsComplaint);

        int Times() => Hero.GetAbility<FixedCastingAttack>()!.Repetition.Times;
    }

    [Fact]
    public void A_steady_hand_is_as_steady_with_the_next_weapon()
    {
        var before = Hero.Property!.GetFloat(PName.Critical);
        // The bonus must be there exactly once after the change of weapon: neither lost, nor 0.16
        // because it was applied again.
        Learn(new CfgOldShooter { DitherScale = -0.5f, Critical = 0.08f });
        Scene.Bus.Send(BattleEvents.OnWeaponChanged.Create(KTableManager.GetItemByID(OldFaithful)!, false));
        Assert.Equal(before + 0.08f, Hero.Property.GetFloat(PName.Critical), 0.001f);
    }

    [Fact]
    public void Another_attack_goes_along_when_it_is_rested()
    {
        Learn(new CfgTriggerExtraAttack { Chance = 1, Cd = 1, AttackId = 3101 });
        Stand(0, 6);
        var extra = Hero.GetAbility<TriggerExtraAttack>()!;
        var fired = 0;
        extra.OnTrigger = () => fired++;
        // A whole cooldown passes before the first event. The five events then come 0.4 apart: the
        // one at 0 fires, those at 0.4 and 0.8 are too early, 1.2 fires, and 1.6 is too early
        // again, which makes 2.
        Tick(1);
        for (var i = 0; i < 5; i++)
        {
            Scene.Bus.Send(BattleEvents.BeginHit.Create(Hero));
            Tick(0.4f);
        }

        Assert.Equal(2, fired);
    }

    [Fact]
    public void Whoever_walks_leaves_something_that_hurts()
    {
        // The hero steps on the monster's place, waits two intervals and goes away further than
        // MinDistance; the area he leaves lasts 3 seconds and so is still there when the wounds
        // are counted.
        var seeds = new SeederConfig { Interval = 0.1f, MinDistance = 0.5f, Aoe = new CfgAOE { Radius = 0.5f, AoeDuration = 3 } };
        Learn(new CfgCreatureTrail { TrailConfig = seeds });
        var monster = Stand(2, 6);
        Hero.MoveTo(new Vector3(2, 0, 6));
        Tick(0.2f);
        Hero.MoveTo(new Vector3(-2, 0, 2));
        Tick(0.2f);
        Assert.True(Wounds(monster) > 0);
    }

    [Fact]
    public void Every_third_attack_is_certainly_critical()
    {
        // The second lesson replaces the 5 by 2: two plain hits, then a critical one. With 5 left
        // in force the third hit would stay plain.
        Learn(new CfgCriticalEverySeveralAttacks { AttackTimes = 5 });
        Learn(new CfgCriticalEverySeveralAttacks { AttackTimes = 2 });
        var monster = Stand(0, 6);
        // The query is lazy, so the hits are only struck while the assertion below reads it.
        // BeginHit comes before each hit, and the result is read at once, before the next hit
        // overwrites LastHPChange.
        var criticals = Enumerable.Range(0, 6).Select(_ =>
        {
            Scene.Bus.Send(BattleEvents.BeginHit.Create(Hero));
            Hit(Hero, monster);
            return monster.Life!.LastHPChange.IsCritical;
        });
        Assert.Equal([false, false, true, false, false, true], criticals);
        Assert.Contains(Log, IsComplaint);
    }

    [Fact]
    public void A_critical_hit_is_felt_by_another_one()
    {
        Learn(new CfgCriticalHurtRandom { Damping = 0.5f });
        // Makes up for the 1 that the base class took away and adds another, so that the hit is
        // surely critical.
        Hero.Property!.AdjustByValue(PName.Critical, 2);
        var (victim, other) = (Stand(0, 6), Stand(2, 6));
        Hit(Hero, victim);
        // Health is counted in whole numbers, hence the tolerance of 1 for the half.
        Assert.Equal(Wounds(victim) / 2, Wounds(other), 1f);
    }

    [Fact]
    public void Lightning_that_a_critical_hit_calls_adds_to_its_damage()
    {
        const int BadWeather = 471;
        Hero.Property!.AdjustByValue(PName.Critical, 2);
        var victim = Stand(0, 6);
        Hit(Hero, victim);
        var plain = Wounds(victim);
        Learn(Res.LoadConfig(BadWeather)!);
        Hit(Hero, victim);
        // The victim still lacks what the first hit took. The second takes the same again, and the
        // lightning 1.4 times the hero's strength on top; the tolerance covers rounding.
        Assert.Equal((2 * plain) + (1.4f * Strength), Wounds(victim), 2f);
        Assert.True(victim.Life!.LastHPChange.IsCritical);
    }

    [Theory]
    [InlineData(Scarecrow, DamageCalType.REGULAR, true)]
    [InlineData(Scarecrow, DamageCalType.DIRECT, false)]
    [InlineData(1901, DamageCalType.REGULAR, false)]
    public void A_lucky_hit_ends_it_and_then_rests(int monster, DamageCalType kind, bool falls)
    {
        // One lesson leaves it to a chance of 0.6; the test counts on two of them together making
        // the first hit certain.
        Learn(new CfgHeadShot { Probability = 0.6f, Cd = 1 });
        Learn(new CfgHeadShot { Probability = 0.6f, Cd = 1 });
        var (first, second) = (Stand(0, 6, monster), Stand(2, 6, monster));
        Hit(Hero, first, kind: kind);
        Hit(Hero, second, kind: kind);
        // No time passes between the two hits, so the second monster survives in each case because
        // of the cooldown. Whether the first falls depends on the kind of damage and on the
        // monster.
        Assert.Equal((falls, false), (first.Life!.CurrentHp == 0, second.Life!.CurrentHp == 0));
        Assert.Contains(Log, IsComplaint);
    }

    [Fact]
    public void Hits_make_stronger_until_one_is_taken()
    {
        Learn(new CfgAttackAddDamage { DamagePercent = 0.1f, Times = 3 });
        var (monster, plain) = (Stand(0, 6), Strength);
        // Four hits with Times = 3: the fourth adds nothing, so strength ends at 1.3 times the
        // plain value and not at 1.4. One hit taken then removes all of it at once.
        for (var i = 0; i < 4; i++)
            Hit(Hero, monster, 1);
        Assert.Equal(plain * 1.3f, Strength, 0.01f);
        Hit(monster, Hero, 1);
        Assert.Equal(plain, Strength, 0.01f);
    }

    [Fact]
    public void Two_who_give_back_what_hurts_them_come_to_an_end()
    {
        var monster = Stand(0, 6);
        Learn(new CfgReturnDamage { DamagePct = 1.5f });
        Learn(new CfgReturnDamage { DamagePct = 1.5f }, monster);
        // The hero loses 10 and gives back 15. If returned damage were returned again, the hero
        // would get 22.5 more and the two would never finish.
        Hit(monster, Hero, 10);
        Assert.Equal((10, 15), (Wounds(Hero), Wounds(monster)));
    }

    [Theory]
    [InlineData(1, 50)]
    [InlineData(-1, 100)]
    public void A_wall_behind_the_back_takes_half(float side, int lost)
    {
        Learn(new CfgReduceDamageFromBack { Scale = 0.5f });
        // The hero stands at z = 4 and looks along +Z. Side 1 puts the monster at z = 2, behind
        // him, where 100 becomes 50; side -1 puts it at z = 6, before him, where he takes all.
        var monster = Stand(0, 4 - (2 * side));
        Hero.SetRotation(Quaternion.Identity);
        Hit(monster, Hero, 100);
        Assert.Equal(lost, Wounds(Hero));
    }

    [Fact]
    public void Fire_does_nothing_to_the_fireproof()
    {
        Learn(new CfgImmuneDamageFromDebuff());
        var monster = Stand(0, 6);
        var fire = Damage.Direct(DamageType.RANGED, 10);
        // Only the tag marks this damage as coming from a debuff. The untagged hit below has to
        // hurt, which shows that the skill does not stop everything.
        fire.Tag = DamageTag.FROM_DEBUFF;
        Hero.Life!.Hurt(monster, fire, Vector3.Zero);
        Assert.Equal(0, Wounds(Hero));
        Hit(monster, Hero);
        Assert.Equal(10, Wounds(Hero));
    }

    [Fact]
    public void Crumbs_of_the_beaten_heal()
    {
        Learn(new CfgBloodThirsty { RecoverHpPercentage = 0.05f });
        Learn(new CfgBloodThirsty { RecoverHpPercentage = 0.05f });
        var (killed, gone) = (Stand(0, 6), Stand(2, 6));
        // The hero must lack health first, or healing would not show. The monster that merely
        // disappears gives nothing; the killed one gives 0.05 + 0.05 of the maximum: with 600
        // health 60 come back and 40 stay missing.
        Hit(killed, Hero, 100);
        Kill(gone, DestroyBattleObjectReason.DISAPPEAR);
        Assert.Equal(100, Wounds(Hero));
        Kill(killed);
        Assert.Equal(100 - (Hero.Life!.MaxHp / 10), Wounds(Hero));
    }

    [Fact]
    public void Duck_boots_carry_over_water_and_not_over_stones()
    {
        Open(".......", ".~~~~~.", ".#####.", ".......");
        Hero.MoveTo(new Vector3(0, 0, 4));
        Learn(new CfgIgnoreObstacle());
        // Fifty steps of 0.1 would bring him from z = 4 to z = -1. He has to get past the water
        // and then be held by the stones, so he ends between 2.4 and 3.
        for (var i = 0; i < 50; i++)
            Hero.Move(new Vector3(0, 0, -0.1f));
        Assert.InRange(Hero.Position.Z, 2.4f, 3);
    }

    [Theory]
    [InlineData(436, 2.5f)]
    [InlineData(482, 0)]
    public void What_strikes_by_itself_finds_also_whom_the_blade_does_not_reach(int skill, float sway)
    {
        const int Ploughblade = 5104;
        Open(Ploughblade, [.. Enumerable.Repeat(".......", 12), "1......"]);
        // Taken after the room is opened, because the monster's place is measured from where the
        // hero stands in it.
        var place = Hero.Position + (6 * Vector3.UnitZ);
        var far = Stand(place.X, place.Z);
        Scene.AddSkill(skill, recordHistroy: true, isRestore: false);
        for (var i = 0; i < 300; i++)
        {
            // With a sway of 2.5 the monster swings from side to side, once in about 242 ticks, so
            // 300 ticks hold more than one full swing. With 0 it stands still.
            far.MoveTo(place + (sway * MathF.Sin(i * 0.026f) * Vector3.UnitX));
            Tick();
        }

        Assert.True(far.Life!.CurrentHp < far.Life.MaxHp);
    }

    [Fact]
    public void Monsters_turn_to_the_scarecrow()
    {
        Host.SetService(new BuildSettings { BattleEditor = true });
        var monster = Stand(0, 6);
        Learn(new CfgScarecrow());
        Scene.Bus.Send(BattleEvents.OnPlayerCanShoot.Create());
        // Single demands exactly one buddy and returns it, so this checks both that one scarecrow
        // is there and that the monster aims at it.
        Assert.Same(Assert.Single(Scene.Buddies), Scene.AttackTarget(monster, null));
    }

    [Fact]
    public void The_world_yawns_when_the_hero_is_hit_unless_he_lies_on_the_ground()
    {
        Learn(new CfgBulletTime { Duration = 0.5f, Percentage = 0.8f });
        Assert.Equal(0.5f, ScaleAfterHit());
        Tick(0.3f);
        Assert.Equal(1, Host.Time.Scale);

        // While the hero is dead the same event must leave the time alone; after the revival it
        // works again without the skill being learned anew.
        Kill(Hero);
        Assert.Equal(1, ScaleAfterHit());
        Scene.Revive();
        Assert.Equal(0.5f, ScaleAfterHit());

        // Reads the scale right after sending, with no tick between, so the skill has to answer
        // within the event.
        float ScaleAfterHit()
        {
            Scene.Bus.Send(BattleEvents.OnCreatureBeenAttack.Create(Hero));
            return Host.Time.Scale;
        }
    }

    [Fact]
    public void A_task_takes_its_handicap_back_and_may_bring_another()
    {
        // One ability serves all the handicaps in turn: Init puts one on, and OnTaskOver must take
        // it off completely before the next.
        var limit = Hero.AddAbility<TaskLimit>();
        var (monster, plain) = (Stand(0, 6), Strength);
        limit.Init(BattleTaskExtraLimit.HALF_ATTACK);
        Assert.Equal(plain / 2, Strength, 0.01f);
        limit.OnTaskOver();
        Assert.Equal(plain, Strength, 0.01f);

        limit.Init(BattleTaskExtraLimit.FORBID_HEAL);
        Hit(monster, Hero, 50);
        // Foresee has to agree with Heal: 0 while healing is forbidden and the wounds stay at 50,
        // then 20, which brings them down to 30.
        Assert.Equal(0, Hero.Life!.Foresee(20));
        Hero.Life.Heal(20);
        Assert.Equal(50, Wounds(Hero));
        limit.OnTaskOver();
        Assert.Equal(20, Hero.Life.Foresee(20));
        Hero.Life.Heal(20);
        Assert.Equal(30, Wounds(Hero));

        Tick(1.5f);
        limit.Init(BattleTaskExtraLimit.DIE_ON_HERT);
        // A hit of 1 is far less than the health he has left, so only the handicap can kill him.
        Hit(monster, Hero, 1);
        Assert.True(Scene.PlayerDead);
    }

    /// <summary>What is learned twice changes the ability that is there.</summary>
    private static bool IsComplaint(string line) => line.EndsWith("add more than one time", StringComparison.Ordinal);
}
