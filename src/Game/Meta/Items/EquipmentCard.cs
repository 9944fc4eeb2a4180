using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>A piece of equipment with everything that it gives now, and what comes next.</summary>
[Layout("kit/equipment")]
public sealed class EquipmentCard : View
{
    public required BagItemIcon icon;
    public required Text txtName;
    public required Text txtLevel;
    public required Text txtDesc;

    /// <summary>What grows with the level.</summary>
    public required EquipProperty baseLines;

    /// <summary>What better qualities bring, and the next of it under a lock.</summary>
    public required EquipProperty extraLines;
    public required EquipProperty refineLines;

    /// <param name="withGain">Tell also what the next level adds.</param>
    public void Show(GameItem item, bool withGain)
    {
        if (KTableManager.GetItemByID(item.ItemId) is not { } row || KTableManager.GetEquipmentByID(row.SubId) is not { } piece)
            return;

        var player = UserData.Current;
        var limit = player.Equipment.GetEquipmentLevelUpgradeLimit();
        icon.UpdateIcon(ItemIconCom.ICON | ItemIconCom.BACK, row, item, ItemIconAction.NULL);
        txtName.Value = GameUtils.Localization(row.Title);
        txtDesc.Value = GameUtils.Localization(row.Desc);
        var level = Math.Max(item.Lv, 1);
        txtLevel.Value = GameUtils.Localization("TID_CODE_EQUIPMENT_LEVEL", level, limit);
        baseLines.Show(EquipmentLines.Base(
            piece, (row.Quality, level), withGain && level < limit ? (row.Quality, level + 1) : null));
        extraLines.Show(EquipmentLines.Extra(piece, row.Quality));
        refineLines.Show(item.RefineDropId != 0 && player.IsChapterLevelReached(KTableUtil.GameConfig.RefineUnlockChapterLevel)
            ? EquipmentLines.Refined(item)
            : []);
    }
}

/// <summary>Something that a piece gives.</summary>
/// <param name="Gain">What the next level adds.</param>
/// <param name="Unlock">The quality that brings it, if it is still to come.</param>
/// <param name="Share">Of a refined line: how much of the most that there could be.</param>
public sealed record EquipmentLine(
    string Name, string Value, string Gain = "", KTableEquipmentQualityUp.Entry? Unlock = null, float Share = 0);

/// <summary>Lines of a piece under one heading. Without any, all of it is hidden.</summary>
public sealed class EquipProperty : View
{
    public required Node parent;
    public required EquipmentLineView line;

    public void Show(IEnumerable<EquipmentLine> lines)
    {
        var shown = lines.ToList();
        Node.SetActive(shown.Count > 0);
        GameUtils.CreateWithTemplate(shown, line, parent, (what, row, _) => row.Show(what));
    }
}

public sealed class EquipmentLineView : View
{
    private static readonly Colour Bright = new(0xFF, 0xF6, 0xE3);
    private static readonly Colour Pale = new(0xB5, 0xB2, 0xB7);

    public required Text txtName;
    public required Text txtValue;
    public required Text txtGain;
    public required Node lockMark;

    public void Show(EquipmentLine what)
    {
        txtName.Value = what.Name;
        txtName.Colour = what.Unlock == null ? Bright : Pale;
        lockMark.SetActive(what.Unlock != null);
        txtGain.Value = what.Gain;
        txtGain.Node.SetActive(what.Gain != "");
        txtValue.Value = what.Unlock == null ? what.Value : GameUtils.Localization(what.Unlock.Title);
        txtValue.Colour = what.Unlock == null ? Bright : GameUtils.ColorValue(what.Unlock.RefineTipsQuality);
    }
}
