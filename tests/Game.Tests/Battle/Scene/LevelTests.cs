/*
 * Lets a hero finish an empty trial room and checks what his experience turns into. Play builds
 * map, data and scene and ticks the host for five seconds. The test class is itself the
 * IBattleScreen of that scene, so the calls to ShowExp, PopUpSkillSelectDialog and HideExp fill
 * the fields that the tests compare afterwards. ShowExp also pauses through the scene field, which
 * Play must therefore set before it ticks.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Game.Tests.Battle.Scene;

/// <summary>What experience does for a hero in modes with levels.</summary>
public sealed class LevelTests : HostTest, IBattleScreen
{
    private const int OldFaithful = 5101;
    private const int ChapterOfTenLevels = 1;

    private readonly List<(int Level, float Share)> bar = [];
    private (int Count, int Level) taught;
    private bool isBarHidden;
    private bool hasPaused;
    private SceneWithLevels scene = null!;

    public LevelTests() => KTableUtil.ReloadTable();

    /// <summary>
    /// With 130 experience, level 1 takes 40 and level 2 takes 60, so 30 of the 80 for level 3 are
    /// left. Level 10 is the last: from level 9, 250 less 200 leaves 50 and a full bar, and who
    /// starts there keeps all 500 unspent.
    /// </summary>
    [Theory]
    [InlineData(1, 130, 3, 30, 30 / 80f, 2)]
    [InlineData(1, 39, 1, 39, 39 / 40f, 0)]
    [InlineData(9, 250, 10, 50, 1, 1)]
    [InlineData(10, 500, 10, 500, 0, 0)]
    public void Experience_fills_levels_and_each_teaches_a_skill(
        int level, int exp, int newLevel, int left, float share, int skills)
    {
        var data = Play(level, exp, SavePoint.EnterLevel);

        Assert.Equal((newLevel, left, share), (data.PlayerLevel, data.PlayerExp, data.LastExpPercentage));
        // The dialog is asked for even if no level was won, with a count of 0 and the old level.
        Assert.Equal((skills, newLevel), taught);
        Assert.Equal(SavePoint.SkillSelectionFinished, data.LastSavePoint);
        Assert.Equal(bar.Count > 0, isBarHidden);
        // Sorting must change nothing: the bar moves on within a level or to a higher one, but not
        // back.
        Assert.Equal(bar.OrderBy(shown => shown.Level).ThenBy(shown => shown.Share), bar);
    }

    [Fact]
    public void A_battle_that_goes_on_does_not_teach_the_same_level_again()
    {
        var data = Play(level: 1, exp: 130, SavePoint.SkillSelectionFinished);
        Assert.Equal((1, 130, 0), (data.PlayerLevel, data.PlayerExp, taught.Count));
    }

    [Fact]
    public void Nothing_opens_over_a_pause()
    {
        // ShowExp now pauses the battle, so Play ends without a dialog. Once the pause is lifted,
        // a single tick brings it.
        hasPaused = true;
        Play(level: 1, exp: 130, SavePoint.EnterLevel);
        Assert.Equal(0, taught.Count);
        scene.Pause(PauseType.PAUSE_DIALOG, false);
        Host.Tick();
        Assert.Equal(2, taught.Count);
    }

    void IBattleScreen.PopUpSkillSelectDialog(BattleSkillDialog.Reason reason, int count, Action onFinished, int level)
    {
        taught = (count, level);
        onFinished();
    }

    void IBattleScreen.ShowExp(int level, int max, float share)
    {
        bar.Add((level, share));
        scene.Pause(PauseType.PAUSE_DIALOG, hasPaused);
    }

    void IBattleScreen.HideExp() => isBarHidden = true;

    /// <summary>Lets the hero walk through an empty room, at whose end his experience counts.</summary>
    private TrialData Play(int level, int exp, SavePoint savePoint)
    {
        var map = new BattleMap();
        map.InitWithSize(new Cell(5, 5));
        var data = new TrialData(map, OldFaithful);
        var state = data.BasicSerializedData;
        (state.ChapterId, state.PlayerLevel, state.Exp, state.SavePoint) = (ChapterOfTenLevels, level, exp, savePoint);
        scene = new Node("battle").Add<SceneWithLevels>();
        scene.Init(data, this);
        scene.SetupMapAndStartBattle(BattleScene.BattleStartMode.NEW, restore: false);
        for (var seconds = 0f; seconds < 5; seconds += Clock.Step)
            Host.Tick();
        return data;
    }

    private sealed class SceneWithLevels : TrialScene
    {
        protected override void CollectOnAllMonsterDiedFlow()
        {
            // Queued ahead of the base flows. The save point makes a battle that was already saved
            // with its skills chosen skip LevelUp.
            AddFlow(SavePointFlow(SavePoint.SkillSelectionFinished, LevelUp()));
            base.CollectOnAllMonsterDiedFlow();
        }
    }
}
