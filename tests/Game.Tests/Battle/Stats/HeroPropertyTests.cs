/*
 * Checks how flat and percentage changes combine on a hero's numbers and which way each result is
 * rounded, which differs between the methods.
 */
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Meta;

namespace Varrowmede.Game.Tests.Battle.Stats;

public sealed class HeroPropertyTests
{
    /// <summary>
    /// The flat change comes before the share: (100 + 10.5) * 1.1 = 121.55, read as 121, while the
    /// base stays 100. Shares add up and don't multiply, so two of 0.2 give the speed 1.4 and not
    /// 1.44, even on a base of 0.
    /// </summary>
    [Fact]
    public void Changes_add_up_on_the_base()
    {
        var hero = new HeroProperty();
        hero.Set(PName.MaxHp, 100);
        hero.Set(PName.MoveSpeed, 0);
        hero.AdjustByValue(PName.MaxHp, 10.5f);
        hero.AdjustByPencentage(PName.MaxHp, 0.1f);
        hero.AdjustByPencentage(PName.MoveSpeed, 0.2f);
        hero.AdjustByPencentage(PName.MoveSpeed, 0.2f);
        Assert.Equal((121, 100), (hero.GetInt(PName.MaxHp), hero.GetBaseValueInt(PName.MaxHp)));
        Assert.Equal(1.4f, hero.GetFloat(PName.MoveSpeed));
    }

    /// <summary>
    /// (3 + 2) * 1.5 = 7.5, cut to 7.
    /// </summary>
    [Fact]
    public void A_single_number_keeps_its_changes_apart()
    {
        var lives = new DirectAndPercentageChangeInt(3);
        lives.ModifyValue(2);
        lives.ModifyPercentage(0.5f);
        Assert.Equal((7, "7", 3), (lives, lives.ToString(), lives.BasicValue));
    }

    /// <summary>
    /// 0.4 of a point becomes 1, a share of 0 counts as a loss and gives -1, and -50.5 is cut
    /// towards zero.
    /// </summary>
    [Theory]
    [InlineData(100, 0.004f, 1)]
    [InlineData(100, 0, -1)]
    [InlineData(101, -0.5f, -50)]
    public void A_share_of_health_is_at_least_a_point(int health, float share, int points)
    {
        var hero = new HeroProperty();
        hero.Set(PName.MaxHp, health);
        Assert.Equal(points, hero.GetPercentOfMaxHp(share));
    }

    /// <summary>
    /// Rounds down, also below zero: 10.5 gives 10, 7.5 gives 7, but -1.5 gives -2.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0, 10, 10)]
    [InlineData(0, -0.25f, 10, 7)]
    [InlineData(0, 0.5f, -1, -2)]
    public void Equipment_raises_whole_numbers_downwards(float flat, float share, int origin, int expected)
    {
        Dictionary<HeroPropertyType, float> sums = new() { [HeroPropertyType.DEF] = flat, [HeroPropertyType.DEF_PCT] = share };
        Assert.Equal(expected, PName.DefAll.ApplyEquipment(sums, origin));
    }
}
