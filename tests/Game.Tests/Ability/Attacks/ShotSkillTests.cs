using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Game.Tests.Battle;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Ability.Attacks;

/// <summary>What the next shot does after a skill was gained.</summary>
public sealed class ShotSkillTests : FightTest
{
    private const int DustGhoul = 1101;

    private readonly List<Creature> monsters = [];

    [Theory]
    [InlineData(0, 1, "1")]
    [InlineData(402, 2, "0.6 0.6 0.6")]
    [InlineData(403, 2, "1 1 1 1 1")]
    [InlineData(404, 2, "1 1 1 1 1")]
    public void More_shots_leave(int skill, int times, string damages)
    {
        var attack = Arm(skill, times);
        Shoot(attack);
        var shots = Shots().Select(shot => MathF.Round(shot.Damage.ScaleValue, 2));
        Assert.Equal(damages, string.Join(' ', shots.Select(scale => scale.ToString(System.Globalization.CultureInfo.InvariantCulture))));
    }

    [Theory]
    [InlineData(0, "1 0 0")]
    [InlineData(408, "1 0.6 0.6")]
    [InlineData(409, "1 0.7 0.7")]
    [InlineData(412, "1.4 0.4 0.4")]
    [InlineData(413, "1 0.5 0")]
    public void A_shot_hurts_more_than_one(int skill, string losses)
    {
        var attack = Arm(skill, 1, new Vector3(0, 0, 5), new Vector3(0, 0, 6.2f), new Vector3(0, 0, 7.4f));
        attack.TargetObject = monsters[0];
        Shoot(attack);
        Tick(1.5f);
        var damage = (float)Hero.Property!.GetFloat(Varrowmede.Battle.Stats.PName.Damage);
        var lost = monsters.Select(monster => (monster.Life!.MaxHp - monster.Life.CurrentHp) / damage);
        Assert.Equal(losses.Split(' ').Select(float.Parse), lost.Select(share => MathF.Round(share, 1)));
    }

    [Fact]
    public void A_shot_bounces_off_two_walls_and_ends_at_the_third()
    {
        Shoot(Arm(407, 1));
        var shot = Assert.Single(Shots());
        var turns = 0;
        var before = shot.Forward;
        while (!shot.IsGone && Scene.Time < 20)
        {
            Tick();
            turns += shot.IsGone || Vector3.Dot(before, shot.Forward) > 0 ? 0 : 1;
            before = shot.IsGone ? before : shot.Forward;
        }

        Assert.Equal(2, turns);
        Assert.Equal(0.64f, shot.Damage.ScaleValue, 0.01f);
    }

    private FixedCastingAttack Arm(int skill, int times, params Vector3[] places)
    {
        Open(".........", ".........", ".........", ".........", ".........", ".........", ".........", ".........", ".........");
        Hero.MoveTo(new Vector3(0, 0, 1));
        Hero.TurnTo(Vector3.UnitZ);
        monsters.AddRange(places.Select(place => Scene.CreateMonster(place, DustGhoul)!));
        var attack = SkillConfig.AddSubAbility<FixedCastingAttack>(Hero, 3101)!;
        Tick(0.3f);
        for (var i = 0; i < times; i++)
            Res.LoadConfig(skill)?.Build(Hero);
        Tick(0.1f);
        return attack;
    }

    private void Shoot(Attack attack)
    {
        attack.Option = Attack.AnimOption.NO_ANIM;
        attack.Active = true;
    }

    private List<Bullet> Shots() => [.. Scene.Objects.OfType<Bullet>()];
}
