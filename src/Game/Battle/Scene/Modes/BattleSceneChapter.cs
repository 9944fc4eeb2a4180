/*
 * Runs a chapter level as a chain of flows, each of which ends before the next begins.
 * CollectStartFlow queues story, new skills and the entry save; once the monsters are dead,
 * CollectOnAllMonsterDiedFlow queues counting, story, drops, level-ups and characters, most of
 * them tied to a save point. OnReadyToNextLevel then opens the gate or finishes the battle. The
 * scene also places the hero, builds the terrain and picks his target, while progress itself is
 * kept in BattleGameDataChapter.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Util;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>
/// Levels one after the other: the hero enters at the near end, rises by levels and leaves through the gate at the far end.
/// </summary>
public partial class BattleSceneChapter : BattleScene
{
    private const float SecondsBeforeFirstSkill = 0.1f;
    private const float SecondsToOpenGate = 0.2f;
    private const float SecondsOfVictory = 1.6f;

    /// <summary>From how far down somebody walks to the exit who has cleared the level before.</summary>
    private const int RowsBeforeExit = 3;

    /// <summary>
    /// The scene needs game data derived from BattleGameDataChapterlike; any other kind fails at
    /// this cast.
    /// </summary>
    public BattleGameDataChapterlike BattleGameDataChapter => (BattleGameDataChapterlike)BattleGameData;

    /// <summary>
    /// The cast holds because CreateTerrain builds a BattleTerrainChapter. An override that returns
    /// another terrain would make OpenGate throw.
    /// </summary>
    private new BattleTerrainChapter Terrain => (BattleTerrainChapter)base.Terrain;

    /// <summary>Who goes on with a cleared level stands near its exit.</summary>
    public override void InitPlayerPosition(bool restore)
    {
        base.InitPlayerPosition(restore);
        if (!Map.AllMonsterIsDied)
            return;

        // Searches the middle column from the exit downwards: with 20 rows it tries 17, 16 and so
        // on to 0. The cast to a nullable cell makes a full column give null, and the hero then
        // stays where the base put him.
        var column = Enumerable.Range(0, Map.Size.Y - RowsBeforeExit + 1).Reverse().Select(y => new Cell(Map.Size.X / 2, y));
        if (column.Cast<Cell?>().FirstOrDefault(cell => Map.GetTile(cell!.Value) == BattleObjectCategory.EMPTY) is { } free)
            SetPlayerPositionAndRotation(Map.PositionOfCoordinate(free), Quaternion.Identity, resetCamPos: true);
    }

    protected override void CollectStartFlow(bool restore, BattleStartMode mode)
    {
        AddFlow(ShowStory(StoryTrigger.ENTER_CHAPTER_LEVEL));
        if (mode == BattleStartMode.NEW && Ui != null)
            AddFlow(ShowNewSkills());
        // A restored battle already has its save point, so it does not save EnterLevel again.
        if (!restore)
            AddFlow(SaveEntry(mode));
        base.CollectStartFlow(restore, mode);
    }

    protected override void CollectPreparations(BattleStartMode mode)
    {
        if (mode == BattleStartMode.NEW)
            AddFlow(SavePointFlow(SavePoint.InitSkillFinished, ChooseFirstSkill()));
    }

    protected override void CollectOnAllMonsterDiedFlow()
    {
        // LoadAndShowNpc sets this flag during the level-up step. Were it still set from an
        // earlier level, WaitForNpcs would not call the characters itself when that step had not
        // done so.
        hasRolledNpcs = false;
        // Counting comes first because later steps use its results: the experience feeds the
        // level-ups, and ended trials leave offers that bring their sellers.
        AddFlow(SavePointFlow(SavePoint.MonsterClear, CountLevel()));
        AddFlow(SavePointFlow(SavePoint.StoryFinished, ShowStory(StoryTrigger.FINISH_CHAPTER_LEVEL)));
        AddFlow(CollectDropsOnFloor());
        AddFlow(SavePointFlow(SavePoint.SkillSelectionFinished, LevelUpBesideNpcs()));
        AddFlow(SavePointFlow(SavePoint.AllFinished, WaitForNpcs()));
        if (BattleGameData.IsLastMap && Ui != null)
            AddFlow(EnjoyVictory(Ui));
        base.CollectOnAllMonsterDiedFlow();
    }

    /// <summary>
    /// Purchase offers are left out, just as KeepPromises does not show them when it makes them;
    /// they bring a character instead.
    /// </summary>
    public override void OnReadyToPlay(bool restore)
    {
        // promises were made before the program ended
        foreach (var pending in restore ? BattleGameData.NpcEvents.Where(pending => pending is not NpcRecommendedPurchaseEvent) : [])
            Ui?.AddNpcEvent(pending);
        base.OnReadyToPlay(restore);
    }

    protected override void OnReadyToNextLevel()
    {
        // The preparing level is not the last map even in a chapter of one level: there the gate
        // opens first, and the battle finishes after level 1.
        if (BattleGameData.IsLastMap)
            FinishBattle(succ: true);
        else
            OpenGate();
    }

    protected void OpenGate()
    {
        Terrain.OpenGate(BattleMap.GateOrientation.UP, playAnim: true);
        // Only the gate itself and its number wait for the delay. IsDoorOpen and the event below
        // are set off at once, so listeners may run before Gates has opened.
        this.Delay(SecondsToOpenGate, () =>
        {
            Gates[GateIndexFromOrientation(BattleMap.GateOrientation.UP)].Open();
            Terrain.TxtGateNextLevel.Text = NumberOfNextLevel();
        });
        Ui?.OnOpenGate(BattleMap.GateOrientation.UP, isReached: false);
        KAudio.Instance.SetBattleState(KAudio.BattleStateEnum.Gameplay);
        IsDoorOpen = true;
        GetEventComp().Send(BattleEvents.OnOpenGate.Create());
    }

    protected override void OnBattleFinished(bool succ)
    {
        // Without a screen nobody could confirm the result, so the battle goes straight to the
        // menu.
        if (Ui == null)
            ToMenu(new GameClearInfo(succ, BattleGameData, BattleGameData.ReturnPage));
        else
            Ui.OnBattleFinished(succ);
    }

    protected override BattleTerrain CreateTerrain()
    {
        var terrain = new Node("terrain", Node).Add(new BattleTerrainChapter { BossLv = BattleGameData.RoomEntry.IsBossLevel });
        var template = TerrainTemplate.Load(BattleGameData.MapResources);
        Steps.Ground = template.Ground;
        terrain.Init(template, Map);
        return terrain;
    }

    /// <summary>He keeps to whom he sees, then takes the nearest such monster, and where he sees nobody the nearest of all.</summary>
    protected override BattleObject? FindPlayerTarget(Vector3 position, BattleObject? current)
    {
        // What blocks sight depends on the weapon: a fixed casting attack brings the obstacles of
        // its own projectile, anything else is stopped by border and stone.
        var stops = (Player!.Soul as SoulPlayer)?.CurrentWeapon?.Main is FixedCastingAttack shots
            ? shots.CastingConfig.ProjectileConfig.Obstacle
            : Obstacles.BORDER | Obstacles.STONE;
        // A seen target is kept even when another monster comes nearer, so the aim does not jump.
        // One that is no longer in the NORMAL state fails IsSeen and is let go.
        if (current != null && IsSeen(current))
            return current;

        var nearest = Monsters.Where(monster => monster.BattleObjectState == BattleObject.State.NORMAL)
            .OrderBy(monster => GameUtils.DistanceXZ(monster.Position, position)).ToList();
        // With a hidden monster at distance 3 and a seen one at 5, the second is taken; if both
        // are hidden, the first. Without any monster in the NORMAL state the result is null.
        return nearest.Find(IsSeen) ?? nearest.FirstOrDefault();

        bool IsSeen(BattleObject monster) => monster.BattleObjectState == BattleObject.State.NORMAL
            && monster.Position.Z < Cameras.FarEnd
            && !HasBarrierOnLine(position, monster.Position, stops, ShotRadius, includeCreatures: false);
    }

    private string NumberOfNextLevel()
    {
        var data = BattleGameDataChapter;
        // While preparing, MapLevelId already names the level ahead: 1 gives 1. Inside level 3 the
        // gate shows 4. This matches ToNextMap, which raises the number only when leaving a real
        // level.
        var next = data.MapLevelId + (data.IsPrepareLevel ? 0 : 1);
        return data.ShowsLevelNumbers ? next.ToString(CultureInfo.InvariantCulture) : "";
    }

    private IEnumerator ShowNewSkills()
    {
        yield return PauseIsClosed;
        // The dialog's callback sets this flag, and the flow stands still until then. ShowStory
        // and ChooseFirstSkill wait in the same way.
        var isSeen = false;
        GameUnlockSkillDialog.Show(BattleGameData.GameMode, () => isSeen = true);
        yield return Wait.Until(() => isSeen);
    }

    private IEnumerator SaveEntry(BattleStartMode mode)
    {
        // at the very start the hero has no body yet whose health could be saved
        if (mode == BattleStartMode.PASS_LEVEL)
            BattleGameData.SaveHp(this);
        BattleGameData.Save(SavePoint.EnterLevel);
        // Makes the method an iterator, so the save happens when the flow gets here, after story
        // and new skills, and not when CollectStartFlow queues it.
        yield break;
    }

    /// <summary>Tells what belongs to this level, if the player has not heard it yet.</summary>
    private IEnumerator ShowStory(StoryTrigger trigger)
    {
        var story = KTableManager.GetStory().GetStoryByCharpterLevelId(BattleGameData.RoomEntry.Id, trigger);
        if (UserData.IsStoryFinished(story) || Ui == null)
            yield break;

        yield return PauseIsClosed;
        Player!.Animator?.Idle();
        var isTold = false;
        Ui.TellStory(story!, () => isTold = true);
        yield return Wait.Until(() => isTold);
    }

    private IEnumerator ChooseFirstSkill()
    {
        // A chapter without a preparing level starts with a fight and offers no first skill.
        if (!BattleGameDataChapter.IsPrepareLevel || !BattleGameDataChapter.OffersFirstSkill)
            yield break;

        yield return Wait.Seconds(SecondsBeforeFirstSkill);
        yield return PauseIsClosed;
        var isChosen = false;
        PopUpSkillSelectDialog(BattleSkillDialog.Reason.TECH_INITIAL_SKILL, count: 1, () => isChosen = true, level: 0);
        yield return Wait.Until(() => isChosen);
    }

    /// <summary>The hero has the empty room to himself before anybody counts what he won.</summary>
    private static IEnumerator EnjoyVictory(IBattleScreen ui)
    {
        ui.ShowClearRoomTips();
        yield return Wait.Seconds(SecondsOfVictory);
    }

    private IEnumerator CountLevel()
    {
        yield return KeepPromises();
        // This is the method of the game data, which adds the experience. The scene's own
        // OnAllMonsterDied is a different one.
        BattleGameDataChapter.OnAllMonsterDied();
        UserData.OnPassLevel(BattleGameData.RoomEntry);
    }
}
