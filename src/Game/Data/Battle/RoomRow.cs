namespace Varrowmede.Data.Battle;

/// <summary>What the rows of levels and of rooms have in common: where, against whom and for what one fights.</summary>
public abstract class RoomRow : KTableEntry
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    [Column("map{0}"), Asset("maps/{0}")] public string[] Map { get; protected set; } = new string[4];
    [Column("weight_map{0}")] public int[] WeightMap { get; protected set; } = new int[4];
    [RowOf<KTableMapDrop>] public int MapDrop { get; init; }
    [RowOf<KTableMonster>] public string MonsterDrop { get; init; } = "";

    /// <summary>Rolled in this order when the place is first reached.</summary>
    [RowOf<KTableDropMenu>] public int[] DropMenu { get; protected set; } = new int[5];
    public float TerrainFactor { get; init; }
    public float MaxHpScaleMob { get; init; }
    public int MaxHpAdjustMob { get; init; }
    public float AttackScaleMob { get; init; }
    public int AttackAdjustMob { get; init; }
    public float MaxHpScaleBoss { get; init; }
    public int MaxHpAdjustBoss { get; init; }
    public float AttackScaleBoss { get; init; }
    public int AttackAdjustBoss { get; init; }

    /// <summary>Every map that may ever be played here, empty names included.</summary>
    public IReadOnlyList<string> GetAllMaps() => [.. KTableManager.GetMapDropByID(MapDrop)?.Map ?? [], .. Map];
}
