/*
 * Answers advert calls by method name and argument shape, with null for whatever fits no case. The
 * init call supplies the listener; the enabling calls fill one set that holds places and advert
 * types alike. Showing an advert reports it as opened, then plays a KFakeAd whose end comes back
 * as onAdClosed.
 */
namespace Varrowmede.Platform.Desktop;

/// <summary>Shows a short film of the game's own in the place of an advert.</summary>
internal sealed class DesktopAdverts
{
    private readonly HashSet<string> enabled = [];
    private AdListener? films;

    public object? Answer(string method, object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("init", [_, _, _, AdListener listener, ..]):
                films = listener;
                break;
            case ("setAdTypeEnabled" or "setRewardedVideoEnabled", [string place, bool isOn]):
                _ = isOn ? enabled.Add(place) : enabled.Remove(place);
                break;
            case ("isAdTypeEnabled" or "isRewardedVideoEnabled", [string place]):
                return enabled.Contains(place);
            case ("hasRewardedVideo", [string place]):
                // Ready only after init, and with two entries in the set: the place itself and the
                // rewarded type.
                return films != null && enabled.Contains(place) && enabled.Contains(KoraAdWrapper.ADTYPE_RV);
            case ("showRewardedVideo", [string place, var customParams]):
                Play(place, customParams as string);
                break;
        }

        return null;
    }

    private void Play(string place, string? customParams)
    {
        films?.onAdOpened(place, customParams);
        KFakeAd.Create(ad: false, isRewarded => films?.onAdClosed(place, customParams, isRewarded));
    }
}
