/*
 * Turns the touching pairs that a physics step finds into enter, stay and exit calls on the
 * listeners above both colliders. GroundWorld adds the pairs of one step and then calls Tell once,
 * which compares them with the pairs kept from the last step. Exits go out first, then enters and
 * stays, each group by ascending key. A mover's blocked hits bypass the lists and are told at
 * once.
 */
namespace Varrowmede.Engine.Ground;

/// <summary>Compares who touches whom with the step before and tells the listeners, always in the same order.</summary>
internal sealed class ContactTracker(Log log)
{
    private static readonly Comparison<Contact> InOrder = (a, b) => a.Key.CompareTo(b.Key);

    private List<Contact> before = [];
    private List<Contact> now = [];

    private enum Phase
    {
        Enter,
        Stay,
        Exit,
    }

    /// <summary>
    /// The lower life goes first, so a pair gets the same key whichever side reports it.
    /// </summary>
    public void Add(Collider a, Collider b) => now.Add(a.Life < b.Life ? new Contact(a, b) : new Contact(b, a));

    /// <summary>Ends a step. Callbacks may add, switch and destroy colliders as they like.</summary>
    public void Tell()
    {
        now.Sort(InOrder);

        var cursor = 0;
        foreach (var contact in before)
        {
            if (!IsIn(now, contact, ref cursor))
                Tell(contact, Phase.Exit);
        }

        // Both lists are sorted, so one forward pass suffices: with keys 1, 3 before and 3, 4 now,
        // 1 exits, 3 stays and 4 enters.
        cursor = 0;
        foreach (var contact in now)
            Tell(contact, IsIn(before, contact, ref cursor) ? Phase.Stay : Phase.Enter);

        (before, now) = (now, before);
        // After the swap this holds the older step's pairs, which would otherwise count as
        // touching again.
        now.Clear();
    }

    public void TellBlocked(Mover own, in GroundHit hit)
    {
        try
        {
            own.Node.FindUp<IContactListener>()?.OnBlocked(own, hit);
        }
        catch (Exception error)
        {
            log.Error($"contact of {own.Node}", error);
        }
    }

    private static bool IsIn(List<Contact> sorted, in Contact contact, ref int cursor)
    {
        while (cursor < sorted.Count && sorted[cursor].Key < contact.Key)
            cursor++;
        return cursor < sorted.Count && sorted[cursor].Key == contact.Key;
    }

    private void Tell(in Contact contact, Phase phase)
    {
        // An earlier callback may have removed a side: enter and stay need both, while an exit
        // still reaches whichever is left.
        if (contact.HasFirst && (contact.HasSecond || phase == Phase.Exit))
            Tell(contact.First, contact.Second, phase);
        if (contact.HasSecond && (contact.HasFirst || phase == Phase.Exit))
            Tell(contact.Second, contact.First, phase);
    }

    private void Tell(Collider own, Collider other, Phase phase)
    {
        if (own.Node.FindUp<IContactListener>() is not { } listener)
            return;

        try
        {
            switch (phase)
            {
                case Phase.Enter:
                    listener.OnContactEnter(own, other);
                    break;
                case Phase.Stay:
                    listener.OnContactStay(own, other);
                    break;
                default:
                    listener.OnContactExit(own, other);
                    break;
            }
        }
        catch (Exception error)
        {
            log.Error($"contact of {own.Node}", error);
        }
    }

    private readonly struct Contact(Collider first, Collider second)
    {
        public readonly Collider First = first;
        public readonly Collider Second = second;
        /// <summary>
        /// Lives 2 and 5 give 2 * 2^32 + 5, which sorts by first, then second.
        /// </summary>
        public readonly ulong Key = (ulong)first.Life << 32 | second.Life;

        /// <summary>Whether the first collider still lives the life in which it was touched.</summary>
        public bool HasFirst => First.IsPresent && First.Life == (uint)(Key >> 32);

        public bool HasSecond => Second.IsPresent && Second.Life == (uint)Key;
    }
}
