using Varrowmede.Data.Meta;
using Varrowmede.Meta.Shop;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Events;

/// <summary>The way into the battle of an event, or to the energy that is lacking for it.</summary>
public static class EventFight
{
    /// <param name="useTicket">Whether gems have been paid in place of the energy.</param>
    public static void Begin(KTableEvent.Entry entry, bool useTicket) => WhenThere(entry, () => Enter(entry, useTicket));

    /// <summary>Goes on once the chapter of the event has been fetched, if it must be: nobody pays for what isn't there.</summary>
    public static void WhenThere(KTableEvent.Entry entry, Action goOn) =>
        MainOTARequestDialog.Check(entry.GetRelatedChapterEntry()?.Id ?? 0, goOn);

    private static void Enter(KTableEvent.Entry entry, bool useTicket)
    {
        var result = UserData.Current.TryBeginFight(entry.Type, entry.Id, useTicket, record =>
            KGameRuntime.Instance.GetEventComp().Send(GameEvents.StartBattle.SimpleEvent(entry.Type, record)));
        if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
            MainBuyEnergyDialog.ShowBuyEnergyDialog();
    }
}
