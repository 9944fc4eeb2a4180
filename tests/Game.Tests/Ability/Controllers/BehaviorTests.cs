/*
 * Small behavior trees are ticked by hand, and the status they return or the order in which their
 * leaves begin and end is compared with the rule under test. Conditions answer at once, while Leaf
 * keeps running and writes its beginning and end into a list, so that an interruption can be seen.
 */
using Varrowmede.Ability.BehaviorTree;
using static Varrowmede.Ability.BehaviorTree.Parallel.Policy;
using Parallel = Varrowmede.Ability.BehaviorTree.Parallel;

namespace Varrowmede.Game.Tests.Ability.Controllers;

public sealed class BehaviorTests
{
    /// <summary>
    /// Shared with the leaves of a test. xUnit creates the class anew for every test, so it starts
    /// empty.
    /// </summary>
    private readonly List<string> told = [];

    [Fact]
    public void What_matters_more_takes_over_and_ends_what_ran()
    {
        var wakes = false;
        var tree = new ActiveSelector(
            new Sequence(new Condition(() => wakes), new Leaf("bite", told)),
            new Leaf("walk", told));
        tree.Tick();
        tree.Tick();
        wakes = true;
        tree.Tick();
        // Two ticks of walking give only one beginning. The more important branch starts first,
        // and only then is the walk aborted.
        Assert.Equal(["walk begins", "bite begins", "walk ends ABORTED"], told);
    }

    [Fact]
    public void A_selector_stays_with_what_works()
    {
        var isOpen = false;
        var tree = new Selector(new Condition(() => isOpen), new Leaf("walk", told));
        tree.Tick();
        isOpen = true;
        // Unlike ActiveSelector, it does not ask the earlier condition again while a child runs.
        // Otherwise the open condition would succeed here.
        Assert.Equal(Status.RUNNING, tree.Tick());
    }

    [Fact]
    public void A_plan_may_change()
    {
        var never = new Condition(() => false);
        var plan = new Sequence(never).AddChild(new Leaf("walk", told));
        Assert.Equal(Status.FAILURE, plan.Tick());
        plan.RemoveChild(never);
        Assert.Equal(Status.RUNNING, plan.Tick());
        // Removed while the walk is still running. A sequence without children has nothing that
        // could fail, so it succeeds.
        plan.ClearChild();
        Assert.Equal(Status.SUSCCESS, plan.Tick());
    }

    /// <summary>
    /// The first policy decides success, the second failure. With both on REQUIRE_ALL, "yes no"
    /// fulfils neither, so the result is RUNNING although both children are done.
    /// </summary>
    [Theory]
    [InlineData(REQUIRE_ALL, REQUIRE_ONE, "yes later", Status.RUNNING)]
    [InlineData(REQUIRE_ONE, REQUIRE_ONE, "later yes", Status.SUSCCESS)]
    [InlineData(REQUIRE_ALL, REQUIRE_ONE, "yes no", Status.FAILURE)]
    [InlineData(REQUIRE_ALL, REQUIRE_ALL, "yes no", Status.RUNNING)]
    [InlineData(REQUIRE_ALL, REQUIRE_ALL, "no no", Status.FAILURE)]
    [InlineData(REQUIRE_ALL, REQUIRE_ONE, "yes yes", Status.SUSCCESS)]
    public void Things_done_at_once_end_as_their_rules_say(
        Parallel.Policy success, Parallel.Policy failure, string answers, Status expected)
    {
        // The lambda names its return type because a Leaf and a Condition share only their base
        // type.
        var children = answers.Split(' ').Select(Behavior (answer) =>
            answer == "later" ? new Leaf("wait", told) : new Condition(() => answer == "yes"));
        Assert.Equal(expected, new Parallel(success, failure, [.. children]).Tick());
    }

    [Fact]
    public void Repeating_what_is_over_at_once_does_not_hang()
    {
        var count = 0;
        // All three rounds happen within a single tick, since the child is over at once.
        Assert.Equal(Status.SUSCCESS, new Repeat(new CallFunc(() => count++), 3).Tick());
        Assert.Equal(3, count);
        // Without a number it would repeat for ever inside this tick, so it gives up with INVALID.
        Assert.Equal(Status.INVALID, new Repeat(new CallFunc(() => count++)).Tick());
    }

    /// <summary>
    /// Never finishes by itself, so an end in the list means that its parent stopped it.
    /// </summary>
    private sealed class Leaf(string name, List<string> told) : Behavior
    {
        protected override void OnInitialize() => told.Add($"{name} begins");

        protected override Status Update() => Status.RUNNING;

        protected override void OnTerminate(Status status) => told.Add($"{name} ends {status}");
    }
}
