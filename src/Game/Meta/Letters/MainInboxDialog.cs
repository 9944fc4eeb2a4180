/*
 * Shows the letters that MailLogic holds, or a loading sign or an empty note in their place.
 * UpdateInbox runs once on opening and again on RefreshInboxItem and RefreshInboxLoading; it sets
 * the whole view anew each time and lets InboxItemMail fill the rows.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Letters;

/// <summary>The player's letters. <see cref="MailLogic"/> keeps them; this only shows them.</summary>
public sealed class MainInboxDialog : KGameDialogBase<MainInboxView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    private static MailLogic? Mails => KGameRuntime.Instance.GetLogic<MailLogic>();

    protected override void OnCreate()
    {
        base.OnCreate();
        view.panel.Add<ShrinkToList>();
        GetEventComp().Listen<GameEvents.RefreshInboxItem>(UpdateInbox);
        GetEventComp().Listen<GameEvents.RefreshInboxLoading>(UpdateInbox);
        UpdateInbox();
    }

    private void UpdateInbox()
    {
        var isLoading = Mails is { IsLoading: true };
        // While loading, the list counts as empty, so letters shown before give way to the loading
        // sign. That is why the empty note below also asks for isLoading. Without a MailLogic
        // nothing loads and the note shows.
        var letters = isLoading ? [] : Mails?.TotalMails ?? [];
        view.loadingBoard.SetActive(isLoading);
        view.txtEmpty.Node.SetActive(!isLoading && letters.Count == 0);
        view.scrollRect.Node.SetActive(letters.Count > 0);
        GameUtils.CreateWithTemplate(letters, view.itemMail, view.letters, (mail, row, _) => row.UpdateItem(mail));
    }
}

[Layout("Main_Inbox_Dialog")]
public sealed class MainInboxView : DialogViewBase
{
    public required Node panel;
    public required Text txtEmpty;
    public required Button btnClose;
    public required ScrollView scrollRect;

    public required Node letters;
    public required InboxItemMail itemMail;

    /// <summary>Turns while the inbox waits for the server.</summary>
    public required Node loadingBoard;
}
