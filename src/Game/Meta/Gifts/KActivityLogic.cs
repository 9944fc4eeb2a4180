/*
 * Answers popup events by trying to open the matching dialog and reporting the outcome through
 * SetPopStatus. The login gift is listened for in every case, the three game modes only when the
 * town part is open.
 */
using Varrowmede.Meta.Events;
using Varrowmede.Meta.Town.Works;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gifts;

/// <summary>Offers the gift of the day to a player who comes home, and shows him what has opened since.</summary>
public sealed class KActivityLogic : KLogicBase
{
    protected override void registerEvents()
    {
        var events = GetEventComp();
        events.Listen<GameEvents.PopMainBeginnerLoginRewardDialog>(popup =>
        {
            // Without a gift to fetch, no status is set. With one, the status is true only if Open
            // returned a dialog.
            if (UserData.Current.LoginReward.CanGetLoginReward())
                popup.SetPopStatus(new MainBeginnerLoginRewardDialog().Open() != null);
        });
        if (!ProjectConfig.IsOpen(OpenParts.Town))
            return;

        Node.Add<TownWork>();
        events.Listen<GameEvents.PopMainDailyChallengeOpenDialog>(popup => Announce(popup, GameMode.DailyChallenge));
        events.Listen<GameEvents.PopMainMonsterTowerOpenDialog>(popup => Announce(popup, GameMode.Tower));
        events.Listen<GameEvents.PopMainBossRushOpenDialog>(popup => Announce(popup, GameMode.BossRush));
    }

    private static void Announce(GameEvents.PopupEventBase popup, GameMode mode) =>
        popup.SetPopStatus(MainEventOpenDialog.Announce(mode));
}
