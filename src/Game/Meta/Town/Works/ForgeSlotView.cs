using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Meta.Town.Works;

/// <summary>What the forge can do, does or has done for a place where something is worn.</summary>
public enum ForgeMark
{
    None,
    Producible,
    Producing,
    Collectable,
}

/// <summary>A place where something is worn, as one chooses it in the forge.</summary>
public sealed class ForgeSlotView : View
{
    public required Image icon;
    public required Node lit;
    public required Node selected;
    public required Node tip;
    public required Image imgTip;

    public void Show(EquipmentPos pos, bool isChosen, ForgeMark mark)
    {
        icon.Address = pos switch
        {
            EquipmentPos.WEAPON => "ui/icon-sword",
            EquipmentPos.ARMOR => "ui/icon-vest",
            _ => $"ui/icon-{KTableEquipment.GetEquipmentPosName(pos)}",
        };
        Node.Tag = pos == EquipmentPos.ARMOR ? "lesson 803" : "";
        lit.SetActive(isChosen);
        selected.SetActive(isChosen);
        tip.SetActive(mark != ForgeMark.None);
        imgTip.Address = mark switch
        {
            ForgeMark.Collectable => "ui/icon-check",
            ForgeMark.Producing => "ui/icon-clock",
            _ => "ui/icon-plus",
        };
    }
}
