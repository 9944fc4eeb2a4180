using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>
/// Tells what an item is: of a weapon and its blueprint also what it does and what it is made of, of a material what it
/// is good for.
/// </summary>
public sealed class MainCommonDetailDialog(GameEvents.ShowItemDetail.Mode mode, GameItem item)
    : KGameDialogBase<MainCommonDetailView>
{
    public override ResBar ResBarMask =>
        mode == GameEvents.ShowItemDetail.Mode.DISPLAY_ONLY ? ResBar.ResByParent : ResBar.ResBarCoin;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.btnConfirm, OnClose);
        if (KTableManager.GetItemByID(item.ItemId) is not { } row)
            return;

        view.icon.UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, row, new GameItem(row.Id, 1), ItemIconAction.NULL);
        view.txtName.Value = GameUtils.Localization(row.Title);
        view.txtDesc.Value = GameUtils.Localization(row.Desc);
        KLocalizeLabel.SetText(view.txtQuality, KTableManager.GetEquipmentQualityUpByID(row.Quality)?.Title ?? "");
        ShowCrafting(row);
        view.btnDismantle.Node.SetActive(
            mode != GameEvents.ShowItemDetail.Mode.DISPLAY_ONLY && row.Type is ItemType.FRAGMENT or ItemType.TOOLS);
        GameUtils.AddListener(view.btnDismantle, () =>
        {
            OnClose();
            GetEventComp().Send(GameEvents.ShowDismantle.Create(item));
        });
        view.FitPanel();
    }

    private void ShowCrafting(KTableItem.Entry row)
    {
        var workshop = KTableManager.GetForgingWorkshop();
        var made = workshop.WeaponOf(row);
        var weapon = made == null ? null : KTableUtil.GetWeaponByItemId(made.WeaponId);
        view.numbers.Node.SetActive(weapon != null);
        if (weapon != null)
            view.numbers.Show(weapon);

        List<int> related = made != null
            ? [.. made.Materials]
            : [.. workshop.Entries.Where(other => other.CreateItem.Contains(row.Id)).Select(other => other.WeaponId)];
        KLocalizeLabel.SetText(view.txtRelated, made != null ? "TID_UI_MADE_FROM" : "TID_UI_GOOD_FOR");
        view.related.SetActive(related.Count > 0);
        ItemIcon.ShowAll(related, view.part, view.parts);
    }
}

[Layout("Main_Common_Detail_Dialog")]
public sealed class MainCommonDetailView : ItemDetailView
{
    public required BagItemIcon icon;
    public required Text txtName;
    public required Text txtQuality;
    public required Text txtDesc;
    public required WeaponNumbers numbers;

    /// <summary>Other items that have to do with it.</summary>
    public required Node related;
    public required Text txtRelated;
    public required Node parts;
    public required BagItemIcon part;
    public required Button btnDismantle;
    public required Button btnConfirm;
}

/// <summary>A panel that is as high as what lies in it.</summary>
public abstract class ItemDetailView : DialogViewBase
{
    /// <summary>What the panel keeps free above and below.</summary>
    private const float Margins = 164;

    public required Node panel;

    /// <summary>All that lies in the panel, one below the other.</summary>
    public required Node body;
    public required Button btnClose;

    public void FitPanel()
    {
        Host.Display.Refresh();
        panel.Rect!.Size = panel.Rect.Size with { Y = body.Rect!.Size.Y + Margins };
    }
}
