/*
 * Sets the refine lines that a piece holds in the bag against a freshly drawn set, and lets the
 * player keep the new set, draw again or leave. The pending set lives in rolled: construction or
 * RefineAgain fills it, and Save empties it and hands the set to KeepRefine. Refresh and OnClose
 * go by whether it is null. RefineAgain draws only after RefineEquipment has answered OK.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>
/// Shows the lines that a piece has beside those that it has just drawn. Only one set can stay, and each new one is paid.
/// </summary>
/// <param name="isFirst">The piece has drawn its first lines, and has them already.</param>
public sealed class MainEquipmentRefineDialog(GameItem item, bool isFirst) : KGameDialogBase<MainEquipmentRefineView>
{
    /// <summary>The piece with the new lines; null while there are none to decide on.</summary>
    private GameItem? rolled = isFirst ? null : Equipment.RollRefine(item);

    public override ResBar ResBarMask => ResBar.ResBarCoin;

    private static UserData Player => UserData.Current;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnSave, Save);
        GameUtils.AddListener(view.btnSaveGrey, () => GameUtils.Prompt("TID_UI_NO_REFINE_PROPERTY_TO_SAVE"));
        GameUtils.AddListener(view.btnRefineAgain, RefineAgain);
    }

    protected override void Refresh()
    {
        // The current lines come from the bag and not from the constructor's item, so they follow
        // what has been kept. If the piece or its table row can't be found, the view stays
        // untouched.
        if (Player.Equipment.GetItemByBagId(item.BagId) is not { } piece || KTableManager.GetItemByID(piece.ItemId) is not { } row)
            return;

        view.icon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, row, piece, ItemIconAction.NULL);
        Show(piece, view.currentPropertyParent, view.currentLine);
        Show(rolled, view.nextPropertyParent, view.nextLine);
        view.txtSaved.SetActive(rolled == null);
        // One of the two save buttons shows at a time: the real one while a set is pending,
        // otherwise the grey one, which just tells that there is nothing to save.
        view.btnSave.Node.SetActive(rolled != null);
        view.btnSaveGrey.Node.SetActive(rolled == null);
        CostView.ShowAll(Equipment.RefineCosts(piece.ItemId) ?? [], view.cost, view.costs);
    }

    /// <summary>What has been paid for is not thrown away by accident.</summary>
    protected override void OnClose()
    {
        if (rolled == null)
        {
            base.OnClose();
            return;
        }

        KCommonMessageDialog.Create(
            null, "TID_UI_REFINE_CLOSE_DESC", canCloseByMask: true, canCloseByBackKey: false, (answer, box) =>
            {
                // Confirming calls CloseDialog directly, since OnClose would find rolled still set
                // and ask again. The box itself closes on either answer.
                if (answer == ButtonName.BTN_GREEN)
                    CloseDialog();
                box.CloseDialog();
            }, overlay: true,
            new ColoredButton(ButtonName.BTN_BLUE, "TID_UI_REFINE_CLOSE_CANCEL"),
            new ColoredButton(ButtonName.BTN_GREEN, "TID_UI_REFINE_CLOSE_CONFIRM"));
    }

    private static void Show(GameItem? piece, Node parent, RefinePropertySlider template) => GameUtils.CreateWithTemplate(
        piece == null ? [] : EquipmentLines.Refined(piece), template, parent, (line, row, _) =>
        {
            (row.txtName.Value, row.txtMaxValue.Value, row.slider.Value) = (line.Name, line.Value, line.Share);
        });

    private void Save()
    {
        if (rolled is not { } kept)
            return;

        // Cleared before the set is handed over, so a second tap finds nothing to save and closing
        // no longer asks.
        rolled = null;
        PowerTips.Tell(this, () => Player.Equipment.KeepRefine(kept));
    }

    private void RefineAgain()
    {
        var result = Player.Equipment.RefineEquipment(item);
        // A successful draw replaces a pending set without asking. On another result rolled stays
        // as it was, and this method goes along as the callback of the explanation.
        if (result.Is(CostOperation.Result.OK))
            rolled = Equipment.RollRefine(item);
        else
            EquipmentUpgradePanel.ExplainLack(this, result, "TID_UI_EQUIPMENT_REFINE_ITEM_LACK", RefineAgain);
    }
}

[Layout("Main_Equipment_Refine_Dialog")]
public sealed class MainEquipmentRefineView : DialogViewBase
{
    public required BagItemIcon icon;
    public required Node currentPropertyParent;
    public required RefinePropertySlider currentLine;
    public required Node nextPropertyParent;
    public required RefinePropertySlider nextLine;

    /// <summary>There is nothing new to decide on.</summary>
    public required Node txtSaved;
    public required Button btnSave;
    public required Button btnSaveGrey;
    public required Button btnRefineAgain;
    public required Node costs;
    public required CostView cost;
    public required Button btnClose;
    public required PowerTips powerTips;
}
