/*
 * Compares whole fights as text. Fight opens a new hall, gives the skill a number of times and
 * collects named facts: first the hero's numbers, then what his shots do, at last what happens
 * when somebody falls. Differences keeps only the facts that changed against a fight without the
 * skill, and the theory compares that text with the expected one. The steps build on each other,
 * and the one that kills and strikes the hero down has to come last.
 */
using System.Globalization;
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability;

/// <summary>
/// Gains every skill once and as often as it can be gained, lets the hero shoot, and tells in what he and his next volley
/// differ from a hero without it.
/// </summary>
public sealed class SkillTests : FightTest
{
    /// <summary>
    /// The first text is for one pick, the second for the most picks, and it is needed only where a
    /// skill can be picked more than once. "shots" has one damage factor for each bullet. "hurts"
    /// has the loss of the three in the row and then of the one at the side, in multiples of the
    /// hero's base damage.
    /// </summary>
    [Theory]
    [InlineData(401, "health 480 of 600")]
    [InlineData(402, "shots 0.85 0.85, hurts 1.68 0 0 0", "shots 0.7 0.7 0.7, hurts 2.1 0 0 0")]
    [InlineData(403, "shots 1 1 1, hurts 1 0 0 1", "shots 1 1 1 1 1, hurts 1 0 0 2")]
    [InlineData(404, "shots 1 1 1", "shots 1 1 1 1 1")]
    [InlineData(405, "shots 1 1, hurts 2 0 0 0")]
    [InlineData(406, "gets up with 300")]
    [InlineData(407, "off the wall 0.8")]
    [InlineData(408, "shots 0.6, hurts 1 0.6 0.6 0")]
    [InlineData(409, "shots 1.25, hurts 1 1.24 1.24 0")]
    [InlineData(410, "hurts 2.08 0 0 0")]
    [InlineData(411, "their pace 0.85")]
    [InlineData(412, "hurts 1.4 0.4 0.4 0")]
    [InlineData(413, "hurts 1 0.5 0 0")]
    [InlineData(414, "hurts 1.18 0 0 0", "hurts 1.72 0 0 0")]
    [InlineData(415, "attack speed 2.88", "attack speed 4")]
    [InlineData(416, "health 360 of 720", "health 480 of 960")]
    [InlineData(417, "critical 0.21", "critical 0.53")]
    [InlineData(418, "speed 4.03, dodge 0.05", "speed 4.46, dodge 0.1")]
    [InlineData(419, "takes 86", "takes 58")]
    [InlineData(420, "magazine 24", "magazine 36")]
    [InlineData(421, "reload 0.86", "reload 0.48")]
    [InlineData(422, "hurts 1 0 0 2.1", "hurts 1 0 0 6.3")]
    [InlineData(423, "lids 2", "lids 4")]
    [InlineData(424, "a fall hurts 1.1")]
    [InlineData(425, "a fall heals 8", "a fall heals 22")]
    [InlineData(426, "lids 1")]
    [InlineData(432, "hurts 2 2 2 0")]
    [InlineData(433, "hurts 1.18 0 0 0, off the wall 0.06")]
    [InlineData(436, "hurts 1 0 0 1", "hurts 1 0 0 3")]
    [InlineData(437, "shots 1.12, hurts 1.12 0 0 0")]
    [InlineData(448, "hurts 1.3 0 0 0")]
    [InlineData(450, "hurts 1.26 0 0 0")]
    [InlineData(454, "dodge 0.1")]
    [InlineData(455, "shots 1.26, hurts 1.26 0 0 0")]
    [InlineData(456, "gets up with 600")]
    [InlineData(460, "critical 0.13")]
    [InlineData(461, "hurts 1.48 0 0 0, off the wall 0.32")]
    [InlineData(463, "off the wall 0.5")]
    [InlineData(468, "takes 0, gets up with 600")]
    [InlineData(480, "their pace 0.7, hurts 1.16 0 0 0")]
    public void The_next_volley_is_another(int skill, string once, string? most = null)
    {
        // No picks at all: the fight that the others are measured against.
        var plain = Fight(skill, 0);
        Assert.Equal(once, Differences(plain, Fight(skill, 1)));
        var picks = KTableManager.GetSkillByID(skill)!.MaxPickTimes;
        if (picks > 1)
            Assert.Equal(most, Differences(plain, Fight(skill, picks)));
    }

    /// <summary>
    /// Each fight collects the same names, so the lookup cannot miss. The facts come out in the
    /// order they were put in, which the expected texts follow: "their pace" stands before "hurts".
    /// </summary>
    private static string Differences(Dictionary<string, string> before, Dictionary<string, string> after) =>
        string.Join(", ", after.Where(fact => before[fact.Key] != fact.Value).Select(fact => $"{fact.Key} {fact.Value}"));

    /// <summary>
    /// Two digits and a point whatever the machine's language, so that the expected texts fit
    /// everywhere. A smaller change than that can disappear.
    /// </summary>
    private static string Text(float number) => MathF.Round(number, 2).ToString(CultureInfo.InvariantCulture);

    /// <summary>Three stand in a row before the hero, one at his side.</summary>
    private Dictionary<string, string> Fight(int skill, int times)
    {
        OpenHall(13, 13);
        Hero.MoveTo(new Vector3(0, 0, 1));
        Hero.TurnTo(Vector3.UnitZ);
        // Critical hits and scattered shots would make the numbers differ from run to run. The 1
        // taken here is added again where "critical" is written down.
        Hero.Property!.AdjustByValue(PName.Critical, -1);
        Hero.Property.SetFloat(PropertyAdjType.BULLET_DITHER_SCALE, 0);
        // Half the health leaves room for healing to show: 300 of 600 without a skill, 480 of 600
        // with 401.
        Hero.Life!.SetCurrentHpImmediatelyByPercent(0.5f);
        Creature[] others =
        [
            Meet(new Vector3(0, 0, 7.2f)), Meet(new Vector3(0, 0, 8.4f)), Meet(new Vector3(0, 0, 9.6f)),
            Meet(new Vector3(1.3f, 0, 2.2f)),
        ];
        Tick(0.3f);
        for (var i = 0; i < times; i++)
            Scene.AddSkill(skill, recordHistroy: true, isRestore: false);
        Tick(0.1f);

        var facts = new Dictionary<string, string>
        {
            ["health"] = $"{Hero.Life.CurrentHp} of {Hero.Life.MaxHp}",
            ["critical"] = Text(Hero.Property.GetFloat(PName.Critical) + 1),
            ["speed"] = Text(Hero.Property.GetFloat(PName.MoveSpeed)),
            ["dodge"] = Text(Hero.Property.GetFloat(PName.Dodge)),
            ["attack speed"] = Text(Hero.Property.AttackSpeed),
            ["lids"] = Text(CountShields(Hero.Node)),
        };
        LookAtShots(others, facts);
        LookAtEnds(others, facts);
        return facts;
    }

    private void LookAtShots(Creature[] others, Dictionary<string, string> facts)
    {
        var magazine = Hero.GetAbility<CartridgeHolder>()!;
        facts["magazine"] = Text(magazine.MaxBulletCount);
        // One bullet is left, so the volley empties the magazine and the reload can be timed from
        // the same start.
        magazine.CurBulletCount = 1;
        var start = Scene.Time;
        Shoot(others[0]);
        var shots = new List<Bullet>();
        for (var i = 0; i < 20; i++)
        {
            Tick();
            // Bullets appear over several ticks and stay for a while; Except lets each into the
            // list once.
            shots.AddRange(Scene.Objects.OfType<Bullet>().Except(shots));
        }

        facts["shots"] = string.Join(' ', shots.Select(shot => Text(shot.Damage.ScaleValue)));
        facts["their pace"] = Text(others[0].Property!.GetFloat(PName.MoveSpeed));
        // The limit of 5 seconds ends the wait if the magazine does not fill.
        while (magazine.CurBulletCount < magazine.MaxBulletCount && Scene.Time < start + 5)
            Tick();
        facts["reload"] = Text(Scene.Time - start);
        // Fills the time up to 3.5 seconds from the start, so that a quicker reload does not
        // shorten the time in which the monsters can be hurt.
        Tick(3.5f - (Scene.Time - start));
        facts["hurts"] = string.Join(' ', others.Select(Loss));

        // Wipes out the first volley. The next shot goes away from the row without a target, so
        // what the first monster loses now comes from a shot that bounced.
        Restore(others);
        Hero.TurnTo(-Vector3.UnitZ);
        Shoot(null);
        Tick(1);
        facts["off the wall"] = Loss(others[0]);
    }

    /// <summary>Somebody falls, and at last the hero.</summary>
    private void LookAtEnds(Creature[] others, Dictionary<string, string> facts)
    {
        var life = Hero.Life!;
        // Taken before the fall, since healing is the difference. The row is whole again too, so
        // the second monster's loss comes from the fall alone.
        var health = life.CurrentHp;
        Restore(others);
        Scene.DestroyBattleObject(others[0], DestroyBattleObjectReason.KILLED);
        facts["a fall heals"] = Text(life.CurrentHp - health);
        facts["a fall hurts"] = Loss(others[1]);

        health = life.CurrentHp;
        // A fixed blow of 100 shows protection directly: "takes 86" means that 14 were held back.
        life.Hurt(others[1], Damage.Direct(DamageType.MELEE, 100), Vector3.UnitZ);
        facts["takes"] = Text(health - life.CurrentHp);
        Tick(0.8f);
        life.FullHp();
        // More than he can bear even with full health. What is left afterwards is the health he
        // gets up with.
        life.Hurt(others[1], Damage.Direct(DamageType.MELEE, 9999), Vector3.UnitZ);
        facts["gets up with"] = Text(life.CurrentHp);
    }

    private void Shoot(Creature? target)
    {
        var attack = ((SoulPlayer)Hero.Soul!).CurrentWeapon!.Main!;
        // luck is on his side
        if (attack is IRepeatingAttack { Repetition.Times: > 0 } lucky)
            lucky.Repetition = lucky.Repetition with { Chance = 1 };
        attack.Option = Attack.AnimOption.NO_ANIM;
        attack.BeginAt(target);
    }

    private Creature Meet(Vector3 place)
    {
        var made = Scene.CreateMonster(place, Scarecrow)!;
        // So much health that no volley kills a monster and cuts its loss short. The pace of 1
        // below lets a slowed pace be read as a factor.
        made.Property!.Set(PName.MaxHp, 100000);
        made.Property.Set(PName.MoveSpeed, 1);
        Restore([made]);
        return made;
    }

    private static void Restore(Creature[] creatures) => Array.ForEach(creatures, static creature => creature.Life!.FullHp());

    /// <summary>
    /// Measured by the base value and not by the raised one, so that a skill that adds damage
    /// shows: 1.18 for one pick of 414.
    /// </summary>
    private string Loss(Creature monster) =>
        Text((monster.Life!.MaxHp - monster.Life.CurrentHp) / Hero.Property!.GetBaseValueFloat(PName.Damage));

    /// <summary>
    /// Goes through the whole tree below the node, since shields may hang at any depth.
    /// </summary>
    private static int CountShields(Node node) =>
        (node.Tag == BattleField.TAG_SHIELD ? 1 : 0) + node.Children.Sum(CountShields);
}
