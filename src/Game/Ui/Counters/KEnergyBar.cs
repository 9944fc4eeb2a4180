/*
 * Extends the counter with a repeated look at the player's energy, which refreshes the time text
 * and, unless a count-up is running, the number.
 */
using Varrowmede.Battle.Events;
using Varrowmede.Engine.Timing;
using Varrowmede.Player;
using Varrowmede.Runtime;

namespace Varrowmede.Ui.Counters;

/// <summary>The counter of energy also tells how much there can be, and when the next point comes.</summary>
public sealed class KEnergyBar : KResBar
{
    protected override void OnCreate()
    {
        // Must come first: it binds the view whose texts the timer's initial call writes.
        base.OnCreate();
        Node.GetOrAdd<KoraTimerRunner>().Schedule(1, _ => UpdateEnergy(), callOnInit: true);
        GetEventComp().Listen<BattleEvents.BeforeBattleExit>(UpdateEnergy);
    }

    protected override void SetText(int value) =>
        ShowText($"{FormatValue(value)}/{FormatValue(Player.GetCurrencyCapacity(Currency.ENERGY))}");

    private void UpdateEnergy()
    {
        if (KGlobalValues.InBattle || syncPause || !KGlobalValues.IsLoggedIn)
            return;

        var energy = Player.GetEnergy(out var max, out var leftTime);
        txtTime.Node.SetActive(energy < max);
        txtTime.Value = DateUtils.FormatChangingDuration(leftTime);
        // A running count-up writes the number itself and would flicker against this.
        if (!IsCounting)
            SetText(energy);
    }
}
