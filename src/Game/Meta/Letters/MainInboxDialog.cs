using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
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
        GetEventComp().Listen<GameEvents.RefreshInboxItem>(UpdateInbox);
        GetEventComp().Listen<GameEvents.RefreshInboxLoading>(wish => ShowLoading(wish.showLoading));
        UpdateInbox();
    }

    private void UpdateInbox()
    {
        var letters = Mails is { IsLoading: false } ? Mails.TotalMails : [];
        view.txtEmpty.Node.SetActive(letters.Count == 0);
        view.scrollRect.Node.SetActive(letters.Count > 0);
        GameUtils.CreateWithTemplate(letters, view.itemMail, view.letters, (mail, row, _) => row.UpdateItem(mail));
        ShowLoading(Mails is { IsLoading: true });
    }

    private void ShowLoading(bool isLoading)
    {
        view.loadingBoard.SetActive(isLoading);
        if (isLoading)
            view.txtEmpty.Node.SetActive(false);
    }
}

[Layout("Main_Inbox_Dialog")]
public sealed class MainInboxView : DialogViewBase
{
    public required Text txtEmpty;
    public required Button btnClose;
    public required ScrollView scrollRect;

    public required Node letters;
    public required InboxItemMail itemMail;

    /// <summary>Turns while the inbox waits for the server.</summary>
    public required Node loadingBoard;
}
