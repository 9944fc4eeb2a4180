/*
 * Runs two tabs over one bag list: one improves a single piece, the other takes many things apart.
 * The field mode decides which filter, panel and hint Refresh uses, and focus remembers the piece
 * under improvement. Refresh calls Reload first, because the count of shown items and a valid
 * focus come from it. Tabs, quality switches and the selection feed back through ToTab,
 * SelectQualities and the selection listener.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>Makes pieces of equipment better, and takes apart what nobody needs.</summary>
/// <param name="mode">The tab that it opens with.</param>
public sealed class MainWorkbenchDialog(BagAdapter.Mode mode = BagAdapter.Mode.UPGRADE) : KGameDialogBase<MainWorkbenchView>
{
    /// <summary>
    /// Worn pieces can be improved but are not offered for taking apart, so INCLUDE_WEARED stands
    /// in the first filter alone.
    /// </summary>
    private const BagFilter Better = BagFilter.TYPE_EQUIPMENT | BagFilter.INCLUDE_WEARED;
    private const BagFilter Apart = BagFilter.TYPE_EQUIPMENT | BagFilter.TYPE_COMMON;

    private const float TopOfBag = 1216;
    private const float TopOfLargeBag = 956;

    private BagAdapter.Mode mode = mode;
    /// <summary>
    /// Bag id of the piece to improve. Reload replaces it when that piece is no longer among the
    /// candidates, and sets 0 when there are none.
    /// </summary>
    private int focus;

    /// <summary>The piece has moved within the bag, and wants to be found.</summary>
    private bool isAstray;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarCoin;

    private static UserData Player => UserData.Current;

    /// <summary>The qualities whose switches are on.</summary>
    private List<int> SelectedQualities =>
        [.. view.togglesQuality.Index().Where(toggle => toggle.Item.IsOn).Select(toggle => toggle.Index + 1)];

    public void ShowTab(BagAdapter.Mode tab) =>
        (tab == BagAdapter.Mode.UPGRADE ? view.tabQualityUp : view.tabMultiDismantle).IsOn = true;

    /// <summary>Brings a piece of the bag into view.</summary>
    public BagItemIcon? GetEquipmentIconByBagId(int bagId) => view.bagAdapter.GetEquipmentIconByBagId(bagId);

    /// <summary>
    /// Yields 0 for a piece at its highest quality, which drops it from the list. GetBag and
    /// ReloadData both get this method, so focus is chosen from the same pieces that are shown.
    /// </summary>
    private static int CanImprove(KTableItem.Entry row, int bagId, int count) => row.GetNextQuality() == null ? 0 : 1;

    protected override void OnCreate()
    {
        base.OnCreate();
        // One listener serves both tabs: this one switched off means the other is chosen.
        view.tabQualityUp.Changed.Add(isOn => ToTab(isOn ? BagAdapter.Mode.UPGRADE : BagAdapter.Mode.MULTI_DISMANTLE));
        view.tabMultiDismantle.IsOn = mode == BagAdapter.Mode.MULTI_DISMANTLE;
        view.upgrade.Improved = () => isAstray = true;
        view.togglesQuality.ForEach(toggle => toggle.Changed.Add(_ => SelectQualities()));
        view.bagAdapter.OnSelectChanged.Add((_, item) =>
        {
            // A selection made for taking apart, or an emptied one, must not change which piece is
            // up for improvement.
            if (mode == BagAdapter.Mode.UPGRADE && item != null)
                focus = item.BagId;
            Redraw();
        });
    }

    protected override void Refresh()
    {
        var isUpgrade = mode == BagAdapter.Mode.UPGRADE;
        // Nothing is reloaded or switched while the panel is at work, so the list it was given
        // stays as it is.
        if (view.dismantle.IsAtWork)
            return;

        Reload();
        var isEmpty = view.bagAdapter.GetBagShowdCount() == 0;
        view.qualityupNode.SetActive(isUpgrade && !isEmpty);
        view.dismantleNode.SetActive(!isUpgrade);
        // The switches stay visible when they themselves have emptied the list; otherwise the
        // player could not turn the filter off again.
        view.toggleNode.SetActive(!isEmpty || SelectedQualities.Count > 0);
        view.equipEmptyTips.SetActive(isUpgrade && isEmpty);
        view.materialEmptyTips.SetActive(!isUpgrade && isEmpty);
        GameUtils.SetTop(view.bagNode, isUpgrade ? TopOfBag : TopOfLargeBag);
        KLocalizeLabel.SetText(view.txtHint, isUpgrade ? "TID_UI_PICK_TO_IMPROVE" : "TID_UI_WORN_STAYS");
        if (!isUpgrade)
            view.dismantle.Show(view.bagAdapter, () => ToTab(mode));
        else if (Player.Equipment.GetItemByBagId(focus) is { } item)
            view.upgrade.Show(item, EquipmentOperation.QUALITY_UP);
    }

    private void ToTab(BagAdapter.Mode tab)
    {
        // Set before the selection is cleared, because the selection listener reads it. The
        // dismantle panel gets this method with the current tab as its callback, to start over
        // without switches or selection.
        mode = tab;
        view.togglesQuality.ForEach(toggle => toggle.Show(false));
        view.bagAdapter.ClearSelection();
    }

    private void Reload()
    {
        if (mode == BagAdapter.Mode.UPGRADE)
        {
            // what was looked at may be gone, or too good to get better
            var pieces = Player.GetBag(Better, CanImprove);
            // If piece 7 has just reached its highest quality, it is missing from pieces, and
            // focus moves to the first one in ComparerQualityUp order.
            if (!pieces.Exists(piece => piece.BagId == focus))
                focus = pieces.Order(ItemComparerQuality.ComparerQualityUp).FirstOrDefault()?.BagId ?? 0;
            view.bagAdapter.ReloadData(mode, BagOrder.QUALITY, Better, focus, isAstray, CanImprove);
            // The request to find the moved piece holds for one reload, so later ones don't ask
            // for it again.
            isAstray = false;
            return;
        }

        var wanted = SelectedQualities;
        // With qualities 1 and 3 wanted, a thing of quality 2 counts as 0 and drops out, while one
        // of quality 3 keeps its count. With no switch on, everything passes.
        view.bagAdapter.ReloadData(
            mode, BagOrder.QUALITY, Apart, processor: (row, _, count) =>
                wanted.Count == 0 || wanted.Contains(row.Quality) ? count : 0);
    }

    /// <summary>Shows things of these qualities only, and selects the equipment among them.</summary>
    private void SelectQualities()
    {
        // The list is narrowed first, so that the selection afterwards works on what is shown.
        Reload();
        if (SelectedQualities is { Count: > 0 } wanted)
            view.bagAdapter.FilterMultiSelectEquipByQuality(wanted, isCheck: true);
        else
            view.bagAdapter.ClearSelection();
    }
}

[Layout("Main_Workbench_Dialog")]
public sealed class MainWorkbenchView : DialogViewBase
{
    public required Toggle tabQualityUp;
    public required Toggle tabMultiDismantle;
    public required Node qualityupNode;
    public required EquipmentUpgradePanel upgrade;
    public required Node dismantleNode;
    public required DismantlePanel dismantle;

    /// <summary>Switches for the three plainest qualities.</summary>
    public required Node toggleNode;
    public required List<Toggle> togglesQuality;
    public required Rect bagNode;
    public required Text txtHint;
    public required BagAdapter bagAdapter;
    public required Node equipEmptyTips;
    public required Node materialEmptyTips;
    public required PowerTips powerTips;
    public required Button btnClose;
}
