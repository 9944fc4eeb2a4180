using System.Collections;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Town.Works;

/// <summary>
/// Follows the forges and studies of the town while the player is at home, and tells how far they are and when they are done.
/// During a battle it rests, so that nothing learned meanwhile changes that battle.
/// </summary>
public sealed class TownWork : KComponentBase
{
    private const float Interval = 0.2f;

    private readonly HashSet<int> atWork = [];

    private static UserData Player => UserData.Current;

    private static KGameEventComponent Events => KGameRuntime.Instance.GetEventComp();

    private static bool IsAtHome => KGlobalValues.IsLoggedIn && !KGlobalValues.InBattle;

    protected override void OnStart() => StartRoutine(Follow());

    /// <summary>Finishes an order or a study at once, for gems unless it is nearly done.</summary>
    internal static void SpeedUp(int building, string question)
    {
        if (!Player.GetRemainProduceTime(building, out var left))
            return;

        if (Player.CalcSpeedUpCost(left) < 1)
        {
            Player.SpeedUpProduce(building);
            return;
        }

        KCommonMessageDialog.SpeedUpGemDialog(
            question, Tracking.IapSlot.UNKNOW, player => player.SpeedUpProduce(building), onSucc: null, building);
        TellProgress(building);
    }

    /// <param name="timing">What the player may want to be called for when it is done.</param>
    internal static void TellStart(int building, string timing)
    {
        Events.Send(new NotificationEvents.BuildingRelated(building, Player.GetProduceInfo(building).eachCostTime, timing));
        Events.Send(GameEvents.OnProduceStartOrComplete.Create(building, start: true));
    }

    private static void TellProgress(int building) =>
        Events.Send(GameEvents.SyncProduceProgress.Create(building, Player.GetProduceInfo(building)));

    private IEnumerator Follow()
    {
        while (true)
        {
            if (IsAtHome)
                Player.BuildingForeach(Follow);
            yield return Wait.Seconds(Interval);
        }
    }

    private bool Follow(int building)
    {
        if (Player.GetBuilding(building)?.BuildingType is not (BuildingType.BUILDING_FORGE or BuildingType.BUILDING_WORKSHOP))
            return true;

        if (Player.GetProduceInfo(building).State == ProducerState.Producing)
        {
            atWork.Add(building);
            TellProgress(building);
            return true;
        }

        StudyWork.TryCompleteTech(building);
        if (atWork.Remove(building))
            Events.Send(GameEvents.OnProduceStartOrComplete.Create(building, start: false));
        return true;
    }
}
