/*
 * Checks from both sides that a hero pressed against a stone sees an enemy diagonally past it and
 * also hits him.
 */
using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Game.Tests.Battle;

namespace Varrowmede.Game.Tests.Ability.Controllers;

public sealed class AimTests : FightTest
{
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    public void Whoever_leans_against_a_stone_hits_whom_he_sees_past_it(int side)
    {
        Open(".......", ".......", ".......", ".......", ".......", "...#...", ".......", ".......");
        // Rows are written from the far end to the near one, so the sixth of eight is row 2
        // counted from 0.
        var stone = Scene.Map.PositionOfCoordinate(new(3, 2));
        Hero.MoveTo(stone + new Vector3(side * 1.2f, 0, 0));
        Hero.Move(new Vector3(-side, 0, 0));
        // The enemy ends up 0.4 beyond the stone's middle on the other side, so the line of fire
        // passes close to its edge.
        var victim = Stand(Hero.Position.X - (side * 1.6f), stone.Z + 5);
        (HaveWills, Hero.Soul!.Active) = (true, true);
        Tick(1.5f);

        Assert.False(((SoulPlayer)Hero.Soul).IsTargetHidden);
        Assert.True(victim.Life!.CurrentHp < victim.Life.MaxHp);
    }
}
