namespace Varrowmede.Runtime.Events;

/// <summary>
/// Something that happened or is asked for. Its exact class is its address on the bus. A new one is a plain record:
/// <c>public sealed record MailOpened(string Id) : IGameEvent;</c>
/// </summary>
public interface IGameEvent;

/// <summary>An event whose object is used again after the send, for what happens many times a second.</summary>
public abstract class KGameEvent : IGameEvent;

/// <summary>An event whose latest listener hears it first.</summary>
public abstract class KGameEventWithoutPriority : KGameEvent;

/// <summary>An event whose listeners have an order: the highest priority hears it first.</summary>
public abstract class KGameEventWithPriority : KGameEvent;

/// <summary>An event that concerns one object above all others, so that one can listen for that object alone.</summary>
public interface IEventAbout
{
    object? About { get; }
}
