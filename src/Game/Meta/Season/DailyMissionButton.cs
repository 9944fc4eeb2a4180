/*
 * Ties a side button to the daily missions: DailyMission decides on opening and hint, and a press
 * opens the dialog directly.
 */
using Varrowmede.Player;
using Varrowmede.Player.Season;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Season;

/// <summary>Leads to the missions of the day.</summary>
public sealed class DailyMissionButton : SideButton
{
    protected override bool IsOpen => Missions.IsDailyMissionActivityOpenedYet();

    protected override bool HasHint => Missions.CanDailyMissionClaimReward();

    private static DailyMission Missions => UserData.Current.DailyMission;

    protected override void Press() => new DailyMissionDialog().Open();
}
