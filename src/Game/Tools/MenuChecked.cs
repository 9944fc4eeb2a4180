namespace Varrowmede.Tools;

/// <summary>Developers' switches of a battle. A build for players has them all off.</summary>
public static class MenuChecked
{
    public static bool BattleEditor => false;

    public static bool NoDamage => false;

    public static bool PlayerNotAttack => false;

    public static bool NoKnockback => false;

    public static bool MonsterNotAttack => false;
}
