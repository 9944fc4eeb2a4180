/*
 * Holds two fixed maps that turn the names in the rows of pop_dialog into what KPopupLogic works
 * with: an occasion into a PopupCondition, and a dialog into the type of the event that asks for
 * it. KPopupLogic looks up both when it collects the rows, and logs and leaves out a row with an
 * unknown name. When a dialog's turn comes, it takes an event of the mapped type from the pool and
 * sends it.
 */
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using static Varrowmede.Runtime.Events.GameEvents;

namespace Varrowmede.Meta.Popups;

/// <summary>The words of the table <c>pop_dialog</c>: occasions, and dialogs with the event that asks for each.</summary>
public static class PopupConfig
{
    /// <summary>Their order gives the ids of the rows that the table adds.</summary>
    public static readonly OrderedDictionary<string, PopupCondition> PopupConditionMap = new()
    {
        ["main_in"] = PopupCondition.MAIN_DIALOG,
        ["complete_fight"] = PopupCondition.COMPLETE_FIGHT,
        ["enter_game"] = PopupCondition.ENTER_GAME,
        ["shop_in"] = PopupCondition.SHOP_IN,
        ["event_in"] = PopupCondition.EVENT_IN,
        ["bag_in"] = PopupCondition.BAG_IN,
        ["talent_in"] = PopupCondition.TALENT_IN,
        ["workshop_in"] = PopupCondition.WORKSHOP_IN,
    };

    /// <summary>
    /// Each type must derive from PopupEventBase, as KPopupLogic casts to it, and a wrong one would
    /// fail only when its dialog is offered. Keys must match the table's text exactly, case
    /// included. Those made with nameof change when the Dialog member is renamed, and rows with the
    /// old name are then left out. For example, Main_Shop_Remind_Dialog leads to
    /// PopShopRemindDialog, which RemindOfShop in KPopupLogic answers.
    /// </summary>
    public static readonly Dictionary<string, Type> PopupEventMap = new()
    {
        ["Main_Beginner_Dialog"] = typeof(PopBeginner),
        ["Main_Package_Dialog"] = typeof(PopPackage),
        ["Main_Battle_Restore_Dialog"] = typeof(PopBattleRestore),
        ["Main_Update_Dialog"] = typeof(PopMainUpdateDialog),
        ["Main_Account_Reward_Dialog"] = typeof(PopBindSocialReward),
        ["Main_Battle_Pass_Dialog"] = typeof(PopBattlePassExpiredRwds),
        ["Main_Bag_Full_Dialog"] = typeof(PopBagFullWhenExitBattle),
        ["Main_Intro_Dialog"] = typeof(PopIntro),
        ["Main_Test_Dialog"] = typeof(PopTestIntro),
        ["Main_Shop_Remind_Dialog"] = typeof(PopShopRemindDialog),
        [nameof(Dialog.Update_Announcement_Dialog)] = typeof(PopUpdateAnnouncementDialog),
        [nameof(Dialog.Rating_Feeling_Dialog)] = typeof(PopRatingFeelingDialog),
        [nameof(Dialog.Main_Daily_Challenge_Open_Dialog)] = typeof(PopMainDailyChallengeOpenDialog),
        [nameof(Dialog.Main_Monster_Tower_Open_Dialog)] = typeof(PopMainMonsterTowerOpenDialog),
        [nameof(Dialog.Main_Boss_Rush_Open_Dialog)] = typeof(PopMainBossRushOpenDialog),
        [nameof(Dialog.Main_Beginner_Login_Reward_Dialog)] = typeof(PopMainBeginnerLoginRewardDialog),
        [nameof(Dialog.Daily_Mission_Dialog)] = typeof(PopDailyMissionDialog),
        [nameof(Dialog.Main_WeaponGift_Dialog)] = typeof(PopWeaponPackage),
        [nameof(Dialog.Main_Compensate_Dialog)] = typeof(PopCompensateDialog),
    };
}
