namespace Varrowmede.Data.Meta;

/// <summary>What the workshop studies. Records keep the numbers, which are hashes of the names.</summary>
public enum TechType
{
    NULL = 2407815,
    ITEM_DROP = 674521243,
    COIN_RAISE = 342968478,
    REFRESH_SKILLS = -1026205114,
    EXP_RAISE = -628461814,
    SUPER_TIME = -1203507919,
    KILL_HP = 5772681,
    PUB_HP_RAISE = 1036851447,
    TRAP_HARM = -387319098,
    EMPTY_TECH1 = 300397257,
    EMPTY_TECH2 = 300397258,
}
