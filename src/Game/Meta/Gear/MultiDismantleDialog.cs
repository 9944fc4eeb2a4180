/*
 * Lists either equipment or common things for taking apart in bulk, with the choice kept in
 * bagFilter. The quality switches add to or remove from the selection and do not narrow the list.
 * A changed selection asks for a redraw, where Refresh reloads the list and hands it to the
 * dismantle panel.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Gear;

/// <summary>Takes many things apart at once: equipment, or all else.</summary>
public sealed class MultiDismantleDialog : KGameDialogBase<MultiDismantleView>
{
    private BagFilter bagFilter = BagFilter.TYPE_EQUIPMENT;

    public override ResBar ResBarMask => ResBar.ResBarCoin;

    protected override void OnCreate()
    {
        base.OnCreate();
        view.btnEquipment.Changed.Add(isOn => Choose(isOn ? BagFilter.TYPE_EQUIPMENT : BagFilter.TYPE_COMMON));
        // Switches count from 0 and qualities from 1, so the first switch selects or releases
        // quality 1.
        foreach (var (index, toggle) in view.togglesQuality.Index())
            toggle.Changed.Add(isOn => view.bagAdapter.MultiSelectByQuality([index + 1], isOn));
        view.bagAdapter.OnSelectChanged.Add((_, _) => Redraw());
    }

    protected override void Refresh()
    {
        // While the panel is at work the list must not be reloaded beneath it.
        if (view.dismantle.IsAtWork)
            return;

        view.bagAdapter.ReloadData(BagAdapter.Mode.MULTI_DISMANTLE, BagOrder.QUALITY, bagFilter);
        var isEmpty = view.bagAdapter.GetBagShowdCount() == 0;
        view.toggleNode.SetActive(!isEmpty);
        view.equipEmptyTips.SetActive(isEmpty && bagFilter == BagFilter.TYPE_EQUIPMENT);
        view.materialEmptyTips.SetActive(isEmpty && bagFilter != BagFilter.TYPE_EQUIPMENT);
        view.dismantle.Show(view.bagAdapter, () => Choose(bagFilter));
    }

    private void Choose(BagFilter kinds)
    {
        // The new kind is set before the selection is cleared, as a redraw that follows reads it.
        // The dismantle panel's callback passes the same kind again, which only resets switches
        // and selection.
        bagFilter = kinds;
        view.togglesQuality.ForEach(toggle => toggle.Show(false));
        view.bagAdapter.ClearSelection();
    }
}

[Layout("Main_Multi_Dismantle_Dialog")]
public sealed class MultiDismantleView : DialogViewBase
{
    public required Toggle btnEquipment;
    public required Toggle btnCommon;
    public required DismantlePanel dismantle;
    public required Node toggleNode;
    public required List<Toggle> togglesQuality;
    public required BagAdapter bagAdapter;
    public required Node equipEmptyTips;
    public required Node materialEmptyTips;
    public required Button btnClose;
}
