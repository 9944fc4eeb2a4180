/*
 * Checks effects that wait for a trigger, such as lost health, a debuff or a new level. Each test
 * builds a config on the hero, lets a tick pass and then causes the trigger through his life or
 * the event bus. The constructor opens the hall and places one monster that the tests share. For
 * the order of triggers a probe writes its trigger's name into the log.
 */
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Runtime.Events;
using Varrowmede.Util.Expressions;

namespace Varrowmede.Game.Tests.Ability.Passives;

public sealed class TriggeredEffectTests : FightTest
{
    private readonly List<string> log = [];
    private readonly Creature monster;

    public TriggeredEffectTests()
    {
        OpenHall(5, 4);
        monster = Stand(2, 3);
    }

    private float Attack => Hero.Property!.GetFloat(PName.Damage);

    [Fact]
    public void Each_waits_for_its_own_trigger_in_the_order_of_gaining()
    {
        foreach (var trigger in (EffectTrigger[])
            [EffectTrigger.LIEF_CHANGED, EffectTrigger.HURT, EffectTrigger.LIEF_CHANGED,
            EffectTrigger.CRITICAL, EffectTrigger.DODGE, EffectTrigger.LV_UP])
            new CfgProbe { Trigger = trigger, Log = log }.Build(Hero);
        Tick();

        Hero.Life!.Hurt(monster, Damage.Direct(DamageType.MELEE, 100), Vector3.UnitZ);
        // HURT comes first although a LIEF_CHANGED probe was gained earlier: the order of gaining
        // counts only among effects with the same trigger.
        Assert.Equal(["HURT", "LIEF_CHANGED", "LIEF_CHANGED"], log);
        log.Clear();
        Hero.Life.Heal(10);
        // The monster dodges here, not the hero, so his DODGE probe has to stay silent.
        Scene.Bus.Send(BattleEvents.Dodge.Create(monster));
        Scene.Bus.Send(BattleEvents.LevelUp.Create());
        Assert.Equal(["LIEF_CHANGED", "LIEF_CHANGED", "LV_UP"], log);
    }

    [Fact]
    public void Strength_follows_the_lost_health()
    {
        var full = Attack;
        new CfgPropertyEffectByLife
        {
            // With half the health lost this gives 0.6 * 0.5 = 0.3, so damage is 1.3 times the
            // full value; after healing a quarter it is 0.6 * 0.25 = 0.15.
            AdjType = PropertyAdjType.BUFF_DAMAGE, Formula = Expression.Parse("0.6 * hp_loss / hp_total"),
        }.Build(Hero);
        Tick();
        Assert.Equal(full, Attack);
        Hero.Life!.SetCurrentHpImmediatelyByPercent(0.5f);
        Assert.Equal(full * 1.3f, Attack, 2);
        Hero.Life.HealByPercentage(0.25f);
        Assert.Equal(full * 1.15f, Attack, 2);
        Hero.Life.FullHp();
        Assert.Equal(full, Attack, 2);
    }

    [Fact]
    public void Every_enemy_in_trouble_has_other_numbers_for_as_long()
    {
        new CfgPropertyEffectByDebuff { AffectEnemy = true, Properties = [new(PropertyAdjType.BUFF_DAMAGE, -0.5f)] }.Build(Hero);
        Tick();
        var other = Stand(3, 3);
        other.Property!.Set(PName.Damage, 10);
        // Round numbers make the halving easy to read: 10 becomes 5.
        monster.Property!.Set(PName.Damage, 10);
        Tell(monster, DebuffType.FIRE);
        Tell(other, DebuffType.FREEZE);
        // The monster is told of trouble twice, but the reduction may apply only once: 5, not
        // less. It ends when the states are NULL, and only for the one who was told so.
        Tell(monster, DebuffType.FIRE | DebuffType.FREEZE);
        Assert.Equal((5, 5), Attacks());
        Tell(other, DebuffType.NULL);
        Assert.Equal((5, 10), Attacks());

        void Tell(Creature who, DebuffType states) => Scene.Bus.Send(BattleEvents.OnDebuffChanged.Create(who, states));

        (float, float) Attacks() => (monster.Property.GetFloat(PName.Damage), other.Property.GetFloat(PName.Damage));
    }

    [Fact]
    public void Levels_gained_before_the_hero_was_made_anew_still_count()
    {
        var skill = new CfgLevelUpEnhanceBaseProperty { Id = 9, DamagePercent = 0.1f };
        var before = Attack;
        skill.Build(Hero);
        Tick();
        Assert.Equal(before, Attack);
        Scene.Bus.Send(BattleEvents.LevelUp.Create());
        Assert.Equal(before * 1.1f, Attack, 2);

        // Raises the level without an event. The rebuilt skill has to count the 3 levels from the
        // saved data, giving 1.3; the earlier event, which left that number alone, must not make
        // it 1.4.
        Scene.BattleGameData.BasicSerializedData.PlayerLevel += 3;
        Scene.BattleGameData.PrepareForSkillRestore();
        Scene.BattleGameData.ReCalcHero();
        skill.Build(Hero);
        Assert.Equal(before * 1.3f, Attack, 2);
    }

    private sealed record CfgProbe : TriggeredConfig
    {
        public EffectTrigger Trigger { get; init; }

        public required List<string> Log { get; init; }

        protected override TriggeredEffect CreateEffect() => new Probe(Trigger, Log);
    }

    /// <summary>
    /// Does nothing but write down its trigger. The probes of a test share one list, so the list
    /// shows the order in which they were called.
    /// </summary>
    private sealed class Probe(EffectTrigger trigger, List<string> log) : TriggeredEffect
    {
        public override EffectTrigger Trigger => trigger;

        protected override void OnTrigger(KGameEvent? happened) => log.Add(trigger.ToString());
    }
}
