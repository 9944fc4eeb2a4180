/*
 * Plays the reveal of a lottery draw whose prizes are already settled. Reveal is a routine that
 * drops the balls, turns the crank, opens the lids one by one and hands over to AfterDrawAnim,
 * which brings the buttons back. Skip stops that routine, opens the lids at once and ends in the
 * same AfterDrawAnim. A further draw from the turn buttons replaces the items and starts Reveal
 * again in the same dialog, and the reveal field tells whether a tap or key should skip or close.
 */
using System.Collections;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>
/// Turns the crank and opens the lids, the rare one last. All of it is the player's already, so a tap may cut it short.
/// </summary>
/// <param name="isFull">Everything went by mail.</param>
public sealed class MainShopLotteryDialog(KTableLottery.Entry entry, List<GameItem> items, bool isFull)
    : KGameDialogBase<MainShopLotteryView>
{
    /// <summary>
    /// Seconds. The balls fall at 0.4, 0.45, 0.5 and so on, so the tenth starts at 0.85.
    /// </summary>
    private const float FirstBall = 0.4f;
    private const float BetweenBalls = 0.05f;
    private const float BetweenLids = 0.1f;
    private const float BeforeButtons = 0.3f;

    private readonly List<ShopLotteryItem> cells = [];
    /// <summary>
    /// The running reveal, or null once AfterDrawAnim has brought the buttons back.
    /// </summary>
    private Routine? reveal;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    private bool IsRevealing => reveal is { IsDone: false };

    /// <summary>First the prizes, then the way out.</summary>
    public override void OnBackKey()
    {
        if (IsRevealing)
            Skip();
        else
            OnClose();
    }

    public override void OnConfirmKey()
    {
        if (IsRevealing)
            Skip();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnSkip, Skip, playDefaultSound: false);
        view.turns.Show(entry, hasFreeTurn: false, OnDrawLottery);
        // The dialog opens with its buttons already out of sight; AfterDrawAnim plays them in.
        GameUtils.ToLastFrame(view.btnAnim, "main_shop_lottery_button_out");
        reveal = StartRoutine(Reveal());
    }

    private void OnDrawLottery(List<GameItem> drawn, bool free, bool isMailed)
    {
        (items, isFull) = (drawn, isMailed);
        // The new items are stored before this, because Reveal reads them from its first step on.
        // The old routine has to stop first, or two of them would work on the same cells.
        reveal?.Stop();
        view.btnAnim.Play("main_shop_lottery_button_out");
        reveal = StartRoutine(Reveal());
    }

    private IEnumerator Reveal()
    {
        view.btnClose.Interactable = false;
        view.btnSkip.Node.SetActive(true);
        DropBalls();
        var (sound, crank) = items.Count == 1
            ? ("lottery_once", "main_shop_lottery_dio_appear")
            : ("lottery_ten", "main_shop_lottery_dio_open_ten");
        KAudio.Instance.PlaySound(sound);
        view.machineAnim.Play(crank);
        yield return Wait.Seconds(view.machineAnim.LengthOf(crank));

        // False sorts before true and the sort is stable, so ordinary prizes keep their drawn
        // order and the high-quality ones follow. An ordinary lid is given 0.1 seconds before the
        // next, a high-quality one the full length of its animation.
        foreach (var cell in cells.OrderBy(cell => cell.IsHighQuality))
        {
            var length = cell.Open();
            yield return Wait.Seconds(cell.IsHighQuality ? length : BetweenLids);
        }

        yield return Wait.Seconds(BeforeButtons);
        AfterDrawAnim();
    }

    private void DropBalls()
    {
        // The nodes go before the list is cleared, since the list is the only hold this dialog has
        // on the cells of the previous draw.
        cells.ForEach(cell => cell.Node.Destroy());
        cells.Clear();
        var isSingle = items.Count == 1;
        view.singleNode.SetActive(isSingle);
        view.multiplyNode.SetActive(!isSingle);
        // Shown for a draw of several prizes that leaves places free: with ten places, 2 to 9
        // items show it, 1 or 10 do not.
        view.merged.SetActive(!isSingle && items.Count < view.multiNodeRoot.Count);
        for (var i = 0; i < view.multiNodeRoot.Count; i++)
            view.multiNodeRoot[i].SetActive(i < items.Count);
        // Zip ends with the shorter list, so no item is built without a place. A single prize uses
        // nodeRoot in place of the row of places.
        foreach (var (item, place) in items.Zip(isSingle ? [view.nodeRoot] : view.multiNodeRoot))
        {
            var cell = view.nodeItem.Node.Template!.Build(place).Get<ShopLotteryItem>()!;
            cell.Node.SetActive(true);
            // The cell is added only afterwards, so the count is still its index and the first
            // ball gets no extra delay.
            cell.Drop(item, entry.BasicQuality, FirstBall + (cells.Count * BetweenBalls));
            cells.Add(cell);
        }
    }

    private void Skip()
    {
        if (!IsRevealing)
            return;

        // The routine is stopped before the lids are shown open, so it cannot go on opening them
        // or call AfterDrawAnim a second time. Both sounds are stopped, whichever of them this
        // draw had started.
        reveal!.Stop();
        KAudio.Instance.StopSound("lottery_once");
        KAudio.Instance.StopSound("lottery_ten");
        cells.ForEach(cell => cell.ShowOpen());
        AfterDrawAnim();
    }

    private void AfterDrawAnim()
    {
        // From here on the back key closes the dialog instead of skipping.
        reveal = null;
        view.btnSkip.Node.SetActive(false);
        view.btnClose.Interactable = true;
        view.btnAnim.Play("main_shop_lottery_button_in");
        view.machineAnim.Play("main_shop_lottery_dio_stay");
        if (isFull)
            KCommonMessageDialog.Tell("TID_CODE_BAG_FULL_TIPS");
    }
}

[Layout("Main_Shop_Lottery_Dialog")]
public sealed class MainShopLotteryView : DialogViewBase
{
    /// <summary>The template of a prize.</summary>
    public required ShopLotteryItem nodeItem;

    public required Node singleNode;
    public required Node nodeRoot;
    public required Node multiplyNode;

    /// <summary>A place for each of ten prizes.</summary>
    public required List<Node> multiNodeRoot;

    /// <summary>Tells in the last place why it is empty.</summary>
    public required Node merged;

    public required ClipPlayer machineAnim;

    /// <summary>Lies over everything while the lids open.</summary>
    public required Button btnSkip;
    public required ClipPlayer btnAnim;
    public required LotteryTurns turns;
    public required Button btnClose;
}
