using System.Globalization;
using Varrowmede.Engine;

namespace Varrowmede.Meta.Intro;

/// <summary>Lessons that the code knows by number; the others only have their file.</summary>
public enum IntroGroupName
{
    INVALID = 0,
    BEGINNER_BATTLE = 1,
    WORKSHOP = 2,
    TALENT = 3,
}

/// <summary>Situations that a player has met. Their numbers are stored.</summary>
public enum SaveStates
{
    HERO_PAGE_OPENED = 0,
    CHAPTER_RWD_OPEND = 1,
    MASTER_BTN_CLICKED = 2,
    TALENT_BTN_CLICKED = 3,
    EQUIPMENT_DETAIL_BTN_CLICKED = 4,
    FORGE_SUCCEED = 5,
    WORKSHOP_UPGRADE_SUCCEED = 6,
    BATTLE_PLAYED = 7,
    EUIPMENT_LV_UP = 8,
    FORGE_BUILT = 9,
    FORGE_EQUIPMENT_NOT_IN_BAG = 10,

    /// <summary>In a fight, where it counts.</summary>
    DASHED = 11,
}

/// <summary>Numbers that lessons keep. Their own numbers are stored.</summary>
public enum SaveValues
{
    FIRST_FORGE_EQUIPMENT_BAG_ID = 0,
    QUALITY_UP_PRESENT_ITEM_1 = 1,
    QUALITY_UP_PRESENT_ITEM_2 = 2,

    /// <summary>There were lessons when this player first came, or he was spared them.</summary>
    KNOWS_LESSONS = 100,
}

/// <summary>Which lessons there are: the files of <c>assets/lessons</c>, in the order of their numbers.</summary>
public static class IntroDefine
{
    public const int INVALID_CFG_ID = 0;
    public const string Folder = "lessons/";

    public static IEnumerable<int> Groups => Host.Current.Assets.AddressesBelow(Folder)
        .Select(address => int.TryParse(address[Folder.Length..], CultureInfo.InvariantCulture, out var id) ? id : INVALID_CFG_ID)
        .Where(id => id != INVALID_CFG_ID).Order();

    /// <summary>A lesson for one player, who may leave his traces in it; null, and a report, when its file is broken.</summary>
    public static IntroGroup? LoadIntro(int id)
    {
        var assets = Host.Current.Assets;
        try
        {
            var group = Read(assets.Open($"{Folder}{id}"));
            foreach (var step in group.Steps)
                step.Group = id;
            return group;
        }
        catch (ContentException exception)
        {
            assets.Report(exception.Error);
            return null;
        }
    }

    private static IntroGroup Read(AssetFile file)
    {
        var group = file.Json<IntroGroup>();
        return file.Address == $"{Folder}{group.Id}" ? group : throw file.Mistake("the file of a lesson is named by its number.");
    }
}
