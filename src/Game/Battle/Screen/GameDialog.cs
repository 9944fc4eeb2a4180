using System.Collections;
using System.Numerics;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>
/// The screen of a battle. It makes the scene, shows how the fight goes, and stays on the stack until the way home. The
/// scene calls it through <see cref="IBattleScreen"/>.
/// </summary>
public partial class GameDialog : KGameDialogBase<GameView>, IBattleScreen
{
    private const float BannerTime = 1.5f;
    private const float BannerPause = 0.3f;
    private const float CountTime = 0.5f;
    private const float BarHeight = 96;
    private const float Pale = 0.35f;
    private const float SecondsToPale = 0.3f;

    private float longestWait;

    protected BattleGameData data { get; private set; } = null!;

    /// <summary>Null until the screen has stood for a tick.</summary>
    public BattleScene? Scene { get; private set; }

    public new GameView View => view;

    public override ResBar ResBarMask => ResBar.ResNone;

    public bool IsOnTop => KUIManager.Instance.GetTop() == this;

    /// <summary>What pales while the hero, a monster or its shot is behind it.</summary>
    protected virtual IEnumerable<Node> PartsOverRoom =>
    [
        .. Banners, view.joystick.joystickRoot.Node, view.bossHp.Node, view.bossIcon, view.finalBossIcon, view.coinRoot,
        view.skills.Node, .. doorPointers.Select(pointer => pointer.Node),
    ];

    /// <summary>What stands over the room for a moment to be read.</summary>
    protected virtual IEnumerable<Node> Banners => [view.skillTip, view.clearTipRoot];

    /// <summary>What no banner may cover.</summary>
    protected virtual IEnumerable<Node> Readings => Banners;

    protected bool HearsKeys => IsOnTop && KUIManager.Instance.HearsKeys;

    /// <summary>A key that is held under a dialog does not move the hero.</summary>
    Vector3 IBattleScreen.Joystick => IsOnTop ? view.joystick.InputVector : Vector3.Zero;

    /// <summary>In an upright window, the bar of a boss or of the hero's level takes some of it.</summary>
    IEnumerable<Box> IBattleScreen.RoomPlaces
    {
        get
        {
            var hasBar = data.RoomEntry.IsBossLevel || !BattleUtils.IsRoguelikeMode(data.GameMode);
            return view.roomPlaces.Select((place, index) =>
            {
                var box = place.PlaceOnCanvas();
                return hasBar && index == 0 ? new Box(box.Min, box.Max - new Vector2(0, BarHeight)) : box;
            });
        }
    }

    public override Rect? MatchIpxOrReturnTarget() => view.ipxTopMask;

    public override void OnLoseTop()
    {
        base.OnLoseTop();
        CancelJoystick();
    }

    public override void OnBackKey() => OnPause();

    /// <summary>Its buttons have keys of their own.</summary>
    public override void OnConfirmKey() { }

    public override void DestroyDialog()
    {
        base.DestroyDialog();
        if (Scene is { IsAlive: true })
            Scene.Node.Destroy();
    }

    /// <summary>Prepares the screen; the battle begins a tick later.</summary>
    public virtual void Init(BattleGameData gd, bool restore)
    {
        data = gd;
        view.point.Node.Parent!.SetActive(gd.GameMode == GameMode.ChapterMaster);
        view.dropCollectHintTemplate.Node.SetActive(false);
        hints.Enqueue(view.dropCollectHintTemplate);
        GameUtils.AddListener(view.pauseBtn, OnPause);
        view.pauseBtn.Node.SetActive(gd.ShowPauseBtn);
        view.hurtWarningImg.Enabled = false;
        view.coinRoot.SetActive(BattleUtils.IsRoguelikeMode(gd.GameMode));
        if (!BattleUtils.IsRoguelikeMode(gd.GameMode))
            GetEventComp().Listen<BattleEvents.BattleTips>(tip => ShowSkillTip(tip.title, tip.desc));
        StartRoutine(Begin(restore));
    }

    public void CancelJoystick() => view.joystick.Cancel();

    public virtual void OnEnterLevel(bool restore)
    {
        view.joystick.Node.Get<ClipPlayer>()?.Play("appear");
        if (!data.ShowBossAppearAnim)
            return;

        if (!restore)
            AnnounceBoss();
        BossHpBarAppear();
    }

    public virtual void ToNextMap()
    {
        CancelJoystick();
        view.clearTipRoot.SetActive(false);
        view.bossHp.Refresh(data.RoomEntry.IsBossLevel, data);
        UpdataStage();
    }

    /// <summary>Marks the rooms of bosses.</summary>
    public void UpdataStage()
    {
        var isBoss = data.RoomEntry.IsBossLevel;
        view.bossIcon.SetActive(isBoss && !data.IsLastMap);
        view.finalBossIcon.SetActive(isBoss && data.IsLastMap);
    }

    public void UpdateMonsterLayer(int layer)
    {
        var count = data.Map.MonsterLayerCount;
        view.waveInfo.SetActive(layer < count);
        KLocalizeLabel.SetText(view.monsterLayerText, "TID_CODE_WAVE", layer, count);
        view.nextWave.SetActive(false);
        longestWait = 0;
    }

    public void UpdateRefreshTime(float seconds)
    {
        view.nextWave.SetActive(true);
        KLocalizeLabel.SetText(view.refreshTimeText, "TID_CODE_COUNTDOWN", (int)seconds);
        longestWait = MathF.Max(longestWait, seconds);
        view.timeToWave.Fill = seconds / longestWait;
    }

    public void StartUpTips() => view.tipsUp.SetActive(true);

    public void EndUpTips() => view.tipsUp.SetActive(false);

    /// <summary>Lets the counters run to what the hero has gathered.</summary>
    public void SyncBattleRewards()
    {
        GetBattleRewards(out var coin, out var point, out _);
        view.coin.AnimTo(coin, CountTime);
        view.point.AnimTo(point, CountTime);
    }

    public virtual void GetBattleRewards(out int coin, out int point, out int gem) =>
        SumUp(Currency.COIN, out coin, out point, out gem);

    public void OnPlayerDied()
    {
        if (data.CanRevive())
            ReviveDialog.Show(Scene!);
        else
            Scene!.FinishBattle(succ: false);
    }

    public virtual void OnBattleFinished(bool succ) =>
        Scene!.ToMenu(data.Settle(succ));

    /// <summary>
    /// Opens the pause, by button or key, or because the player looks elsewhere. Where there is no button the battle just
    /// stands still until he is back.
    /// </summary>
    protected override void OnPause()
    {
        if (Scene is { Phase: not BattlePhase.FINISHED } && IsOnTop && view.pauseBtn.Node.ActiveSelf)
            PauseDialog.Pause(Scene);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ListenToBattle();
    }

    protected override void OnUpdate()
    {
        FollowHero();
        ShowWhoIsBehind();
        if (HearsKeys && Host.Input.WentDown(Key.Space) && view.joystick.Node.IsActive)
            view.joystick.Flick();
    }

    protected virtual void AfterSceneInit() => view.bossHp.Refresh(data.RoomEntry.IsBossLevel, data);

    protected virtual void BossHpBarAppear() => view.bossHp.Appear();

    protected virtual void OnBossShowUp() => ShowControls(false);

    protected virtual void OnBossShowUpFinished() => ShowControls(true);

    protected void SumUp(int coinId, out int coin, out int point, out int gem)
    {
        (coin, point, gem) = (CountOf(coinId), CountOf(Currency.POINT), CountOf(Currency.GEM));

        int CountOf(int id) => data.RewardList.Where(item => item.ItemId == id).Sum(item => item.Count);
    }

    private IEnumerator Begin(bool restore)
    {
        yield return null;

        // nobody fights behind a shut gate
        yield return Wait.Until(() => KUIManager.Instance.LoadingLayer is not { IsShutting: true });
        Scene = data.AttachScene(new Node("battle"));
        Scene.Init(data, this);
        GetBattleRewards(out var coin, out var point, out _);
        view.coin.Set(coin);
        view.point.Set(point);
        AfterSceneInit();
        UpdataStage();
        Scene.SetupMapAndStartBattle(BattleScene.BattleStartMode.NEW, restore);
        GetEventComp().Send(GameEvents.BattleLoadingFinished.Create(data));
    }

    private void AnnounceBoss()
    {
        var isLast = data.IsLastMap;
        var banner = isLast ? view.bigBossAppearSign : view.bossAppearSign;
        var boss = data.Map.GetBossPositions().Select(place => KTableManager.GetMonsterByID(place.Monster))
            .FirstOrDefault(monster => monster is { IsBoss: true });
        OnBossShowUp();
        banner.Show(boss);
        view.bossHp.Node.Get<ClipPlayer>()?.Play("announced");
        KAudio.Instance.PlaySound(isLast ? "boss_invade_2" : "boss_invade_1");
        new Sequence()
            .Wait(BannerTime).Call(() => banner.Node.SetActive(false))
            .Wait(BannerPause).Call(OnBossShowUpFinished)
            .Run(this);
    }

    private void ShowWhoIsBehind()
    {
        List<Box> places = [];
        if (Scene is { Player: { } hero } scene)
        {
            var shots = scene.Objects.Where(thing => thing is Bullet { Camp: Camp.MONSTER });
            places = [.. scene.Monsters.Append(hero).Concat(shots).Select(OverFigures.PlaceOf).OfType<Box>()];
        }

        foreach (var part in PartsOverRoom)
        {
            var group = part.GetOrAdd<Group>();

            // the health of a boss who is being announced stands below his name, and over nobody
            var isAway = part == view.bossHp.Node && Scene is { IsBossAppearing: true };
            var step = (part.IsActive && !isAway && part.Rect!.Hides(places) > 0 ? -1 : 1) * Clock.Step / SecondsToPale;
            group.Alpha = Math.Clamp(group.Alpha + step, Pale, 1);
        }
    }

    private void ShowControls(bool visible)
    {
        view.hpParent.SetActive(visible);
        Scene?.Player?.Life?.SetHpBarVisibility(visible);
        view.joystick.Node.SetActive(visible);
        view.pauseBtn.Node.SetActive(visible);

        // many of them reach up to the health of whoever is announced
        view.skills.Node.SetActive(visible);
    }
}
