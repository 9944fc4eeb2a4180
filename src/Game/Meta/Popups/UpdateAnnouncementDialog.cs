/*
 * Shows the title and text of a news entry with the gifts handed to it, and plays their flight on
 * closing. KPopupLogic opens it with gifts that TryTakeAnnouncementAwards has already filled in,
 * so the dialog only displays them.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Popups;

/// <summary>Tells what is new in this version. Gifts that came along are the player's already; on closing they fly.</summary>
public sealed class UpdateAnnouncementDialog(KTableUpdateAnnouncement.Entry news, List<GameItem> gifts)
    : KGameDialogBase<UpdateAnnouncementView>
{
    private const float FlightTime = 1;

    private readonly bool hasGifts = gifts.Count > 0;
    private bool isLeaving;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnOk, OnClose);
    }

    protected override void Refresh()
    {
        view.rewardRoot.SetActive(hasGifts);
        GameUtils.CreateWithTemplate(gifts, view.iconTemplate, view.rewardRoot, (gift, icon, _) =>
            icon.UpdateIcon(ItemIconCom.STANDARD, KTableManager.GetItemByID(gift.ItemId)!, gift));
        KLocalizeLabel.SetText(view.txtTitle, news.Title);
        KLocalizeLabel.SetText(view.txtAnnouncement, news.Content);
        KLocalizeLabel.SetText(view.btnOk.Label!, hasGifts ? "TID_CODE_GAME_SUPPLY_AWARD_GET" : "TID_CODE_AGREE");
    }

    protected override void OnClose()
    {
        // The dialog stays open while the gifts fly, so OnClose can be called again; without this
        // check the flight and the delayed closing would start twice.
        if (isLeaving)
            return;

        isLeaving = true;
        SetTouchEnabled(false);
        // Starts while the dialog is still open, since the flight begins at the centre of its
        // reward area.
        if (hasGifts)
            UserData.Current.PlayPendingAnim(new Vector3(view.rewardRoot.Rect!.GetCentre(), 0));
        // With gifts the closing waits for FlightTime; without any the delay is 0.
        this.Delay(hasGifts ? FlightTime : 0, () => CloseDialog());
    }
}

[Layout("Update_Announcement_Dialog")]
public sealed class UpdateAnnouncementView : DialogViewBase
{
    public required Node rewardRoot;
    public required BagItemIcon iconTemplate;
    public required Text txtTitle;
    public required Text txtAnnouncement;
    public required Button btnOk;
}
