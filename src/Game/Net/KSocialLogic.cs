using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using static Varrowmede.Protocol.Api.Credential.Types;

namespace Varrowmede.Net;

/// <summary>
/// STAND-IN until there are providers of social accounts: nobody is signed in, unless somebody named an account before.
/// </summary>
public sealed class KSocialLogic : KLogicBase
{
    /// <summary>By provider, what proves to the server who the player is there.</summary>
    public Dictionary<CredentialType, string> IdentityTokens { get; } = [];

    /// <summary>Whether a player can sign in with an account of another service at all.</summary>
    public bool IsOffered => IdentityTokens.Count > 0;

    protected override void registerEvents()
    {
        GetEventComp().Listen<SocialEvent.SocialLogin>(wish => wish.onFinished(
            wish.type,
            IdentityTokens.ContainsKey(wish.type) ? ActionResult.SuccessResult() : ActionResult.CancelResult(null)));
        GetEventComp().Listen<SocialEvent.SocialLogout>(wish =>
        {
            foreach (var type in wish.types)
                IdentityTokens.Remove(type);
        });
    }
}
