/*
 * Shows short-lived messages over the battle and keeps the hero's signs attached to him. Most work
 * starts from outside calls or from the listeners that ListenToBattle sets up when the screen is
 * created, while FollowHero runs on update. Door arrows and find cards are copied from templates
 * in the view; the arrows live until OnEnterGate, the cards are drawn from a shared queue. Banners
 * are moved by StandClear just before they appear. Methods that use Scene! or Player! need the
 * scene that Begin makes a tick or more after Init.
 */
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;
using Varrowmede.Meta.Story;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <content>What the screen tells for a moment: hurts, finds, open gates, tasks.</content>
public partial class GameDialog
{
    private const float SkillTipTime = 4.2f;
    private const float TaskBubbleTime = 3;
    private const int TaskRuns = 1;
    private const int TaskIsDone = 2;
    private const int FlyingCoins = 30;
    private const float EnergyHeight = 0.3f;
    private const float TipHeight = 1;

    /// <summary>
    /// Idle cards, ready for reuse. Init puts the template itself in first, so the first find needs
    /// no copy.
    /// </summary>
    private readonly Queue<DropCollectHint> hints = [];
    private readonly List<DoorPointer> doorPointers = [];
    /// <summary>
    /// Starts at 0, so a first report with state 0 changes nothing on the screen.
    /// </summary>
    private int lastTaskState;
    private SoulPlayer? shownHero;

    /// <summary>Points to a gate that has opened.</summary>
    public virtual void OnOpenGate(BattleMap.GateOrientation side, bool isReached)
    {
        // The same index picks the gate and turns the arrow, so it must keep the order 0 top, 1
        // right, 2 bottom, 3 left.
        var index = BattleField.GateIndexFromOrientation(side);
        var pointer = CopyOf(view.doorPointer);
        pointer.Open(Scene!.Player!.Node, Scene.Gates[index].Gate, data.GameMode, index, isReached);
        doorPointers.Add(pointer);
    }

    public void OnEnterGate()
    {
        // The list must be emptied along with the nodes, because PartsOverRoom reads it on update
        // to pale what covers the fight.
        foreach (var pointer in doorPointers)
            pointer.Node.Destroy();
        doorPointers.Clear();
    }

    /// <summary>Lets coins burst out of the middle and fly to their counter.</summary>
    /// <param name="callback">Called once, when the first one arrives.</param>
    public void PlayCollectCoin(List<GameItem> drops, Action<List<GameItem>> callback)
    {
        KAudio.Instance.PlaySound("coin_show");
        var isFirst = true;
        // The coins start spread over 0.4 seconds and land 1.1 seconds after their start, so the
        // callback comes between 1.1 and 1.5 seconds after the call.
        for (var i = 0; i < FlyingCoins; i++)
            this.Delay(Draw(0, 0.4f), FlyCoin);

        void FlyCoin()
        {
            var coin = Layouts.Build("layouts/Prefabs/CoinFly", Node);
            coin.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Draw(0, MathF.Tau));
            var (sin, cos) = MathF.SinCos(Draw(0, MathF.Tau));
            var burst = new Vector3(cos, sin, 0) * Draw(250, 500);
            var start = coin.WorldPosition;
            Tween.Of(start, start + burst, 0.65f, place => coin.WorldPosition = place, EaseType.BackOut).Run(this);
            // The start is read only when the delay ends, after the 0.65 second burst, so the
            // flight goes on from where the coin then lies.
            this.Delay(0.7f, () => Tween.Of(
                coin.WorldPosition, view.coinTarget.WorldPosition, 0.5f, place => coin.WorldPosition = place, EaseType.CubicOut)
                .Run(coin.Rect!));
            // This cuts the flight at 0.4 of its 0.5 seconds. With a cubic ease-out the coin has
            // then covered 1 - 0.2³, about 99% of the way.
            this.Delay(1.1f, () => Arrive(coin));
        }

        void Arrive(Node coin)
        {
            KAudio.Instance.PlaySound("coin_gain");
            coin.Destroy();
            // All the coins share this one flag, so the later ones only sound and vanish.
            if (isFirst)
                callback(drops);
            isFirst = false;
        }
    }

    public void PopUpSkillSelectDialog(BattleSkillDialog.Reason reason, int count, Action onFinished, int level) =>
        BattleSkillDialog.Show(reason, Scene!, count, onFinished, level);

    public void TellStory(KTableStory.Entry story, Action finished) =>
        new MainStoryDialog(story, Scene, finished).Open(overlay: true);

    public void UpdateTaskView(BattleTaskInfo taskInfo)
    {
        // Only a change of state gets through, so a repeated report of a finished task does not
        // open the bubble again.
        if (taskInfo.State == lastTaskState)
            return;

        lastTaskState = taskInfo.State;
        var task = view.taskView;
        var isDone = taskInfo.State == TaskIsDone;
        task.Node.SetActive(taskInfo.State is TaskRuns or TaskIsDone);
        task.bubbleRoot.SetActive(isDone);
        task.completeEffectObj.SetActive(isDone);
        KLocalizeLabel.SetText(task.stateTxt, isDone ? "TID_CODE_FINISHED" : "TID_CODE_IN_PROGRESS");
        if (!isDone)
            return;

        // A task missing from the table gives an empty name instead of failing.
        var name = KTableManager.GetMapTaskPoolByID(taskInfo.TaskId)?.TaskName ?? "";
        KLocalizeLabel.SetText(task.bubbleTxt, "TID_CODE_TASK_FINISHED", GameUtils.Localization(name));
        this.Delay(TaskBubbleTime, () => task.bubbleRoot.SetActive(false));
    }

    public void ShowClearRoomTips()
    {
        KLocalizeLabel.SetText(view.clearTips, "TID_CODE_MONSTER_CLEANED");
        KAudio.Instance.PlaySound("reward_claim");
        Scene!.Effect.LoadFx("level_up").To(Scene.Player!.Position).LifeTime(2);
        Scene.Player.Animator.Cheer();
        StandClear(view.clearTipRoot);
        view.clearTipRoot.SetActive(true);
        this.Delay(BannerTime, () => view.clearTipRoot.SetActive(false));
    }

    /// <summary>Shows a text to whoever tries something out.</summary>
    public void ShowDebugText(string str)
    {
        // No timer is started here, so the text stays until something else hides it, such as the
        // sequence of a skill tip that is still running.
        view.skillTip.SetActive(true);
        view.tipText.Value = str;
    }

    /// <summary>
    /// Moves a banner to where it hides no other one, and nobody, nor what a character says, or as few of them as it can.
    /// </summary>
    protected void StandClear(Node banner)
    {
        // Without a hero the banner keeps its last place.
        if (Scene is not { Player: { } hero } scene)
            return;

        // Figures for which PlaceOf gives null are dropped by OfType.
        List<Box> taken =
        [
            .. scene.Monsters.Append(hero).Select(OverFigures.PlaceOf).OfType<Box>(),
            .. view.hpParent.FindAll<NpcSign>().Select(sign => sign.PlaceOnCanvas),
        ];
        List<Box> others = [.. Readings.Where(other => other != banner && other.IsActive).Select(other => other.Rect!.PlaceOnCanvas())];
        // Tuples compare from the left, so other banners weigh more than figures: a place scoring
        // (0, 3) beats one scoring (1, 0). On a tie the earlier entry of bannerPlaces wins.
        banner.Rect!.AnchoredPosition = view.bannerPlaces.MinBy(place => (place.Hides(others), place.Hides(taken)))!.AnchoredPosition;
    }

    private static float Draw(float from, float to) => GameUtils.NextFloatRange(GameUtils.Rng, from, to);

    /// <summary>
    /// Builds from the template's own layout under the same parent, so the template must have both.
    /// </summary>
    private static T CopyOf<T>(T template)
        where T : View => template.Node.Template!.Build(template.Node.Parent!).Get<T>()!;

    /// <summary>Keeps what belongs to the hero over him, also when he is made anew.</summary>
    private void FollowHero()
    {
        if (Scene?.Player is not { Soul: SoulPlayer hero } body)
            return;

        // A hero at zero health shows no danger sign, nor does one without Life.
        view.danger.SetActive(body.Life is { CurrentHp: > 0, CurrentHpPercentage: < HPBar.Danger });
        view.targetMark.Show(hero, isShot: view.joystick.InputVector == Vector3.Zero);
        view.heroSigns.Show(hero);
        // What follows ties the signs to one body, so it runs again only when another SoulPlayer
        // takes over.
        if (hero == shownHero)
            return;

        shownHero = hero;
        view.energyBar.Init(hero);
        view.energyBar.HangOver(body.Node, body.GetIdleHeadHeight() + EnergyHeight);
        view.heroSigns.HangOver(body.Node, body.GetIdleHeadHeight() + OverFigures.HealthHeight);
        view.currencyTips.HangOver(body.Node, body.GetIdleHeadHeight() + TipHeight);
    }

    private void ListenToBattle()
    {
        var events = GetEventComp();
        events.Listen<BattleEvents.OnAllMonsterDied>(() =>
        {
            view.waveInfo.SetActive(false);
            // The data is read when the event comes, so it is the room of that moment.
            if (data.RoomEntry.IsBossLevel)
                UpdataStage();
        });
        events.Listen<BattleEvents.OnHpLoss>(OnHpLoss);
        events.Listen<BattleEvents.OnPlayerCollectDrop>(find => ShowFind(find.drop));
        events.Listen<BattleEvents.TimeScaleChange>(change => view.timeScaleNode.SetActive(change.scale != 1));
        events.Listen<BattleEvents.OnBattleTaskUpdate>(update => UpdateTaskView(update.TaskInfo));
    }

    private void OnHpLoss(BattleEvents.OnHpLoss loss)
    {
        if (Scene?.Player is not { } hero)
            return;

        if (loss.target == hero.Life)
        {
            view.hurtWarningImg.Enabled = true;
            view.hurtWarning.Play("hurt");
        }

        // Independent of the check above: a loss the hero causes to himself both flashes the
        // warning and counts as an attack.
        if (loss.sourceId == hero.BattleObjectId)
            data.Statistics.LevelValidAttackTimes++;
    }

    private void ShowFind(KTableItem.Entry item)
    {
        // A card that answers for this item takes the find, and no second one appears.
        if (view.dropCollectHintTemplate.Node.Parent!.FindAll<DropCollectHint>().Find(card => card.Counts(item)) != null)
            return;

        if (!hints.TryDequeue(out var hint))
            hint = CopyOf(view.dropCollectHintTemplate);
        hint.Node.SetActive(true);
        hint.Node.SiblingIndex = int.MaxValue;
        // The card is handed the queue as well, since nothing in this method puts it back.
        hint.Init(item, hints);
    }

    protected void ShowSkillTip(string title, string desc)
    {
        // Stops the sequence of an earlier tip, which is tied to this node; its hiding step would
        // otherwise cut the new tip short.
        Tween.Kill(view.skillTip);
        view.skillTip.SetActive(false);
        view.tipText.Value = GameUtils.Localization(title);
        view.tipDescText.Value = GameUtils.Localization(desc);

        // never over the face of a boss who is being announced
        var greeting = Scene is { IsBossAppearing: true } ? BannerTime + BannerPause : 0;
        // During an announcement the tip waits 1.5 + 0.3 = 1.8 seconds, as long as AnnounceBoss
        // takes, and is hidden 4.2 seconds later, at 6.0.
        new Sequence()
            .Wait(greeting).Call(() =>
            {
                // The place is chosen after the wait, because the figures may have moved
                // meanwhile.
                StandClear(view.skillTip);
                view.skillTip.SetActive(true);
            })
            .Wait(SkillTipTime).Then(() => view.skillTip.SetActive(false))
            .Run(this, target: view.skillTip);
    }
}
