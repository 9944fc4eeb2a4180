namespace Varrowmede.Runtime.Events;

/// <summary>Something that happened or is asked for. Its exact class is its address on the bus.</summary>
public abstract class KGameEvent;

/// <summary>An event whose latest listener hears it first.</summary>
public abstract class KGameEventWithoutPriority : KGameEvent;

/// <summary>An event whose listeners have an order: the highest priority hears it first.</summary>
public abstract class KGameEventWithPriority : KGameEvent;

/// <summary>An event that concerns one object above all others, so that one can listen for that object alone.</summary>
public interface IEventAbout
{
    object? About { get; }
}
