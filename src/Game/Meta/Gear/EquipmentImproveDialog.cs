using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>All three ways to make equipment better on one screen, and all pieces to choose from.</summary>
/// <param name="bagId">The piece that is looked at first.</param>
public sealed class EquipmentImproveDialog(int bagId) : KGameDialogBase<EquipmentImproveView>
{
    private int currentBagId = bagId;
    private EquipmentOperation way;

    /// <summary>The piece lies somewhere in the bag, and wants to be found.</summary>
    private bool isAstray = true;

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarCoin;

    private static UserData Player => UserData.Current;

    private static bool CanRefine => Player.IsChapterLevelReached(KTableUtil.GameConfig.RefineUnlockChapterLevel);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var (index, tab) in view.tabs.Index())
        {
            tab.Changed.Add(isOn =>
            {
                if (isOn)
                    ToTab((EquipmentOperation)index);
            });
        }

        GameUtils.AddListener(view.btnHelp, () => MainCommonHelpDialog.Show(Dialog.Main_Common_Help_Dialog));
        view.upgrade.Improved = () => isAstray = true;
        GameUtils.AddListener(view.btnRefineLocked, () => GameUtils.Prompt("TID_EQUIPMENT_REFINE_LOCKED"));
        view.bagAdapter.OnSelectChanged.Add((_, item) =>
        {
            currentBagId = item?.BagId ?? currentBagId;
            Redraw();
        });
    }

    protected override void Refresh()
    {
        view.bagAdapter.ReloadData(
            BagAdapter.Mode.UPGRADE, BagOrder.QUALITY, BagFilter.TYPE_EQUIPMENT | BagFilter.INCLUDE_WEARED,
            currentBagId, isAstray);
        isAstray = false;
        view.btnRefineLocked.Node.SetActive(!CanRefine);
        view.imgHint.SetActive(
            CanRefine && KLocalStorage.GetBool(LSKey.ITEM_TOOLS_NEW) && Player.Equipment.WearingEquipmentCan(EquipmentOperation.REFINE));
        if (Player.Equipment.GetItemByBagId(currentBagId) is { } item)
            view.upgrade.Show(item, way);
    }

    private void ToTab(EquipmentOperation tab)
    {
        way = tab;
        if (way == EquipmentOperation.REFINE)
            KLocalStorage.SetBool(LSKey.ITEM_TOOLS_NEW, false);
        Redraw();
    }
}

[Layout("Main_Equipment_Upgrade_Dialog")]
public sealed class EquipmentImproveView : DialogViewBase
{
    /// <summary>Level, quality, refining.</summary>
    public required List<Toggle> tabs;

    /// <summary>Lies over the last tab until the player has come far enough.</summary>
    public required Button btnRefineLocked;

    /// <summary>New tools wait to be used.</summary>
    public required Node imgHint;
    public required Button btnHelp;
    public required EquipmentUpgradePanel upgrade;
    public required BagAdapter bagAdapter;
    public required PowerTips powerTips;
    public required Button btnClose;
}
