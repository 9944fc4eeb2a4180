namespace Varrowmede.Data.Meta;

/// <summary>What the quests of a season count.</summary>
public enum BattlePassQuestType
{
    NULL,
    KILL_MONSTER,
    KILL_BOSS,
    NPC_RECOVER,
    NPC_EQUIPMENT,
    NPC_GAMBLE,
    NEW_RECORD,
    NEW_CHAPTER,
    TREASURE_HUNT,
    EQUIPMENT_LVUP,
    EQUIPMENT_QUALITY,
    TALENT_LVUP,
    FORGE,
    TECHNOLOGY,
}
