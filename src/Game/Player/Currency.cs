using Varrowmede.Data;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

/// <summary>
/// The item ids that the rules know: what is counted at the top of the screen, and what stands for it.
/// </summary>
public static class Currency
{
    public const int NONE = 0;
    public const int COIN = 1;
    public const int IRON = 2;
    public const int PART = 3;
    public const int GEM = 4;
    public const int ENERGY = 5;

    /// <summary>Stands the hero up again without gems.</summary>
    public const int REVIVAL_PROP = 7;
    public const int POINT = 8;

    /// <summary>The coins of a run.</summary>
    public const int COIN_BATTLE = 9;

    /// <summary>Minutes of what the home base makes, see <see cref="UserData.ConvertOutputCurrency"/>.</summary>
    public const int COIN_PER_MINUTE = 11;
    public const int IRON_PER_MINUTE = 12;
    public const int PART_PER_MINUTE = 13;
    public const int DAILY_ACTIVITY_POINT = 14;
    public const int LOTTERY_KEY = 15;
    public const string COUNT_FORMAT_TID = "TID_CODE_MULTIPLY_NUM";

    /// <summary>The currencies proper: a player always has an amount of them, if only 0.</summary>
    public static readonly IReadOnlyDictionary<int, string> CurrencyIdToName = new Dictionary<int, string>
    {
        [COIN] = "coin",
        [IRON] = "iron",
        [PART] = "part",
        [GEM] = "gem",
        [ENERGY] = "energy",
        [POINT] = "point",
    };

    public static readonly IReadOnlyDictionary<string, int> CurrencyNameToId =
        CurrencyIdToName.ToDictionary(entry => entry.Value, entry => entry.Key);

    public static string GetName(int id) => CurrencyIdToName.GetValueOrDefault(id, "");

    public static string ShowCurrencyCount(int count) =>
        KLocalizationManager.Instance.Translate(COUNT_FORMAT_TID, count);

    /// <summary>How the text of an amount is shown: as it is.</summary>
    public static string FormatCurrencyText(string text) => text;

    /// <summary>The building that makes a currency.</summary>
    public static BuildingType GetBuildingTypeByCurrencyType(int id) => id switch
    {
        IRON => BuildingType.BUILDING_IRON,
        PART => BuildingType.BUILDING_PART,
        _ => BuildingType.NULL,
    };

    /// <summary>Whether gems buy it.</summary>
    public static bool SupportGemExchange(int id) => id is COIN or IRON or PART or ENERGY;
}
