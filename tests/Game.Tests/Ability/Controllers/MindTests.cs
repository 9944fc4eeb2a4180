/*
 * Lets hero and monsters act on their own and checks what they decide. The class itself is the
 * battle screen passed to Open, so a test steers the hero by setting Joystick and simulates an
 * open choice by clearing IsOnTop, and the scene sees either in the ticks that follow. Flick and
 * OpenWithStone prepare the situations that recur. The last test plays whole fights by seed
 * instead.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Battle.Trial;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Controllers;

/// <summary>How the hero and the monsters behave when they are left to themselves.</summary>
public sealed class MindTests : FightTest, IBattleScreen
{
    private const int DustGhoul = 1101;
    /// <summary>
    /// A room without stones, 11 wide and 17 long.
    /// </summary>
    private static readonly string[] Room = [.. Enumerable.Repeat("...........", 17)];

    /// <summary>
    /// Runs before any test opens a room, so the minds are on from the beginning.
    /// </summary>
    public MindTests() => HaveWills = true;

    /// <summary>
    /// X pushes to the right and Y up the room. Zero means that the stick has been let go.
    /// </summary>
    public Vector3 Joystick { get; private set; }

    /// <summary>
    /// False while something else, such as a choice, lies over the battle. The hero then does not
    /// attack.
    /// </summary>
    public bool IsOnTop { get; private set; } = true;

    [Fact]
    public void The_stick_moves_the_hero_in_the_next_tick_and_letting_go_makes_him_shoot()
    {
        Open(this, Room);
        var victim = Scene.CreateMonster(new Vector3(0, 0, 8), DustGhoul)!;
        Tick(0.3f);
        var place = Hero.Position;
        Joystick = new Vector3(1, 0, 106);
        Tick();
        Assert.True(Hero.Position.X > place.X);
        Tick();
        // The enemy is within reach, so it is the walking alone that keeps him from shooting.
        Assert.False(Hero.InAttacking);

        var health = victim.Life!.CurrentHp;
        Joystick = Vector3.Zero;
        Tick(1.2f);
        Assert.True(victim.Life.CurrentHp < health);
    }

    [Fact]
    public void A_boss_that_comes_to_stand_on_the_hero_at_a_wall_makes_room()
    {
        const int OldBellows = 1901;
        Open(this, Room);
        // The leftmost column of a room 11 wide, so the hero has no space to give way on that
        // side.
        var wall = new Vector3(-5, 0, 8);
        Hero.MoveTo(wall);
        var boss = Scene.CreateMonster(wall + (0.6f * Vector3.UnitX), OldBellows)!;
        Tick(0.5f);
        Assert.True(Vector3.Distance(boss.Position, Hero.Position) > boss.GetRadius(BattleObject.RadiusType.TRIGGER));
        // The hero has stayed where he was, so the distance was made by the boss.
        Assert.Equal(wall.X, Hero.Position.X, 0.1f);
    }

    [Fact]
    public void The_hero_knows_whom_he_cannot_reach_and_leaves_him_alone_while_a_choice_is_open()
    {
        const int Stationary = 1106;
        Open(this, Room);
        var far = Scene.CreateMonster(new Vector3(0, 0, 15), Stationary)!;
        Tick(1);
        var mind = (SoulPlayer)Hero.Soul!;
        Assert.Equal((null, far), (mind.MarkedTarget, mind.OutOfReach));

        IsOnTop = false;
        Tick(0.3f);
        // Now only 3 away and easily hit, so full health after 2 shows that the open choice held
        // him back.
        Hero.MoveTo(far.Position - (3 * Vector3.UnitZ));
        Tick(2);
        Assert.Equal(far.Life!.MaxHp, far.Life.CurrentHp);

        IsOnTop = true;
        Tick(2);
        Assert.Equal((far, null), (mind.MarkedTarget, mind.OutOfReach));
        Assert.True(far.Life.CurrentHp < far.Life.MaxHp);

        // Far away again, as at the beginning, but this time soon after a hit, which must keep the
        // target from being reported as out of reach.
        Hero.MoveTo(Vector3.UnitZ);
        Tick(0.4f);
        Assert.True(mind.OutOfReach == null, "just hit, and yet out of reach");
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(15, false)]
    public void Whom_a_stone_saves_could_be_reached_without_it(float behind, bool isBehindStone)
    {
        var stone = OpenWithStone();
        // He stands right before the stone, so it lies between them in both cases. The enemy is 5
        // or 16 away, and only the near one could be hit if the stone were gone.
        Hero.MoveTo(stone - Vector3.UnitZ);
        Stand(stone.X, stone.Z + behind);
        Tick(1);
        var mind = (SoulPlayer)Hero.Soul!;
        Assert.Equal((isBehindStone, !isBehindStone), (mind.IsTargetBehindStone, mind.OutOfReach != null));
    }

    /// <summary>A gun held beside the body would shoot into the stone on which he leans.</summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void Whoever_peeks_past_a_stone_hits_whom_he_sees(int side)
    {
        var stone = OpenWithStone();
        Hero.MoveTo(stone + new Vector3(side * 1.2f, 0, 0));
        Hero.Move(new Vector3(-side, 0, 0));
        // For side 1 the hero is 1.2 right of the stone's middle and the enemy 0.4 left of it, so
        // he has to aim back across the stone's corner.
        var victim = Stand(Hero.Position.X - (side * 1.6f), stone.Z + 5);
        Tick(1.5f);
        Assert.False(((SoulPlayer)Hero.Soul!).IsTargetSafe);
        Assert.True(victim.Life!.CurrentHp < victim.Life.MaxHp);
    }

    /// <summary>
    /// The offset is measured from the middle of the stone. A stone of one cell is passed even from
    /// dead centre. One of three cells ends 1.5 from its middle, so at 0 it blocks him, while at
    /// 1.6 only his body still catches on it.
    /// </summary>
    [Theory]
    [InlineData("...#...", -0.6f, true)]
    [InlineData("...#...", 0, true)]
    [InlineData("...#...", 0.2f, true)]
    [InlineData("..###..", 0, false)]
    [InlineData("..###..", 1.6f, true)]
    public void Whoever_pushes_near_the_end_of_a_stone_slips_past_it(string row, float aside, bool passes)
    {
        var stone = OpenWithStone(row);
        Hero.MoveTo(stone + new Vector3(aside, 0, -2));
        Joystick = new Vector3(0, 1, 106);
        Tick(1);
        Assert.Equal(passes, Hero.Position.Z > stone.Z);
    }

    [Fact]
    public void A_gun_that_warms_up_begins_anew_after_every_walk()
    {
        const int TinSprinkler = 5109;
        Open(TinSprinkler, this, Room);
        Scene.CreateMonster(new Vector3(0, 0, 8), 1110);
        Tick(2);
        // After 2 of undisturbed standing the warm-up is over, and no override of the speed is
        // left.
        Assert.Equal(0, Scene.BattleGameData.OverrideAttackSpeed);

        Joystick = new Vector3(1, 0, 106);
        Tick(0.1f);
        Joystick = Vector3.Zero;
        Tick(0.3f);
        // The short walk has cooled the gun, so a changed speed is in force again.
        Assert.True(Scene.BattleGameData.OverrideAttackSpeed > 0);

        // as with another weapon, which must not be as slow
        Scene.StartRoutine(Scene.RecreatePlayer());
        Assert.Equal(0, Scene.BattleGameData.OverrideAttackSpeed);
    }

    [Fact]
    public void A_weapon_that_walking_charges_shoots_once_after_every_walk()
    {
        const int WindUpDuck = 5117;
        Open(WindUpDuck, this, Room);
        Scene.CreateMonster(new Vector3(0, 0, 12), 1110);
        Tick(1);
        Assert.Equal(0, Ducks());
        for (var walk = 0; walk < 2; walk++)
        {
            // Right first, then left, so that the second walk leads back.
            Joystick = new Vector3(walk == 0 ? 1 : -1, 0, 106);
            Tick(0.5f);
            Joystick = Vector3.Zero;
            Tick(0.5f);
            // The first special shot is still in the scene after the second walk, so the count
            // adds up: 1, then 2.
            Assert.Equal(walk + 1, Ducks());
        }

        // Shots with processors in their config are the charged ones. The plain shots are left
        // out.
        int Ducks() => Scene.Objects.OfType<Bullet>().Count(shot => shot.Config.Processors.Length > 0);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(7)]
    public void A_blade_leaps_from_enemy_to_enemy_wherever_the_hero_begins(float start)
    {
        const int Ploughblade = 5104;
        const int Stationary = 1106;
        Open(Ploughblade, this, Room);
        Hero.MoveTo(new Vector3(0, 0, start));
        Creature[] monsters =
        [
            Scene.CreateMonster(new Vector3(0, 0, 11), Stationary)!,
            Scene.CreateMonster(new Vector3(2.8f, 0, 11.5f), Stationary)!,
        ];
        Tick(0.5f);
        // Both cases go on from the same place. What differs is where the hero's mind began, near
        // the enemies or out at 3.
        Hero.MoveTo(new Vector3(0, 0, 7));
        for (var i = 0; i < 20; i++)
        {
            Tick(0.5f);
            // Refilled every round, so that he outlives the 10 of fighting and only his way of
            // attacking is tested.
            Hero.Life!.SetCurrentHpImmediately(Hero.Life.MaxHp);
        }

        Assert.All(monsters, monster => Assert.Equal(0, monster.Life!.CurrentHp));
    }

    [Fact]
    public void A_flick_of_the_stick_carries_the_hero_through_his_enemies_unhurt()
    {
        const int DashThrough = 61301;
        Open(this, Room);
        ((ITalentSoul)Hero.Soul!).AddJoystickCancleSkill(DashThrough, cooldown: 2);
        // Stands in the path of the dash, which must lead through him and hurt him.
        var victim = Scene.CreateMonster(new Vector3(2, 0, Hero.Position.Z), DustGhoul)!;
        var health = Hero.Life!.CurrentHp;

        var start = Flick();
        Tick(0.1f);
        // Struck once early and once late in the dash, from both directions, and neither may cost
        // health.
        Hero.Life.Hurt(victim, Damage.Regular(DamageType.MELEE, 50), Vector3.UnitX);
        Tick(0.2f);
        Hero.Life.Hurt(victim, Damage.Regular(DamageType.MELEE, 50), -Vector3.UnitX);
        Assert.Equal(3.2f, Hero.Position.X - start, 0.1f);
        Assert.Equal(health, Hero.Life.CurrentHp);
        Assert.True(victim.Life!.CurrentHp < victim.Life.MaxHp);

        // Only about 0.4 after the first flick, well within the cooldown of 2, so this one does
        // not carry him.
        start = Flick();
        Tick(0.3f);
        Assert.Equal(0, Hero.Position.X - start, 0.1f);
    }

    [Fact]
    public void Every_dash_strengthens_for_as_long_also_one_that_follows_soon()
    {
        const int Dash = 61112;
        Open(this, Room);
        ((ITalentSoul)Hero.Soul!).AddJoystickCancleSkill(Dash, cooldown: 2);
        var strength = Hero.Property!.GetFloat(PName.Damage);
        Flick();
        // Longer than the cooldown of 2, so the second dash takes place, but while the first one's
        // strength still lasts.
        Tick(3);
        Flick();
        // Measured from the second dash. If it had not started the time anew, the strength of the
        // first would have ended some 3 earlier.
        Tick(4.9f);
        Assert.True(Hero.Property.GetFloat(PName.Damage) > strength);
        Tick(0.5f);
        Assert.Equal(strength, Hero.Property.GetFloat(PName.Damage), 0.01f);
    }

    [Fact]
    public void Whoever_was_thrown_behind_a_stone_comes_out_again()
    {
        Open(this, "...........", "...........", "...........", "...........", "##.........", "##.........");
        var monster = Scene.CreateMonster(new Vector3(3, 0, 4), DustGhoul)!;
        Tick(0.1f);
        // Inside the corner that the stones of the last two rows fill, a place he could not have
        // walked to.
        monster.MoveTo(new Vector3(-4.6f, 0, 0.1f));
        Tick(1);
        Assert.True(Scene.NavigateMap.CanMoveTo(monster, monster.Position));
    }

    // the later ones each with another room and another weapon
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    [InlineData(16)]
    [InlineData(27)]
    [InlineData(24)]
    [InlineData(47)]
    [InlineData(70)]
    [InlineData(93)]
    public void Every_fight_comes_to_an_end_and_the_same_one_twice(int seed)
    {
        var errors = new List<string>();
        var first = FightCommand.PlayOne(seed, null, AssetStore.FindFolder(), errors);
        Assert.NotEqual(TrialResult.OPEN, first.Report.Result);
        Assert.Empty(errors);
        // The whole outcome is compared, so nothing in a fight may depend on chance outside the
        // seed or on what the first fight left behind.
        Assert.Equal(first, FightCommand.PlayOne(seed, null, AssetStore.FindFolder(), errors));
    }

    /// <summary>
    /// The given row is the sixth of eight from the far end, which makes it row 2 from the near
    /// one. The result is the middle cell of that row, also for a wider stone.
    /// </summary>
    private Vector3 OpenWithStone(string row = "...#...")
    {
        Open(this, ".......", ".......", ".......", ".......", ".......", row, ".......", ".......");
        return Scene.Map.PositionOfCoordinate(new(3, 2));
    }

    /// <summary>Lets the stick go after a push to the right, and answers where that was.</summary>
    private float Flick()
    {
        Joystick = new Vector3(1, 0, 106);
        Tick(0.1f);
        Joystick = Vector3.Zero;
        // The stick is already at rest when the event reports the flick to the right, and the dash
        // skill answers to this event.
        Scene.Bus.Send(BattleEvents.OnJoystickCancel.Create(time: 0.2f, distance: 1, Vector3.UnitX));
        // Read after the short walk, so that a test measures the dash alone.
        return Hero.Position.X;
    }
}
