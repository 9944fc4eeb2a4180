namespace Varrowmede.Battle.Map;

/// <summary>One cell of a map: its tile and, for each wave, the monster that appears on it.</summary>
public sealed class TileNode(Cell cell)
{
    private readonly List<int> monsters = [];

    public Cell Cell => cell;

    public BattleObjectCategory TileType { get; set; }

    /// <summary>Cells that the tile anchored here covers.</summary>
    public Cell Size { get; set; } = new(1, 1);

    public bool HasMonster => monsters.Exists(monster => monster != 0);

    /// <summary>The monster of a wave, or 0.</summary>
    public int GetMonsterType(int layer) => layer >= 0 && layer < monsters.Count ? monsters[layer] : 0;

    public void SetMonsterType(int layer, int monster)
    {
        while (monsters.Count <= layer)
            monsters.Add(0);
        monsters[layer] = monster;
    }

    internal void InsertLayer(int layer)
    {
        if (layer <= monsters.Count)
            monsters.Insert(layer, 0);
    }

    internal void RemoveLayer(int layer)
    {
        if (layer < monsters.Count)
            monsters.RemoveAt(layer);
    }
}
