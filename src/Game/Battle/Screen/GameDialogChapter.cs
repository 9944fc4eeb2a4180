/*
 * Shows a chapter-like battle over the room: stage caption, experience bar, weapon, skills,
 * promised events and the signs of characters. BindView fills the view, Init and OnEnterLevel
 * write what holds for a battle or a level, and OnUpdate refreshes the rest. Each promised event
 * lives on through two listeners, one that updates its icon and one that destroys it. Signs built
 * in OnNpcCreated gather in a list, from which OnUpdate gives one its turn. At the end the kind of
 * data decides which closing dialog opens.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>The screen of the battles in which the hero goes from level to level, and rises by levels himself.</summary>
public sealed class GameDialogChapter : GameDialog, IBattleScreen
{
    /// <summary>
    /// OnUpdate drops signs that are no longer alive before it measures distances, so whoever
    /// destroys a sign needn't remove it here.
    /// </summary>
    private readonly List<NpcSign> waiting = [];
    private bool hasAskedForTalent;

    /// <summary>
    /// Hides the member of the same name in the base class, so there are two to bind: BindView
    /// fills this one and then lets the base do its own work.
    /// </summary>
    private new GameViewChapter view = null!;

    protected override IEnumerable<Node> PartsOverRoom =>
        [.. base.PartsOverRoom, view.stage, view.expBar.Node, View.waveInfo];

    /// <summary>Null where there is only one, to try it out.</summary>
    private BattleGameDataChapterlike? Levels => data as BattleGameDataChapterlike;

    public override void Init(BattleGameData gd, bool restore)
    {
        base.Init(gd, restore);
        view.imgEvent.Address = gd.Chapter.Icon;
        // This icon is the pattern that AddNpcEvent copies, so it stays hidden itself.
        view.promise.Node.SetActive(false);
    }

    public override void OnEnterLevel(bool restore)
    {
        base.OnEnterLevel(restore);
        if (Levels == null)
            view.txtStage.Value = data.MapJsonId;
        else if (Levels.IsPrepareLevel)
            KLocalizeLabel.SetText(view.txtStage, Levels is BattleGameDataTryEquipment ? "TID_UI_GETTING_READY" : "TID_UI_SKILLS_FIRST");
        else
            KLocalizeLabel.SetText(view.txtStage, "TID_UI_STAGE", GameUtils.Localization(Levels.LevelCaption), Levels.MapLevelId);
        ShowExp(data.PlayerLevel, data.MaxPlayerLevel, data.LastExpPercentage);
    }

    /// <summary>His level stands at the top all the time, so it has to go nowhere.</summary>
    public void ShowExp(int level, int max, float share)
    {
        view.expBar.SetLv(level, max);
        view.expBar.CurrentProgress = share;
    }

    public void HideExp() { }

    public void ShowBullets(int count, int most)
    {
        view.bulletSign.SetActive(most > 0);
        view.bulletCount.Value = GameUtils.ToLocalizedString(count);
    }

    public void AddNpcEvent(NpcEvent pending)
    {
        // Each event gets its own copy of the hidden pattern, under the same parent. Both
        // listeners compare the event, as several may be pending at once, and the first also
        // checks that the icon is alive, since the second may have destroyed it.
        var icon = view.promise.Node.Template!.Build(view.promise.Node.Parent!).Get<NpcEventIcon>()!;
        icon.Node.SetActive(true);
        icon.Show(pending);
        GetEventComp().Listen<BattleEvents.NpcEventProcessed>(change =>
        {
            if (change.evt == pending && icon.IsAlive)
                icon.Show(pending);
        });
        GetEventComp().Listen<BattleEvents.NpcEventFinished>(end =>
        {
            if (end.evt == pending)
                icon.Node.Destroy();
        });
    }

    /// <summary>What came first is done.</summary>
    public override void OnOpenGate(BattleMap.GateOrientation side, bool isReached)
    {
        // A prepare level is tested first, so equipment tried out during one reads
        // TID_UI_ON_WE_GO, and TID_UI_TO_THE_SHOP is left for when it isn't one. Other data keeps
        // the caption from OnEnterLevel.
        base.OnOpenGate(side, isReached);
        if (Levels is { IsPrepareLevel: true })
            KLocalizeLabel.SetText(view.txtStage, "TID_UI_ON_WE_GO");
        else if (Levels is BattleGameDataTryEquipment)
            KLocalizeLabel.SetText(view.txtStage, "TID_UI_TO_THE_SHOP");
    }

    /// <summary>The gate opens only when the hero has spoken to him.</summary>
    public void OnNpcCreated(BattleObject figure, KTableNpc.Entry npc)
    {
        var sign = Layouts.Build<NpcSign>("layouts/npc/bubble", view.hpParent);
        sign.Hang(figure, isWayOut: true, npc.Title);
        waiting.Add(sign);
    }

    public void SpeakTo(KTableNpc.Entry npc, Action? finished) => NpcTalkDialog.Show(npc, Scene!, finished);

    public override void OnBattleFinished(bool succ)
    {
        if (data is BattleGameDataDungeon)
            new GameDungeonClearDialog(succ, (BattleSceneDungeon)Scene!).Open();
        else if (data is BattleGameDataEvent)
            new GameEventClearDialog(succ, (BattleSceneChapter)Scene!).Open();
        else
            GameRLClearDialog.Show(succ, Scene!);
    }

    protected override DialogViewBase BindView()
    {
        view = Layouts.Bind<GameViewChapter>(Node);
        return base.BindView()!;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // The flag is set only when the tip is shown, so pressing Space without a talent doesn't
        // use it up. After that it stays set and the tip isn't repeated.
        if (!hasAskedForTalent && HearsKeys && Host.Input.WentDown(Key.Space) && data.SelectedTalent is { Mode: > 0 } talent)
        {
            hasAskedForTalent = true;
            ShowSkillTip(talent.TalentName, "TID_UI_TALENT_WAITS");
        }

        view.skills.Show(data.AddedRawSkills);

        // the waves are counted in its place
        view.stage.SetActive(!View.waveInfo.IsActive);
        view.weapon.Show(data.WeaponItem);

        // one after the other, or their arrows would cross
        waiting.RemoveAll(sign => !sign.IsAlive);
        // With no signs left MinBy returns null without calling the selector, so the player isn't
        // needed then. Of two equally near signs the one built first wins.
        var next = waiting.MinBy(sign => GameUtils.DistanceXZ(sign.Figure.Position, Scene!.Player!.Position));
        waiting.ForEach(sign => sign.HasTurn = sign == next);

        // nobody rises while a boss fights, whose health needs the place
        view.expBar.Node.SetActive(!View.bossHp.root.ActiveSelf);
    }
}

[Layout("Game_Dialog")]
public sealed class GameViewChapter : GameView
{
    public required Image imgEvent;
    public required Node stage;
    public required Text txtStage;
    public required PlayerExpBar expBar;
    public required NpcEventIcon promise;
    public required WeaponIcon weapon;
    public required Node bulletSign;
    public required Text bulletCount;
}

/// <summary>A promise of a character, with the levels that are left until he keeps it.</summary>
public sealed class NpcEventIcon : View
{
    public required Image imgIcon;
    public required Text txtProcess;

    public void Show(NpcEvent pending)
    {
        imgIcon.Address = pending.EventIcon == "" ? "ui/icon-gift" : pending.EventIcon;
        // The number never falls below 1: a total of 5 with 3 processed shows 2, and 5 with 5
        // still shows 1 until the finished event removes the icon.
        txtProcess.Value =
            GameUtils.ToLocalizedString(Math.Max(1, pending.DataSource.Total - pending.DataSource.Processed));
    }
}
