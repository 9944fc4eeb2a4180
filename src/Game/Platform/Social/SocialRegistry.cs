/*
 * Keeps the sign-in services and passes their results on to whoever listens. A service is created
 * with Init, may then be made the active one with Active, and reports through the Notify methods.
 * These all end in one private Notify, which sends results of the active service to the single
 * listener and those of all others to the multi listener, never to both. Nothing is queued: a
 * result that finds no listener is lost.
 */
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Platform.Social;

/// <summary>Hears how the wishes to one service ended.</summary>
public interface ISocialListenerSingle
{
    /// <summary>
    /// The empty bodies let a listener implement only the results it cares for.
    /// </summary>
    void OnLoginFinish(ActionResult result) { }

    void OnLogoutFinish(ActionResult result) { }

    void OnFetchUserInfoFinish(ActionResult result) { }

    void OnFetchFriendsInfoFinish(ActionResult result) { }

    void OnSendMessageFinish(ActionResult result) { }
}

/// <summary>Hears how the wishes to all services ended.</summary>
public interface ISocialListenerMulti
{
    void OnLoginFinish(SocialProvider provider, ActionResult result) { }

    void OnLogoutFinish(SocialProvider provider, ActionResult result) { }

    void OnFetchUserInfoFinish(SocialProvider provider, ActionResult result) { }

    void OnFetchFriendsInfoFinish(SocialProvider provider, ActionResult result) { }

    void OnSendMessageFinish(SocialProvider provider, ActionResult result) { }
}

/// <summary>The services with which players can sign in, one of each kind, and who hears of them.</summary>
public sealed class SocialRegistry
{
    /// <summary>
    /// The keys under which providers put user data into a result.
    /// </summary>
    public const string KEY_ID = "id";
    public const string KEY_NAME = "name";
    public const string KEY_PICTURE = "picture";
    public const string KEY_GENDER = "gender";
    public const string KEY_LOCATION = "location";
    public const string KEY_MAIL = "email";

    /// <summary>
    /// Keyed by the exact class of the provider.
    /// </summary>
    private readonly Dictionary<Type, SocialProvider> providers = [];

    public static SocialRegistry Instance => Host.Current.Service<SocialRegistry>();

    /// <summary>The service of which <see cref="ListenerSingle"/> hears, and then nobody else.</summary>
    public SocialProvider? ActiveProvider { get; private set; }

    public ISocialListenerSingle? ListenerSingle { get; set; }

    public ISocialListenerMulti? ListenerMulti { get; set; }

    public void Init<T>()
        where T : SocialProvider, new()
    {
        // A second call for the same type builds an object too, but drops it without calling its
        // Init. The provider is already registered when its Init runs.
        if (providers.TryAdd(typeof(T), new T()))
            providers[typeof(T)].Init();
    }

    /// <summary>
    /// A type that was not set up with Init leaves the active service as it was.
    /// </summary>
    public void Active<T>()
        where T : SocialProvider => ActiveProvider = GetProvider<T>() ?? ActiveProvider;

    /// <summary>
    /// Asking for a base class gives null, even if a service derived from it is registered.
    /// </summary>
    public T? GetProvider<T>()
        where T : SocialProvider => providers.GetValueOrDefault(typeof(T)) as T;

    public void NotifyLogin(SocialProvider provider, ActionResult result) =>
        Notify(provider, one => one.OnLoginFinish(result), all => all.OnLoginFinish(provider, result));

    public void NotifyLogout(SocialProvider provider, ActionResult result) =>
        Notify(provider, one => one.OnLogoutFinish(result), all => all.OnLogoutFinish(provider, result));

    public void NotifyFetchUserInfo(SocialProvider provider, ActionResult result) =>
        Notify(provider, one => one.OnFetchUserInfoFinish(result), all => all.OnFetchUserInfoFinish(provider, result));

    public void NotifyFetchFriendsInfo(SocialProvider provider, ActionResult result) =>
        Notify(provider, one => one.OnFetchFriendsInfoFinish(result), all => all.OnFetchFriendsInfoFinish(provider, result));

    public void NotifySendMessage(SocialProvider provider, ActionResult result) =>
        Notify(provider, one => one.OnSendMessageFinish(result), all => all.OnSendMessageFinish(provider, result));

    private void Notify(SocialProvider provider, Action<ISocialListenerSingle> one, Action<ISocialListenerMulti> all)
    {
        // Decided when the result arrives, not when the wish was made: switching the active
        // service during a login changes who hears of it. Before the first successful Active,
        // everything goes to the multi listener.
        if (provider != ActiveProvider)
            Tell(ListenerMulti, all);
        else
            Tell(ListenerSingle, one);
    }

    private static void Tell<T>(T? listener, Action<T> call)
        where T : class
    {
        if (listener != null)
            call(listener);
    }
}
