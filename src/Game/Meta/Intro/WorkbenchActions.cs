using Varrowmede.Meta.Gear;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>The next piece that is looked at can't be taken apart: the lesson needs it.</summary>
public sealed class DoHideDismantleBtn : StepAction
{
    public override bool Start() => MainEquipmentDetailDialog.hideDismantleBtn = true;
}

/// <summary>
/// Points at one of the two presented pieces in the bag of the workbench: at the second to take it apart, at the first
/// to make it better. Both come first in the bag.
/// </summary>
public sealed class DoHighlightWorkbenchItem : DoTalk
{
    public enum WorkbenchMode
    {
        QUALITY_UP,
        DISMANTLE,
    }

    public required WorkbenchMode Mode { get; init; }

    private static MainWorkbenchDialog? Workbench => KUIManager.Instance.FindDialog<MainWorkbenchDialog>();

    private GameItem? Piece => PresentedItems.Find(
        Mode == WorkbenchMode.DISMANTLE ? SaveValues.QUALITY_UP_PRESENT_ITEM_2 : SaveValues.QUALITY_UP_PRESENT_ITEM_1);

    public override bool Start()
    {
        if (Piece == null || Workbench is not { } workbench)
        {
            Lessons.EndStep(Step, endGroup: true);
            return false;
        }

        ItemComparerQuality.comparerOverride = (a, b) => Rank(a) == Rank(b) ? null : Rank(b) - Rank(a);
        workbench.ShowTab(Mode == WorkbenchMode.DISMANTLE ? BagAdapter.Mode.MULTI_DISMANTLE : BagAdapter.Mode.UPGRADE);
        return base.Start();
    }

    public override void End()
    {
        ItemComparerQuality.comparerOverride = null;
        base.End();
    }

    public override List<IntroTargetObject> GetHighlights() =>
        Piece is { } piece && Workbench?.GetEquipmentIconByBagId(piece.BagId) is { } icon
            ? [new IntroTargetObject(icon.Node, IsTarget: true)]
            : [];

    private static int Rank(GameItem item) =>
        item.BagId == PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_1)?.BagId ? 2
        : item.BagId == PresentedItems.Find(SaveValues.QUALITY_UP_PRESENT_ITEM_2)?.BagId ? 1
        : 0;
}
