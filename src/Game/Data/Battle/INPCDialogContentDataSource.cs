namespace Varrowmede.Data.Battle;

/// <summary>Who a character is.</summary>
public enum NPCTypeReadable
{
    LANDLADY = 1,
    COWBOY,
    GAMBLER,
    GAMBLER_REWARDER,
    DEAD_BODY,
    MAD_SCIENTIST,
    HERETIC,
    TURNABLE_LIST,
    INDEPENDENT_ADVENTURER,
    BOSS_TURNABLE_LIST,
    MERCHANT,
    PORTAL_LAYER,
    PORTAL_CHAPTER,
    SKILL_MERCHANT,
    WEAPON_MASTER,
    GAMBLER_DROP,
    GASHAPON_MACHINE,
    STORY_RADIO,
    MAP_TASK,
}

/// <summary>What an option of a conversation does.</summary>
public enum NPCOptionReadable
{
    NONE,
    DROP_SKILL,
    TRY_EQUIPMENT,
    GIVE_TASK,
    AWARD,
    LIFE_EXCHANGE_SKILL,
    SKILL_EXCHANGE_SKILL,
    SELL_ITEMS,
    SELL_SKILLS,
    REFORGE_WEAPON,
    BEGGAR_DROP,
    GASHAPON_MACHINE_DROP,
}

/// <summary>What a conversation looks like.</summary>
public enum NPCDialogContentType
{
    UNKNOWN,
    ICON_AND_BTN,
    AWARDS,
    EXCHANGE,
    BTNS,
    TURNTABLE_LIST,
    M_CHOOSE_N,
    BOSS_TURNTABLE_LIST,
    BUY_ITEMS,
    BUY_SKILLS,
    REFORGE_WEAPON,
    GAMBLER_DROP,
    GASHAPON_MACHINE_DROP,
    SELECT_EQUIPMENT,
}

/// <summary>What a character says and offers. Its two options are numbered 1 and 2.</summary>
public interface INPCDialogContentDataSource
{
    NPCDialogContentType ContentType { get; }

    string Title { get; }

    /// <summary>The line on opening, and the one after an exchange.</summary>
    string[] Npctalk { get; }

    string Picture { get; }

    int Id { get; }

    NPCTypeReadable NPCTypeReadable { get; }

    NPCOptionReadable GetOption(int index);

    int[] GetOptionParams(int index);

    string GetOptionInfo(int index);
}
