/*
 * Adds shots to the attacks an owner already has by rewriting their lists of emitters; it makes no
 * ability of its own. Build goes through the fixed casting attacks, skips those that ignore this
 * kind of addition, and changes the rest by group. Front and side shots gain a line in the
 * emitters they have, and sides are created when there are none. Diagonal shots gain a new pair
 * each time, and all pairs are spread anew.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Projectiles;

namespace Varrowmede.Ability.Attacks;

/// <summary>More shots with every attack: one more in front, or into other directions.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgAddAttackDirection : SkillConfig
{
    public EmitterGroup Group { get; init; }

    /// <summary>How much weaker shots side by side are for every one more.</summary>
    public float Damping { get; init; } = 0.25f;

    private IgnoreFixedCastingSkill IgnoredAs => Group switch
    {
        EmitterGroup.SIDE => IgnoreFixedCastingSkill.SideAddAttack,
        EmitterGroup.DIAGONAL => IgnoreFixedCastingSkill.DiagonalAddAttack,
        _ => IgnoreFixedCastingSkill.FrontAddAttack,
    };

    public override AbilityBase? Build(BattleObject owner)
    {
        foreach (var attack in owner.GetAbilities<FixedCastingAttack>())
        {
            if (attack.CastingConfig.IgnoreCastingSkills.HasFlag(IgnoredAs))
                continue;

            if (Group == EmitterGroup.DIAGONAL)
                AddDiagonal(attack.Emitters);
            else if (!AddLine(attack.Emitters, Group))
                AddSides(attack.Emitters);
            // Only lines in front set the damping; side and diagonal additions leave the attack's
            // value as it was.
            if (Group == EmitterGroup.FRONT)
                attack.DampingMultiLine = Damping;
        }

        return null;
    }

    /// <summary>One more side by side in all emitters of a group; false when there is none.</summary>
    private static bool AddLine(List<BulletEmitter> emitters, EmitterGroup group)
    {
        // Front counts as found from the start, so that Build never falls back to adding sides for
        // it.
        var found = group == EmitterGroup.FRONT;
        for (var i = 0; i < emitters.Count; i++)
        {
            if (emitters[i].Group != group)
                continue;

            emitters[i] = emitters[i] with { LineCount = emitters[i].LineCount + 1 };
            found = true;
        }

        return found;
    }

    private static void AddSides(List<BulletEmitter> emitters)
    {
        var count = VolleysInFront(emitters);
        emitters.Add(new BulletEmitter(-90, BulletCount: count, Group: EmitterGroup.SIDE));
        emitters.Add(new BulletEmitter(90, BulletCount: count, Group: EmitterGroup.SIDE));
    }

    /// <summary>Two more, and all of them spread evenly between the front and the sides.</summary>
    private static void AddDiagonal(List<BulletEmitter> emitters)
    {
        // The new pair takes over the line count of the first diagonal emitter, or 1 when it is
        // the first pair.
        var lines = emitters.Find(emitter => emitter.Group == EmitterGroup.DIAGONAL)?.LineCount ?? 1;
        var added = new BulletEmitter(BulletCount: VolleysInFront(emitters), LineCount: lines, Group: EmitterGroup.DIAGONAL);
        emitters.Add(added);
        emitters.Add(added);

        // One pair gives 90 / 2 = 45 degrees, two pairs 90 / 3 = 30. Whole-number division rounds
        // down: three pairs get 22, not 22.5.
        var step = 90 / ((emitters.Count(emitter => emitter.Group == EmitterGroup.DIAGONAL) / 2) + 1);
        var place = 0;
        for (var i = 0; i < emitters.Count; i++)
        {
            if (emitters[i].Group != EmitterGroup.DIAGONAL)
                continue;

            // Two neighbours in the list share an angle with opposite signs: with two pairs,
            // places 0 to 3 become 30, -30, 60 and -60.
            var angle = ((place / 2) + 1) * step;
            emitters[i] = emitters[i] with { Direction = place++ % 2 == 0 ? angle : -angle };
        }
    }

    /// <summary>
    /// New emitters copy this count to fire as many volleys as the last front emitter; without one
    /// it is 1.
    /// </summary>
    private static int VolleysInFront(List<BulletEmitter> emitters) =>
        emitters.FindLast(emitter => emitter.Group == EmitterGroup.FRONT)?.BulletCount ?? 1;
}
