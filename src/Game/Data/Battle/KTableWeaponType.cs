using Varrowmede.Data.Meta;

namespace Varrowmede.Data.Battle;

/// <summary>How each kind of weapon fights. A weapon item names its row by its sub id.</summary>
public sealed class KTableWeaponType : KTable<int, KTableWeaponType.Entry>
{
    public override void AfterTablesLoaded()
    {
        foreach (var weapon in Entries)
        {
            weapon.SkillBlackSet = [.. ReadNumbers(weapon, weapon.ConflictSkill)];
            weapon.WeaponTypeBlackSet = [.. ReadNumbers(weapon, weapon.ConflictWeapon)];
        }
    }

    public sealed class Entry : KTableEntry, IWeapon
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [Asset("models/{0}")] public string Model { get; init; } = "";
        public WeaponType Type { get; init; }

        /// <summary>The set of poses that the hero holds it with.</summary>
        public string Action { get; init; } = "";
        [Asset("skills/{0}")] public int AttackSkill { get; init; }
        [Column("extra_skill_id{0}"), Asset("skills/{0}")] public int[] ExtraSkillId { get; } = new int[1];

        /// <summary>What the weapon adds to the hero while he holds it.</summary>
        [Column("property_type{0}")] public HeroPropertyType[] PropertyType { get; } = new HeroPropertyType[1];
        [Column("property_base{0}")] public float[] PropertyBase { get; } = new float[1];
        public float AttackSpeed { get; init; }
        public float KnockbackDistance { get; init; }
        public float KnockbackTime { get; init; }
        public float HitStiffTime { get; init; }
        public float SkillAttackScale { get; init; }

        /// <summary>The hands that hold it: 1 the right one, 2 the left one.</summary>
        public int[] WeaponPos { get; } = new int[2];

        /// <summary>Skills that are never offered to a hero with this weapon.</summary>
        [RowOf<KTableSkill>(IsDemand = true)] public string ConflictSkill { get; init; } = "";
        [RowOf<KTableWeaponType>] public string ConflictWeapon { get; init; } = "";
        [Asset("effects/{0}")] public string HitEffect { get; init; } = "";
        [Asset("effects/{0}")] public string HitEffectKill { get; init; } = "";

        /// <summary>Shots in the magazine; 0: it needs none.</summary>
        public int BulletCapacity { get; init; }
        public float ReloadingTime { get; init; }

        /// <summary>From how near the hero can pick it up.</summary>
        public float ResponseDistance { get; init; }
        [Asset("skills/{0}")] public int OffhandSkill { get; init; }

        /// <summary>Other than 0: its shots spread.</summary>
        public int BulletOffset { get; init; }

        public HashSet<int> SkillBlackSet { get; internal set; } = [];

        public HashSet<int> WeaponTypeBlackSet { get; internal set; } = [];

        public (string Hit, string Kill) HitFx => (HitEffect, HitEffectKill);

        public Knockback GetKnockbackInfo(float distanceFactor, float stunFactor) =>
            new(KnockbackDistance * (1 + distanceFactor), KnockbackTime, HitStiffTime * (1 + stunFactor));
    }
}
