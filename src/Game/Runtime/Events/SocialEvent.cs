using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Runtime.Events;

/// <summary>Wishes to the providers of social accounts.</summary>
public static class SocialEvent
{
    /// <summary>Sign in with a provider. The callback runs exactly once, whatever happens.</summary>
    public sealed class SocialLogin : KGameEventBaseNoDefaultCreate<SocialLogin>
    {
        public CredentialType type;
        public Action<CredentialType, ActionResult> onFinished = (_, _) => { };

        public static SocialLogin Create(CredentialType type, Action<CredentialType, ActionResult> onFinished) =>
            Create((type, onFinished), static (made, v) => (made.type, made.onFinished) = v);
    }

    public sealed class SocialLogout : KGameEventBaseNoDefaultCreate<SocialLogout>
    {
        public IReadOnlyList<CredentialType> types = [];

        public static SocialLogout Create(IReadOnlyList<CredentialType> types) =>
            Create(types, static (made, value) => made.types = value);
    }

    /// <summary>Learn the names of all bound accounts anew.</summary>
    public sealed class SocialFetchUserInfo : KGameEventBase<SocialFetchUserInfo>;
}
