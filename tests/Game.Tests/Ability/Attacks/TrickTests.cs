/*
 * Special attacks, mostly those of monsters, are run one at a time against the hero, and their
 * traces in the scene are checked: positions, areas, lines, marks and health. Meet opens the hall,
 * places both fighters and returns the monster. A test then builds an attack on it and hands that
 * to Begin, which starts it at the hero. The hero's own hook and gun, and the crate, do without
 * these two helpers and set up the hall themselves.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Scene;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ability.Attacks;

/// <summary>What monsters do besides hitting and shooting, and the hero's hook.</summary>
public sealed class TrickTests : FightTest
{
    private const int DustGhoul = 1101;
    private const int Duskflap = 1102;
    private const int BoltHopper = 1201;
    private const int MudPup = 1301;
    private const int PufferToad = 1304;
    private const int FlourMiller = 1802;
    private const int QueenQuince = 1904;
    /// <summary>
    /// The id of a debuff, unlike the monsters above: an area is given it, and the hero's effects
    /// are searched for it.
    /// </summary>
    private const int ColdAnkles = 119075;

    [Fact]
    public void A_monster_vanishes_and_comes_up_elsewhere()
    {
        var monster = Meet();
        var attack = (Teleport)new CfgTeleport { AttackAnim = "Attack", Duration = 0.5f }.Build(monster)!;
        attack.SetTransferTarget(new Vector3(2, 0, 7));
        Begin(attack);
        // The 0.5 of hiding does not begin at once, so at 0.8 he is still away.
        Tick(0.8f);
        Assert.Equal(BattleObject.State.HIDING, monster.BattleObjectState);
        Tick(2);
        Assert.Equal((BattleObject.State.NORMAL, false), (monster.BattleObjectState, attack.Active));
        // Meet put him at 6, so 7 can only come from the jump.
        Assert.Equal(7, monster.Position.Z, 0.1f);
    }

    [Fact]
    public void Who_falls_in_mid_leap_comes_down_and_takes_nothing_along()
    {
        var monster = Meet(BoltHopper);
        // An area that follows the monster, to see what becomes of things attached to him when he
        // falls.
        var area = new CfgAOE { FollowType = AOEFollowType.POSITION, AoeDuration = 0 }
            .CreateProjectile(Scene, 0, monster.Property!, "burn");
        area.InitDamage(Damage.Direct(DamageType.RANGED, 1));
        area.Launch(new ProjectileParam(0, monster.Position, monster.Position, Vector3.UnitZ, monster.Position));
        Begin((Attack)new CfgJumpAttack { AttackAnim = "Jump", Height = 3, Duration = 1 }.Build(monster)!);
        // The killing must happen in the air, so the test waits until he is at least 1 high, but
        // no longer than 100 ticks.
        for (var i = 0; i < 100 && monster.Position.Y < 1; i++)
            Tick();
        Scene.DestroyBattleObject(monster, DestroyBattleObjectReason.KILLED);
        // His position is on the ground at once, while the model is still at the height of the
        // leap and sinks in the time that follows.
        Assert.Equal(0, monster.Position.Y);
        Assert.InRange(monster.View.Model.Node.Position.Y, 1, 3);

        Tick(1.5f);
        Assert.Equal(0, monster.View.Model.Node.Position.Y);
        // The area hangs on the scene again and not on the fallen monster, so it does not go with
        // him.
        Assert.Same(Scene.ObjectRoot, area.Node.Parent);
    }

    /// <summary>
    /// At half health a threshold of 0.9 allows the change and one of 0.2 does not.
    /// </summary>
    [Theory]
    [InlineData(0.9f, true)]
    [InlineData(0.2f, false)]
    public void A_hurt_monster_becomes_another_one(float threshold, bool happens)
    {
        var monster = Meet();
        monster.Life!.SetCurrentHpImmediatelyByPercent(0.5f);
        var attack = (Attack)new CfgTransform { TargetId = Duskflap, HpPct = threshold }.Build(monster)!;
        Tick();
        Assert.Equal(happens, attack.CanAttack(CanAttackChecker.START_ATTACK, Hero).IsOk);
        if (!happens)
            return;

        // The drops are set only now, to show that the new monster takes them over from the old
        // one.
        monster.Drops = [new GameItem { ItemId = 1, Count = 3 }];
        Begin(attack);
        Tick(2.5f);
        var made = Assert.Single(Scene.Monsters);
        Assert.Equal(3, Assert.Single(made.Drops!).Count);
        Assert.Equal(Duskflap, ((MonsterProperty)made.Property!).ConfigEntry.Id);
        // The new kind may have another maximum, so the share of health is what has to be kept.
        Assert.Equal(0.5f, made.Life!.CurrentHpPercentage, 0.02f);
    }

    [Fact]
    public void An_area_that_only_warns_slows_nobody()
    {
        var area = new CfgAOE { Radius = 2, DelayActive = 0.5f, AoeDebuff = ColdAnkles, AddDebuffOnEnter = true };
        var source = Meet();
        Begin((Attack)new CfgFixedPositionAOEAttack
        {
            AttackAnim = "", SpawnPosition = CfgCastingAttack.SpawnPlace.TARGET, Aoe = area,
        }.Build(source)!);
        Tick(0.4f);
        // The hero may have no effect runner before his first effect, and a missing one counts as
        // zero.
        Assert.Equal(0, Hero.GetAbility<ContinueEffectRunner>()?.GetAddCount(ColdAnkles) ?? 0);
        // Together 0.7, past the DelayActive of 0.5, so the area works now and adds the debuff
        // once.
        Tick(0.3f);
        Assert.Equal(1, Hero.GetAbility<ContinueEffectRunner>()!.GetAddCount(ColdAnkles));
    }

    [Fact]
    public void Lines_of_sparks_reach_from_wall_to_wall()
    {
        var grid = new CfgElectricalGridCasting
        {
            AttackAnim = "", Sequence = [new(3, 2)],
            Aoe = new CfgAOE { IsRay = true, Radius = 0.2f, Obstacle = Varrowmede.Battle.Map.Obstacles.BORDER },
        };
        Begin((Attack)grid.Build(Meet())!);
        var lines = Scene.Objects.OfType<AOE>().ToList();
        // The sequence (3, 2) gives 3 + 2 lines.
        Assert.Equal(5, lines.Count);
        // The first three span the hall from side to side, which is 7 wide. This relies on the
        // scene keeping the lines in the order they were made.
        Assert.All(lines[..3], line => Assert.InRange(line.Node.Scale.Z, 6.5f, 7.5f));
    }

    [Fact]
    public void Curtains_of_sparks_sweep_over_the_hero()
    {
        var monster = Meet(Scarecrow);
        var current = new CfgElectricalCurrentCasting
        {
            AttackAnim = "", Speed = 6, LineGap = 0, Aoe = new CfgAOE { Radius = 0.2f, AoeDuration = 0 },
        };
        Begin((Attack)current.Build(monster)!);
        Tick(0.1f);
        // Every curtain faces along X, either way, so they sweep across the hall from the sides.
        Assert.All(Scene.Objects.OfType<AOE>(), curtain => Assert.Equal(1, MathF.Abs(curtain.Forward.X), 0.01f));
        // At speed 6 the width of 7 is crossed in about 1.2, so by now the curtains have passed
        // the hero and must be gone.
        Tick(3);
        Assert.True(Hero.Life!.CurrentHp < Hero.Life.MaxHp);
        Assert.Empty(Scene.Objects.OfType<AOE>());
    }

    [Fact]
    public void A_hook_in_the_wall_pulls_the_hero()
    {
        OpenHall(7, 9);
        Hero.MoveTo(new Vector3(0, 0, 1));
        Hero.TurnTo(Vector3.UnitZ);
        var hook = (Attack)new CfgCatchBulletAttack { Rope = "bolt", BulletAppear = "fork" }.Build(Hero)!;
        Tick(0.1f);
        hook.Active = true;
        Tick(3);
        // He began at 1, so he has been pulled more than 3 towards the far wall.
        Assert.True(Hero.Position.Z > 4);
        Assert.False(hook.Active);
    }

    [Fact]
    public void A_rope_does_not_stay_without_its_owner()
    {
        OpenHall(7, 9);
        var hook = (Attack)new CfgCatchBulletAttack { Rope = "bolt" }.Build(Hero)!;
        Tick(0.1f);
        hook.Active = true;
        Tick(0.1f);
        Assert.True(IsRopeSeen());
        // No tick follows before the check: the rope has to vanish within this call, not some time
        // later.
        Scene.StartRoutine(Scene.RecreatePlayer());
        Assert.False(IsRopeSeen());

        bool IsRopeSeen() => Scene.ObjectRoot.FindAll<EffectView>().Exists(view => view.Address == "effects/bolt");
    }

    [Fact]
    public void Aiming_draws_the_way_over_all_walls()
    {
        OpenHall(7, 9);
        var gun = (CastingAttack)new CfgControllableAttack { AimTime = 1 }.Build(Hero)!;
        gun.AddProjectilePlugin(new CfgRebound { Times = 2 }.CreateProjectilePlugin());
        var aim = (DrawBulletPath)new CfgDrawBulletPath().Build(Hero)!;
        Tick(0.1f);
        gun.Active = true;
        // Less than the AimTime of 1, so the gun is still aiming and the line is drawn.
        Tick(0.3f);
        var line = Assert.Single(Scene.ObjectRoot.Children.Select(node => node.Get<LineView>()).OfType<LineView>());
        // Two bounces make three stretches, and those have four ends: the muzzle, two walls and
        // the last point.
        Assert.Equal(4, line.Points.Count);

        var middle = (line.Points[0] + line.Points[1]) / 2;
        Assert.True(aim.Crosses(middle with { Y = 0 }, radius: 0.2f));
        // The cross product with the upward axis points sideways from the first stretch. A step of
        // 0.3 that way is out of reach of a radius of 0.2.
        Assert.False(aim.Crosses(middle + (Vector3.Normalize(Vector3.Cross(line.Points[1] - line.Points[0], Vector3.UnitY)) * 0.3f), radius: 0.2f));
    }

    [Fact]
    public void A_crate_breaks_after_its_number_of_hits_also_of_burning_ones()
    {
        OpenHall(7, 9);
        var row = new KTableChestRl.Entry { ChestBreakTime = 3 };
        var crate = Scene.CreateMonster(new Vector3(0, 0, 4), KTableMonster.FakeEntryChest("crate"), row);
        Tick(0.2f);
        var hits = 0;
        // The crate's state ends the loop, so hits is the number of blows it took.
        for (; crate.BattleObjectState == BattleObject.State.NORMAL; hits++)
        {
            // However great the damage, one blow counts as one. The fire laid on after it must not
            // count as a further hit, and after the third blow it meets a crate that is already
            // broken.
            crate.Life!.Hurt(Hero, Damage.Direct(DamageType.RANGED, 9999), Vector3.UnitZ);
            new CfgFire().CreateContinueEffect(crate, Hero.Property);
        }

        Assert.Equal(3, hits);
    }

    [Fact]
    public void A_millstone_hurts_also_after_shots_have_fallen()
    {
        var miller = Meet(FlourMiller);
        miller.MoveTo(Hero.Position + new Vector3(0, 0, 1.7f));
        // A shot of the miller's own is made and removed before he attacks, so that his millstone
        // has to work after such a removal.
        var shot = new CfgBullet().CreateProjectile(Scene, 0, miller.Property!, "shot_orb");
        Scene.DestroyBattleObject(shot, DestroyBattleObjectReason.DISAPPEAR);
        Tick(0.1f);
        Begin(miller.GetAbility<ExtralColliderAttack>()!);
        Tick(1.5f);
        Assert.True(Hero.Life!.CurrentHp < Hero.Life.MaxHp);
    }

    [Theory]
    [InlineData(MudPup, 113011)]
    [InlineData(PufferToad, 113041)]
    [InlineData(QueenQuince, 119042)]
    public void No_ground_is_marked_for_somebody_who_has_fallen(int monster, int attack)
    {
        var attacker = Meet(monster);
        Begin((Attack)Res.LoadConfig(attack)!.Build(attacker)!);
        // The attacks take different times to mark the ground, so the test waits for the mark, at
        // most 100 ticks, instead of a fixed time.
        for (var i = 0; i < 100 && !IsMarked(); i++)
            Tick();
        Assert.True(IsMarked());

        // Killed while the mark is visible, so the attack never comes to its regular end, and one
        // tick must suffice to clear the ground.
        Scene.DestroyBattleObject(attacker, DestroyBattleObjectReason.KILLED);
        Tick();
        Assert.False(IsMarked());

        // The wide radius also finds marks that lie far from the hero.
        bool IsMarked() => Scene.Effect.IsMarked(Hero.Position, radius: 9);
    }

    /// <summary>
    /// Leaves hero and monster 4 apart, facing no obstacle, after a short time for the scene to
    /// settle.
    /// </summary>
    private Creature Meet(int id = DustGhoul)
    {
        OpenHall(7, 9);
        Hero.MoveTo(new Vector3(0, 0, 2));
        var monster = Scene.CreateMonster(new Vector3(0, 0, 6), id)!;
        Tick(0.3f);
        return monster;
    }

    private void Begin(Attack attack)
    {
        // The attack has often been built just before, so the scene runs once with it before it is
        // started.
        Tick();
        attack.BeginAt(Hero);
    }
}
