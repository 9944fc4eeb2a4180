using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>The player is logged in and the record is there.</summary>
    public sealed class LoginFinished : KGameEventBase<LoginFinished>;

    /// <summary>Log in again from scratch. Sent without an object.</summary>
    public sealed class Relogin : KGameEventBase<Relogin>;

    /// <summary>Log out to the welcome screen. Sent without an object.</summary>
    public sealed class BackToWelcomeDlg : KGameEventBase<BackToWelcomeDlg>;

    public sealed class BindSocial : KGameEventBase<BindSocial>
    {
        public Credential.Types.CredentialType type;

        public static BindSocial Create(Credential.Types.CredentialType t) =>
            Create(t, static (made, value) => made.type = value);
    }

    /// <summary>The player's name or portrait changed.</summary>
    public sealed class UpdateUserInfo : KGameEventBase<UpdateUserInfo>;

    /// <summary>
    /// Look for words in a text that nobody shall read. Who answers calls back once, with none when the text is clean.
    /// </summary>
    public sealed class SearchSensitiveWord : KGameEventBase<SearchSensitiveWord>
    {
        public string content = "";
        public Action<IReadOnlyList<IndexWord>> callback = null!;

        public static SearchSensitiveWord Create(string content, Action<IReadOnlyList<IndexWord>> callback) =>
            Create((content, callback), static (made, v) => (made.content, made.callback) = v);
    }

    public sealed class DoRating : KGameEventBase<DoRating>;

    public sealed class DoFeedback : KGameEventBase<DoFeedback>;
}
