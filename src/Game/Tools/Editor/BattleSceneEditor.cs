using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Tools.Editor;

/// <summary>
/// The room on the editor's table: with its cells, the line that brings the first wave, and the cell under the mouse.
/// </summary>
public sealed class BattleSceneEditor : RoomPreview
{
    /// <summary>Walls and a little of the land outside, in units of the picture.</summary>
    private static readonly Vector2 Around = new(3, 4);

    private static readonly Colour Faint = new Colour(0x1B, 0x1F, 0x3B).Fade(0.28f);
    private static readonly Colour Amber = new(0xFF, 0xB5, 0x2E);
    private static readonly Colour Red = new(0xE2, 0x44, 0x5C);

    private readonly List<LineView> grid = [];
    private readonly List<LineView> blamed = [];
    private Stage stage = null!;
    private LineView triggerLine = null!;
    private LineView cursor = null!;

    /// <summary>Puts the scene beside the interface, where the ground begins at the origin.</summary>
    public static BattleSceneEditor Create()
    {
        var stage = new Node("editor").Add<Stage>();
        var scene = stage.Node.Add<BattleSceneEditor>();
        scene.stage = stage;
        scene.triggerLine = scene.AddLine(Amber, 0.12f);
        scene.cursor = scene.AddLine(Colour.White, 0.1f);
        return scene;
    }

    public void Redraw(MapEditing editing)
    {
        Show(editing.Map, editing.CurrentMonsterLayer);
        DrawGrid();
        var wave = Map.GetLayerInfo(editing.CurrentMonsterLayer)!;
        triggerLine.Node.SetActive(wave.Refresh == LayerInfo.RefreshType.TRIGGER_LINE);
        triggerLine.Set(new Vector3(-Map.SizeInUnit.X / 2, 0, wave.Info), new Vector3(Map.SizeInUnit.X / 2, 0, wave.Info));
    }

    /// <summary>Lets the whole room be seen in a part of the canvas.</summary>
    public void Fit(Box area)
    {
        var share = (new Vector2(Map.Size.X, Map.Size.Y) + Around) / area.Size;
        var camera = stage.Camera;
        camera.Width = Display.Width * MathF.Max(share.X, share.Y);
        var aside = FromMiddle(area.Centre);
        camera.Centre = new Vector2(-aside.X, (Map.SizeInUnit.Y / 2) - (aside.Y / SceneCamera.DepthFactor));
    }

    /// <summary>The ground at a place of the canvas.</summary>
    public Vector3 PlaceAt(Vector2 onCanvas) => stage.Camera.ToGround(FromMiddle(onCanvas));

    /// <summary>Marks a cell; null: none.</summary>
    public void Mark(Cell? marked)
    {
        cursor.Node.SetActive(marked != null);
        if (marked is { } cell)
            Frame(cursor, cell);
    }

    /// <summary>Marks the cells on which something is wrong.</summary>
    public void Blame(IReadOnlyList<Cell> cells)
    {
        while (blamed.Count < cells.Count)
            blamed.Add(AddLine(Red, 0.09f));
        for (var i = 0; i < blamed.Count; i++)
        {
            blamed[i].Node.SetActive(i < cells.Count);
            if (i < cells.Count)
                Frame(blamed[i], cells[i]);
        }
    }

    private void Frame(LineView line, Cell cell)
    {
        line.Points.Clear();
        line.Points.AddRange([Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1), Corner(0, 0)]);

        Vector3 Corner(int x, int y) => Map.PositionOfCoordinate(cell.X + x - 0.5f, cell.Y + y - 0.5f);
    }

    private Vector2 FromMiddle(Vector2 onCanvas) =>
        (onCanvas - (Host.Display.Size / 2)) * stage.Camera.Width / Display.Width;

    private void DrawGrid()
    {
        var (size, right, far) = (Map.Size, Map.SizeInUnit.X / 2, Map.SizeInUnit.Y);
        while (grid.Count < size.X + size.Y + 2)
            grid.Add(AddLine(Faint, 0.03f));
        for (var i = 0; i < grid.Count; i++)
            grid[i].Node.SetActive(i < size.X + size.Y + 2);
        for (var x = 0; x <= size.X; x++)
            grid[x].Set(new Vector3(x - right, 0, 0), new Vector3(x - right, 0, far));
        for (var y = 0; y <= size.Y; y++)
            grid[size.X + 1 + y].Set(new Vector3(-right, 0, BgLengthToBattle(y)), new Vector3(right, 0, BgLengthToBattle(y)));
    }

    private LineView AddLine(Colour colour, float width) => new Node("line", Node)
        .Add(new LineView { Colour = colour, Edge = colour, Width = width, OnGround = true });
}
