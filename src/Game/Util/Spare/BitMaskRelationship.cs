/*
 * Keeps a status per pair of flags in a dictionary whose key is the OR of both flags' bits, which
 * is why the order of the two doesn't matter. Only statuses that differ from the default are
 * stored, so a missing key means the default. Every write ends in the BitPair overload of
 * SetMaskStatus, which updates the dictionary first and raises the event afterwards, so a listener
 * that reads the pair gets the new status.
 */
using System.Globalization;

namespace Varrowmede.Util.Spare;

/// <summary>A status for each pair of flags, whichever of the two comes first.</summary>
public sealed class BitMaskRelationship<TMask, TStatus>(string id, TStatus defaultStatus)
    where TMask : struct, IConvertible
{
    private readonly Dictionary<long, TStatus> _mapping = [];

    /// <summary>Hears the key, the old status and the new one.</summary>
    public event Action<BitKey, TStatus, TStatus>? OnMaskStatusChanged;

    public string ID { get; } = id;

    public TStatus DefaultStatus { get; } = defaultStatus;

    /// <summary>
    /// Pairs with the same union share one entry: 1 and 2 give 3, and so do 3 and 0.
    /// </summary>
    public static long GetKey(in TMask a, in TMask b) => ToBits(a) | ToBits(b);

    public TStatus GetMaskStatus(TMask a, TMask b) => GetMaskStatus(a, b, DefaultStatus);

    /// <summary>
    /// A pair that was set to DefaultStatus has no entry, so it answers customDefault too.
    /// </summary>
    public TStatus GetMaskStatus(TMask a, TMask b, TStatus customDefault) =>
        _mapping.GetValueOrDefault(GetKey(a, b), customDefault);

    public TStatus SetMaskStatus(TMask a, TMask b, TStatus status, bool broadcast) =>
        SetMaskStatus(new BitPair(a, b), status, broadcast);

    /// <summary>Changes are always announced; with <paramref name="broadcast"/> also what stays as it is.</summary>
    /// <returns>The status before.</returns>
    public TStatus SetMaskStatus(BitPair bp, TStatus status, bool broadcast)
    {
        var key = GetKey(bp.a, bp.b);
        var old = _mapping.GetValueOrDefault(key, DefaultStatus);
        var same = EqualityComparer<TStatus>.Default;
        if (same.Equals(status, DefaultStatus))
            _mapping.Remove(key);
        else
            _mapping[key] = status;
        if (broadcast || !same.Equals(old, status))
            OnMaskStatusChanged?.Invoke(new BitKey(key), old, status);
        return old;
    }

    public void SetEnumCombinations(TStatus s, bool silence, params BitPair[]? conditions) =>
        SetEnumCombinationsByConditions(s, silence, conditions);

    public void SetEnumCombinationsByConditions(TStatus s, bool silence, IEnumerable<BitPair>? conditions)
    {
        // Null conditions change nothing. With silence, pairs whose status really changes are
        // still announced; only the unchanged ones stay quiet.
        foreach (var pair in conditions ?? [])
            SetMaskStatus(pair, s, broadcast: !silence);
    }

    private static long ToBits(TMask mask) => mask.ToInt64(CultureInfo.InvariantCulture);

    public readonly record struct BitPair(TMask a, TMask b)
    {
        public bool Belong(TMask m) => m.Equals(a) || m.Equals(b);
    }

    public readonly record struct BitKey(long Key)
    {
        /// <summary>
        /// True when m covers all bits of the key: key 3 belongs to 3 and 7 but not to 1, as 3
        /// &amp; ~1 leaves 2.
        /// </summary>
        public bool Belong(TMask m) => (Key & ~ToBits(m)) == 0;
    }
}
