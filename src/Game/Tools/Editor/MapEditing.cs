using System.Globalization;
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Util;

namespace Varrowmede.Tools.Editor;

/// <summary>
/// What a brush does to a room, and its waves. It shows nothing: whoever draws the room watches <see cref="Version"/>.
/// </summary>
public sealed partial class MapEditing
{
    public const string TileBrush = "tile_";
    public const string AddMonster = "monster_add";
    public const string RemoveMonster = "monster_remove";
    public const string ChestBrush = "chest_";

    private static readonly Cell One = new(1, 1);

    public BattleMap Map { get; private set; } = new();

    /// <summary>Rises with every change.</summary>
    public int Version { get; private set; }

    /// <summary>The wave whose monsters are set.</summary>
    public int CurrentMonsterLayer { get; private set; }

    /// <summary>
    /// What a stroke does: <c>tile_2</c> puts the tile of this number, <c>chest_3</c> this chest, and 0 takes one away.
    /// </summary>
    public string Brush { get; set; } = $"{TileBrush}{(int)BattleObjectCategory.TILE_STONE}";

    /// <summary>The cells that a stone covers.</summary>
    public Cell BrushSize { get; set; } = One;

    /// <summary>Whom <see cref="AddMonster"/> puts.</summary>
    public int MonsterId { get; set; } = 100001;

    private LayerInfo Wave => Map.GetLayerInfo(CurrentMonsterLayer)!;

    /// <summary>Uses the brush on a cell.</summary>
    /// <param name="place">Where exactly, for what keeps to no cells.</param>
    public void Apply(Cell cell, Vector3 place)
    {
        if (!Map.InsideMap(cell))
            return;

        if (Brush.StartsWith(TileBrush, StringComparison.Ordinal))
            PaintTile(cell, place, (BattleObjectCategory)NumberOf(TileBrush));
        else if (Brush.StartsWith(ChestBrush, StringComparison.Ordinal))
            Map.AddChest(cell, NumberOf(ChestBrush));
        else
            Map.SetMonster(cell, Brush == AddMonster ? MonsterId : 0, CurrentMonsterLayer);
        Version++;
    }

    /// <summary>Puts a tile; a saw extends the rail that ends beside it, or begins one.</summary>
    public void UpdateTile(Cell cell, BattleObjectCategory tile, Cell size)
    {
        if (tile == BattleObjectCategory.TILE_SAW)
        {
            PaintSaw(cell);
            return;
        }

        var covered = CellsOf(cell, size).ToList();
        if (!covered.TrueForAll(Map.InsideMap))
            return;

        covered.ForEach(Clear);
        covered.ForEach(part => Map.SetTile(part, tile));
        Map.SetTile(cell, tile, size.X, size.Y);
    }

    public void SetCurrentMonsterLayer(int layer) => (CurrentMonsterLayer, Version) = (layer, Version + 1);

    /// <summary>Adds a wave behind the present one, or deletes that, and goes on with the next.</summary>
    public void AddOrDeleteLayer(bool isAdd) => SetCurrentMonsterLayer(Map.AddOrDeleteMonsterLayer(CurrentMonsterLayer, isAdd));

    /// <summary>Says when the present wave comes. What is not possible for it changes nothing.</summary>
    public void SetRefreshType(LayerInfo.RefreshType type)
    {
        if (!LayerInfo.IsValidRefreshType(CurrentMonsterLayer, type))
            return;

        Wave.SetRefreshType(type);
        Version++;
    }

    /// <summary>The seconds of a timer, or the depth of a trigger line.</summary>
    public void SetRefreshInfo(float info) => (Wave.Info, Version) = (info, Version + 1);

    /// <summary>Begins an empty room of another size. One that is no size, or the same, changes nothing.</summary>
    public void UpdateSize(Cell size)
    {
        if (size == Map.Size || !IsSize(size.X) || !IsSize(size.Y))
            return;

        Map.InitWithSize(size);
        SetCurrentMonsterLayer(0);
    }

    /// <summary>
    /// Lets chance begin a room of this size, which has no file yet. False: the numbers give none, and all stays as it is.
    /// </summary>
    /// <param name="make">How: one of the static methods of <see cref="RandomMap"/>.</param>
    public bool Roll(
        Func<Cell, RandomMapSettings, SeededRandom, BattleMap?> make, RandomMapSettings settings, SeededRandom random)
    {
        if (make(Map.Size, settings, random) is not { } rolled)
            return false;

        Take("", Title, rolled, null);
        return true;
    }

    /// <summary>Lets chance change the room by one of its stages. Rails stay.</summary>
    public void RollStage(Action<RandomMap> stage, RandomMapSettings settings, SeededRandom random)
    {
        stage(new RandomMap(Map, settings, random, (cell, tile) =>
        {
            if (Map.GetTile(cell) is var present && (present == tile || present == BattleObjectCategory.TILE_SAW))
                return;

            // the rest of a large stone stays
            Map.SetTileSize(CornerOf(cell), 1, 1);
            UpdateTile(cell, tile, One);
        }));
        Version++;
    }

    private static bool IsSize(int length) => length is >= RandomMap.MinSize and <= RandomMap.MaxSize;

    private static IEnumerable<Cell> CellsOf(Cell corner, Cell size) =>
        from x in Enumerable.Range(0, size.X)
        from y in Enumerable.Range(0, size.Y)
        select corner + new Cell(x, y);

    private int NumberOf(string brush) =>
        int.TryParse(Brush[brush.Length..], CultureInfo.InvariantCulture, out var number) ? number : 0;

    private void PaintTile(Cell cell, Vector3 place, BattleObjectCategory tile)
    {
        switch (tile)
        {
            case BattleObjectCategory.BORN_POINT:
                Map.PlayerBornPoint = place;
                break;
            case BattleObjectCategory.TRIGGER_LINE:
                SetRefreshType(LayerInfo.RefreshType.TRIGGER_LINE);
                if (Wave.Refresh == LayerInfo.RefreshType.TRIGGER_LINE)
                    Wave.Info = MathF.Round(place.Z, 1);
                break;
            default:
                UpdateTile(cell, tile, tile == BattleObjectCategory.TILE_STONE ? BrushSize : One);
                break;
        }
    }

    /// <summary>Takes off what stands on a cell, all of it where it is larger.</summary>
    private void Clear(Cell cell)
    {
        CutRails(cell);
        foreach (var covered in CellsOf(CornerOf(cell)))
            Map.SetTile(covered, BattleObjectCategory.EMPTY);
    }

    /// <summary>The cell that knows the size of what stands on one: another one, where that is a large stone.</summary>
    private Cell CornerOf(Cell cell) =>
        Map.TileNodes().FirstOrDefault(node => node.TileType == BattleObjectCategory.TILE_STONE && CellsOf(node.Cell).Contains(cell))
            ?.Cell ?? cell;

    private IEnumerable<Cell> CellsOf(Cell corner) => CellsOf(corner, Map.GetTileSizeByCoordinate(corner));

    private void PaintSaw(Cell cell)
    {
        if (Map.Saws.FirstOrDefault(chain => Extend(chain, cell) != null) is { } extended)
        {
            if (Map.GetTile(cell) != BattleObjectCategory.TILE_SAW)
                Clear(cell);
            Map.ReplaceSawChain(extended, Extend(extended, cell));
        }
        else if (Map.Saws.Where(chain => chain.GetChainIndex(cell) >= 0).ToList() is { Count: > 0 } rails)
        {
            // the saw starts here, or runs the other way if it did already
            foreach (var rail in rails)
            {
                var turned = new SawChain(rail.End, rail.Begin, cell);
                Map.ReplaceSawChain(rail, rail.Point == cell ? turned : rail with { Point = cell });
            }
        }
        else
        {
            Clear(cell);
            Map.AddSawChain(cell);
        }

        Map.SetTile(cell, BattleObjectCategory.TILE_SAW);
    }

    /// <summary>The rail with one cell more; null when the cell does not lie at its end.</summary>
    private static SawChain? Extend(SawChain chain, Cell cell) => chain switch
    {
        _ when chain.Direction == default => chain.Begin.StepsTo(cell) == 1 ? chain with { End = cell } : null,
        _ when chain.End + chain.Direction == cell => chain with { End = cell },
        _ when chain.Begin - chain.Direction == cell => chain with { Begin = cell },
        _ => null,
    };

    /// <summary>A rail ends before the cell; one that begins there is gone.</summary>
    private void CutRails(Cell cell)
    {
        foreach (var rail in Map.Saws.Where(rail => rail.GetChainIndex(cell) >= 0).ToList())
        {
            var rest = rail with { End = cell - rail.Direction, Point = rail.Begin };
            Map.ReplaceSawChain(rail, rail.Begin == cell ? null : rest);
            foreach (var left in rail.Cells().Where(left => !Map.Saws.Any(other => other.GetChainIndex(left) >= 0)))
                Map.SetTile(left, BattleObjectCategory.EMPTY);
        }
    }
}
