/*
 * Shows one letter and lets the player collect its gifts or, when there are none, delete it. The
 * gifts are turned into rewardList once, and that list decides the button's label and action, the
 * icons and what is collected. Both actions end in Remove, which asks for the removal by a
 * DeleteOrReadMail event and closes the dialog at once. For gifts, the collecting itself is a
 * callback that travels with that event.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Net;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Letters;

/// <summary>One letter, with its gifts to collect. A letter without any can be thrown away.</summary>
public sealed class MainInboxDetailDialog(LocalMail mail) : KGameDialogBase<MainInboxDetailView>
{
    /// <summary>So many gifts stand in one line; more can be scrolled.</summary>
    private const int OneLine = 5;

    private readonly List<GameItem> rewardList =
        [.. mail.Rewards.Select(reward => new GameItem(reward.ItemId, reward.Count) { Lv = reward.Lv })];

    private bool IsInInbox => KGameRuntime.Instance.GetLogic<MailLogic>()?.IsThere(mail) == true;

    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        // it may have been opened again while the first Collect was still on its way
        if (IsInInbox)
            GetEventComp().Listen<GameEvents.RefreshInboxItem>(CloseWithLetter);
        view.txtHeading.Value = mail.Title;
        view.txtDesc.Value = mail.Message;
        view.gifts.SetActive(rewardList.Count > 0);
        ShowGifts();
        view.txtBtn.Value = GameUtils.Localization(rewardList.Count > 0 ? "TID_CODE_COLLECT" : "TID_CODE_DELETE");
        GameUtils.AddListener(view.btnFunc, rewardList.Count > 0 ? Collect : () => Remove(null));
    }

    /// <summary>
    /// RefreshInboxItem also comes when a letter has merely been read, so the dialog closes only if
    /// its own letter is gone. A letter that was already gone at opening gets no listener, or the
    /// next refresh would close it.
    /// </summary>
    private void CloseWithLetter()
    {
        if (!IsInInbox)
            CloseDialog();
    }

    /// <summary>What doesn't stack shows once for each piece.</summary>
    private void ShowGifts()
    {
        // A gift of 3 that doesn't stack becomes three icons of 1 with the same level; one that
        // stacks, or has an unknown id, stays one icon with its full count. Only the icons are
        // split, rewardList keeps the counts.
        var icons = rewardList.SelectMany(reward => KTableManager.GetItemByID(reward.ItemId) is { Stackable: false }
            ? Enumerable.Repeat(new GameItem(reward.ItemId, 1) { Lv = reward.Lv }, reward.Count)
            : [reward]).ToList();
        // Counted after the split, so a single gift of 6 pieces that don't stack already needs the
        // scrolling view.
        var isOneLine = icons.Count <= OneLine;
        view.gridNodeSingleLine.SetActive(isOneLine);
        view.gridNodeMultiLine.SetActive(!isOneLine);
        ItemIcon.ShowAll(icons, view.itemReward, isOneLine ? view.gridNodeSingleLine : view.scrollViewContent);
    }

    private void Collect()
    {
        var player = UserData.Current;
        // Has to come before Remove: when the gifts can't be collected, the letter is kept and the
        // dialog stays open.
        if (!player.MailRewardsCollectable(rewardList))
        {
            GameUtils.Prompt("TID_CODE_INBOX_ITEM_FULL");
            return;
        }

        Remove(() => player.CollectMailRewards(rewardList));
        KAudio.Instance.PlaySound("reward_claim");
    }

    private void Remove(Action? removed)
    {
        GetEventComp().Send(GameEvents.DeleteOrReadMail.Create(
            mail.Id, mail.RemoteMail, ReadMailRequest.Types.Action.Remove, removed));
        CloseDialog();
    }
}

[Layout("Main_Inbox_Detail_Dialog")]
public sealed class MainInboxDetailView : DialogViewBase
{
    public required Text txtHeading;
    public required Text txtDesc;
    public required Text txtBtn;
    public required Button btnClose;
    public required Button btnFunc;

    /// <summary>The gifts with their heading.</summary>
    public required Node gifts;
    public required BagItemIcon itemReward;
    public required Node gridNodeSingleLine;
    public required Node gridNodeMultiLine;
    public required Node scrollViewContent;
}
