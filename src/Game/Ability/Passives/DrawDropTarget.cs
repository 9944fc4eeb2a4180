/*
 * Lays a mark on the ground for each object announced by CreateDropTarget and takes it away when
 * that object is destroyed. The marks dictionary links the two events, and DestroyAbility clears
 * whatever is still in it.
 */
using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;

namespace Varrowmede.Ability.Passives;

/// <summary>Marks the ground below whatever falls, as long as it falls.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDrawDropTarget : SkillConfig
{
    /// <summary>The effect that marks it.</summary>
    public string Template { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<DrawDropTarget>(owner).With(this);
}

public sealed class DrawDropTarget : Passive<CfgDrawDropTarget>
{
    private readonly Dictionary<BattleObject, FxEffect> marks = [];

    protected override void Start()
    {
        Listen<BattleEvents.CreateDropTarget>(sent => Mark(sent.obj));
        Listen<BattleEvents.OnBattleObjectDestroy>(gone =>
        {
            if (marks.Remove(gone.obj, out var mark))
                mark.Remove();
        });
    }

    protected internal override void DestroyAbility()
    {
        // Once the ability is gone nobody would hear of the objects still falling, and their marks
        // would stay.
        foreach (var mark in marks.Values)
            mark.Remove();
        base.DestroyAbility();
    }

    private void Mark(BattleObject falling)
    {
        var size = falling.Node.Scale.X;
        // Multiplying by (1, 0, 1) sets the height to 0: (4, 7, 2) is marked at (4, 0, 2).
        marks[falling] = Effect.LoadFx(Config.Template).To(falling.Position * new Vector3(1, 0, 1)).Scale(size);
    }
}
