using System.Collections;
using System.Globalization;
using System.Text;
using Varrowmede.Engine;

namespace Varrowmede.Util;

/// <summary>Hears that a flag of a set changed: its index, or <see cref="IndexBoolStatus.AllIndex"/>.</summary>
public delegate void IndexCounterStatusChangedHandle(IndexBoolStatus status, int index);

/// <summary>
/// Flags by number that are kept as one short text, for example which rewards of a list were taken. Whoever sets one
/// beyond the <see cref="Capacity"/> calls <see cref="Resize"/> before.
/// </summary>
public class IndexBoolStatus(int count)
{
    public const int AllIndex = -1;

    private const int SmallestCapacity = 4;

    private readonly BitArray bits = new(count);

    public event IndexCounterStatusChangedHandle? OnStatusChanged;

    /// <summary>While true, changes are not announced.</summary>
    public bool PauseBroatcast { get; set; }

    public int Capacity => bits.Length;

    /// <summary>Reads what <see cref="ToBase64"/> wrote. A damaged text has no flag set.</summary>
    public static IndexBoolStatus ParseFromBase64(string? base64)
    {
        var bytes = Decode(base64);
        var status = new IndexBoolStatus(bytes.Length == 0 ? SmallestCapacity : bytes.Length * 8);
        status.bits.Or(bytes.Length == 0 ? new BitArray(SmallestCapacity) : new BitArray(bytes));
        return status;
    }

    public string ToBase64() => Encode(bits);

    public void Resize(int count) => bits.Length = count;

    public virtual bool Get(int index) => bits[index];

    /// <returns>The flag as it was.</returns>
    public virtual bool Set(int index, bool value, bool alwaysBoradcast = false)
    {
        var old = bits[index];
        bits[index] = value;
        if (old != value || alwaysBoradcast)
            Announce(index);
        return old;
    }

    /// <summary>Clears a flag and tells whether it was set.</summary>
    public virtual bool Erase(int index)
    {
        if (!bits[index])
            return false;

        bits[index] = false;
        Announce(index);
        return true;
    }

    public virtual void SetAllValue(bool value)
    {
        bits.SetAll(value);
        Announce(AllIndex);
    }

    /// <summary>In spite of its name true as soon as one flag is set.</summary>
    public virtual bool IsAllFalse() => bits.HasAnySet();

    /// <summary>Calls all handlers, also during a pause.</summary>
    public void Broatcast(int index) => OnStatusChanged?.Invoke(this, index);

    public void BroadcastAll(int max)
    {
        for (var i = 0; i < max; i++)
            Broatcast(i);
    }

    /// <summary>For handlers: whether a change is about this flag.</summary>
    public bool DealWith(int broadcastIndex, int dealType) => broadcastIndex == AllIndex || broadcastIndex == dealType;

    public bool DealWith(int broadcastIndex, int dealType, Action<bool> dealWithHandle) =>
        DealWith(broadcastIndex, dealType, (_, flag) => dealWithHandle(flag));

    public bool DealWith(int broadcastIndex, int dealType, Action<int, bool> dealWithHandle)
    {
        if (!DealWith(broadcastIndex, dealType))
            return false;

        dealWithHandle(dealType, Get(dealType));
        return true;
    }

    /// <summary>Lists the handlers, for developers.</summary>
    public string GetStatusChangedRegisterInfo()
    {
        if (OnStatusChanged?.GetInvocationList() is not { } handlers)
            return "RegisterInfo:0";

        var text = new StringBuilder().Append(CultureInfo.InvariantCulture, $"RegisterInfo:{handlers.Length}\n");
        foreach (var handler in handlers)
            text.Append(CultureInfo.InvariantCulture, $"{handler.Target} {handler.Method.Name}\n");
        return text.ToString();
    }

    protected static string Encode(BitArray flags)
    {
        var bytes = new byte[(flags.Length + 7) / 8];
        flags.CopyTo(bytes, 0);
        return Convert.ToBase64String(bytes);
    }

    protected static byte[] Decode(string? base64)
    {
        try
        {
            return Convert.FromBase64String(base64 ?? "");
        }
        catch (FormatException)
        {
            Host.Current.Log.Warn("flags", "a stored set of flags can't be read; it starts empty");
            return [];
        }
    }

    private void Announce(int index)
    {
        if (!PauseBroatcast)
            Broatcast(index);
    }
}
