/*
 * Ties a side button to the player's pass: it is open while there is a current season, and a press
 * sends an event instead of opening the dialog itself.
 */
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Meta.Season;

/// <summary>Leads to the pass of the season.</summary>
public sealed class BattlePassBtn : SideButton
{
    protected override bool IsOpen => Pass.CurrentBattlePass != null;

    protected override bool HasHint => Pass.ShowBattlePassHint();

    private static BattlePass Pass => UserData.Current.BattlePass;

    protected override void Press() => GetEventComp().Send(GameEvents.ShowBattlePass.Create(BattlePassDialog.Tab.REWARD));
}
