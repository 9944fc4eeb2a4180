namespace Varrowmede.Data.Battle;

[Flags]
public enum WeaponType
{
    NULL = 0,
    RIFLE = 2,
    PISTOL = 4,
    SNIPER = 8,
    EXPLOTION = 16,
    LASER = 32,
    SHOTGUN = 64,
    THROW = 128,
    MELEE = 256,
    BOW = 512,
}

/// <summary>How a hit moves its target, and how long it stuns.</summary>
public readonly record struct Knockback(float Distance, float Time, float StunTime);

/// <summary>A weapon as a fight sees it.</summary>
public interface IWeapon
{
    int Id { get; }

    int AttackSkill { get; }

    int[] ExtraSkillId { get; }

    int OffhandSkill { get; }

    /// <summary>What a hit counts, in parts of the hero's attack.</summary>
    float SkillAttackScale { get; }

    WeaponType Type { get; }

    int BulletOffset { get; }

    /// <summary>The effect of a hit, and of one that ends it.</summary>
    (string Hit, string Kill) HitFx { get; }

    /// <summary>The target's own factors are added to 1.</summary>
    Knockback GetKnockbackInfo(float distanceFactor, float stunFactor);
}
