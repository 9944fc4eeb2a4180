/*
 * Checks the order in which a creature's abilities start, update, hear events and end. Each test
 * hangs Probes on one ghoul, and these write every call they get into a shared log, which is
 * compared after some ticks. Started and Begun let a test act from within a probe's own start or
 * activation.
 */
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability;

public sealed class AbilityTests : FightTest
{
    private readonly Creature ghoul;
    private readonly List<string> log = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so ghoul and log start fresh.
    /// </summary>
    public AbilityTests()
    {
        Open("...", "...", "...");
        ghoul = Scene.CreateMonster(new Cell(1, 2), 1101)!;
        Tick(0.2f);
    }

    [Fact]
    public void New_abilities_start_together_and_what_they_add_waits_a_turn()
    {
        var first = Add("a");
        // Adds "c" while the abilities are being started, the moment at which the list is in use.
        first.Started = () => Add("c");
        Add("b").Active = false;
        Assert.Same(first, ghoul.GetAbility<Probe>());

        Tick();
        // Starts come before activations, and those before updates. The inactive "b" starts but
        // does nothing more, and "c" is missing until the next turn.
        Assert.Equal(["a start", "b start", "a on", "a"], log);
        log.Clear();
        Tick();
        Assert.Equal(["c start", "c on", "a", "c"], log);
    }

    [Fact]
    public void What_is_switched_off_hears_nothing_and_forgets_its_timers()
    {
        var probe = Add("a");
        // Each activation asks for a timer, so switching off and on again asks twice.
        probe.Begun = () => probe.Later(0.1f);
        Tick();
        probe.Active = false;
        Scene.Bus.Send(BattleEvents.LevelUp.Create());
        probe.Active = true;
        log.Clear();
        Scene.Bus.Send(BattleEvents.LevelUp.Create());
        Assert.Equal(["a heard"], log);

        Tick(0.5f);
        // Just one entry: the timer from before the switch-off is gone.
        Assert.Single(log, "a later");
    }

    [Fact]
    public void A_stun_holds_everything_and_a_kill_in_the_middle_of_a_turn_ends_it_afterwards()
    {
        Add("a");
        Tick();
        log.Clear();
        ghoul.Dizzy(BattleObject.DizzyType.FROZEN, 0.1f);
        // 0.08 of the 0.1 seconds of stun; the next tick brings it to 0.12, past the end.
        Tick(0.08f);
        Assert.Empty(log);

        Tick(0.04f);
        var killer = Add("b");
        killer.Begun = () => Scene.DestroyBattleObject(ghoul, DestroyBattleObjectReason.KILLED);
        Add("c");
        log.Clear();
        Tick(0.1f);
        // The kill comes during "b on", yet the turn runs to its end for all three before they are
        // destroyed. Tick(0.1) brings no second turn.
        Assert.Equal(["b start", "c start", "b on", "c on", "a", "b", "c", "a end", "b end", "c end"], log);
    }

    [Fact]
    public void Contacts_reach_those_who_asked_for_them_and_wait_for_the_end_of_a_pause()
    {
        var probe = Add("a");
        ghoul.AddColliderListener(probe);
        Tick();
        log.Clear();
        Hero.MoveTo(ghoul.Position);
        Scene.Pause(PauseType.PAUSE_DIALOG, true);
        Tick(0.1f);
        // Neither an update nor the contact gets through the pause.
        Assert.Empty(log);

        Scene.Pause(PauseType.PAUSE_DIALOG, false);
        Tick(0.04f);
        // Contains, not Equal, because the updates write into the log as well.
        Assert.Contains("a met player", log);
    }

    private Probe Add(string name) => ghoul.AddAbility(new Probe(name, log));

    private sealed class Probe(string name, List<string> log) : AbilityBase
    {
        public Action? Started { get; set; }

        public Action? Begun { get; set; }

        public void Later(float seconds) => DelayInvoke(seconds, () => log.Add(name + " later"));

        protected override void DestroyAbility()
        {
            base.DestroyAbility();
            log.Add(name + " end");
        }

        protected override void Awake() => Listen<BattleEvents.LevelUp>(_ => log.Add(name + " heard"));

        protected override void Start()
        {
            // Written before Started runs, so the log shows the start ahead of whatever it sets
            // off.
            log.Add(name + " start");
            Started?.Invoke();
        }

        protected override void OnActive()
        {
            log.Add(name + " on");
            Begun?.Invoke();
        }

        protected override void BattleUpdate() => log.Add(name);

        /// <summary>
        /// The name stays empty when the other collider belongs to no battle object.
        /// </summary>
        protected override void TriggerEnter(ColliderBridge bridge, Engine.Ground.Collider other) =>
            log.Add($"{name} met {BattleObject.Of(other)?.Property?.Name}");
    }
}
