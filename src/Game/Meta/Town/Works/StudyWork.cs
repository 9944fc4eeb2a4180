using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>What one can do in a study, wherever it is seen. A study is known by the id of its building.</summary>
public static class StudyWork
{
    private static UserData Player => UserData.Current;

    /// <summary>What was learned last and not looked at since; null: nothing.</summary>
    public static KTableTechnology.Entry? LastProducedTech =>
        KTableManager.GetTechnologyByID((TechType)KLocalStorage.GetInt(LSKey.BASEMAP_LAST_PRODUCED_TECH));

    /// <summary>Tells what was learned last.</summary>
    public static void ShowLastProducedTech()
    {
        if (LastProducedTech is not { } learned)
            return;

        RemoveLastProducedTech();
        var description = GameUtils.Localization(
            "TID_CODE_TECH_UPGRADE_DESC", GameUtils.Localization(learned.Title), Player.GetTechLevel(learned.Id));
        KUIManager.Instance.PushDialog<ItemClaimDialog>(Dialog.Common_Item_Claim_Dialog)?
            .Init(learned.Id, "TID_CODE_TECH_UPGRADE_COMPLETE", description, playPendingAnim: false);
    }

    public static void RemoveLastProducedTech() => KLocalStorage.Delete(LSKey.BASEMAP_LAST_PRODUCED_TECH);

    /// <summary>Begins to study the next level of a technology. Missing parts are offered for gems first.</summary>
    public static void StartProduceTech(int study, TechType tech, Action onStarted)
    {
        var result = Player.StartLearnTech(study, tech);
        if (!result.Is(CostOperation.Result.OK))
        {
            result.CostNotEnoughInfo.BuyWithGem(() => StartProduceTech(study, tech, onStarted));
            return;
        }

        TownWork.TellStart(study, "tech_lvup");
        KGameRuntime.Instance.GetEventComp().Send(GameEvents.OnWorkshopStartProduce.Create());
        onStarted();
    }

    /// <summary>Finishes the study at once, for gems unless it is nearly done.</summary>
    public static void SpeedUp(int study) =>
        TownWork.SpeedUp(study, "TID_CODE_ACCELERATE_WORKSHOP_DESC");

    /// <summary>Lets a finished study take effect. Nobody has to fetch it.</summary>
    public static void TryCompleteTech(int study)
    {
        if (Player.GetProduceInfo(study) is not { createType: Protocol.CreatingType.Tech, State: ProducerState.Finished } done)
            return;

        Player.Collect(study);
        KLocalStorage.SetInt(LSKey.BASEMAP_LAST_PRODUCED_TECH, done.productId);
    }

    /// <summary>What a study has opened and costs nothing is known at once.</summary>
    public static void LearnWhatIsFree(int study)
    {
        foreach (var tech in KTableManager.GetTechnology().Entries)
        {
            if (Player.GetBuilding(study)?.Level >= tech.UnlockWorkshopLv && Player.GetTechLevel(tech.Id) == 0
                && KTableTechnologyLevel.GetTechByTypeLevel(tech.Id, 1)?.GetCostPartByTechType(tech.Id) == 0)
                Player.Technologies.StudyTech(tech.Id);
        }
    }
}
