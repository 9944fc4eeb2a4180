using Varrowmede.Battle;
using Varrowmede.Data;

namespace Varrowmede.Ability.Attacks;

/// <summary>To touch a monster hurts.</summary>
public sealed class CollideAttack() : SharedTouchAttack(TempInfoKey.COLLIDE_LAST_ATTACK)
{
    /// <summary>A dash puts its own in this place for a while. Null: to touch the owner is harmless.</summary>
    public Damage? Damage { get; set; }

    protected override float Interval => KTableUtil.GameConfig.TouchDamageTime;

    protected override Damage? TouchDamage => Damage;
}
