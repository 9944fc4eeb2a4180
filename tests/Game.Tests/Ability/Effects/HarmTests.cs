/*
 * Checks the harmful states and the sound wave by the health, stats and stun they leave on
 * scarecrow monsters. Each test starts from one monster with a fixed 10000 health, so Lost gives
 * the damage taken so far in points. Configs are laid with the hero's property as source, and
 * expected numbers follow from his damage times the config's scale. Time moves through Tick, where
 * a call without an argument is one step of 0.02 s.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Effects;

/// <summary>The hero has 50 damage; a scarecrow takes it as it is.</summary>
public sealed class HarmTests : FightTest
{
    private const int Health = 10000;

    private readonly Creature monster;

    public HarmTests()
    {
        OpenHall(9, 9);
        monster = Meet(0, 6);
    }

    /// <summary>
    /// Holds only because Meet has raised the monster to exactly Health. It is a running total, so
    /// later assertions in a test include earlier losses.
    /// </summary>
    private int Lost => Health - monster.Life!.CurrentHp;

    [Fact]
    public void Fire_hurts_at_intervals_and_a_fiercer_one_jumps_to_others()
    {
        var near = Meet(1, 6);
        var far = Meet(-3, 2);
        // One tick costs 50 × 0.2 = 10, and 2 s at 0.5 s intervals give four ticks, hence 40.
        var fire = new CfgFire
        {
            Id = 1, Damage = new() { Scale = 0.2f, DamageCalc = DamageCalType.DIRECT, Interval = 0.5f, Time = 2 },
        };
        fire.CreateContinueEffect(monster, Hero.Property);
        Tick(2.2f);
        Assert.Equal(40, Lost);

        // The enhancement halves the interval to 0.25 s and doubles a tick to 20, so 1.1 s holds
        // four ticks worth 80. The fire has to be laid again afterwards, since the first one has
        // burnt out.
        new CfgFireEnhance { IntervalScale = 0.5f, DamageScale = 2, InfectRadius = 2, Cd = 1 }.Build(Hero);
        Tick();
        fire.CreateContinueEffect(monster, Hero.Property);
        Tick(1.1f);
        Assert.Equal(40 + (4 * 20), Lost);
        Tick(0.3f);
        // The one at distance 1 lies within the infection radius of 2. The other is 5 away and
        // must stay whole.
        Assert.True(near.Life!.CurrentHp < Health);
        Assert.Equal(Health, far.Life!.CurrentHp);
    }

    [Fact]
    public void Thorns_hurt_by_the_way_that_somebody_goes()
    {
        var thorn = new CfgBleed
        {
            Id = 1, DamagePerMeter = 100, Damage = new() { DamageCalc = DamageCalType.DIRECT, Interval = 0.1f, Time = 5 },
        };
        thorn.CreateContinueEffect(monster, Hero.Property);
        Tick(0.2f);
        // Harm follows the straight distance from the place of the last hurt. The first 0.06 is
        // too short to count, but it is kept: the second makes 0.12, worth 12. Going 0.05 back and
        // forth ends where it began and costs nothing, so the last step of 1 adds exactly 100.
        // Adding up the path walked would give more.
        foreach (var (step, lost) in (ReadOnlySpan<(float, int)>)
            [(0.06f, 0), (0.06f, 12), (0, 12), (-0.05f, 12), (0.05f, 12), (1, 112)])
        {
            monster.MoveTo(monster.Position + new Vector3(step, 0, 0));
            // Longer than the 0.1 s interval, so a tick falls between two moves.
            Tick(0.12f);
            Assert.Equal(lost, Lost);
        }
    }

    [Fact]
    public void Rust_takes_protection_as_often_as_it_may_and_gives_all_of_it_back()
    {
        // The damage interval of 10 s outlasts the state's 1 s, leaving the lowered protection as
        // the one thing to observe. Four layings against a BuffCount of 3 give 3 × -0.1.
        var rust = new CfgCorrosion
        {
            Id = 1, BuffCount = 3, Damage = new() { Interval = 10, Time = 1 },
            Properties = [new(PropertyAdjType.BUFF_DAMAGE_REDUCE, -0.1f)],
        };
        for (var i = 0; i < 4; i++)
            rust.CreateContinueEffect(monster, Hero.Property);
        Assert.Equal(-0.3f, monster.Property!.GetFloat(PName.DamageReduceAll), 3);
        Tick(1.1f);
        Assert.Equal(0, monster.Property.GetFloat(PName.DamageReduceAll), 3);
    }

    [Theory]
    [InlineData(0, 4, 0)]
    [InlineData(-1, 3, 25)]
    public void Quick_hits_freeze_and_for_the_skilled_the_thaw_hurts(int enhancement, int hits, int thaw)
    {
        // An enhancement of -1 takes one hit off the four needed to freeze. It also brings the
        // thaw damage of 50 × 0.5 = 25, which is absent at 0.
        Hero.Property!.SetInt(PropertyAdjType.FREEZE_ENHANCE, enhancement);
        var frost = new CfgFreeze
        {
            Id = 1, ContinueTime = 0.5f, Damage = new CfgDamage { Scale = 0.5f, DamageCalc = DamageCalType.DIRECT },
            Properties = [new(PropertyAdjType.BUFF_MOVE_SPEED, -0.5f)],
        };
        var speed = monster.Property!.GetFloat(PName.MoveSpeed);
        for (var i = 1; i <= hits; i++)
        {
            // Checked before each hit, so freezing too early fails as well.
            Assert.False(monster.IsDizzy);
            frost.CreateContinueEffect(monster, Hero.Property);
            Tick(0.1f);
        }

        Assert.True(monster.IsDizzy);
        // Half speed after several layings: the slowdown does not add up with the hits.
        Assert.Equal(speed / 2, monster.Property.GetFloat(PName.MoveSpeed), 3);
        Tick(0.5f);
        Assert.False(monster.IsDizzy);
        Assert.Equal((speed, thaw), (monster.Property.GetFloat(PName.MoveSpeed), Lost));
    }

    [Fact]
    public void Who_is_frozen_thaws_in_time_and_has_a_rest_from_the_cold()
    {
        var frost = new CfgFreeze { Id = 1, ContinueTime = 0.5f, Rest = 1 };
        // The second call carries on with the same monster. It shows that the rest ends and that
        // the cycle of frost and rest can start again.
        Assert.Equal(0.5f, SecondsFrozen(), 0.05f);
        Assert.Equal(0.5f, SecondsFrozen(), 0.05f);

        // somebody shoots on all the time, a little longer than frost and rest take
        float SecondsFrozen()
        {
            var seconds = 0f;
            // 1.6 s covers a few steps to freeze, 0.5 s of frost and 1 s of rest. Freezing again
            // during the rest would push the sum above 0.5.
            for (var time = 0f; time < 1.6f; time += 0.02f)
            {
                frost.CreateContinueEffect(monster, Hero.Property);
                seconds += monster.IsDizzy ? 0.02f : 0;
                Tick();
            }

            return seconds;
        }
    }

    [Fact]
    public void A_stun_is_not_followed_by_the_same_at_once()
    {
        // Counted from the first stun, a new one is refused at 0.5 s, although the old one ended
        // at 0.4 s, and is accepted at 0.9 s.
        var stun = new CfgDizzy { Id = 1, Duration = 0.4f };
        stun.CreateContinueEffect(monster, Hero.Property);
        Tick(0.5f);
        stun.CreateContinueEffect(monster, Hero.Property);
        Assert.False(monster.IsDizzy);
        Tick(0.4f);
        stun.CreateContinueEffect(monster, Hero.Property);
        Assert.True(monster.IsDizzy);
    }

    [Fact]
    public void Lightning_strikes_once_in_a_moment_and_jumps_on()
    {
        var near = Meet(1, 6);
        var thunder = new CfgThunder { Id = 1, Electric = new() { Range = 3, Scale = 0.5f, MaxCount = 2 } };
        // No time passes between the two layings, so the second is ignored. Both monsters lose 50
        // × 0.5 = 25 once, where two strikes would cost 50.
        thunder.CreateContinueEffect(monster, Hero.Property);
        thunder.CreateContinueEffect(monster, Hero.Property);
        Assert.Equal((25, Health - 25), (Lost, near.Life!.CurrentHp));
    }

    [Fact]
    public void A_wave_pushes_enemies_and_ends_their_shots()
    {
        Hero.MoveTo(new Vector3(0, 0, 4));
        var before = monster.Position;
        // The shot is made with the monster's property, which puts it on the side the hero's wave
        // works against. Shot and monster both stand 2 from the hero, inside the range of 3.
        var shot = new CfgBullet().CreateProjectile(Scene, 0, monster.Property!, "shot_orb");
        shot.InitDamage(Damage.Direct(DamageType.RANGED, 1));
        shot.Node.Position = new Vector3(-2, 0, 4);
        new CfgSoundWave { Interval = 0.5f, Range = 3, ExpandSpeed = 20, KnockbackDistance = 1 }.Build(Hero);
        // Just short of the 0.5 s interval. It proves that neither the push nor the end of the
        // shot happens before a wave is sent.
        Tick(0.4f);
        Assert.Equal((before, false), (monster.Position, shot.IsGone));
        Tick(0.6f);
        Assert.True(shot.IsGone);
        Assert.True(monster.Position.Z > before.Z + 0.5f);
    }

    private Creature Meet(float x, float z)
    {
        var made = Stand(x, z);
        // The maximum has to be set first, because FullHp fills up to the maximum of that moment.
        made.Property!.Set(PName.MaxHp, Health);
        made.Life!.FullHp();
        return made;
    }
}
