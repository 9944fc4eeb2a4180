using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Player.Town;

/// <summary>What the study of the town can find out next. Each finding makes runs a little better.</summary>
public sealed class Technologies(UserData player) : UserData.Topic(player)
{
    /// <summary>Learns a technology for nothing, at its first level.</summary>
    public void StudyTech(TechType tech)
    {
        Record.Techs[(int)tech] = new TechData { Level = 1 };
        MarkDirty();
    }

    /// <summary>Whether a study could begin with the next level of a technology now.</summary>
    /// <param name="workshop">The id of the study, which the record calls a workshop.</param>
    public bool IsTechUpgradable(int workshop, TechType tech) =>
        KTableTechnologyLevel.GetTechByTypeLevel(tech, Player.GetTechLevel(tech) + 1) is { } next
        && Player.GetProduceInfo(workshop).State != ProducerState.Producing
        && RowOf(workshop)?.TechMaxLevel >= next.Id
        && Player.IsCostEnough(Currency.PART, next.GetCostPartByTechType(tech));

    /// <summary>Whether anything that the player knows already could be studied further now.</summary>
    public bool IsAnyTechUpgradable(int workshop) => KTableManager.GetTechnology().Entries.Any(
        row => Player.GetTechLevel(row.Id) > 0 && IsTechUpgradable(workshop, row.Id));

    private KTableBuildingWorkshop.Entry? RowOf(int workshop) =>
        KTableManager.GetBuildingWorkshopByID(Player.GetBuilding(workshop)?.Level ?? 0);
}
