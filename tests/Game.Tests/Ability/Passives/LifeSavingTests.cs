/*
 * Tries the abilities that keep the hero from dying, with a monster as the source of the blows.
 * Strike deals the damage, and a test then compares health or asks the scene whether the player is
 * dead. A blow of 9999 stands for certain death, so survival must come from the ability under
 * test.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Data;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Passives;

public sealed class LifeSavingTests : FightTest
{
    private readonly Creature monster;

    public LifeSavingTests()
    {
        OpenHall(5, 4);
        monster = Stand(2, 3);
    }

    private Life Life => Hero.Life!;

    [Fact]
    public void A_second_wind_comes_once_and_spares_the_hero_for_a_while()
    {
        Scene.AddSkill(406, recordHistroy: true, isRestore: false);
        Tick();
        Strike(9999);
        // Half of the maximum comes back, rounded up when it is odd.
        Assert.Equal((Life.MaxHp + 1) / 2, Life.CurrentHp);
        // Sparing lasts beyond 2.9 s and is over by 3.1 s. The skill has already left the list of
        // added skills, so the third blow kills.
        Tick(2.9f);
        Strike(9999);
        Assert.False(Scene.PlayerDead);
        Assert.DoesNotContain(406, Scene.BattleGameData.AddedRawSkills);

        Tick(0.2f);
        Strike(9999);
        Assert.True(Scene.PlayerDead);
    }

    [Fact]
    public void A_skill_that_was_given_away_and_learned_again_is_as_good_as_new()
    {
        const int potLids = 423;
        Scene.AddSkill(potLids, recordHistroy: true, isRestore: false);
        // A 7 is written into the skill's stored data as a trace of use. Giving the skill away
        // must drop that record, so loading it again starts at 0.
        Assert.Single(Scene.BattleGameData.BasicSerializedData.SkillRunningDatas).IntParam1 = 7;
        Scene.OnSkillExchangeSkill(potLids, KTableManager.GetSkillByID(401)!);
        Tick(0.2f);
        Assert.Equal(0, Scene.LoadSkillRunningData(Hero, potLids).IntParam1);
    }

    [Theory]
    [InlineData(0.9f, true)]
    [InlineData(0.5f, false)]
    public void A_last_blow_is_undone_for_the_healthy(float share, bool isSaved)
    {
        new CfgUndead { Id = 9, LifePct = 0.8f }.Build(Hero);
        Tick();
        Life.SetCurrentHpImmediatelyByPercent(share);
        var before = Life.CurrentHp;
        Strike(9999);
        Assert.Equal((isSaved, isSaved ? before : 0), (!Scene.PlayerDead, Life.CurrentHp));
        Tick(0.8f);
        // His health still meets the threshold, but the rescue does not come again after 0.8 s.
        Strike(9999);
        Assert.True(Scene.PlayerDead);
    }

    [Fact]
    public void A_bubble_comes_and_goes()
    {
        // The bubble covers 0 to 1 s, leaves a gap of 2 s and returns at 3 s. Blows at 0.5, 1.5,
        // 2.5 and 3.5 s fall well inside these spans, away from the moments of change.
        new CfgInvincibility { Duration = 1, Interval = 2 }.Build(Hero);
        var hurts = new List<bool>();
        for (var i = 0; i < 4; i++)
        {
            Tick(i == 0 ? 0.5f : 1);
            var before = Life.CurrentHp;
            Strike(10);
            hurts.Add(Life.CurrentHp < before);
        }

        Assert.Equal([false, true, true, false], hurts);
    }

    private void Strike(int damage) => Life.Hurt(monster, Damage.Direct(DamageType.MELEE, damage), Vector3.UnitZ);
}
