/*
 * Builds a weapon skill and a bouncing skill from the game's own configs and follows one shot
 * through an empty hall, comparing the number of its turns and its remaining strength with the
 * expected ones.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ability.Attacks;

public sealed class ShotSkillTests : FightTest
{
    /// <summary>
    /// The strengths fit a loss at every wall: 0.8 × 0.8 = 0.64 after two, and 0.9 to the fourth
    /// power, about 0.656, after four.
    /// </summary>
    [Theory]
    [InlineData(3101, 2, 0.64f)]
    [InlineData(3110, 4, 0.656f)]
    public void A_shot_bounces_off_so_many_walls_and_ends_at_the_next(int weaponSkill, int walls, float strength)
    {
        OpenHall(9, 9);
        Hero.MoveTo(new Vector3(0, 0, 1));
        Hero.TurnTo(Vector3.UnitZ);
        var attack = SkillConfig.AddSubAbility<FixedCastingAttack>(Hero, weaponSkill)!;
        Res.LoadConfig(407)!.Build(Hero);
        Tick(0.4f);
        attack.Option = Attack.AnimOption.NO_ANIM;
        attack.Active = true;

        var shot = Assert.Single(Scene.Objects.OfType<Bullet>());
        var turns = 0;
        var before = shot.Forward;
        // The time limit ends the test if a shot never stops bouncing.
        while (!shot.IsGone && Scene.Time < 20)
        {
            Tick();
            // A turn is a change of direction by 90 degrees or more within one tick. The tick in
            // which the shot ends counts as none, so the last wall is left out.
            turns += shot.IsGone || Vector3.Dot(before, shot.Forward) > 0 ? 0 : 1;
            before = shot.IsGone ? before : shot.Forward;
        }

        Assert.Equal(walls, turns);
        Assert.Equal(strength, shot.Damage.ScaleValue, 0.01f);
    }
}
