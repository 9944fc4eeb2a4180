namespace Varrowmede.Data.Battle;

/// <summary>How a figure gives way under a blow, besides being pushed.</summary>
public enum KnockBackType
{
    /// <summary>It leans over, away from the blow.</summary>
    Rotate,

    /// <summary>It jerks back. Right for what is too heavy to be pushed.</summary>
    BackForward,

    /// <summary>It is squashed.</summary>
    Punch,
}

/// <summary>Everything that fights the hero, and the companions that fight for him.</summary>
public sealed class KTableMonster : KTable<int, KTableMonster.Entry>
{
    /// <summary>The row of a chest that opens when it is hit.</summary>
    public static Entry FakeEntryChest(string model) => new()
    {
        Id = 999999,
        Type = KTableUtil.CREATUR_TYPE_HIT_CHEST,
        AttackType = KTableUtil.CREATUR_ATTACK_TYPE_MELEE,
        MoveType = 1,
        MaxHp = 100000,
        TurnSpeed = -650,
        KnockbackDistanceScale = -1,
        DropMenu = -1,
        Behavior = 30057,
        Collide = 1,
        Model = model,
    };

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>One of the <c>CREATUR_TYPE</c> values of <see cref="KTableUtil"/>.</summary>
        public int Type { get; init; }

        /// <summary>1: fights close by, 2: from afar.</summary>
        public int AttackType { get; init; }

        /// <summary>1: walks, 2: flies.</summary>
        public int MoveType { get; init; }
        [Asset("models/{0}")] public string Model { get; init; } = "";
        public string Avatar { get; init; } = "";
        public int MaxHp { get; init; }
        public float MoveSpeed { get; init; }
        public int TurnSpeed { get; init; }
        public int Attack { get; init; }

        /// <summary>Added to 1: how long a hit stuns the monster, and how far it throws it.</summary>
        public float HitStiffTimeScale { get; init; }
        public float KnockbackDistanceScale { get; init; }

        /// <summary>-1: drops nothing at all in the modes that are played level by level.</summary>
        [RowOf<KTableDropMenu>] public int DropMenu { get; init; }
        [Asset("skills/{0}")] public int Behavior { get; init; }
        public int BloodEffect { get; init; }

        /// <summary>What it sounds like when it is hit: tin, straw, something wet.</summary>
        [Sound] public string HitSound { get; init; } = "";
        public int Collide { get; init; }
        public KnockBackType KnockbackType { get; init; }
        public int FirstAppearLevel { get; init; }
        public float HitEffectZoomScale { get; init; }
        public float BloodEffectZoomScale { get; init; }
        public float SelectCursorZoomScale { get; init; }

        /// <summary>How the camera greets a boss: 0 not at all, 1 close, 2 wide for several.</summary>
        public int CloseUpType { get; init; }

        /// <summary>From how near the monster starts to chase, and how far its alarm reaches.</summary>
        public float ThreatRange { get; init; }
        public float ThreatLinkRange { get; init; }

        public bool IsNormalMonster => Type == KTableUtil.CREATUR_TYPE_NORMAL_MONSTER;

        public bool IsBoss => Type is KTableUtil.CREATUR_TYPE_BOSS or KTableUtil.CREATUR_TYPE_MASTER_BOSS;

        public bool IsMasterMonster => Type == KTableUtil.CREATUR_TYPE_MASTER_MONSTER;

        public bool ShowBossHpBar => IsBoss;

        public bool IsMelee => AttackType == KTableUtil.CREATUR_ATTACK_TYPE_MELEE;
    }
}
