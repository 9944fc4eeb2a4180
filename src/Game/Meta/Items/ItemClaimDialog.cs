using System.Numerics;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>
/// Shows what the player has received. It is his already; when the dialog closes, the icons fly to their counters.
/// </summary>
public sealed class ItemClaimDialog : KGameDialogBase<ItemClaimView>
{
    private const float BeforeFlight = 0.5f;

    private bool playPendingFlyAnim;

    /// <summary>Runs when the dialog has closed.</summary>
    public Action? onClose { get; set; }

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>Opens the dialog above all others.</summary>
    /// <param name="title">The id of a text, as the description is.</param>
    /// <param name="playPendingAnim">Let fly what was gained with a manual flight.</param>
    public static ItemClaimDialog? Show(
        IEnumerable<GameItem> rewards, string title, string description, bool playPendingAnim, bool overlay = false)
    {
        var dialog = KUIManager.Instance.PushDialog<ItemClaimDialog>(Dialog.Common_Item_Claim_Dialog, overlay);
        dialog?.Init([.. rewards], title, description, playPendingAnim);
        return dialog;
    }

    /// <summary>Opens the dialog for what an operation has just given, and says so when that went by mail.</summary>
    public static ItemClaimDialog? Show(
        PickRewardResultCode result, IEnumerable<GameItem> rewards, string title, string description, bool playPendingAnim)
    {
        var dialog = Show(rewards, title, description, playPendingAnim);
        if (result == PickRewardResultCode.STORAGE_FULL)
            KCommonMessageDialog.Tell("TID_CODE_BAG_FULL_TIPS");
        return dialog;
    }

    public void Init(
        List<GameItem> rewards, string title, string description, bool playPendingAnim, bool ignoreOrder = false)
    {
        if (!ignoreOrder)
        {
            // ten gems and five more are fifteen; whoever gave them keeps his own list
            rewards = [.. rewards.Select(reward => reward.Clone())];
            rewards.GroupById();
            rewards.DistinctItemsWithStack();
            rewards = [.. rewards.Order(ItemComparerQuality.Comparer)];
        }

        Announce(rewards.Count, title, description, playPendingAnim);
        view.rewardList.InitItemClaim(rewards, ItemIconCom.STANDARD_NO_FRAME);
    }

    /// <summary>Shows a technology that the player has learned.</summary>
    public void Init(TechType type, string title, string description, bool playPendingAnim)
    {
        Announce(int.MaxValue, title, description, playPendingAnim);
        view.rewardList.Init(type);
    }

    public override void OnConfirmKey() => OnClose();

    public override void OnAppearFinished() => view.goOn.SetActive(true);

    private void Announce(int rewards, string title, string description, bool playPendingAnim)
    {
        playPendingFlyAnim = playPendingAnim;
        var rect = view.panel.Rect!;
        rect.Size = rect.Size with { Y = view.HeightFor(rewards) };
        KLocalizeLabel.SetText(view.txtDesc, description);
        foreach (var label in view.txtTitles)
            KLocalizeLabel.SetText(label, title);
        KAudio.Instance.PlaySound("item_claim_01");
    }

    protected override void OnClose()
    {
        var origin = new Vector3(view.panel.Rect!.GetCentre(), 0);
        CloseDialog(() =>
        {
            onClose?.Invoke();
            if (playPendingFlyAnim)
                KGameRuntime.Instance.Delay(BeforeFlight, () => UserData.Current.PlayPendingAnim(origin));
        });
    }
}

[Layout("Common_Item_Claim_Dialog")]
public sealed class ItemClaimView : DialogViewBase
{
    // a panel 400 high for a few rewards, 760 for three rows
    private const float bgAdd = 183;
    private const float minH = 217;
    private const float maxH = 577;
    private const int colPerRow = 4;

    /// <summary>It opens for so long that a row of rewards is there before any touch or key goes on.</summary>
    public ItemClaimView() => openAnimLength = 1.2f;

    public required Node panel;
    public required RewardList rewardList;
    public required List<Text> txtTitles;
    public required Text txtDesc;

    /// <summary>Says that a tap goes on.</summary>
    public required Node goOn;

    /// <summary>The panel grows with its rewards until it shows three rows.</summary>
    public float HeightFor(int rewards) =>
        minH + Math.Min(rewards / colPerRow, 2) / 2f * (maxH - minH) + bgAdd;
}
