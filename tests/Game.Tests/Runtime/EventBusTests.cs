/*
 * Tests the event bus: the order of listeners, their lifetime, properties and the reuse of event
 * objects. Components on different nodes share one bus, so a listener on one node hears what
 * another sends. Most tests write into the heard list and compare its order, because the order of
 * calls is part of the contract.
 */
using Varrowmede.Engine;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Game.Tests.Runtime;

public sealed class EventBusTests : HostTest
{
    private readonly KGameEventComponent port;
    private readonly List<string> heard = [];

    public EventBusTests() => port = KGameEventComponent.Create(new Node("port"));

    [Fact]
    public void The_latest_listener_hears_first_and_the_highest_priority_before_all()
    {
        foreach (var name in (string[])["a", "b", "c"])
            port.Listen<Ping>(() => heard.Add(name));
        foreach (var priority in (int[])[1, 5, 3])
            port.Listen<Hurt>(_ => heard.Add($"{priority}"), priority);

        port.Send(Ping.Create());
        port.Send(Hurt.Create(""));
        // Without a priority the latest listener comes first; with one, the higher number wins
        // whatever the order of registration.
        Assert.Equal(["c", "b", "a", "5", "3", "1"], heard);
    }

    [Fact]
    public void Who_listens_for_one_object_hears_of_no_other_and_keeps_his_place()
    {
        var bus = Host.Service<KEventManager>();
        port.Listen<Hurt>(_ => heard.Add("all 1"), 1);
        bus.ListenAbout<Hurt>("a", _ => heard.Add("a 2"), port.Node, 2);
        bus.ListenAbout<Hurt>("b", _ => heard.Add("b 2"), port.Node, 2);
        port.Listen<Hurt>(_ => heard.Add("all 3"), 3);
        // Being the latest at priority 2, this one would be heard before "a 2" if its removal
        // failed.
        var gone = bus.ListenAbout<Hurt>("a", _ => heard.Add("gone"), port.Node, 2);
        bus.RemoveListener(gone);

        port.Send(Hurt.Create("a"));
        port.Send(Hurt.Create("c"));
        // Listeners for "a" take their place by priority among those for all. The event about "c"
        // reaches only the general ones.
        Assert.Equal(["all 3", "a 2", "all 1", "all 3", "all 1"], heard);
    }

    [Fact]
    public void Listeners_may_come_go_fail_and_send_while_an_event_runs()
    {
        port.Listen<Ping>(() => heard.Add("last"));
        port.Listen<Ping>(() => throw new InvalidOperationException());
        // Declared first because the listener has to name itself in order to leave.
        KEventListener leaving = null!;
        leaving = port.Listen<Ping>(ping =>
        {
            heard.Add($"leaving {ping.number}");
            port.RemoveListener(leaving);
            port.Listen<Ping>(() => heard.Add("late"));
            port.Send(Ping.Create(ping.number + 1));
            heard.Add($"still {ping.number}");
        });

        port.Send(Ping.Create(1));
        // The inner event already reaches "late" but no longer the listener that left. The outer
        // event then goes on with those it began with, so "late" is not heard again. The listener
        // that throws stops neither of them.
        Assert.Equal(["leaving 1", "late", "last", "still 1", "last"], heard);
        Assert.Contains("Exception in listener: Ping", Log);
    }

    [Fact]
    public void Listeners_end_with_their_node()
    {
        var other = KGameEventComponent.Create(new Node("other"));
        other.Listen<Ping>(() => heard.Add("other"));
        other.Node.Destroy();
        // Sent once before the tick and once after it: a destroyed node must be deaf at once, not
        // only when the host has cleaned up.
        port.Send<Ping>();
        Host.Tick();
        port.Send<Ping>();
        Assert.Empty(heard);
    }

    [Fact]
    public void A_property_tells_its_value_to_each_new_listener_alone_and_its_changes_to_all()
    {
        var value = 1;
        port.Listen<Ping>(ping => heard.Add($"a{ping.number}"));
        port.DefineProperty(() => Ping.Create(value));
        port.Listen<Ping>(ping => heard.Add($"b{ping.number}"));
        value = 2;
        port.NotifyProperty<Ping>();
        // Defining the property tells "a" the value, and "b" gets it on joining without "a"
        // hearing it twice. The notice goes to both, the latest first, with the value read anew.
        Assert.Equal(["a1", "b1", "b2", "a2"], heard);
    }

    [Fact]
    public void Event_objects_are_used_again_but_never_while_they_are_heard()
    {
        Ping? inner = null;
        // Asks for an event while the first is still being delivered, so it must be a different
        // object.
        port.Listen<Ping>(ping => inner ??= Ping.Create(ping.number));
        var first = Ping.Create(7);
        port.Send(first);
        Assert.NotSame(first, inner);
        // After delivery the first object is free again and is the next one handed out.
        Assert.Same(first, Ping.Create());
    }

    [Fact]
    public void Plain_records_travel_beside_them_and_stay_what_they_are()
    {
        MailOpened? kept = null;
        port.Listen<MailOpened>(sent => kept = sent);
        port.Listen<MailOpened>(sent => heard.Add(sent.Id));
        port.Send(new MailOpened("a"));
        var first = kept;
        port.Send(new MailOpened("b"));
        // The record kept from the first event must not change when the second is sent, as a
        // reused object would.
        Assert.Equal(new MailOpened("a"), first);
        Assert.Equal(["a", "b"], heard);
    }

    private sealed record MailOpened(string Id) : IGameEvent;

    private sealed class Ping : KGameEventBase<Ping>
    {
        public int number;

        /// <summary>
        /// The number is passed along as an argument because a static lambda cannot capture it.
        /// </summary>
        public static Ping Create(int number) => Create(number, static (made, value) => made.number = value);
    }

    private sealed class Hurt : KGameEventWithPriorityBaseNoDefaultCreate<Hurt>, IEventAbout
    {
        /// <summary>
        /// The bus compares this with the object named in ListenAbout to choose the listeners.
        /// </summary>
        public object? About { get; private set; }

        public static Hurt Create(string whom) => Create(whom, static (made, value) => made.About = value);
    }
}
