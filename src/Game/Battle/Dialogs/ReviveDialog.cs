using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>The hero lies on the ground: he gets up once more, or the battle is lost when the time is over.</summary>
public sealed class ReviveDialog(BattleScene battle) : KGameDialogBase<ReviveView>
{
    /// <summary>Seconds until keys count: whoever wanted to pause must not give up the run, nor get up who wanted to dash.</summary>
    private const float Surprise = 1;

    private float time = KTableUtil.GameConfig.ReviveTime;
    private ReviveType reviveType;
    private bool isInit;

    /// <summary>The server may not know it yet. Whoever doesn't wait finds the run at home: it goes on from there.</summary>
    private bool isPaid;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    /// <summary>Stops the countdown.</summary>
    public bool Pause { get; set; }

    private static UserData Player => UserData.Current;

    private bool IsAwaited => Pause || time < KTableUtil.GameConfig.ReviveTime - Surprise;

    public static void Show(BattleScene bt) => new ReviveDialog(bt).Open();

    public override void OnBackKey()
    {
        if (IsAwaited)
            base.OnBackKey();
    }

    /// <summary>Whatever it costs, Enter pays: nobody presses that in a fight, unlike the other keys.</summary>
    public override void OnConfirmKey()
    {
        var isFree = reviveType == ReviveType.NOVICE_FREE;
        if (IsAwaited && view.reviveBtn.button.CanInteract && (isFree || Host.Input.WentDown(Key.Enter)))
            view.reviveBtn.button.Click();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        view.imgHero.Address = KTableManager.GetHeroByID(battle.BattleGameData.HeroId)?.PictureDown ?? "";
        ShowTime();
        view.ani.Play("game_revive_time");
        GetEventComp().Listen<GameEvents.OnRewardedVideoAdClosed>(film =>
        {
            if (film is { slot: RvSlot.REVIVE, isRewarded: true })
                OnRevive(ReviveType.RV);
        });
        ChooseOffer();
        Bind(view.reviveBtn.button, () => OnRevive(reviveType));
        Bind(view.gemButton.button, () => OnRevive(ReviveType.GEM));
        Bind(view.rvButton.button, WatchFilm);
        GameUtils.AddListener(view.backBtn, OnClose);

        void Bind(Button button, Action handler) => GameUtils.AddListener(button, () =>
        {
            Pause = true;
            handler();
        });
    }

    protected override void OnUpdate()
    {
        var isRunning = !Pause && !IsClosing && Host.IsInFront;
        view.ani.Speed = isRunning ? 1 : 0;
        if (!isRunning)
            return;

        time -= Clock.Step;
        ShowTime();
        if (time <= 0)
            OnClose();
    }

    protected override void OnClose()
    {
        if (IsClosing)
            return;

        base.OnClose();
        if (isPaid)
            battle.ToMenu(new GameClearInfo(GameClearResult.QUIT, battle.BattleGameData, battle.BattleGameData.ReturnPage));
        else
            battle.FinishBattle(succ: false);
    }

    private void ShowTime()
    {
        view.timeText.Value = GameUtils.ToLocalizedString(MathF.Ceiling(MathF.Max(0, time)));
        view.circleImg.Fill = time / KTableUtil.GameConfig.ReviveTime;
    }

    private void ChooseOffer()
    {
        if (Player.NoviceCanFreeRevive(battle.BattleGameData.RoomEntry))
        {
            Offer(ReviveType.NOVICE_FREE, GameUtils.Localization("TID_UI_FREE"));
        }
        else if (Player.GetRevivalProp() is > 0 and var count)
        {
            Offer(ReviveType.CONSUMABLE, GameUtils.Localization("TID_CODE_REVIVAL_NUM", count));
        }
        else
        {
            GetEventComp().Send(GameEvents.IsRvAvailable.Create(RvSlot.REVIVE, OnInitCallBack));
            OnInitCallBack(available: false);
        }
    }

    /// <summary>Offers a film besides the gems if there is one. Only the first answer counts.</summary>
    private void OnInitCallBack(bool available, string reason = "")
    {
        if (isInit)
            return;

        isInit = true;
        var price = Currency.ShowCurrencyCount(KTableUtil.GameConfig.ReviveCostGem);
        Offer(ReviveType.GEM, price);
        view.gemButton.content!.Value = price;
        var hasFilm = available && UserData.IsReviveRvAvailable();
        view.rvButtonGroup.SetActive(hasFilm);
        view.normalButtonGroup.SetActive(!hasFilm);
    }

    private void Offer(ReviveType type, string price)
    {
        reviveType = type;
        view.reviveBtn.content!.Value = price;
        view.reviveBtn.icon!.Node.SetActive(type == ReviveType.GEM);
        KLocalizeLabel.SetText(view.txtTerms, type == ReviveType.NOVICE_FREE ? "TID_UI_FREE_ONCE" : "TID_UI_ONCE_A_RUN");
    }

    private void WatchFilm()
    {
        var isReady = GetEventComp().HasFilm(RvSlot.REVIVE);
        Tracking.AdRewardVideo(
            Player.BattleUuid,
            Tracking.AdRewardVideoReason.VIDEO_REVIVE,
            isReady ? Tracking.AdRewardVideoPlayerClick.PLAY : Tracking.AdRewardVideoPlayerClick.OTHER);
        if (isReady)
            GetEventComp().Send(GameEvents.ShowRv.Create(RvSlot.REVIVE));
        else
            GameUtils.Prompt("TID_CODE_AD_UNPREPARED_TIPS");
    }

    private void OnRevive(ReviveType type)
    {
        if (type == ReviveType.RV)
            StandUp(type);
        else if (isPaid || Pay(type))
            SaveAndStandUp(type);
    }

    private bool Pay(ReviveType type)
    {
        if (type == ReviveType.NOVICE_FREE)
            Player.OnNoviceFreeRevive();
        var result = Player.Revive(type);
        GemShortage.Offer(this, result, Tracking.IapSlot.BUY_REVIVE_ITEM, GemShopStyle.CloseByMask);
        return isPaid = result.Is(CostOperation.Result.OK);
    }

    /// <summary>Nobody gets up before the server knows that he has paid. After a failure the next press asks again.</summary>
    private void SaveAndStandUp(ReviveType type) => GetEventComp().Send(UserDataEvents.SaveImmediately.Create(isSaved =>
    {
        if (isSaved)
            StandUp(type);
        else
            GameUtils.Prompt("TID_CODE_NETWORK_ERROR");
    }));

    private void StandUp(ReviveType type)
    {
        if (!IsAlive || IsClosing)
            return;

        battle.Revive();
        battle.Statistics.LevelReviveType = GetLevelReviveTypeByReviveType(type);
        CloseDialog();
    }

    /// <summary>Statistics number the ways from the other end, because 0 says that nobody got up.</summary>
    private static int GetLevelReviveTypeByReviveType(ReviveType type) => 4 - (int)type;
}

[Layout("Game_Revive_Dialog")]
public sealed class ReviveView : DialogViewBase
{
    public required Image imgHero;

    /// <summary>Holds the clip that beats with the seconds.</summary>
    public required ClipPlayer ani;

    /// <summary>What is left of the time, round the number.</summary>
    public required Image circleImg;
    public required Text timeText;

    /// <summary>How often he may get up like this.</summary>
    public required Text txtTerms;

    /// <summary>The one offer that the player gets.</summary>
    public required Node normalButtonGroup;
    public required ComplexButtonBinder reviveBtn;

    /// <summary>In its place, a film or gems.</summary>
    public required Node rvButtonGroup;
    public required ComplexButtonBinder rvButton, gemButton;
    public required Button backBtn;
}
