using Varrowmede.Data;
using Varrowmede.Data.Battle;

namespace Varrowmede.Battle.Map;

/// <content>Which monsters wait on a map, for those who tell or load them before the room is played.</content>
public sealed partial class BattleMap
{
    /// <summary>The monsters of all waves; with a level, places for any monster stand for those of the level.</summary>
    public static HashSet<int> GetPresentMonsters(string id, KTableChapterLevel.Entry? level, bool convertVirtual)
    {
        var monsters = MapFile.Load(id)?.Map.Monsters().Select(monster => monster.Id) ?? [];
        if (convertVirtual && level != null)
            monsters = monsters.SelectMany(monster => ConvertVirtualMonster(monster, level));
        return [.. monsters.Where(monster => monster != 0)];
    }

    /// <summary>How often each model appears in the first wave.</summary>
    public static Dictionary<string, int> GetPresentMonsterModels(string id, KTableChapterLevel.Entry level)
    {
        var rows =
            from monster in MapFile.Load(id)?.Map.Monsters() ?? []
            where monster.Layer == 0
            from real in ConvertVirtualMonster(monster.Id, level)
            let row = KTableManager.GetMonsterByID(real)
            where row != null
            select row;
        return rows.CountBy(row => row.Model).ToDictionary();
    }

    /// <summary>What may come in the place of a monster: for most just itself.</summary>
    public static HashSet<int> ConvertVirtualMonster(int monsterId, KTableChapterLevel.Entry level) =>
        IsVirtual(monsterId)
            ? [.. level.MonsterDrop.Split(',').Select(MapJson.Whole).Where(monster => monster != 0)]
            : [monsterId];

    /// <summary>Whether some places are for any monster of the room.</summary>
    public bool HasVirtualMonster() => Monsters().Any(monster => IsVirtual(monster.Id));

    /// <summary>All monsters of all waves, cell by cell.</summary>
    public IEnumerable<(int Id, int Layer)> Monsters() =>
        from node in TileNodes()
        from layer in Enumerable.Range(0, MonsterLayerCount + 1)
        let monster = node.GetMonsterType(layer)
        where monster != 0
        select (monster, layer);

    private static bool IsVirtual(int monster) =>
        KTableManager.GetMonsterByID(monster)?.Type == KTableUtil.CREATUR_TYPE_VIRTUAL;
}
