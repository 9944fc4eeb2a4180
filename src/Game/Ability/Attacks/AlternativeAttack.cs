using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// One of several attacks by chance. It goes through them in turn, blow by blow, and begins the first whose draw succeeds.
/// </summary>
public sealed class AlternativeAttack : Attack
{
    private const int MostDraws = 49;

    private readonly List<(Attack Attack, float Chance)> attacks = [];
    private Attack? current;
    private int index;

    public override AttackConfigBase? Config => null;

    public override bool HasPendingAttack => current is { Active: true };

    /// <summary>Takes in an attack; a skill that made none is left out.</summary>
    public void AddAttack(Attack? attack, float chance)
    {
        if (attack != null)
            attacks.Add((attack, chance));
    }

    protected override void Hit(int index, int point)
    {
        current = Choose();
        current?.BeginAt(TargetObject);
    }

    protected override void OnDeactive()
    {
        if (current != null)
            current.Active = false;
        base.OnDeactive();
    }

    private Attack? Choose()
    {
        for (var draw = 0; draw < MostDraws && attacks.Count > 0; draw++)
        {
            var (attack, chance) = attacks[index++ % attacks.Count];
            if (GameUtils.Posibility(chance))
                return attack;
        }

        return null;
    }
}
