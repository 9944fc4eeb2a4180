using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Projectiles;

/// <summary>
/// Turns whom a shot hits into another monster. When all that are left have become the same one, all fall, and the plug-in
/// rests until the next room of the run.
/// </summary>
[ClassName(ClassTag.PLUGIN)]
public sealed record CfgTransgenic : PluginConfig, IProjectilePluginConfig
{
    [RowOf<KTableMonster>] public int[] Ids { get; init; } = [];

    public IProjectilePlugin CreateProjectilePlugin() => new Transgenic(this);
}

public sealed class Transgenic(CfgTransgenic config) : IProjectilePlugin
{
    private object? emptiedRoom;

    public void OnProjectileHit(Projectile projectile, Life victim)
    {
        var battle = projectile.Battle;
        if (emptiedRoom == RoomOf(battle) || victim.CurrentHp == 0 || config.Ids.Length == 0
            || victim.Owner is not Creature old || !IsCommon(old))
            return;

        var health = victim.CurrentHpPercentage;
        if (battle.ReplaceMonster(old, config.Ids[BattleField.RandomRange(0, config.Ids.Length)]) is not { } made)
            return;

        made.SetInfoInt(TempInfoKey.TRANSGENIC, 1);
        if (!AllAreLike(made, projectile.EnemyCamp))
        {
            // at once: the next card may hit before the new one has looked round
            made.Life?.SetCurrentHpImmediatelyByPercent(health);
            return;
        }

        emptiedRoom = RoomOf(battle);
        battle.KillAll(projectile.EnemyCamp, monster => monster != made);
        made.AfterLaunch = monster => battle.DestroyBattleObject(monster, DestroyBattleObjectReason.KILLED);
    }

    private static bool IsCommon(Creature monster) => monster.Property!.CreatureType
        is KTableUtil.CREATUR_TYPE_NORMAL_MONSTER or KTableUtil.CREATUR_TYPE_MASTER_MONSTER;

    private static object RoomOf(BattleScene battle) => battle.BattleGameData is BattleGameDataRL ? battle.Map : battle;

    private static bool AllAreLike(Creature made, Camp camp)
    {
        var all = true;
        made.Battle.IterateCreature(camp, other =>
            all = other.Property!.SoulId == made.Property!.SoulId && other.GetInfoInt(TempInfoKey.TRANSGENIC) == 1);
        return all;
    }
}
