using Varrowmede.Data.Meta;

namespace Varrowmede.Data.Battle;

/// <summary>The characters that a hero meets during a run.</summary>
public sealed class KTableNpc : KTable<int, KTableNpc.Entry>
{
    public sealed class Entry : KTableEntry, INPCDialogContentDataSource
    {
        public const int GetOptionCount = 2;

        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>May hold {0} for the chapter's name and {1} for the next floor's number.</summary>
        [TextId] public string Title { get; init; } = "";
        [Asset("models/{0}")] public string Model { get; init; } = "";
        [Asset] public string Picture { get; init; } = "";

        /// <summary>The scenery that an event room takes on for this character.</summary>
        [Asset] public string NpcRoom { get; init; } = "";
        public int Order { get; init; }
        public int NpcType { get; init; }

        /// <summary>What he says in the conversation, and after an exchange.</summary>
        [Column("npctalk", "npctalk2"), TextId] public string[] Npctalk { get; } = new string[2];
        [Column("option_1_type")] public int Option1Type { get; init; }
        [Column("option_1_param_{0}")] public int[] Option1Param { get; } = new int[3];
        [Column("option_1_info"), TextId] public string Option1Info { get; init; } = "";
        [Column("option_2_type")] public int Option2Type { get; init; }
        [Column("option_2_param_{0}")] public int[] Option2Param { get; } = new int[3];
        [Column("option_2_info"), TextId] public string Option2Info { get; init; } = "";
        [Sound] public string Sound { get; init; } = "";

        /// <summary>The two lines of the bubble over his head.</summary>
        [TextId] public string[] NpcTalk { get; } = new string[2];

        public NPCTypeReadable NPCTypeReadable => (NPCTypeReadable)NpcType;

        /// <summary>Merchants and whoever shows the way can be spoken to again and again, all others once.</summary>
        public bool GivesOnce => NPCTypeReadable < NPCTypeReadable.MERCHANT;

        public NPCDialogContentType ContentType => NPCTypeReadable switch
        {
            NPCTypeReadable.LANDLADY or NPCTypeReadable.GAMBLER => NPCDialogContentType.ICON_AND_BTN,
            NPCTypeReadable.COWBOY => NPCDialogContentType.SELECT_EQUIPMENT,
            NPCTypeReadable.GAMBLER_REWARDER => NPCDialogContentType.AWARDS,
            NPCTypeReadable.DEAD_BODY => NPCDialogContentType.BTNS,
            NPCTypeReadable.MAD_SCIENTIST or NPCTypeReadable.HERETIC => NPCDialogContentType.EXCHANGE,
            NPCTypeReadable.TURNABLE_LIST => NPCDialogContentType.TURNTABLE_LIST,
            NPCTypeReadable.INDEPENDENT_ADVENTURER => NPCDialogContentType.M_CHOOSE_N,
            NPCTypeReadable.BOSS_TURNABLE_LIST => NPCDialogContentType.BOSS_TURNTABLE_LIST,
            NPCTypeReadable.MERCHANT => NPCDialogContentType.BUY_ITEMS,
            NPCTypeReadable.SKILL_MERCHANT => NPCDialogContentType.BUY_SKILLS,
            NPCTypeReadable.WEAPON_MASTER => NPCDialogContentType.REFORGE_WEAPON,
            NPCTypeReadable.GAMBLER_DROP => NPCDialogContentType.GAMBLER_DROP,
            NPCTypeReadable.GASHAPON_MACHINE => NPCDialogContentType.GASHAPON_MACHINE_DROP,
            _ => NPCDialogContentType.UNKNOWN,
        };

        public NPCOptionReadable GetOption(int index) => (NPCOptionReadable)(index == 1 ? Option1Type : Option2Type);

        public int[] GetOptionParams(int index) => index == 1 ? Option1Param : Option2Param;

        public string GetOptionInfo(int index) => index == 1 ? Option1Info : Option2Info;

        /// <summary>The package with which a weapon that he lends can be kept; null for what he doesn't lend.</summary>
        public KTableIapStore.Entry? PackageWith(int weapon) => Enumerable.Range(1, GetOptionCount)
            .Where(option => GetOption(option) == NPCOptionReadable.TRY_EQUIPMENT && GetOptionParams(option)[0] == weapon)
            .Select(option => KTableManager.GetIapStoreByID(GetOptionParams(option)[2])).FirstOrDefault();
    }
}
