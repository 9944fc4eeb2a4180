using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;

namespace Varrowmede.Data.Meta;

/// <summary>The levels of the forge. Each opens a quality of equipment or shortens the forging.</summary>
public sealed class KTableBuildingForge : KTable<int, KTableBuildingForge.Entry>
{
    public const int UnlockTypeQuality = 1;
    public const int UnlockTypeReduceTime = 2;

    /// <summary>Whether a level brings a benefit of a kind, and how much of it.</summary>
    public static bool GetAvaiableInfo(int buildingLevel, int benefitType, out int param)
    {
        var row = KTableManager.GetBuildingForgeByID(buildingLevel);
        var brings = row?.UnlockBenefitType == benefitType;
        param = brings ? row!.UnlockBenefitParam : 0;
        return brings;
    }

    public bool HasNewAvailableQuality(int buildingLevel, out int quality) =>
        GetAvaiableInfo(buildingLevel, UnlockTypeQuality, out quality);

    /// <summary>Whether any level opens a quality.</summary>
    public bool QualityIsUnlock(int quality) =>
        Entries.Any(row => row.exBenefitTypeIsUnlockQuality && row.UnlockBenefitParam <= quality);

    /// <summary>The level that opens a recipe; <see cref="int.MaxValue"/> for never.</summary>
    public int GetUnlockLevelOfRecipe(int recipeId)
    {
        var quality = KTableManager.GetRecipeByID(recipeId)?.Quality;
        return Entries.FirstOrDefault(row => row.exBenefitTypeIsUnlockQuality && row.UnlockBenefitParam == quality)?.Id
            ?? int.MaxValue;
    }

    public sealed class Entry : BuildingRow
    {
        /// <summary>1: opens the quality of the next column; 2: shortens all forging by so many seconds.</summary>
        public int UnlockBenefitType { get; init; }
        public int UnlockBenefitParam { get; init; }

        public override BuildingType BuildingType => BuildingType.BUILDING_FORGE;

        public bool exBenefitTypeIsUnlockQuality => UnlockBenefitType == UnlockTypeQuality;

        /// <summary>The player's first forge costs nothing.</summary>
        public override List<GameItem> UpgradeCosts
        {
            get
            {
                var costs = base.UpgradeCosts;
                if (UserData.Current.GetBuildingTypeCount(BuildingType.BUILDING_FORGE) == 0)
                    costs.ForEach(cost => cost.Count = 0);
                return costs;
            }
        }

        /// <summary>The best quality that a forge of this level makes.</summary>
        public int AvailableQuality()
        {
            for (var level = Id; level > 0; level--)
            {
                if (GetAvaiableInfo(level, UnlockTypeQuality, out var quality))
                    return quality;
            }

            Host.Current.Log.Error("tables", $"no forge up to level {Id} opens a quality");
            return 1;
        }

        /// <summary>
        /// The seconds that forging is shorter by: thanks to this level alone, or to all levels up to it.
        /// </summary>
        public bool GetReduceTime(bool total, out int reduceTime)
        {
            var levels = total ? KTableManager.GetBuildingForge().Entries.Where(row => row.Id <= Id) : [this];
            reduceTime = levels
                .Where(row => row.UnlockBenefitType == UnlockTypeReduceTime)
                .Sum(row => row.UnlockBenefitParam);
            return reduceTime > 0;
        }
    }
}
