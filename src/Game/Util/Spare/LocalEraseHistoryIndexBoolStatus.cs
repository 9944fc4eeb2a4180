/*
 * Lays a stored history of dismissed indexes over the flags of the base class: Get is true only
 * where the flag is set and the history bit is not. The history is read from local storage once,
 * in the constructor, and written back whole after each change.
 */
using System.Collections;
using Varrowmede.Runtime;

namespace Varrowmede.Util.Spare;

/// <summary>Flags that the player can dismiss: on this device a dismissed one stays away even when it is set again.</summary>
public class LocalEraseHistoryIndexBoolStatus : IndexBoolStatus
{
    private readonly BitArray eraseHistory;
    private readonly LSKey key;

    public LocalEraseHistoryIndexBoolStatus(LSKey historyKey, int count)
        : base(count)
    {
        key = historyKey;
        eraseHistory = new BitArray(Decode(KLocalStorage.GetString(key)));
        // Only ever lengthens: new indexes start as not dismissed, and a stored history longer
        // than count keeps its extra bits.
        eraseHistory.Length = Math.Max(eraseHistory.Length, count);
    }

    public override bool Get(int index) => base.Get(index) && !IsErase(index);

    public bool GetStatusIgnoreEarse(int index) => base.Get(index);

    public override bool Erase(int index) => Erase(index, setHistory: true);

    public virtual bool Erase(int index, bool setHistory)
    {
        // Get is already false for a dismissed index, so a second call neither saves nor reaches
        // the base.
        if (!Get(index))
            return false;

        // Comes before base.Erase, so whatever that sets off already sees the index as dismissed.
        if (setHistory)
            Remember(index, true);
        return base.Erase(index);
    }

    public virtual bool EraseIfTrue(int index, bool setHistory) => Erase(index, setHistory);

    public virtual bool CancelEraseHistory(int index)
    {
        if (!IsErase(index))
            return false;

        // Clears the history bit alone; Get turns true again only if the flag itself is set.
        Remember(index, false);
        return true;
    }

    public virtual bool IsErase(int index) => eraseHistory[index];

    public virtual void SetAllEraseHistory(bool value)
    {
        eraseHistory.SetAll(value);
        SaveHistory();
        Broatcast(AllIndex);
    }

    private void Remember(int index, bool erased)
    {
        eraseHistory[index] = erased;
        SaveHistory();
    }

    private void SaveHistory() => KLocalStorage.SetString(key, Encode(eraseHistory));
}
