/*
 * Carries the inbox's requests and news over the event bus as typed events. Those with fields have
 * a Create that passes its arguments to the inherited one, together with a lambda that writes them
 * into the made event.
 */
using Varrowmede.Protocol.Api;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    public sealed class SortMailList : KGameEventBase<SortMailList>;

    /// <summary>Take a mail out of the inbox and then call back.</summary>
    public sealed class DeleteOrReadMail : KGameEventBase<DeleteOrReadMail>
    {
        public string id = "";
        public bool isRemoteMail;
        public ReadMailRequest.Types.Action action;
        /// <summary>
        /// May be null, so a listener must check it before calling back.
        /// </summary>
        public Action? callback;

        /// <summary>
        /// The static lambda can't capture the arguments, so they travel as a tuple, whose order
        /// must match the assignment.
        /// </summary>
        public static DeleteOrReadMail Create(
            string id, bool isRemoteMail, ReadMailRequest.Types.Action action, Action? callback) => Create(
            (id, isRemoteMail, action, callback),
            static (made, v) => (made.id, made.isRemoteMail, made.action, made.callback) = v);
    }

    /// <summary>The mails of the inbox changed.</summary>
    public sealed class RefreshInboxItem : KGameEventBase<RefreshInboxItem>;

    public sealed class RefreshInboxLoading : KGameEventBase<RefreshInboxLoading>
    {
        public bool showLoading;

        public static RefreshInboxLoading Create(bool showLoading) =>
            Create(showLoading, static (made, value) => made.showLoading = value);
    }
}
