/*
 * Puts the study into the town and answers for its menu, bubble, progress and upgrade figures. It
 * keeps no state: the running order comes from Player.GetProduceInfo, the technology last learned
 * from StudyWork, both at each read. The menu leads to WorkshopDialog, the bubble to
 * StudyWork.ShowLastProducedTech.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Town;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>The study, where technologies are learned. Nobody has to fetch them; the bubble only tells of the last one.</summary>
public sealed class BuildingWorkshop(int id) : Building(id)
{
    public override IEnumerable<MiniMenuItem> Menu => IsUpgrading
        ? base.Menu
        : base.Menu.Prepend(new MiniMenuItem(BuildingMiniMenuType.LEARN, ShowDialog));

    public override BuildingBubble? Bubble =>
        IsUpgrading || StudyWork.LastProducedTech is not { } learned ? null : new BuildingBubble(learned.Icon, IsFull: true)
        {
            Text = GameUtils.Localization("TID_CODE_BUILDING_LEVEL", Player.GetTechLevel(learned.Id)),
        };

    /// <summary>
    /// The order's productId stands for a TechType here, not for a recipe as in the forge, hence
    /// the cast. A technology that isn't found leaves the icon empty.
    /// </summary>
    public override BuildingWork? Work => Order.State == ProducerState.Producing
        ? new BuildingWork(Order.SecToNextRelease, Order.PercentageToNextRelease, KTableManager.GetTechnologyByID((TechType)Order.productId)?.Icon ?? "")
        : null;

    public override string? Hint =>
        !IsUpgrading && !IsProducing && Bubble == null && Player.Technologies.IsAnyTechUpgradable(Id) ? "TID_UI_WORKSHOP" : null;

    /// <summary>
    /// Narrower than in the forge: only a study that still runs counts, since nothing waits here to
    /// be fetched.
    /// </summary>
    public override bool IsProducing => Order.State == ProducerState.Producing;

    private ProduceInfo Order => Player.GetProduceInfo(Id);

    public override void OnBubbleClicked() => StudyWork.ShowLastProducedTech();

    public override IEnumerable<BuildingFigure> Figures() =>
        [new BuildingFigure("", "ui/icon-lens", GameUtils.Localization("TID_CODE_WORKSHOP_INFO"))];

    public override string GainsTitle => "TID_UI_GAINS_LEARN";

    public override IEnumerable<BuildingFigure> Gains()
    {
        // Looks one level ahead. If that level opens nothing, a single figure says so, and the
        // list of gains is never empty.
        var opened = KTableManager.GetTechnology().GetUnlockedTechByWorkshopLevel(Level + 1);
        return opened.Count == 0
            ? [new BuildingFigure("", "ui/icon-lens", GameUtils.Localization("TID_CODE_UPGRADE_NO_TECH"))]
            : opened.Select(tech => new BuildingFigure("", tech.Icon, GameUtils.Localization(tech.Title)));
    }

    public void ShowDialog() => new WorkshopDialog(Id).Open();
}
