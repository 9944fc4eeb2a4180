using System.Numerics;
using Varrowmede.Util;

namespace Varrowmede.Player;

/// <summary>The way that icons of rewards take to the counters.</summary>
public enum FlyCurveType
{
    Bezier,
    BezierUp,
    Line,
    RandomCircle,
}

// Rewards fly to their counters. What an operation gains is collected meanwhile, and the counters stand still until the
// icons arrive.
public sealed partial class UserData
{
    private readonly OrderedDictionary<int, int> pendingAnim = [];
    private bool withFlyAnim;

    /// <summary>The counter of an item shall wait for its icons.</summary>
    public event Action<int>? OnPauseItemSync;

    /// <summary>Fly so many of an item from a place on the screen.</summary>
    public event Action<int, int, Vector3, FlyCurveType>? OnFlyItemAnim;

    /// <summary>The counters may follow again, after so many seconds.</summary>
    public event Action<float>? OnUpdateResBarAnimDelay;

    public FlyCurveType FlyCurveType { get; set; } = FlyCurveType.RandomCircle;

    /// <summary>Set while rewards fly; the counters don't refresh themselves until they clear it.</summary>
    public bool IsResBarAnimNeedDelay { get; set; }

    /// <summary>Runs an operation and lets what it gains fly from a place.</summary>
    /// <param name="manualPlay">Wait for <see cref="PlayPendingAnim"/>, which a dialog calls when it closes.</param>
    public T WithFlyAnim<T>(Vector3 origin, Func<UserData, T> action, bool manualPlay = false)
    {
        // what still waits would leave its counter standing still for good
        if (pendingAnim.Count > 0)
            PlayPendingAnim(origin);

        withFlyAnim = true;
        try
        {
            return action(this);
        }
        finally
        {
            withFlyAnim = false;
            if (!manualPlay)
                PlayPendingAnim(origin);
        }
    }

    public void WithFlyAnim(Vector3 origin, Action<UserData> action, bool manualPlay = false) =>
        WithFlyAnim(origin, player =>
        {
            action(player);
            return true;
        }, manualPlay);

    public void PlayPendingAnim(Vector3 origin)
    {
        if (pendingAnim.Count == 0)
            return;

        IsResBarAnimNeedDelay = true;
        if (OnFlyItemAnim != null)
            KAudio.Instance.PlaySound("reward_claim");
        foreach (var (itemId, amount) in pendingAnim)
            OnFlyItemAnim?.Invoke(itemId, amount, origin, FlyCurveType);
        pendingAnim.Clear();
        OnUpdateResBarAnimDelay?.Invoke(0);
    }

    private void CollectForFlight(int itemId, int change)
    {
        if (!withFlyAnim || change <= 0)
            return;

        pendingAnim[itemId] = pendingAnim.GetValueOrDefault(itemId) + change;
        OnPauseItemSync?.Invoke(itemId);
    }
}
