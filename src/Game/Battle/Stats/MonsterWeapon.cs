using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Stats;

/// <summary>The weapon of whoever has none: it changes nothing about a hit.</summary>
public sealed class MonsterWeapon : IWeapon
{
    public int Id => 0;

    public int AttackSkill { get; set; }

    public int[] ExtraSkillId => [];

    public int OffhandSkill => 0;

    public float SkillAttackScale { get; set; } = 1;

    public WeaponType Type => WeaponType.NULL;

    public int BulletOffset => 0;

    public (string Hit, string Kill) HitFx => ("", "");

    public Knockback GetKnockbackInfo(float distanceFactor, float stunFactor) => default;
}
