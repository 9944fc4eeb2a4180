/*
 * Tests what surrounds the hero: balls that hurt, shields that stop shots, and a jacket that
 * protects for a while. The base class keeps him at (0, 0, 4), so places at a ball's distance can
 * be written as plain coordinates. Learning the same skill again strengthens what is there, and
 * the tests count the balls or the stopped shots to see it.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Events;

namespace Varrowmede.Game.Tests.Ability.Passives;

public sealed class SurroundTests : SkilledFightTest
{
    private static readonly CfgSurroundBall Ball = new() { Radius = 1.5f, Damping = 1, Group = 1 };

    [Fact]
    public void Balls_of_a_group_spread_over_one_circle()
    {
        Learn(Ball);
        Learn(Ball);
        Learn(Ball with { Group = 2 });
        var rings = Hero.GetAbilities<SurroundBall>();
        // Two lessons in group 1 share one ring and group 2 has its own. An effect holds a pair of
        // balls, so two effects stand 90 degrees apart, not 180.
        Assert.Equal([2, 1], rings.Select(ring => ring.Effects.Count));
        Assert.Equal(90, rings[0].Effects[1].Yaw - rings[0].Effects[0].Yaw);
        Assert.All(rings[0].Effects.SelectMany(pair => pair.Pieces), ball =>
            Assert.Equal(1.5f, Vector3.Distance(ball.Node.WorldPosition with { Y = 0 }, Hero.Position), 0.01f));
    }

    [Fact]
    public void A_ball_hurts_once_for_every_touch()
    {
        Learn(Ball);
        // Exactly on the circle of 1.5 round the hero. Half a second there must count as one
        // touch; only leaving and coming back makes the second.
        var monster = Stand(1.5f, 4);
        Tick(0.5f);
        var once = Wounds(monster);
        Assert.True(once > 0);

        monster.MoveTo(new Vector3(4, 0, 4));
        Tick(0.1f);
        monster.MoveTo(new Vector3(1.5f, 0, 4));
        Tick(0.1f);
        Assert.Equal(2 * once, Wounds(monster));

        // From the gate on the balls do no harm, even though the monster now stands on the other
        // side of the same circle.
        Scene.Bus.Send(BattleEvents.PlayerEnterGate.Create());
        monster.MoveTo(new Vector3(-1.5f, 0, 4));
        Tick(0.1f);
        Assert.Equal(2 * once, Wounds(monster));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Shields_stop_shots_until_they_are_worn_out(bool turns)
    {
        SkillConfig shield = turns
            ? new CfgSurroundShield { Id = 423, Radius = 0.2f, Endurance = 1, EffectTemplete = new SurroundView(Size: 0.9f) }
            : new CfgSurroundShieldNotRotate { Id = 423, Count = 1 };
        Learn(shield);
        Learn(shield);
        var monster = Stand(4, 4, monster: 1104);
        var shot = SkillConfig.AddSubAbility<Attack>(monster, 111041)!;
        // Either shield stops one shot for each lesson, so two are caught and the third gets
        // through. Sign reduces the missing health to 0 or 1, whatever a shot takes.
        Assert.Equal([0, 0, 1], Enumerable.Range(0, 3).Select(_ => Shoot()));

        int Shoot()
        {
            (shot.TargetObject, shot.Active) = (Hero, true);
            Tick(3);
            return Math.Sign(Wounds(Hero));
        }
    }

    [Fact]
    public void A_leap_gives_a_jacket_for_a_while()
    {
        const int Ploughblade = 5104;
        Open(Ploughblade, ".....", ".....", ".....");
        Learn(new CfgStrikeJacket { Id = 9, Jacket = 0.1f, Duration = 1 });
        var strike = Hero.GetAbility<KnifeAttack>()!.GetPlugin<StrikeJacket>()!;
        strike.OnStrike(Hero, null);
        // The second leap must not add to the jacket: it stays at a tenth of the maximum health,
        // rounded up.
        strike.OnStrike(Hero, null);
        Assert.Equal((int)MathF.Ceiling(Hero.Life!.MaxHp * 0.1f), Hero.Life.CurrentJacket);
        Tick(1.2f);
        Assert.Equal(0, Hero.Life.CurrentJacket);

        // another weapon makes him anew, without what he only had for a while
        strike.OnStrike(Hero, null);
        Scene.StartRoutine(Scene.RecreatePlayer());
        Tick(0.2f);
        Assert.Equal(0, Hero.Life!.CurrentJacket);
    }
}
