/*
 * Announces a newly opened event mode with its rewards and a button to the event page. Announce is
 * the way in: it checks the mark in local storage, looks for an open row of the mode and only then
 * builds the dialog. OnCreate sets the mark and fills the view, which serves the layouts of three
 * modes.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>Tells a player, once on each device, that another way to play has opened.</summary>
public sealed class MainEventOpenDialog : KGameDialogBase<MainEventOpenView>
{
    /// <summary>
    /// Announce and the constructor index this table directly, so a mode without a line here
    /// throws. A new mode needs its dialog, its own storage key and a layout name on the view.
    /// </summary>
    private static readonly Dictionary<GameMode, (Dialog Dialog, LSKey Seen)> Known = new()
    {
        [GameMode.DailyChallenge] = (Dialog.Main_Daily_Challenge_Open_Dialog, LSKey.DAILY_CHALLENGE_POPED),
        [GameMode.BossRush] = (Dialog.Main_Boss_Rush_Open_Dialog, LSKey.BOSS_RUSH_POPED),
        [GameMode.Tower] = (Dialog.Main_Monster_Tower_Open_Dialog, LSKey.MONSTER_TOWER_POPED),
    };

    private readonly GameMode mode;

    public MainEventOpenDialog(KTableEvent.Entry opened)
    {
        mode = opened.Type;
        DialogName = Known[mode].Dialog;
    }

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>Opens the dialog if an event of the mode is open and was not announced yet.</summary>
    public static bool Announce(GameMode mode) =>
        KLocalStorage.GetInt(Known[mode].Seen) != 1 && FindOpen(mode) is { } opened && new MainEventOpenDialog(opened).Open() != null;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The mark is set as the dialog is created, not when it is closed, so a player who leaves
        // without pressing the button isn't told again.
        KLocalStorage.SetInt(Known[mode].Seen, 1);
        List<GameItem> rewards = [];
        // For the tower the list stays empty, and so no rewards are passed on.
        if (mode != GameMode.Tower)
            KTableManager.GetEvent().GetPreviewOfRewardByMode(mode, rewards);
        ItemIcon.ShowAll(rewards.Select(reward => reward.ItemId), view.rewardTemplate, view.rewardRoot);
        GameUtils.AddListener(view.btnGo, () =>
        {
            GetEventComp().Send(GameEvents.SwitchMenuPage.Create(MainPageType.EVENT));
            CloseDialog();
        });
    }

    /// <summary>
    /// The search goes by table order and takes the first row that is open at the server's time.
    /// </summary>
    private static KTableEvent.Entry? FindOpen(GameMode mode) =>
        KTableManager.GetEvent().FindByMode(mode).FirstOrDefault(row => UserData.Current.IsEventOpen(row.Id, UserData.ServerTs));
}

[Layout("Main_Daily_Challenge_Open_Dialog", "Main_Boss_Rush_Open_Dialog", "Main_Monster_Tower_Open_Dialog")]
public sealed class MainEventOpenView : DialogViewBase
{
    public required Button btnGo;
    public required Button btnClose;
    public required BagItemIcon rewardTemplate;
    public required Node rewardRoot;
}
