namespace Varrowmede.Data.Meta;

/// <summary>The heroes: how they are won, what they bring along, and their numbers before anything is added.</summary>
public sealed class KTableHero : KTable<int, KTableHero.Entry>
{
    public const int ForGems = 1;
    public const int ForMoney = 2;

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        [TextId] public string HeroName { get; init; } = "";
        [Asset] public string PictureNormal { get; init; } = "";
        [Asset] public string PictureCard { get; init; } = "";

        /// <summary>Knocked over.</summary>
        [Asset] public string PictureDown { get; init; } = "";

        /// <summary>How he comes home from a run that was too long.</summary>
        [Asset] public string PictureTired { get; init; } = "";
        public int Order { get; init; }

        /// <summary><see cref="ForGems"/>: the parameter is the price; <see cref="ForMoney"/>: the row of the store.</summary>
        public int UnlockType { get; init; }
        public int UnlockParam { get; init; }
        [Asset("models/{0}")] public string Model { get; init; } = "";
        [TextId] public string Story { get; init; } = "";
        [Asset("skills/{0}")] public int InitSkill { get; init; }
        public string InitSkillDesc { get; init; } = "";
        public int MaxHp { get; init; }
        public int Attack { get; init; }
        public float MoveSpeed { get; init; }
        public int TurnSpeed { get; init; }
        public float Dodge { get; init; }
        public float Critical { get; init; }

        /// <summary>What a critical hit adds to the damage: 1 doubles it.</summary>
        public float CriticalMultiplier { get; init; }
        public float DamageReduceScale { get; init; }
        public float DamageReduceTouchScale { get; init; }
        public float DamageReduceRangeScale { get; init; }
        public int Def { get; init; }
        public int DefTouch { get; init; }
        public int DefRange { get; init; }
        public float DamageReduceStaticScale { get; init; }
        [Sound] public string HitSound { get; init; } = "";
        [RowOf<KTableItem>] public int InitWeapon { get; init; }

        /// <summary>What the first draw of the lottery gives.</summary>
        [RowOf<KTableItem>] public int FirstChestWeapon { get; init; }
        [Sound] public string DieSound { get; init; } = "";
        [Sound] public string AppearSound { get; init; } = "";

        /// <summary>Talent groups and the gems that open them; the first one is owned from the start.</summary>
        public int[] Talent { get; } = new int[3];
        public int[] UnlockCost { get; } = new int[3];
    }
}
