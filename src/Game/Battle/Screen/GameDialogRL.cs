/*
 * Runs the screen of a run through rooms: it sets up the view, turns battle events into calls on
 * it, and refreshes cooldowns, names and keys on each update. OnCreate links buttons and events,
 * Init draws the first state from the run data, and ToNextMap and OnEnterLevel bring it to the
 * next room. Keys click the buttons themselves, so picking up or talking works alike by touch and
 * by key. UpdateBossHpBar chooses the boss bars from the number of monsters it is given for the
 * map.
 */
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Meta.Intro;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>The screen of a run through rooms: weapons, maps and whoever can be spoken to.</summary>
public sealed partial class GameDialogRL : GameDialog, IBattleScreen
{
    private const float BannerTime = 2;

    private new GameViewRL view = null!;
    private Action? speak;

    private BattleGameDataRL battleData => (BattleGameDataRL)data;

    private BattleSceneRL? SceneRL => Scene as BattleSceneRL;

    /// <summary>In the first lesson it sleeps.</summary>
    private KTableTalent.Entry? Talent => data.GameMode == GameMode.Roguelike ? data.SelectedTalent : null;

    /// <summary>
    /// Gathered anew at each read, because the bubbles of characters are looked up under hpParent
    /// as they are at that moment.
    /// </summary>
    protected override IEnumerable<Node> PartsOverRoom =>
    [
        .. base.PartsOverRoom, view.mapFrame, view.miniMapView.Node, view.mapBattleView.Node, view.exchangeWeaponNode, view.talentNode,
        view.exchangedWeaponTips.Node, .. view.doubleBossHps.Select(bar => bar.Node),
        .. view.hpParent.FindAll<NpcBubbleRL>().Select(bubble => bubble.nodeName),
    ];

    protected override IEnumerable<Node> Banners => [.. base.Banners, view.mapTipRoot, view.rareFind.Node];

    protected override IEnumerable<Node> Readings => [.. Banners, view.weaponInfo.Node];

    /// <summary>
    /// Outside the roguelike mode Talent is null, so this is false even if a talent is selected.
    /// </summary>
    public bool CanDash => Talent?.Mode == KTableTalent.OnFlick;

    public override void Init(BattleGameData gd, bool restore)
    {
        base.Init(gd, restore);
        // InitMap makes the caches that the maps are drawn with. ShowWeapons reads the first and
        // the last weapon, so the run has to hold at least one by now.
        InitMap();
        view.taskView.Node.SetActive(false);
        ShowTalent();
        ShowWeapons();
    }

    public override void ToNextMap()
    {
        if (data.RoomEntry.IsBossLevel)
            CancelJoystick();
        UpdateBossHpBar();
        UpdataStage();
        // Weapons left lying in the last room must not compete with new ones for the nearest.
        interactableWeaponDrops.Clear();
    }

    public override void OnEnterLevel(bool restore)
    {
        base.OnEnterLevel(restore);
        var room = battleData.GetCurrentRoom();
        if (room.IsMonsterRoom)
            ShowBattleMap();
        // The dash is explained to a hero who has it, in a room with monsters, until DASHED is
        // saved; otherwise null is passed.
        ShowRoomTip(CanDash && room.IsMonsterRoom && !UserData.Current.IntroSaveState((int)SaveStates.DASHED) ? "TID_UI_GUIDE_DASH" : null);
    }

    /// <summary>The hero arrives on a floor: the player waits until he has.</summary>
    public void OnEnterNewLayerPlayerShowTime(bool show)
    {
        if (show)
            CancelJoystick();
        view.joystick.Node.SetActive(!show);
        SetTouchEnabled(!show);
    }

    public void ShowRoomTip(string? textId) => view.beginnerTips.Show(textId, SceneRL!);

    public void ShowRareFind(KTableItem.Entry weapon)
    {
        StandClear(view.rareFind.Node);
        view.rareFind.Show(weapon);
    }

    public void OfferSkills() => BattleSkillSelectDialog.Show((BattleSceneRL)Scene!);

    public override void OnBattleFinished(bool succ) => GameRLClearDialog.Show(succ, (BattleSceneRL)Scene!);

    public void SpeakTo(KTableNpc.Entry npc, Action? finished) => NpcTalkDialog.Show(npc, Scene!, finished);

    public void ShowTask(BattleObject? giver) => new MapTaskDialog(SceneRL!, giver).Open();

    /// <summary>
    /// The bubble isn't kept in a field: PartsOverRoom and KeepNamesOffSpeech find it again by its
    /// type under hpParent, so it has to be built there.
    /// </summary>
    public void OnNpcCreated(BattleObject figure, KTableNpc.Entry npc) =>
        Layouts.Build<NpcBubbleRL>("layouts/npc/bubble", view.hpParent).Init(figure, npc, battleData);

    /// <summary>In a run the coins are those that it is paid with.</summary>
    public override void GetBattleRewards(out int coin, out int point, out int gem) =>
        SumUp(Currency.COIN_BATTLE, out coin, out point, out gem);

    protected override DialogViewBase BindView()
    {
        view = Layouts.Bind<GameViewRL>(Node);
        return base.BindView()!;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.exchangeWeaponBtn, ExchangeWeapon);
        GameUtils.AddListener(view.pickUpWeaponBtn, () => PickUpWeapon(overrideCurrent: false));
        // The field is read at the click, so the button runs the action of the latest offer, set
        // by the listener below.
        GameUtils.AddListener(view.npcInteractiveBtn, () => speak?.Invoke());
        GameUtils.AddListener(view.talentBtn, view.joystick.Flick);
        GameUtils.AddListener(view.taskView.taskDlgBtn, () => ShowTask(giver: null));
        ListenToWeapons();
        var events = GetEventComp();
        events.Listen<BattleEvents.OnShowNpcInteractiveBtn>(offer =>
        {
            speak = offer.onClicked;
            view.npcIcon.Address = offer.entry is KTableNpc.Entry { NPCTypeReadable: NPCTypeReadable.PORTAL_LAYER }
                ? RoomIcons[RoomType.PORTAL]
                : "ui/icon-chat";
            ChangeInteractiveBtnState(InteractiveBtnState.Npc, show: true);
        });
        events.Listen<BattleEvents.OnHideNpcInteractiveBtn>(() =>
            ChangeInteractiveBtnState(InteractiveBtnState.Npc, show: false));
        events.Listen<BattleEvents.PlayerEnterGate>(_ => ChangeInteractiveBtnState(InteractiveBtnState.Npc, show: false));
        events.Listen<BattleEvents.OnUpdateBattleSceneRewards>(SyncBattleRewards);
        // An OwnerId of 0 marks a free bar. The first free one takes the newcomer, and once none
        // is free further monsters are passed over.
        events.Listen<BattleEvents.OnMonsterCreated>(born =>
            view.doubleBossHps.Find(bar => bar.OwnerId == 0)?.SetOwner(born.monster));
        events.Listen<BattleEvents.OnOpenGate>(UpdateMiniMap);
        events.Listen<BattleEvents.TryGetChargeImmueTimeLength>(_ => ShowRoomTip(null));
        events.Listen<BattleEvents.OnAllMonsterDied>(() =>
        {
            // no danger is left to dash out of; where nobody can dash yet, the tip is about something else
            if (CanDash)
                ShowRoomTip(null);
        });
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        CoolDownTalent();
        view.skills.Show(data.AddedRawSkills);
        CoolDownWeapons();

        // it makes room for whoever speaks about the same
        view.beginnerTips.Node.GetOrAdd<Group>().Alpha = IsOnTop ? 1 : 0;
        UpdateBattleMap();
        KeepNamesOffSpeech();
        if (!HearsKeys)
            return;

        Press(view.exchangeWeaponBtn, Key.Q);
        Press(view.pickUpWeaponBtn, Key.E);
        // E serves both buttons, since ChangeInteractiveBtnState offers talking only when nothing
        // can be picked up.
        Press(view.npcInteractiveBtn, Key.E);
    }

    protected override void AfterSceneInit()
    {
        UpdateBossHpBar();
        UpdateTaskView(battleData.Task);
    }

    /// <summary>
    /// The bar's own show is passed back to it, so the choice UpdateBossHpBar made between one bar
    /// and two still holds.
    /// </summary>
    protected override void BossHpBarAppear()
    {
        // how strong they are was decided when they came
        view.bossHp.Refresh(view.bossHp.show, data);
        view.bossHp.Appear();
        view.doubleBossHps.ForEach(bar => bar.Appear());
    }

    protected override void OnBossShowUp()
    {
        base.OnBossShowUp();
        view.exchangeWeaponNode.SetActive(false);
    }

    protected override void OnBossShowUpFinished()
    {
        base.OnBossShowUpFinished();
        view.exchangeWeaponNode.SetActive(true);
    }

    /// <summary>Two bosses get a bar each, any other number shares one.</summary>
    private void UpdateBossHpBar()
    {
        // On a boss level 1 or 3 monsters give the shared bar and 2 give the pair; on other levels
        // both conditions are false and no bar is wanted.
        var monsters = BossHpHelper.GetMonsters(data.Map, out var count);
        var isBoss = data.RoomEntry.IsBossLevel;
        view.bossHp.Refresh(isBoss && count != 2, data, monsters);
        view.doubleBossHps.ForEach(bar => bar.Refresh(isBoss && count == 2));
    }

    private void KeepNamesOffSpeech()
    {
        var signs = view.hpParent.FindAll<NpcBubbleRL>();
        // All speech is gathered first, as a name can get in the way of a sign later in the list.
        // A speaking sign keeps its turn; a silent one has it only while Hides finds nothing for
        // its name.
        List<Box> speech = [.. signs.Where(sign => sign.nodeTalk.IsActive).Select(sign => sign.nodeTalk.Rect!.PlaceOnCanvas())];
        signs.ForEach(sign => sign.HasTurn = sign.nodeTalk.IsActive || sign.nodeName.Rect!.Hides(speech) == 0);
    }

    private void ShowTalent()
    {
        var talent = Talent;
        view.talentNode.SetActive(talent != null);
        view.talentIcon.Address = view.talentReady.Address = talent?.TalentIcon ?? "";
        view.talentReady.Flash = 1;
        view.talentKey.SetActive(talent?.Mode is KTableTalent.OnFlick or KTableTalent.OnDoubleTap);
    }

    /// <summary>The icon is dull until the very end of the rest, and flashes then: nobody has to guess at the last sliver.</summary>
    private void CoolDownTalent()
    {
        var rest = (Scene?.Player?.Soul as SoulPlayer)?.TalentCooldown ?? 0;
        // The icon is still grey from the update before, so this holds just once, when the rest
        // has run down from, say, 0.02 to 0. Setting IsGrey first would keep the clip from ever
        // playing.
        if (rest == 0 && view.talentIcon.IsGrey)
            view.talentReady.Node.Get<ClipPlayer>()!.Play("ready");
        view.talentIcon.IsGrey = rest > 0;
        view.talentCdIcon.Fill = rest;
    }

    /// <summary>
    /// Click is used so that a key runs the listeners of the button, and CanInteract keeps the key
    /// from working while the button can't be used.
    /// </summary>
    private void Press(Button button, Key key)
    {
        if (Host.Input.WentDown(key) && button.CanInteract)
            button.Click();
    }
}
