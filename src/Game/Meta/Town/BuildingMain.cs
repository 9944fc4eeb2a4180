using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player.Town;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>The post house. Its level says what else may stand in the town, and how high it may rise.</summary>
public sealed class BuildingMain(int id) : Building(id)
{
    public override IEnumerable<BuildingFigure> Figures()
    {
        if (NextLevelConfig != null)
            yield return new BuildingFigure(
                GameUtils.Localization("TID_CODE_BASE_MAXLEVEL"), "ui/icon-point",
                $"{BuildingConfigHelper.MainBuildingConfigMaxLevel().Id}");
    }

    public override string GainsTitle => "TID_UI_GAINS_BUILD";

    /// <summary>The buildings of which more may stand.</summary>
    public override IEnumerable<BuildingFigure> Gains()
    {
        if (Config is not KTableBuildingBase.Entry now || NextLevelConfig is not KTableBuildingBase.Entry next)
            yield break;

        foreach (var kind in KTableManager.GetBuildingTypeOrder().Entries.Select(row => row.BuildingType))
        {
            if (next.GetNumByBuildingType(kind) > now.GetNumByBuildingType(kind)
                && BuildingConfigHelper.GetConfig(kind, 1) is { } building)
                yield return new BuildingFigure("", building.PreviewIcon, GameUtils.Localization(building.BuildingName));
        }
    }
}
