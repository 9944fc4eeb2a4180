/*
 * Sets attacks on a target in a simulated fight and checks that they hurt, end and respect the
 * ground. Most tests go the same way: Meet opens a hall with hero and monster at a given distance,
 * SkillConfig adds the attack, and Strike begins it and lets five seconds pass. Weapons are tried
 * with the hero as attacker, monster skills with the hero as victim. The rest build their own
 * ground or look at the attack while it runs.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Attacks;

public sealed class AttackTests : FightTest
{
    private const int DustGhoul = 1101;

    /// <summary>
    /// Weapon, skill, distance, and the words that name the case when the victim goes unhurt. A
    /// weapon may come twice, with another skill or from another distance.
    /// </summary>
    [Theory]
    [InlineData(5101, 3101, 6, "a shot")]
    [InlineData(5102, 3102, 5, "a shot from the hand")]
    [InlineData(5103, 3103, 2, "a fan")]
    [InlineData(5104, 3104, 1, "a sweep")]
    [InlineData(5104, 3104, 4, "a leap")]
    [InlineData(5105, 3105, 6, "an arrow")]
    [InlineData(5105, 3205, 6, "a charged arrow")]
    [InlineData(5106, 3106, 5, "out and back")]
    [InlineData(5107, 3107, 7, "one hole")]
    [InlineData(5108, 3108, 6, "a squash from above")]
    [InlineData(5109, 3109, 5, "drops")]
    [InlineData(5110, 3110, 6, "a wheel")]
    [InlineData(5111, 3111, 5, "a spark")]
    [InlineData(5112, 3112, 5, "three arrows")]
    [InlineData(5113, 3113, 6, "pigeons")]
    [InlineData(5114, 3114, 2, "a bell")]
    [InlineData(5115, 3115, 6, "rockets")]
    [InlineData(5116, 3116, 7, "sunlight")]
    [InlineData(5108, 3208, 6, "a pumpkin")]
    [InlineData(5114, 3214, 2, "a louder bell")]
    [InlineData(5118, 3118, 6, "a card")]
    [InlineData(5119, 3119, 7, "a beam")]
    public void A_weapon_hurts_whom_it_is_aimed_at(int weapon, int skill, int distance, string how)
    {
        var victim = Meet(weapon, distance);
        // One tick passes before the attack is used, so that it has been started.
        var attack = SkillConfig.AddSubAbility<Attack>(Hero, skill)!;
        Tick(0.1f);

        // a blade only leaps at who comes from farther away
        var place = victim.Position;
        victim.MoveTo(place + new Vector3(0, 0, 3));
        // Called for what the attack remembers, not for the answer: it must have seen the victim 3
        // farther off before the victim is back in place.
        attack.CanAttack(CanAttackChecker.START_ATTACK, victim);
        victim.MoveTo(place);
        Strike(attack, victim);
        Assert.True(victim.Life!.CurrentHp < victim.Life.MaxHp, how);
        // The attack has to be over within the five seconds of Strike.
        Assert.False(attack.Active);
        // Catches errors that were logged and did not stop the test.
        Assert.DoesNotContain(Log, line => line.Contains("Exception"));
    }

    [Theory]
    [InlineData(111011, 1)]
    [InlineData(111021, 4)]
    [InlineData(111031, 4)]
    [InlineData(111041, 5)]
    [InlineData(111051, 4)]
    [InlineData(111061, 4)]
    [InlineData(111091, 1)]
    [InlineData(111101, 1)]
    [InlineData(111102, 4)]
    [InlineData(119011, 2)]
    [InlineData(119012, 4)]
    [InlineData(119013, 4)]
    [InlineData(119511, 4)]
    [InlineData(112011, 4)]
    [InlineData(112032, 1)]
    [InlineData(112041, 5)]
    [InlineData(112061, 2)]
    [InlineData(119021, 2)]
    [InlineData(119022, 4)]
    [InlineData(119023, 4)]
    [InlineData(119521, 4)]
    [InlineData(119522, 4)]
    public void A_monster_hurts_the_hero_and_comes_to_an_end(int skill, int distance)
    {
        // The skill's number holds the monster's: 111011 / 10 is 11101, less 10000 is 1101. The
        // last digit is dropped, so 111101 and 111102 both belong to monster 1110.
        var monster = Meet(OldFaithful, distance, skill / 10 - 10000);
        var attack = SkillConfig.AddSubAbility<Attack>(monster, skill)!;
        Tick(0.1f);
        Strike(attack, Hero);
        Assert.True(Hero.Life!.CurrentHp < Hero.Life.MaxHp);
        Assert.False(attack.Active);
        Assert.DoesNotContain(Log, line => line.Contains("Exception"));
    }

    [Fact]
    public void A_wall_behind_the_back_is_no_shelter_from_broad_monsters()
    {
        var monster = Meet(OldFaithful, 1, 1110);
        var attack = SkillConfig.AddSubAbility<Attack>(monster, 111101)!;
        // As far from Z 0 as the hero's body is wide, so his back touches the edge.
        Hero.MoveTo(new Vector3(0, 0, Hero.GetRadius(BattleObject.RadiusType.MODEL)));
        Assert.True(attack.CanAttack(CanAttackChecker.START_ATTACK, Hero).IsOk);
    }

    [Fact]
    public void The_player_learns_of_a_blow_whose_mark_is_hidden()
    {
        const int Lunge = 111011;
        var ghoul = Meet(OldFaithful, distance: 4);
        var mind = (SoulPlayer)Hero.Soul!;
        var attack = SkillConfig.AddSubAbility<Attack>(ghoul, Lunge)!;
        // The warning depends on the distance: none at 3, but at 0.9 and at 0, where the two stand
        // in one place.
        Assert.False(IsTold(3));
        Assert.True(IsTold(0.9f));
        Assert.True(IsTold(0));
        // Once the blow is over, the warning has to be gone too.
        Tick(2);
        Assert.False(mind.IsHiddenBlowComing);

        bool IsTold(float distance)
        {
            // Lets the attack of the call before run out. The later 0.4 seconds stop in the middle
            // of the new one, while a warning can be seen.
            Tick(2);
            Hero.MoveTo(new Vector3(0, 0, 0.4f));
            ghoul.MoveTo(Hero.Position + new Vector3(0, 0, distance));
            attack.BeginAt(Hero);
            Tick(0.4f);
            return mind.IsHiddenBlowComing;
        }
    }

    [Fact]
    public void A_saw_cuts_also_when_the_fight_is_over()
    {
        Open("...........", "...........", "....o=.....", "...........", "...........", "...........", "1..........");
        // The start is kept so that the hero can leave the rail between the two checks.
        var (start, rail) = (Hero.Position, Scene.Map.PositionOfCoordinate(Scene.Map.Saws[0].Point));
        Assert.True(LosesHealthOn(rail));

        Hero.MoveTo(start);
        Scene.OnAllMonsterDied();
        Tick(2);
        Assert.True(LosesHealthOn(rail));

        bool LosesHealthOn(Vector3 place)
        {
            // Full health first, so each call measures only its own loss.
            Hero.Life!.FullHp();
            Hero.MoveTo(place);
            Tick(1);
            return Hero.Life.CurrentHp < Hero.Life.MaxHp;
        }
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(4, false)]
    public void A_leap_never_ends_on_spikes(int rowsOfSpikes, bool isInReach)
    {
        const int Saber = 5104;
        var rows = Enumerable.Repeat("...........", 9).ToArray();
        // Replaces strings 3 and 4, or 3 to 6, with spikes: the hero can leap over two rows but
        // not over four.
        Array.Fill(rows, "^^^^^^^^^^^", 3, rowsOfSpikes);
        Open(Saber, rows);
        Hero.MoveTo(new Vector3(0, 0, 1));
        var victim = Stand(0, 8, DustGhoul);
        var attack = SkillConfig.AddSubAbility<Attack>(Hero, 3104)!;
        Tick(0.1f);
        // The victim is seen far off first and then comes near, which a leap needs.
        attack.CanAttack(CanAttackChecker.START_ATTACK, victim);
        victim.MoveTo(new Vector3(0, 0, 4.9f));
        Tick(0.1f);
        Assert.Equal(isInReach, attack.CanAttack(CanAttackChecker.START_ATTACK, victim).IsOk);
        // Begun even when CanAttack said no; then the victim must stay unhurt.
        Strike(attack, victim);
        Assert.Equal(isInReach, victim.Life!.CurrentHp < victim.Life.MaxHp);
        // Full health in both cases shows that the hero did not land on spikes.
        Assert.Equal(Hero.Life!.MaxHp, Hero.Life.CurrentHp);
    }

    /// <summary>
    /// The hero stands at Z 2 and the monster at 2 + distance, so distance 6 puts it at Z 8.
    /// </summary>
    private Creature Meet(int weapon, int distance, int monster = DustGhoul)
    {
        OpenHall(11, 9, weapon);
        Hero.MoveTo(new Vector3(0, 0, 2));
        return Stand(0, 2 + distance, monster);
    }

    private void Strike(Attack attack, BattleObject target)
    {
        attack.BeginAt(target);
        Tick(5);
    }
}
