using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

/// <summary>What the forge of the town could make with what the player holds.</summary>
public sealed class Recipes(UserData player) : UserData.Topic(player)
{
    public bool IsRecipeProducible(int forge) =>
        Enum.GetValues<EquipmentPos>().Any(pos => IsRecipePosProducible(pos, forge, justHighestQuality: false));

    /// <param name="justHighestQuality">Only what is as good as this forge can make it.</param>
    public bool IsRecipePosProducible(EquipmentPos pos, int forge, bool justHighestQuality)
    {
        if (Player.GetBuilding(forge) is not { BuildingType: BuildingType.BUILDING_FORGE } building
            || KTableManager.GetBuildingForgeByID(building.Level)?.AvailableQuality() is not { } best)
            return false;

        return KTableManager.GetRecipe().GroupByPos[pos].Any(recipe =>
            (justHighestQuality ? recipe.Quality == best : recipe.Quality <= best) && GetCanProduceRecipe(recipe));
    }

    /// <summary>Whether everything is there for one unit.</summary>
    public bool GetCanProduceRecipe(KTableRecipe.Entry recipe) => recipe.Costs.All(Player.IsCostEnough);
}
