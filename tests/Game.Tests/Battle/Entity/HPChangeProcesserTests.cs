/*
 * Checks how a hit turns into a loss of health. The constructor places an attacker and a victim; a
 * test sets their properties, chooses the process flags and reads the outcome from one result
 * object that Hurt fills. That object is used again by the next call, so it has to be read in
 * between.
 */
using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;

namespace Varrowmede.Game.Tests.Battle.Entity;

public sealed class HPChangeProcesserTests : FightTest
{
    private readonly Creature ghoul;
    private readonly Creature victim;
    private readonly HPChangeProcessResult result = new();

    public HPChangeProcesserTests()
    {
        Open("...", "...", "...");
        ghoul = Scene.CreateMonster(new Cell(0, 2), 1101)!;
        victim = Scene.CreateMonster(new Cell(2, 2), 1102)!;
    }

    [Theory]
    // defences come before shares, and nothing that gets through costs less than 1
    [InlineData(10, 0, 0, 0, -10)]
    [InlineData(100, 10, 20, 0.5f, -35)]
    [InlineData(10, 5, 8, 0, -1)]
    // halves go to the even number
    [InlineData(2.5f, 0, 0, 0, -2)]
    [InlineData(3.5f, 0, 0, 0, -4)]
    public void Defences_lessen_a_hit(float value, int defence, int meleeDefence, float reduction, int expected)
    {
        // For example 100 - 10 - 20 = 70, halved to 35; and 10 - 5 - 8 falls below zero and is
        // raised to 1.
        victim.Property!.Set(PName.DefAll, defence);
        victim.Property.Set(PName.DefMelee, meleeDefence);
        victim.Property.Set(PName.DamageReduceMelee, reduction);
        // Must not matter to a melee hit; if it counted, the cases would shrink to 1.
        victim.Property.Set(PName.DefRanged, 1000);
        Hurt(Damage.Direct(DamageType.MELEE, value), DamageProcess.REDUCE);
        Assert.Equal(expected, result.HpChange);
    }

    [Theory]
    [InlineData(0.5f, 150)]
    [InlineData(-0.8f, 100)]
    public void A_critical_blow_is_never_weaker_than_a_plain_one(float multiplier, int expected)
    {
        // 0.5 makes 100 into 150, while -0.8 would leave 20 and is held at the plain 100.
        ghoul.Property!.Set(PName.CriticalMultiplier, multiplier);
        Hurt(Damage.Regular(DamageType.RANGED, 100), DamageProcess.CRITICAL | DamageProcess.CRITICALCERTAINLY);
        Assert.True(result.IsCritical);
        Assert.Equal((-expected, -expected), (result.HpChange, result.HeadshotCriticalHpChange));
    }

    [Fact]
    public void What_blocks_a_hit_has_an_order()
    {
        // Dodging is certain, but only works where its flag is given. Invincibility goes before
        // absorbing, and a dodge before a head shot.
        victim.Property!.Set(PName.Dodge, 1);
        Hurt(Damage.Regular(DamageType.RANGED, 5), DamageProcess.INVINCIBILITY | DamageProcess.ABSORT | DamageProcess.HIDE_PROMPT);
        Assert.True(result is { IsInvincibility: true, IsAbsorb: false, HidePrompt: true, HpChange: 0 });
        Hurt(Damage.Regular(DamageType.RANGED, 5), DamageProcess.DODGE | DamageProcess.HEAD_SHOT);
        Assert.True(result is { IsDodge: true, IsHeadshot: false, HpChange: 0 });
    }

    [Fact]
    public void A_hero_with_little_health_is_spared()
    {
        Hero.Life!.SetCurrentHpImmediatelyByPercent(0.3f);
        HPChangeProcesser.Hurt(ghoul.Property!, Hero, Damage.Direct(DamageType.MELEE, 500), Flags(DamageProcess.NONE), result);
        // The 500 are cut to a tenth of MaxHp.
        Assert.Equal(-Hero.Life.MaxHp / 10, result.HpChange);
    }

    private static DamageProcessWrapper Flags(DamageProcess flags)
    {
        var wrapper = DamageProcessWrapper.Direct();
        // REDUCE goes first, so that defences work only where a test asks for them; removing it
        // after Add would also take away the one asked for.
        wrapper.Remove(DamageProcess.REDUCE);
        wrapper.Add(flags);
        return wrapper;
    }

    private void Hurt(Damage damage, DamageProcess flags) =>
        HPChangeProcesser.Hurt(ghoul.Property!, victim, damage, Flags(flags), result);
}
