using Varrowmede.Engine.Pools;

namespace Varrowmede.Battle.Entity;

/// <summary>What is done with a hit on its way.</summary>
[Flags]
public enum DamageProcess
{
    NONE = 0,
    INVINCIBILITY = 1,

    /// <summary>A shield takes it.</summary>
    ABSORT = 2,

    /// <summary>The victim may dodge.</summary>
    DODGE = 4,

    /// <summary>It ends the victim at once.</summary>
    HEAD_SHOT = 8,

    /// <summary>Defences count.</summary>
    REDUCE = 16,
    CRITICAL = 32,
    CRITICALCERTAINLY = 64,
    HIT_BLOCKED = INVINCIBILITY | ABSORT,
    HIDE_PROMPT = 1 << 30,

    /// <summary>Together with <see cref="DODGE"/>: it always misses.</summary>
    GM = 1 << 31,
}

/// <summary>The flags of one hit, which its listeners change. Dispose it after the hit.</summary>
public sealed class DamageProcessWrapper : IPooledObject, IDisposable
{
    private DamageProcess v;

    public static DamageProcessWrapper Regular() =>
        Create(DamageProcess.DODGE | DamageProcess.REDUCE | DamageProcess.CRITICAL);

    public static DamageProcessWrapper Direct() => Create(DamageProcess.REDUCE);

    public void Add(DamageProcess flags) => v |= flags;

    public void Remove(DamageProcess flags) => v &= ~flags;

    /// <summary>Whether any of the flags is set.</summary>
    public bool Contain(DamageProcess flags) => (v & flags) != 0;

    public void WillReuse() => v = DamageProcess.NONE;

    public void Dispose() => SharedObjectPool.Return(this);

    private static DamageProcessWrapper Create(DamageProcess flags)
    {
        var made = SharedObjectPool.Get<DamageProcessWrapper>();
        made.v = flags;
        return made;
    }
}

/// <summary>Whether somebody without health goes on living, and with how much. Dispose it after the death.</summary>
public sealed class DieProcessWrapper : IPooledObject, IDisposable
{
    public bool Living { get; set; }

    /// <summary>The value below is health itself, not a share of it.</summary>
    public bool ResumeByValue { get; set; }

    public float LifeChangeValue { get; set; }

    public static DieProcessWrapper Create() => SharedObjectPool.Get<DieProcessWrapper>();

    public void WillReuse() => (Living, ResumeByValue, LifeChangeValue) = (false, false, 0);

    public void Dispose() => SharedObjectPool.Return(this);
}
