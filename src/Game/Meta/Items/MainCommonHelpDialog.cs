/*
 * Opens a page of help whose layout the caller picks: Show hands the Dialog value to the private
 * constructor, which stores it as DialogName. Where the layout has a RecipeList, that list makes a
 * RecipeView for each forging entry with materials, and the row then fills its own weapon icon,
 * name and parts.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>A page that explains something. Its words stand in its layout.</summary>
public sealed class MainCommonHelpDialog : KGameDialogBase<MainCommonHelpView>
{
    private MainCommonHelpDialog(Dialog page) => DialogName = page;

    public override ResBar ResBarMask => ResBar.ResNone;

    public static void Show(Dialog page) => new MainCommonHelpDialog(page).Open();
}

[Layout("Main_Forging_Help_Dialog", "Main_Common_Help_Dialog")]
public sealed class MainCommonHelpView : DialogViewBase
{
    public required Button btnClose;

    /// <summary>Only on the page about the workshop.</summary>
    public RecipeList? recipes;
}

/// <summary>All weapons that can be made on purpose, and what wakes them.</summary>
public sealed class RecipeList : View
{
    public required Node rows;
    public required RecipeView recipe;

    protected override void OnCreate() => GameUtils.CreateWithTemplate(
        KTableManager.GetForgingWorkshop().Entries.Where(weapon => weapon.Materials.Any()), recipe, rows,
        (weapon, row, _) => row.Show(weapon));
}

public sealed class RecipeView : View
{
    public required BagItemIcon weapon;
    public required Text txtName;
    public required Node parts;
    public required BagItemIcon part;

    public void Show(KTableForgingWorkshop.Entry made)
    {
        // An id that the item table lacks ends here, before icon, name or parts are set.
        if (KTableManager.GetItemByID(made.WeaponId) is not { } row)
            return;

        // COUNT is not among the flags, so the 1 in the new GameItem never appears as a number.
        weapon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, row, new GameItem(row.Id, 1), ItemIconAction.SHOW_DETAIL);
        txtName.Value = GameUtils.Localization(row.Title);
        ItemIcon.ShowAll(made.Materials, part, parts);
    }
}
