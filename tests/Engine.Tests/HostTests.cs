/*
 * Checks the life of components, world placement below scaled parents, routines and awaited work.
 * Recorder notes each hook as a word, so an order of calls can be compared as one string. Time
 * moves only through Tick, which lets the tests say exactly which step belongs to which tick.
 */
using System.Collections;
using System.Numerics;

namespace Varrowmede.Engine.Tests;

public sealed class HostTests : HostFixture
{
    [Fact]
    public void Hooks_run_in_their_fixed_order()
    {
        var recorder = new Node("thing").Add<Recorder>();
        Tick(1);
        // Off and on again gives disable and enable at once, with no second start. Destroy makes
        // IsAlive false straight away, before the next tick.
        recorder.Node.SetActive(false);
        recorder.Node.SetActive(true);
        recorder.Node.Destroy();
        Assert.False(recorder.IsAlive);
        Tick(1);

        Assert.Equal("create enable start fixed update late disable enable disable destroy", string.Join(' ', recorder.Calls));
    }

    [Fact]
    public void Creation_waits_for_an_inactive_node()
    {
        var node = new Node("thing");
        node.SetActive(false);
        var recorder = node.Add<Recorder>();
        Assert.Empty(recorder.Calls);

        node.SetActive(true);
        Assert.Equal("create", recorder.Calls[0]);
        // A component added in a disabled state is not even created, although its node is active.
        Assert.Empty(node.Add(new Recorder { Enabled = false }).Calls);
    }

    [Fact]
    public void A_node_placed_below_one_scaled_to_nothing_is_there_when_that_grows()
    {
        // A scale of zero cannot be undone, so the wanted place (5, 5, 5) has no local
        // counterpart. The child must fall back to the parent's own place, (1, 1, 1), instead of
        // carrying infinite or undefined numbers.
        var parent = new Node("parent") { Scale = Vector3.Zero, Position = Vector3.One };
        var child = new Node("child", parent) { WorldPosition = new Vector3(5) };
        parent.Scale = Vector3.One;
        Assert.Equal(Vector3.One, child.WorldPosition);
    }

    [Fact]
    public void A_turned_node_below_a_stretched_one_goes_where_it_is_put()
    {
        // A turn below an uneven scale skews the space, so setting the world place must undo the
        // parents' scales and turns in the right order to read back the same.
        var stretched = new Node("stretched") { Scale = new Vector3(2, 1, 1) };
        var turned = new Node("turned", stretched) { Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 1) };
        var place = new Node("it", turned) { WorldPosition = new Vector3(3, 4, 5) }.WorldPosition;
        Assert.True(Vector3.Distance(new Vector3(3, 4, 5), place) < 0.001f, $"{place}");
    }

    /// <summary>
    /// StartRoutine runs up to the first real pause, through the nested routine. When that one ends
    /// in the next tick, the outer one goes on in the same tick. Waiting 0.1 seconds then takes
    /// five ticks of 0.02.
    /// </summary>
    [Fact]
    public void Routine_runs_its_first_part_at_once_and_ends_with_its_owner()
    {
        var owner = new Node("owner").Add<Recorder>();
        var log = new List<string>();
        owner.StartRoutine(Steps());
        Assert.Equal(["a", "b"], log);

        Tick(1);
        Assert.Equal("c", log[^1]);
        Tick(5);
        Assert.Equal("d", log[^1]);

        owner.Node.SetActive(false);
        Tick(1);
        Assert.Equal(4, log.Count);
        // An inactive owner starts nothing, so there is no routine to hand back.
        Assert.Null(owner.StartRoutine(Steps()));

        IEnumerator Steps()
        {
            log.Add("a");
            yield return Nested();
            log.Add("c");
            yield return Wait.Seconds(0.1);
            log.Add("d");
            yield return null;
            log.Add("never");
        }

        IEnumerator Nested()
        {
            log.Add("b");
            yield return null;
        }
    }

    [Fact]
    public void Awaited_work_comes_back_in_the_next_tick_however_fast_it_was()
    {
        // the test runner has a context of its own, to which the work would come back
        using var _ = Host.Enter();
        List<long> ticks = [];
        using var isWaitedFor = new ManualResetEventSlim();
        // The task is finished already, yet its continuation must wait for the tick.
        Work(Task.FromResult(true));
        Assert.Empty(ticks);
        Tick(1);
        // The work is released just before Tick and must still arrive in tick 2, so the tick has
        // to wait for work that is under way. The limit of ten seconds keeps a failure from
        // hanging the run.
        Work(Task.Run(() => isWaitedFor.Wait(10_000)));
        isWaitedFor.Set();
        Tick(1);
        Assert.Equal([1, 2], ticks);

        async void Work(Task<bool> work)
        {
            await Host.Await(work);
            ticks.Add(Host.Current.Time.Tick);
        }
    }

    private sealed class Recorder : Component
    {
        public List<string> Calls { get; } = [];

        protected override void OnCreate() => Calls.Add("create");

        protected override void OnEnable() => Calls.Add("enable");

        protected override void OnStart() => Calls.Add("start");

        protected override void OnFixedUpdate() => Calls.Add("fixed");

        protected override void OnUpdate() => Calls.Add("update");

        protected override void OnLateUpdate() => Calls.Add("late");

        protected override void OnDisable() => Calls.Add("disable");

        protected override void OnDestroy() => Calls.Add("destroy");
    }
}
