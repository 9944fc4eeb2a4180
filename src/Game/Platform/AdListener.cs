using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Platform;

/// <param name="Slot">The place in the game that showed the advert.</param>
public sealed record AdOpenedWithCustomParamsEventArgs(string Slot, string? CustomParams);

/// <param name="IsRewarded">Seen to its end.</param>
public sealed record AdClosedWithCustomParamsEventArgs(string Slot, string? CustomParams, bool IsRewarded);

/// <summary>Hears from any thread what becomes of adverts of one kind, and passes it on in the game's own.</summary>
public sealed class AdListener(
    string kind,
    Action<AdOpenedWithCustomParamsEventArgs> opened,
    Action<AdOpenedWithCustomParamsEventArgs> openFailed,
    Action<AdClosedWithCustomParamsEventArgs> closed)
{
    private readonly Log log = Host.Current.Log;
    private readonly KMainThreadRunner main = KMainThreadRunner.Instance;

    public void onAdOpened(string slot, string? customParams)
    {
        log.Info("native", $"{kind} onAdOpened at: {slot}:{customParams}");
        main.CallInMainThread(() => opened(new AdOpenedWithCustomParamsEventArgs(slot, customParams)));
    }

    public void onAdOpenFailed(string slot, string? customParams)
    {
        log.Info("native", $"{kind} onAdOpenFailed at: {slot}:{customParams}");
        main.CallInMainThread(() => openFailed(new AdOpenedWithCustomParamsEventArgs(slot, customParams)));
    }

    public void onAdClosed(string slot, string? customParams, bool isRewarded)
    {
        log.Info("native", $"{kind} onAdClosed at: {slot}:{isRewarded}:{customParams}");
        main.CallInMainThread(() => closed(new AdClosedWithCustomParamsEventArgs(slot, customParams, isRewarded)));
    }
}
