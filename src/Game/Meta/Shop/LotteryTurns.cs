/*
 * Sets up the lottery's buttons and keeps them in step with the player's keys, gems and free turn.
 * Show stores the lottery and gives each button its terms; Refresh then decides again and again
 * which buttons are seen. The free turn goes first, then a key, then gems, while the button for
 * ten turns is left as it is. Before the first Show, Refresh does nothing.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>
/// The buttons of the lottery with what turns cost, and when a good one is due. The shop has them, and the results too.
/// </summary>
public sealed class LotteryTurns : PartBase
{
    private const int ManyTurns = 10;

    /// <summary>
    /// Needs at least three texts, as ShowWhenGood writes to the indexes 0 to 2.
    /// </summary>
    public required List<Text> txtBasic;
    public required Slider slrBasic;
    public required DrawLotteryButton drawFree;
    public required DrawLotteryButton drawKey;
    public required DrawLotteryButton drawOnce;
    public required DrawLotteryButton drawTen;
    public required Node redDot;

    /// <summary>When the next free turn comes, or why there is none.</summary>
    public required Text txtCountdown;

    private KTableLottery.Entry? entry;
    private bool offersFree;
    private bool prepareForIntro;

    /// <summary>For the lesson about the lottery: only the free turn is there, and costs no film.</summary>
    public bool PrepareForIntro
    {
        // The button must know of the lesson too, since it then draws without a film; the redraw
        // shows the change at once.
        set
        {
            prepareForIntro = value;
            drawFree.PrepareForIntro(value);
            Redraw();
        }
    }

    /// <summary>
    /// Time, films and gems change without a call to Show, so the countdown and the buttons are
    /// brought up to date by repetition.
    /// </summary>
    protected override float RefreshInterval => 1;

    private static UserData Player => UserData.Current;

    /// <param name="drawn">Hears what was drawn, whether it was free, and whether it went by mail.</param>
    public void Show(KTableLottery.Entry row, bool hasFreeTurn, Action<List<GameItem>, bool, bool> drawn)
    {
        (entry, offersFree) = (row, hasFreeTurn);
        // The free button gets its listener only here. The lesson shows that button whatever
        // offersFree says, so it needs a Show with a free turn.
        if (hasFreeTurn)
            drawFree.Init(row, free: true, count: 1, costGem: 0, drawn);
        // The key button carries the same gem price as the single turn; Refresh shows one of the
        // two at most, depending on whether a key is held.
        drawKey.Init(row, free: false, count: 1, row.SingleCostGem, drawn);
        drawOnce.Init(row, free: false, count: 1, row.SingleCostGem, drawn);
        drawTen.Init(row, free: false, ManyTurns, row.MultipleCostGem, drawn);
        Redraw();
    }

    protected override void Refresh()
    {
        if (entry == null)
            return;

        ShowWhenGood(entry);
        ShowPrice(drawOnce, entry.SingleCostGem);
        ShowPrice(drawTen, entry.MultipleCostGem);
        var keys = Player.GetItemCountByItemId(Currency.LOTTERY_KEY);
        drawKey.content.Value = $"{keys}/1";

        var secondsLeft = Player.Lottery.GetFreeLotteryLeftTime();
        // Outside the lesson, three things must hold: this lottery offers a free turn, the wait is
        // over, and a film is ready to be watched.
        var isFree = prepareForIntro || (offersFree && secondsLeft < 1 && GetEventComp().HasFilm(RvSlot.LOTTERY));
        drawFree.Node.SetActive(isFree);
        redDot.SetActive(isFree);
        drawKey.Node.SetActive(!isFree && keys > 0);
        drawOnce.Node.SetActive(!isFree && keys == 0);
        // The parent is switched, so whatever else it holds comes and goes with the text.
        txtCountdown.Node.Parent!.SetActive(offersFree && !isFree);
        // If the wait is over and the turn is still not free, the film is what is missing, and the
        // text says so. With 90 seconds left it shows the time instead.
        txtCountdown.Value = secondsLeft < 1
            ? GameUtils.Localization("TID_CODE_AD_UNPREPARED_TIPS")
            : GameUtils.Localization("TID_CODE_LOTTERY_FREE_INTERVAL", DateUtils.FormatChangingDuration(secondsLeft));
    }

    /// <summary>
    /// Too few gems change only the colour here; the button can still be pressed.
    /// </summary>
    private static void ShowPrice(DrawLotteryButton button, int gems)
    {
        button.content.Value = Currency.ShowCurrencyCount(gems);
        button.content.Colour = ComplexButtonBinder.PriceColour(Player.GetGem() >= gems);
    }

    private void ShowWhenGood(KTableLottery.Entry row)
    {
        var left = Player.Lottery.GetLotteryBasicTimesLeftCount();
        var run = KTableUtil.GameConfig.LotteryBasicTimes;
        // The bar counts the coming turn as well: in a run of 10, it stands at 0.1 with 10 left
        // and is full with 1 left. A run of 0 gives a full bar instead of a division by zero.
        slrBasic.Share = run > 0 ? (run - left + 1f) / run : 1;
        txtBasic[0].Value = GameUtils.Localization(row.BasicDesc[0], left);
        var quality = KTableManager.GetEquipmentQualityUpByID(row.BasicQuality);
        // This comes before the text is set, so the words written next are the ones that stay. An
        // unknown quality skips it and leaves the title empty.
        quality?.SetupQualityText(txtBasic[1]);
        txtBasic[1].Value = GameUtils.Localization(row.BasicDesc[1], GameUtils.Localization(quality?.Title ?? ""));
        txtBasic[2].Value = GameUtils.Localization(row.BasicDesc[2]);
    }
}
