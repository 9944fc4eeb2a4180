/*
 * Checks two skills that raise the hero's damage step by step, one by enemies killed and one by
 * shots at the same target. Each test notes the damage before, sends kills or shots one at a time
 * and compares the damage after each with a multiple of the old value. Meet places the scarecrows
 * that serve as victims.
 */
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Passives;

public sealed class PromotionTests : FightTest
{
    private const int StrongTea = 414;

    private float Attack => Hero.Property!.GetFloat(PName.Damage);

    [Fact]
    public void Every_second_enemy_gone_strengthens_for_good()
    {
        Open(".......", ".......", ".......");
        var skill = new CfgKillMonsterPromotedProperties { Id = 9, KillNum = 2, BuffId = StrongTea };
        skill.Build(Hero);
        Tick();
        var before = Attack;
        // Two kills are needed for one gain of 0.18. The enemy that disappears in between does not
        // count, or the gain would come one step too early.
        foreach (var (reason, gains) in (ReadOnlySpan<(DestroyBattleObjectReason, int)>)
            [(DestroyBattleObjectReason.KILLED, 0), (DestroyBattleObjectReason.DISAPPEAR, 0),
            (DestroyBattleObjectReason.KILLED, 1)])
        {
            Scene.DestroyBattleObject(Meet(new Cell(3, 2)), reason);
            Assert.Equal(before * (1 + (0.18f * gains)), Attack, 2);
        }

        // The hero is calculated anew and the skill built again; the 1.18 must come back from the
        // data of the run, without another kill.
        Scene.BattleGameData.PrepareForSkillRestore();
        Scene.BattleGameData.ReCalcHero();
        skill.Build(Hero);
        Assert.Equal(before * 1.18f, Attack, 2);
    }

    [Fact]
    public void A_grudge_grows_while_nothing_comes_between()
    {
        Open(".......", ".......", "...#...", ".......");
        Hero.MoveTo(Scene.Map.PositionOfCoordinate(new Cell(1, 0)));
        Scene.AddSkill(452, recordHistroy: false, isRestore: false);
        var (a, b) = (Meet(new Cell(1, 3)), Meet(new Cell(5, 3)));
        var before = Attack;
        // The first shot at a target gives nothing and each further one 0.06. A shot at nobody
        // starts the count again. The stone lies on the line from the hero to b, so b never gives
        // a stack.
        foreach (var (target, stacks) in (ReadOnlySpan<(Creature?, int)>)
            [(a, 0), (a, 1), (a, 2), (null, 0), (a, 0), (a, 1), (b, 0), (b, 0)])
        {
            Scene.Bus.Send(BattleEvents.OnBattleObjectShoot.Create(Hero, target, 1));
            Assert.Equal(before * (1 + (0.06f * stacks)), Attack, 2);
        }
    }

    private Creature Meet(Cell place)
    {
        var made = Scene.CreateMonster(place, Scarecrow)!;
        Tick(0.2f);
        return made;
    }
}
