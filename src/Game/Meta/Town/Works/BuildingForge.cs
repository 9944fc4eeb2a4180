/*
 * Puts a forge into the town: its menu entry, bubble, progress, hint and the figures of an
 * upgrade, worked out at each read from the building's level and the player's ProduceInfo for its
 * id. The order itself is not kept here. The one thing this class stores is a flag in local
 * storage: OnUpgradeFinished raises it, Bubble shows it before anything else, and ShowDialog takes
 * it down. From here a player gets either to MainForgeOptionsDialog or, through
 * ForgeWork.CollectForge, to what is done.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Town;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>Makes things to wear, one order at a time. It can't be raised before that is fetched.</summary>
public sealed class BuildingForge(int id) : Building(id)
{
    public override IEnumerable<MiniMenuItem> Menu => IsUpgrading
        ? base.Menu
        : base.Menu.Prepend(new MiniMenuItem(BuildingMiniMenuType.FORGE, ShowDialog));

    /// <summary>What is done, or that this forge has learned to make something better.</summary>
    public override BuildingBubble? Bubble => IsUpgrading ? null
        : HasNewQuality ? new BuildingBubble("ui/icon-blueprint", IsFull: true)
        : Order.produced > 0 ? new BuildingBubble(Recipe?.Icon ?? "", Order.State == ProducerState.Finished)
        : null;

    public override BuildingWork? Work => Order.State == ProducerState.Producing
        ? new BuildingWork(Order.TotalRemainTime, Order.PercentageToNextRelease, Recipe?.Icon ?? "")
        : null;

    /// <summary>
    /// The test of Bubble matters although the forge is idle: a new quality can put up a bubble
    /// without any order, and the hint must not stand beside it.
    /// </summary>
    public override string? Hint =>
        !IsUpgrading && !IsProducing && Bubble == null && Player.Recipes.IsRecipeProducible(Id) ? "TID_UI_FORGE" : null;

    /// <summary>
    /// A finished order that was not fetched counts as well, so this is wider than the Producing
    /// that Work asks for.
    /// </summary>
    public override bool IsProducing => Order.State != ProducerState.Idle;

    private KTableBuildingForge.Entry Row => (KTableBuildingForge.Entry)Config;

    private ProduceInfo Order => Player.GetProduceInfo(Id);

    private KTableRecipe.Entry? Recipe => KTableManager.GetRecipeByID(Order.productId);

    /// <summary>The last upgrade has opened a quality that the player has not looked at.</summary>
    private bool HasNewQuality
    {
        // The building's id is part of the key, so two forges don't share a flag. Only 1 reads as
        // true, and taking the flag down deletes the key.
        get => KLocalStorage.GetInt(LSKey.FOREGE_HAVE_NEW_AVAILABLE_QUALITY, $"{Id}") == 1;
        set
        {
            if (value)
                KLocalStorage.SetInt(LSKey.FOREGE_HAVE_NEW_AVAILABLE_QUALITY, $"{Id}", 1);
            else
                KLocalStorage.Delete(LSKey.FOREGE_HAVE_NEW_AVAILABLE_QUALITY, $"{Id}");
        }
    }

    /// <summary>
    /// Asks in the same order as Bubble. While the blueprint hangs over a finished piece, the first
    /// click opens the dialog and clears the flag; the piece can be collected by a click after
    /// that.
    /// </summary>
    public override void OnBubbleClicked()
    {
        if (HasNewQuality)
            ShowDialog();
        else
            ForgeWork.CollectForge(Id);
    }

    /// <summary>
    /// With |= an unseen flag outlives a further upgrade: if one level opened a quality and the
    /// next opens none, true | false stays true.
    /// </summary>
    public override void OnUpgradeFinished() => HasNewQuality |= KTableManager.GetBuildingForge().HasNewAvailableQuality(Level, out _);

    public override IEnumerable<BuildingFigure> Figures() => [Quality()];

    public override string GainsTitle => NextLevelConfig is KTableBuildingForge.Entry { exBenefitTypeIsUnlockQuality: true }
        ? "TID_UI_GAINS_MAKE"
        : base.GainsTitle;

    public override IEnumerable<BuildingFigure> Gains()
    {
        // Without a next level there is nothing to gain, and the list stays empty.
        if (NextLevelConfig is not KTableBuildingForge.Entry next)
            yield break;

        if (next.exBenefitTypeIsUnlockQuality)
            yield return Quality(next);
        else
            yield return new BuildingFigure(
                GameUtils.Localization("TID_UI_FORGING_TIME"), "ui/icon-clock", $"-{SavedBy(Row)}",
                $"{BuildingFigure.To}-{SavedBy(next)}");
    }

    public void ShowDialog()
    {
        HasNewQuality = false;
        new MainForgeOptionsDialog(Id).Open();
    }

    private static string SavedBy(KTableBuildingForge.Entry row)
    {
        row.GetReduceTime(total: true, out var seconds);
        return DateUtils.FormatRoundDuration(seconds);
    }

    private static string NameOf(KTableBuildingForge.Entry row) =>
        GameUtils.Localization(KTableManager.GetEquipmentQualityUpByID(row.AvailableQuality())?.Title ?? "");

    private static string FrameOf(KTableBuildingForge.Entry row) =>
        KTableManager.GetEquipmentQualityUpByID(row.AvailableQuality())?.QualityFrame ?? "";

    /// <summary>
    /// Without next it is the present quality under its label. With next the label goes, the frame
    /// is that of the next level, and the present name is followed by the next one.
    /// </summary>
    private BuildingFigure Quality(KTableBuildingForge.Entry? next = null) => new(
        next == null ? GameUtils.Localization("TID_UI_FORGE_QUALITY") : "", FrameOf(next ?? Row), NameOf(Row),
        next == null ? "" : BuildingFigure.To + NameOf(next));
}
