using Varrowmede.Ability;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <summary>Knows which picture belongs to an item, a portrait or a quality, and what a skill consists of.</summary>
public static class Res
{
    private const string ToolFrame = "ui/frame-1";
    private const string PlainFrame = "ui/frame-empty";
    private const string RewardSymbol = "ui/icon-gift";

    private const ItemType Worn = ItemType.EQUIPMENT | ItemType.WEAPON;
    private const ItemType Parts = ItemType.FRAGMENT | ItemType.BLUEPRINT | ItemType.ALLOY | ItemType.MATERIAL;

    /// <summary>The skill of that number, shared by all who ask; null for 0 and where there is no such file.</summary>
    public static SkillConfig? LoadConfig(int skillId) => Host.Current.Service<SkillLibrary>().Load(skillId);

    /// <summary>Shows a player's portrait; the first one where there is none of that id.</summary>
    public static void LoadPortrait(Image image, int portrait) => image.Address =
        (KTableManager.GetHeadPortraitByID(portrait) ?? KTableManager.GetHeadPortraitByID(1))?.IconResource ?? "";

    /// <summary>Shows an item and, if there is a place for it, the frame of its quality.</summary>
    public static KTableItem.Entry? SetupItemIcon(int itemId, Image icon, Image? bg = null)
    {
        var item = KTableManager.GetItemByID(itemId);
        icon.Address = item?.Icon ?? "";
        if (bg != null && item != null)
            LoadItemIconBg(bg, item);
        return item;
    }

    public static void LoadItemIconBg(Image image, KTableItem.Entry item)
    {
        var quality = KTableManager.GetEquipmentQualityUpByID(item.Quality);
        image.Address = item.Type switch
        {
            var type when (type & Worn) != 0 => quality?.QualityFrame ?? PlainFrame,
            var type when (type & Parts) != 0 || item.IsCurrency => quality?.FragmentQualityFrame ?? PlainFrame,
            ItemType.TOOLS => ToolFrame,
            _ => PlainFrame,
        };
    }

    public static void LoadForgeLockedIconBg(Image image, int quality) =>
        image.Address = $"{KTableManager.GetEquipmentQualityUpByID(quality)?.QualityFrame}_lock";

    public static void LoadForgeTabPageBg(Image image, int quality) =>
        image.Address = $"forge/main_forge_options_bg_{quality}";

    public static void LoadRewardSymbol(Image image) => image.Address = RewardSymbol;
}
