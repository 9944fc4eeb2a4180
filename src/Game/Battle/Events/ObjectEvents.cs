using Varrowmede.Battle.Entity;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Events;

/// <summary>An event that tells no more than which object it is about.</summary>
public abstract class ObjectEvent<T> : KGameEventBaseNoDefaultCreate<T>, IEventAbout
    where T : ObjectEvent<T>, new()
{
    public BattleObject obj = null!;

    public object? About => obj;

    public static T Create(BattleObject obj) => Create(obj, static (made, value) => made.obj = value);
}

/// <summary>The same for what somebody does.</summary>
public abstract class OwnerEvent<T> : KGameEventBaseNoDefaultCreate<T>, IEventAbout
    where T : OwnerEvent<T>, new()
{
    public BattleObject owner = null!;

    public object? About => owner;

    public static T Create(BattleObject owner) => Create(owner, static (made, value) => made.owner = value);
}
