/*
 * Shows one piece under one of three operations and carries that operation out. Show stores the
 * piece and the way, and the other steps read them from there. FindCosts decides whether anything
 * can be done: null hides price and button and brings up the condition text. The button runs
 * Upgrade, which lets the player's equipment do the work, explains a lack when it fails, and after
 * a success reports through Improved and, for refining, goes on to Refine.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>
/// Makes a piece of equipment better in one of the three ways: tells what that brings and costs, and does it.
/// </summary>
[Layout("gear/upgrade")]
public sealed class EquipmentUpgradePanel : View
{
    public required BagItemIcon icon;

    /// <summary>An arrow and the piece as it will be.</summary>
    public required Node nextNode;
    public required BagItemIcon nextIcon;
    public required Text txtName;
    public required Text txtQuality;
    public required Text txtLevel;
    public required EquipProperty lines;
    public required Node nodeConsume;
    public required CostView consumeTemplate;
    public required Button btnUpgrade;

    /// <summary>Why there is nothing to be done.</summary>
    public required Text txtCondition;

    private GameItem item = new();
    private EquipmentOperation way;

    /// <summary>Called when the piece has become better, before the screen is drawn anew.</summary>
    public Action? Improved { get; set; }

    private static UserData Player => UserData.Current;

    /// <summary>Tells those who can't pay what they lack: materials have to be found, coins can be had for gems.</summary>
    public static void ExplainLack(Component teller, CostOperation result, string materialText, Action again)
    {
        // A success and the other kinds of failure pass without a word, so callers may hand in
        // whatever result they got.
        if (!result.Is(CostOperation.Result.COST_NOT_ENOUGH))
            return;

        var lack = result.CostNotEnoughInfo;
        // One missing thing other than coins decides: who lacks both coins and a material gets the
        // text, and the offer of gems comes only when nothing but coins is short.
        if (lack.Lacks!.Any(missing => missing.ItemId != Currency.COIN))
            GameUtils.Prompt(materialText);
        else
            lack.BuyWithGem(again);
    }

    public void Show(GameItem piece, EquipmentOperation operation)
    {
        (item, way) = (piece, operation);
        // SubId leads from the item's row to its equipment row; without both, nothing is drawn.
        if (KTableManager.GetItemByID(item.ItemId) is not { } row || KTableManager.GetEquipmentByID(row.SubId) is not { } equipment)
            return;

        // Only a rise in quality leads to another item row, so the other two ways show no arrow
        // and no second icon.
        var next = way == EquipmentOperation.QUALITY_UP ? row.GetNextQuality() : null;
        icon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, row, item, ItemIconAction.NULL);
        nextNode.SetActive(next != null);
        if (next != null)
            nextIcon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, next, item, ItemIconAction.NULL);
        txtName.Value = GameUtils.Localization(row.Title);
        txtQuality.Value = NameOfQuality(row.Quality) + (next == null ? "" : $" → {NameOfQuality(next.Quality)}");
        txtLevel.Value = GameUtils.Localization(
            "TID_CODE_EQUIPMENT_LEVEL", item.Lv, Player.Equipment.GetEquipmentLevelUpgradeLimit());
        // The lines use the same item and way that were stored above, so the fields have to be set
        // before this.
        lines.Show(LinesOf(row, equipment, next));
        ShowPrice(FindCosts(), equipment);
    }

    private static string NameOfQuality(int quality) =>
        KTableManager.GetEquipmentQualityUpByID(quality) is { } row
            ? GameUtils.ColorText(GameUtils.Localization(row.Title), GameUtils.ColorValue(row.RefineTipsQuality))
            : "";

    private IEnumerable<EquipmentLine> LinesOf(KTableItem.Entry row, KTableEquipment.Entry equipment, KTableItem.Entry? next)
    {
        // Each way compares this pair with another. A piece of quality 3 at level 7 is set against
        // (3, 8) for a level, and against the next row's quality at level 7 for quality. A null
        // second pair means that there is nothing to compare with.
        var now = (row.Quality, item.Lv);
        return way switch
        {
            EquipmentOperation.LEVEL_UP => EquipmentLines.Base(equipment, now, FindCosts() == null ? null : (row.Quality, item.Lv + 1)),
            EquipmentOperation.QUALITY_UP => EquipmentLines.Base(equipment, now, next == null ? null : (next.Quality, item.Lv))
                .Concat(EquipmentLines.Extra(equipment, row.Quality)),
            _ => EquipmentLines.Refined(item),
        };
    }

    /// <summary>Null where there is nothing to be had for it.</summary>
    private IReadOnlyList<GameItem>? FindCosts() => way switch
    {
        EquipmentOperation.LEVEL_UP => item.Lv < Player.Equipment.GetEquipmentLevelUpgradeLimit()
            ? [new GameItem(Currency.COIN, KTableUtil.GetEquipmentByItemId(item.ItemId)!.UpgradeCost(item.Lv + 1))]
            : null,
        EquipmentOperation.QUALITY_UP => Equipment.GetEquipmentQualityUpCost(item.ItemId)?.Costs,
        _ => Equipment.RefineCosts(item.ItemId),
    };

    /// <summary>
    /// A level is priced by the one to be reached: at level 7 with a limit of 10 the cost is
    /// UpgradeCost(8), at level 10 costs is null.
    /// </summary>
    private void ShowPrice(IReadOnlyList<GameItem>? costs, KTableEquipment.Entry equipment)
    {
        nodeConsume.SetActive(costs != null);
        btnUpgrade.Node.SetActive(costs != null);
        CostView.ShowAll(costs ?? [], consumeTemplate, nodeConsume);
        KLocalizeLabel.SetText(btnUpgrade.Label!, way switch
        {
            EquipmentOperation.LEVEL_UP => "TID_UI_LEVEL_UP",
            EquipmentOperation.QUALITY_UP => "TID_UI_QUALITY_UP_BUTTON",
            _ => "TID_UI_EQUIPMENT_REFINE_BTN",
        });
        // Set and not added, because this runs at each Show and one tap must start one upgrade.
        GameUtils.SetListener(btnUpgrade, Upgrade);
        // Before the first refining the text stands beside the price as a reminder; otherwise it
        // shows only when there is no price.
        txtCondition.Node.SetActive(costs == null || (way == EquipmentOperation.REFINE && item.RefineDropId == 0));
        // The text is chosen even while hidden. For refining, the case with costs has to come
        // before the bare one, which names the quality in RefineLevel[0] as the condition.
        txtCondition.Value = way switch
        {
            EquipmentOperation.LEVEL_UP => GameUtils.Localization(
                Player.Equipment.CanRaiseLevelLimit() ? "TID_CODE_EQP_LEVEL_LIMIT_CONDITION" : "TID_CODE_EQUIP_LEVEL_MAX"),
            EquipmentOperation.QUALITY_UP => GameUtils.Localization("TID_UI_QUALITY_MAX"),
            _ when costs != null => GameUtils.Localization("TID_UI_REFINE_REMIND"),
            _ => GameUtils.Localization("TID_UI_REFINE_CONDITION", NameOfQuality(equipment.RefineLevel[0])),
        };
    }

    private void Upgrade()
    {
        var result = PowerTips.Tell(this, () => way switch
        {
            EquipmentOperation.LEVEL_UP => Player.Equipment.LevelUpgradeEquipment(item),
            EquipmentOperation.QUALITY_UP => Player.Equipment.QualityUpEquipment(item),
            _ => Player.Equipment.RefineEquipment(item),
        });
        if (!result.Is(CostOperation.Result.OK))
        {
            // Upgrade hands itself over as the action to repeat after coins were bought with gems.
            ExplainLack(this, result, "TID_CODE_QUALITY_UP_NO", Upgrade);
            return;
        }

        KAudio.Instance.PlaySound(way == EquipmentOperation.LEVEL_UP ? "item_upgrade" : "item_enhance");
        Node.Get<ClipPlayer>()!.Play("improved");
        // The owner hears of it before Refine opens another dialog on top.
        Improved?.Invoke();
        if (way == EquipmentOperation.REFINE)
            Refine();
    }

    /// <summary>The first lines that a piece draws are kept; later ones the player may compare with those that he has.</summary>
    private void Refine()
    {
        // Read once before the roll is kept, so that the keeping and the dialog go by the same
        // state.
        var isFirst = item.RefineDropId == 0;
        if (isFirst)
            PowerTips.Tell(this, () => Player.Equipment.KeepRefine(Equipment.RollRefine(item)));
        new MainEquipmentRefineDialog(item, isFirst).Open();
    }
}
