/*
 * Checks how creatures appear, move, act, die and come back in a real battle scene. FightTest
 * supplies the scene, the hero and the clock; a test draws a small map with Open or OpenHall,
 * places monsters on its cells and lets time pass with Tick. State changes are read after the
 * ticks, since launching, pushes and deaths take time. Grip and Told are small helpers, one that
 * refuses pushes and one that writes down what an action reports.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;

namespace Varrowmede.Game.Tests.Battle.Entity;

public sealed class CreatureTests : FightTest
{
    /// <summary>
    /// A walker that stones hold back, in contrast to 1102, which crosses them.
    /// </summary>
    private const int Ghoul = 1101;

    [Fact]
    public void A_monster_appears_falls_and_lends_its_figure_to_the_next()
    {
        Open("...", "...", "...");
        var ghoul = Scene.CreateMonster(new Cell(1, 2), Ghoul)!;
        // After 0.3 the launch is still going on; after 0.7 in all it is over and the callback has
        // run once.
        ghoul.LaunchTime = 0.5f;
        var launched = 0;
        ghoul.AfterLaunch = _ => launched++;
        Tick(0.3f);
        Assert.Equal((BattleObject.State.LAUNCHING, 0), (ghoul.BattleObjectState, launched));
        Tick(0.4f);
        Assert.Equal((BattleObject.State.NORMAL, 1), (ghoul.BattleObjectState, launched));

        // With a life of 100 the fire cannot burn out by itself here, so its end shows that it
        // goes together with its carrier.
        var fire = Scene.Effect.LoadFx("burn").To(ghoul, EffectRootType.ANCHOR, EffectPositionType.BODY).LifeTime(100);
        Scene.DestroyBattleObject(ghoul, DestroyBattleObjectReason.KILLED);
        Tick(1);
        Assert.True(fire.IsAlive);
        Assert.False(ghoul.IsGone);

        Tick(5);
        Assert.False(fire.IsAlive);
        Assert.True(ghoul.IsGone);
        var next = Scene.CreateMonster(new Cell(1, 2), 1102)!;
        // The figure of the dead ghoul is reused even for another kind of monster. The old object
        // still refers to that node, so killing it once more must leave the new owner untouched.
        Assert.Same(ghoul.Node, next.Node);
        Tick(0.2f);
        ghoul.Kill(withAnimation: false);
        Assert.Equal(BattleObject.State.NORMAL, next.BattleObjectState);
        Assert.True(next.CanBeAttacked);

        next.Kill(withAnimation: true);
        // A kill without animation cuts short the one that is still playing, and the monster is
        // gone without another tick.
        next.Kill(withAnimation: false);
        Assert.True(next.IsGone);
    }

    [Theory]
    [InlineData(false, false, 1)]
    [InlineData(true, false, 0)]
    [InlineData(true, true, 1)]
    public void A_push_moves_whoever_nothing_holds(bool isHeld, bool force, float expected)
    {
        OpenHall(3, 4);
        var ghoul = Scene.CreateMonster(new Cell(1, 1), Ghoul)!;
        if (isHeld)
            ghoul.AddAbility<Grip>();
        Tick(0.2f);
        var start = ghoul.Position;
        // Pushes by 1 along Z, over well before the 0.3 that follow. Grip forbids it unless force
        // is set.
        ghoul.Knockback(0.1f, 1, 0.05f, Vector3.UnitZ, force);
        Tick(0.3f);
        Assert.Equal(expected, ghoul.Position.Z - start.Z, 2);
    }

    [Fact]
    public void Walls_hold_everybody_and_monsters_that_got_out_come_back()
    {
        Open("...", "...", "...");
        var ghoul = Scene.CreateMonster(new Cell(0, 1), Ghoul)!;
        Tick(0.2f);
        // A push of 5 to the left would end far outside the three columns; the wall has to stop it
        // near the edge.
        ghoul.Knockback(0.1f, 5, 0, -Vector3.UnitX);
        Tick(0.3f);
        Assert.InRange(ghoul.Position.X, -1.5f, -0.9f);

        var inside = ghoul.Position;
        // The target lies outside the map, so the monster must be back exactly where it stood,
        // height included.
        ghoul.MoveTo(new Vector3(9, 2, 1));
        Assert.Equal(inside, ghoul.Position);
    }

    [Theory]
    [InlineData(1102, 1)]
    [InlineData(Ghoul, 0)]
    public void Fliers_cross_stones_also_after_they_were_hidden(int id, int cellsCrossed)
    {
        Open("...", "###", "...");
        var monster = Scene.CreateMonster(new Cell(1, 2), id)!;
        monster.PlayDummyCreateAnim(0.1f);
        Tick(0.2f);
        // Leads from the last row onto the stones in the middle. The way starts at the monster's
        // actual position but the result is measured from the cell's, hence the tolerance of 0.25.
        var way = Scene.Map.PositionOfCoordinate(1, 1) - monster.Position;
        Tick(0.1f);
        monster.Move(way);
        Assert.Equal(way.Z * cellsCrossed, monster.Position.Z - Scene.Map.PositionOfCoordinate(1, 2).Z, 0.25f);
    }

    [Fact]
    public void A_pause_holds_clock_timers_and_everybody()
    {
        Open("...", "...", "...");
        var called = false;
        Hero.DelayInvoke(0.1f, () => called = true);
        Scene.Pause(PauseType.PAUSE_DIALOG, true);
        // Two reasons hold the battle at once. Lifting one is not enough; time and the hero's
        // timer go on only when the last is gone.
        Scene.Pause(PauseType.NETWORK, true);
        Scene.Pause(PauseType.PAUSE_DIALOG, false);
        var time = Scene.Time;
        Tick(1);
        Assert.Equal((time, false), (Scene.Time, called));

        Scene.Pause(PauseType.NETWORK, false);
        Tick(0.2f);
        Assert.True(called);
    }

    [Fact]
    public void The_fallen_hero_gets_up_with_all_that_he_had()
    {
        Open("...", "...", "...");
        Scene.CreateMonster(new Cell(1, 2), Ghoul);
        var grip = Hero.AddAbility<Grip>();
        Tick(0.2f);
        Scene.DestroyBattleObject(Hero, DestroyBattleObjectReason.KILLED);
        Tick(3);
        Assert.True(Scene.PauseUpdate);

        Scene.Revive();
        Tick(0.3f);
        Assert.Equal((BattleObject.State.NORMAL, Hero.Life!.MaxHp), (Hero.BattleObjectState, Hero.Life.CurrentHp));
        Assert.Same(grip, Hero.GetAbility<Grip>());
        // So soon after getting up a hit of 50 must cost nothing.
        Hero.Life.Hurt(Scene.Monsters[0], Damage.Direct(DamageType.MELEE, 50), Vector3.UnitZ);
        Assert.Equal(Hero.Life.MaxHp, Hero.Life.CurrentHp);
    }

    [Fact]
    public void Nobody_gets_up_under_somebody_else()
    {
        Open([.. Enumerable.Repeat(".........", 9)]);
        var boss = Scene.CreateMonster(Hero.Position, 1901)!;
        Scene.DestroyBattleObject(Hero, DestroyBattleObjectReason.KILLED);
        Tick(3);
        // Puts the boss right on the fallen hero. Reviving must then choose a place beyond its
        // body plus 1, and still inside the map.
        boss.MoveTo(Hero.Position);
        Scene.Revive();
        Assert.True(BattleField.BGDistance(Hero.Position, boss.Position) > boss.GetRadius(BattleObject.RadiusType.MODEL) + 1);
        Assert.True(Scene.InMap(Hero.Position));
    }

    [Fact]
    public void Actions_tell_their_moments_whatever_their_speed()
    {
        Open("...", "...", "...");
        var ghoul = Scene.CreateMonster(new Cell(1, 2), Ghoul)!;
        var timeline = ghoul.Animator.GetTimeline("Attack")!;
        var told = new Told();
        timeline.Listener = told;
        ghoul.Property!.AdjustByValue(Varrowmede.Battle.Stats.PName.AttackSpeedPct, 0.5f);
        ghoul.Animator.PlayAction(timeline, ghoul.Property);
        Assert.Equal(timeline.Action.Length / 2, timeline.Duration, 3);

        // The action runs in half its time, so its first hit also comes at half the listed moment;
        // this step ends just before it.
        timeline.Step(timeline.Action.Hits[0] / 2 - 0.01f);
        Assert.Equal("", told.Log);
        timeline.Pause();
        // A paused timeline ignores the 9. After GoOn one big step must still report the hit
        // before the end, and a further step must not report the end again.
        timeline.Step(9);
        timeline.GoOn();
        timeline.Step(9);
        timeline.Step(9);
        Assert.Equal("ATTACK0 end", told.Log);
    }

    [Fact]
    public void An_action_that_begins_unseen_ends_in_time()
    {
        // the battle's clock lags behind the game's
        for (var i = 0; i < 150; i++)
            Host.Tick();
        Open("...", "...", "...");
        var ghoul = Scene.CreateMonster(new Cell(1, 2), Ghoul)!;
        Tick(0.2f);
        // Starts the action while the ghoul is hidden. Shown again, it must still be back to Idle
        // once the action's normal duration is over.
        ghoul.UpdateVisibility(false);
        var timeline = ghoul.Animator.GetTimeline("Attack")!;
        ghoul.Animator.PlayAction(timeline, ghoul.Property!);
        ghoul.UpdateVisibility(true);
        Tick(timeline.Duration + 0.1f);
        Assert.Equal("Idle", ghoul.View.Model.Playing);
    }

    [Fact]
    public void Questions_about_enemies_know_distance_state_and_side()
    {
        OpenHall(5, 5);
        var near = Scene.CreateMonster(new Cell(2, 1), Ghoul)!;
        var middle = Scene.CreateMonster(new Cell(2, 2), Ghoul)!;
        var far = Scene.CreateMonster(new Cell(2, 4), 1102)!;
        Tick(0.2f);
        // The hero now has near one cell away, middle two and far four, so a range of 2 finds the
        // first two, nearest first.
        Hero.MoveTo(Scene.Map.PositionOfCoordinate(2, 0));

        var found = new List<Creature>();
        Scene.FindNearbyEnemies(Hero, 2, found);
        Assert.Equal([near, middle], found);
        near.SetVisible(false);
        Assert.Same(middle, Scene.FindNearestMonster(Hero.Position, null, 99));
        // Within 1 there is only the hidden ghoul, which the search passes over. The counts
        // further down still include it.
        Assert.Null(Scene.FindNearestMonster(Hero.Position, null, 1));
        Assert.Same(far, Scene.FindNearestMonster(Hero.Position, middle, 99));
        Assert.Same(Hero, Scene.AttackTarget(far, null));
        Assert.Equal((2, 3), (Scene.CountOfMonster(Ghoul), Scene.CreatureCount(Camp.MONSTER)));
        // The same question asked three times gets 0, 1.5 and 3: each call takes the next turn, so
        // the monsters do not strike together.
        Assert.Equal((0, 1.5f, 3), (Wait(), Wait(), Wait()));

        float Wait() => Scene.GetMonsterFirstAttackTime(7, 1.5f);
    }

    private sealed class Grip : AbilityBase
    {
        public override bool CanKnockback => false;
    }

    private sealed class Told : IActionTimelineListener
    {
        public string Log { get; private set; } = "";

        /// <summary>
        /// Leaves a space after each trigger, so a hit followed by the end reads "ATTACK0 end".
        /// </summary>
        public void ActionTimelineTrigger(int index, TriggerType type, int param) => Log += $"{type}{index} ";

        public void ActionTimelineFinish() => Log += "end";
    }
}
