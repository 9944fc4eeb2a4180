/*
 * Previews what the selected things of a bag would give back, and dismantles them on request. Show
 * draws the preview and ties the button to that selection, Ask puts a question first if a piece is
 * of high quality, and Dismantle does the work. The items are dismantled at once, while the bag's
 * picture waits for the effect. Until then IsAtWork is set and input is locked, and the caller's
 * done comes last.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>Takes apart what is selected in a bag, and tells before what comes back.</summary>
[Layout("gear/dismantle")]
public sealed class DismantlePanel : View
{
    /// <summary>
    /// How long input stays locked and done is held back. The puffs don't depend on it, as each is
    /// destroyed at the end of its own clip.
    /// </summary>
    private const float PuffTime = 0.6f;

    public required Node txtRewardDesc;
    public required Text txtCount;
    public required Node nodeReward;
    public required BagItemIcon rewardTemplate;
    public required Button btnDismantle;
    public required Node txtUnselected;

    /// <summary>What is seen for a moment where a thing was.</summary>
    public required Node dismantleFx;

    /// <summary>Something is in pieces, and the bag keeps its picture until the dust has settled.</summary>
    public bool IsAtWork { get; private set; }

    private static UserData Player => UserData.Current;

    /// <summary>What a thing becomes: coins, and for some a material.</summary>
    public static IEnumerable<GameItem> RemainsOf(GameItem item, int count)
    {
        // Things that repay no coins yield no entry, so no icon with a zero appears.
        if (Equipment.GetDismantleRepayCoin(item.ItemId, item.Lv, count) is > 0 and var coins)
            yield return new GameItem(Currency.COIN, coins);
        if (KTableManager.GetItemByID(item.ItemId) is { DismantleResult: not 0 } row)
            yield return new GameItem(row.DismantleResult, row.DismantleNum);
    }

    /// <param name="done">Selects nothing any more.</param>
    public void Show(BagAdapter bag, Action done)
    {
        var selected = bag.GetSelected();
        // Equal remains are added up: two things that give 10 and 15 coins show as one icon with
        // 25.
        var remains = selected.SelectMany(item => RemainsOf(item, item.Count)).GroupBy(item => item.ItemId)
            .Select(same => new GameItem(same.Key, same.Sum(item => item.Count)));
        ItemIcon.ShowAll(remains, rewardTemplate, nodeReward);
        txtCount.Value = GameUtils.Localization("TID_UI_THINGS", selected.Count);
        foreach (var part in (Node[])[txtRewardDesc, txtCount.Node, nodeReward, btnDismantle.Node])
            part.SetActive(selected.Count > 0);
        txtUnselected.SetActive(selected.Count == 0);
        // The listener holds the selection of this call, so Show has to run again whenever the
        // selection changes. Otherwise the button would take apart what was selected before.
        GameUtils.SetListener(btnDismantle, () => Ask(selected, () => Dismantle(bag, selected, done)));
    }

    /// <summary>Good pieces are not taken apart by accident.</summary>
    private static void Ask(IEnumerable<GameItem> items, Action dismantle)
    {
        var warning = KTableUtil.GameConfig.WarningQuality;
        // One piece at or above the warning quality is enough to ask. An item without a table row
        // has no quality, and comparing null gives false, so it raises no question.
        if (!items.Any(item => KTableManager.GetItemByID(item.ItemId)?.Quality >= warning))
        {
            dismantle();
            return;
        }

        KCommonMessageDialog.Create(
            "TID_CODE_DISMANTLE_CONFIRM",
            GameUtils.Localization("TID_CODE_DISMANTLE_WARNING", GameUtils.Localization(
                KTableManager.GetEquipmentQualityUpByID(warning)?.Title ?? "")),
            canCloseByMask: true, canCloseByBackKey: false, (answer, box) => box.CloseDialog(() =>
            {
                // This runs once the box has closed, and any answer but the green one leaves the
                // things whole.
                if (answer == ButtonName.BTN_GREEN)
                    dismantle();
            }), overlay: false,
            new ColoredButton(ButtonName.BTN_RED, "TID_UI_CANCEL"), new ColoredButton(ButtonName.BTN_GREEN, "TID_UI_YES"));
    }

    private void Dismantle(BagAdapter bag, List<GameItem> items, Action done)
    {
        IsAtWork = true;
        var inputLock = new InputLock(this);
        // Things for which the bag returns no icon get no puff, but they are dismantled below all
        // the same, since that call takes the whole list.
        foreach (var icon in items.Select(bag.HideItem).OfType<BagItemIcon>())
        {
            var puff = dismantleFx.Template!.Build(Node);
            puff.WorldPosition = icon.Node.WorldPosition;
            puff.SetActive(true);
            puff.Get<ClipPlayer>()!.Play("apart", puff.Destroy);
        }

        // The items go now, before the dust settles, so the bag's picture is out of date until
        // done has run.
        Player.WithFlyAnim(GameUtils.ScreenCentre, player => player.Equipment.MultiDismantleItems(items));
        this.Delay(PuffTime, () =>
        {
            // The flag and the lock are cleared before done, so that whatever it redraws finds the
            // work finished.
            IsAtWork = false;
            inputLock.Dispose();
            done();
        });
    }
}
