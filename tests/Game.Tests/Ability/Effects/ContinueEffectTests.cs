/*
 * Exercises timed states laid on a monster: stacking, ticking, cooldown, removal, changed stats
 * and shields. The tests lay a state through a config's CreateContinueEffect, let time pass with
 * Tick, then read counts back from the monster's ContinueEffectRunner. CfgProbe and Probe at the
 * end are a config and state pair that counts the runner's callbacks, so the runner's rules can be
 * tested apart from real effects. The last two tests use the real stat and shield configs instead.
 * Times within a test add up, because the monster and its runner live through the whole test.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Effects;

public sealed class ContinueEffectTests : FightTest
{
    private readonly Creature monster;

    public ContinueEffectTests()
    {
        OpenHall(7, 4);
        monster = Stand(2, 4);
    }

    /// <summary>
    /// Looked up anew at each use. The runner must stay on the monster after its last state has
    /// ended, since tests read a count of 0 through it.
    /// </summary>
    private ContinueEffectRunner Runner => monster.GetAbility<ContinueEffectRunner>()!;

    [Fact]
    public void A_state_stacks_ticks_and_ends()
    {
        // Two layings at 0 s and 0.5 s make up the permitted stack of two. The second moves the
        // end from 1 s to 1.5 s, which is why the state is still there at 1.2 s.
        var config = new CfgProbe { Id = 9, MaxCount = 2, Duration = 1, Interval = 0.3f };
        var probe = (Probe)config.CreateContinueEffect(monster, Hero.Property)!;
        Tick(0.5f);
        Assert.Same(probe, config.CreateContinueEffect(monster, Hero.Property));
        Tick(0.7f);
        Assert.Equal((2, 3), (Runner.GetAddCount(9), probe.Ticks)); // laid on again it lasts longer and keeps its beat

        // A third laying at 1.2 s exceeds MaxCount. It is reported through OnReachMaxCount and
        // adds no time: the state is gone at 1.52 s, whereas a renewed duration would have kept it
        // until 2.2 s.
        config.CreateContinueEffect(monster, Hero.Property);
        Assert.Equal(1, probe.Refusals);
        Tick(0.32f);
        // Both stacks leave together in one removal, so OnRemove is handed 2.
        Assert.Equal((0, 2), (Runner.GetAddCount(9), probe.RemovedTimes));
    }

    [Fact]
    public void A_state_waits_for_its_cooldown_even_after_its_end()
    {
        // The cooldown runs from the successful laying at 0 s. The state ends at 0.1 s, the try at
        // 0.5 s fails, and the one at 1.02 s succeeds. Counting from the end (1.1 s) or from the
        // failed try (1.5 s) would make the last assertion fail.
        var config = new CfgProbe { Id = 9, Duration = 0.1f, Cooldown = 1 };
        config.CreateContinueEffect(monster, Hero.Property);
        Tick(0.5f);
        config.CreateContinueEffect(monster, Hero.Property);
        Assert.Equal(0, Runner.GetAddCount(9));
        Tick(0.52f);
        config.CreateContinueEffect(monster, Hero.Property);
        Assert.Equal(1, Runner.GetAddCount(9));
    }

    [Fact]
    public void A_tick_may_take_other_states_off()
    {
        new CfgProbe { Id = 7, Duration = 5, Interval = 0.1f }.CreateContinueEffect(monster, Hero.Property);
        new CfgProbe { Id = 8, Duration = 5 }.CreateContinueEffect(monster, Hero.Property);
        var last = (Probe)new CfgProbe { Id = 9, Duration = 5, Interval = 0.1f }.CreateContinueEffect(monster, Hero.Property)!;
        // State 9 removes state 7, laid before it, from inside its own tick. The runner is then in
        // the middle of its work on the same states, so it has to bear a removal there without
        // losing 8 or 9.
        last.OnTick = () => ContinueEffectRunner.RemoveAll(7, monster);

        Tick(0.2f);

        Assert.Equal((0, 1, 1), (Runner.GetAddCount(7), Runner.GetAddCount(8), Runner.GetAddCount(9)));
    }

    [Fact]
    public void Harm_can_be_washed_off_and_is_told_to_all()
    {
        List<DebuffType> told = [];
        // The listener is in place before the first state is laid, or the change to FIRE would be
        // missed.
        monster.Listen<BattleEvents.OnDebuffChanged>(change => told.Add(change.current));
        new CfgProbe { Id = 7, Duration = 5, Harms = true }.CreateContinueEffect(monster, Hero.Property);
        new CfgProbe { Id = 8, Duration = 5 }.CreateContinueEffect(monster, Hero.Property);
        Tick(0.1f);

        monster.Send(BattleEvents.CleanDebuff.Create(monster.BattleObjectId));
        Tick(0.1f);

        Assert.Equal((0, 1), (Runner.GetAddCount(7), Runner.GetAddCount(8)));
        // State 8 has the type NULL and adds no entry of its own. The closing NULL comes from
        // washing off state 7.
        Assert.Equal([DebuffType.FIRE, DebuffType.NULL], told);
    }

    [Fact]
    public void Changed_numbers_come_back_as_they_were()
    {
        var boost = new CfgAdjustProperty
        {
            Id = 9,
            BuffCount = 2,
            ContinueTime = 1,
            Properties =
            [
                new(PropertyAdjType.BUFF_DAMAGE, 0.2f), new(PropertyAdjType.BUFF_MAX_HP, 0.1f),
                new(PropertyAdjType.THREAT, 2), new(PropertyAdjType.TOUGHNESS, 0.5f),
            ],
        };
        // Health is set to half before the boost, to show that current health follows the maximum
        // both up and down.
        var (damage, health) = (Damage(), monster.Life!.MaxHp);
        monster.Life.SetCurrentHpImmediately(health / 2);

        // Three layings against a BuffCount of 2, so the third must change nothing: damage gains 2
        // × 0.2, maximum health 2 × 0.1 and threat 2 × 2.
        for (var i = 0; i < 3; i++)
            boost.CreateContinueEffect(monster, Hero.Property);

        Assert.Equal(damage * 1.4f, Damage(), 3);
        // Half of the maximum stays half: with 100 health, 50 of 100 becomes 60 of 120.
        Assert.Equal((health * 12 / 10, health * 6 / 10), (monster.Life.MaxHp, monster.Life.CurrentHp));
        Assert.Equal(4, monster.Property!.GetInt(PropertyAdjType.THREAT));
        Tick(1.1f);
        Assert.Equal((damage, health, health / 2), (Damage(), monster.Life.MaxHp, monster.Life.CurrentHp));
        Assert.Equal(0, monster.Property.GetInt(PropertyAdjType.THREAT));
        Assert.Equal(0, monster.Property.GetFloat(PropertyAdjType.TOUGHNESS));

        float Damage() => monster.Property!.GetFloat(PName.Damage);
    }

    [Fact]
    public void Shields_take_hits_the_borrowed_one_first()
    {
        // The monster's own shield bears two hits and the timed one a single hit. Three hits
        // therefore cost no health, and the fourth gets through.
        new CfgAbsorbShield { Id = 7, Endurance = 2 }.Build(monster);
        new CfgAbsorbShield { Id = 8, Endurance = 1, Time = 5 }.CreateContinueEffect(monster, Hero.Property);
        var shield = monster.GetAbility<AbsorbShield>()!;
        Tick(0.1f);

        // The hits land while Assert.Equal walks the lazy sequence, so the health check must come
        // after this line.
        Assert.Equal([2, 1, 0], Enumerable.Range(0, 3).Select(_ => Hit()));
        Assert.Equal(monster.Life!.MaxHp, monster.Life.CurrentHp);
        Hit();
        Assert.True(monster.Life.CurrentHp < monster.Life.MaxHp);

        int Hit()
        {
            monster.Life!.Hurt(Hero, Varrowmede.Ability.Damage.Direct(DamageType.RANGED, 10), Vector3.UnitZ);
            return shield.GetCurrentShieldCount();
        }
    }

    private sealed record CfgProbe : SkillConfig, IContinueEffectCfg
    {
        public int MaxCount { get; init; } = 1;

        public float Duration { get; init; }

        /// <summary>
        /// A state that sets no interval does not tick within the span of a test.
        /// </summary>
        public float Interval { get; init; } = float.MaxValue;

        public float Cooldown { get; init; }

        public bool Harms { get; init; }

        public bool IsDebuffWithDamage => Harms;

        /// <summary>
        /// The probe exists solely as a state laid on a target, so there is no lasting ability to
        /// build for an owner.
        /// </summary>
        public override AbilityBase? Build(BattleObject owner) => null;

        public ContinueEffect? CreateContinueEffect(BattleObject target, BattleProperty? source) =>
            ContinueEffectRunner.CreateAndAdd<Probe>(target, source, this);
    }

    private sealed class Probe : ContinueEffect<CfgProbe>
    {
        public int Ticks { get; private set; }

        public int Refusals { get; private set; }

        public int RemovedTimes { get; private set; }

        public Action? OnTick { get; set; }

        public override DebuffType DebuffType => Config.Harms ? DebuffType.FIRE : DebuffType.NULL;

        public override float Duration => Config.Duration;

        public override float Interval => Config.Interval;

        public override int MaxCount => Config.MaxCount;

        public override float Cooldown => Config.Cooldown;

        protected override void OnAdd(ContinueEffectRunner runner, int time) { }

        protected override void OnSchedule(ContinueEffectRunner runner)
        {
            // Counted before the callback runs, so the tick is on record even if the callback
            // removes states.
            Ticks++;
            OnTick?.Invoke();
        }

        protected override void OnRemove(ContinueEffectRunner runner, int times) => RemovedTimes = times;

        protected override void OnReachMaxCount(ContinueEffectRunner runner) => Refusals++;
    }
}
