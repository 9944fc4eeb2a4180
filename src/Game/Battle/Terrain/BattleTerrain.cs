using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Battle.Terrain;

/// <summary>The scenery of a room: its floor and the looks of everything that the map puts on it.</summary>
public abstract class BattleTerrain : KComponentBase
{
    private const int Upright = 90;

    private readonly Dictionary<BattleMap.GateOrientation, ModelView> gates = [];
    private SeededRandom fixedRandom = null!;
    private RoomDresser dresser = null!;

    protected TerrainTemplate Template { get; private set; } = null!;

    protected RoomFloor Floor { get; private set; } = null!;

    /// <summary>Lets it look the same each time that it is made.</summary>
    public int? Seed { get; init; }

    /// <summary>The scenery's own chance, which no rule depends on.</summary>
    public SeededRandom GetRandom() => fixedRandom;

    /// <summary>Lays an empty floor between walls, with a shut gate on each side that has an exit.</summary>
    /// <param name="floor">Counted from 1; the place changes with it.</param>
    public virtual void Init(TerrainTemplate template, BattleMap map, int floor = 1)
    {
        fixedRandom = new SeededRandom(Seed ?? (int)Host.Time.Tick);
        Template = template.OnFloor(floor);
        var theme = Host.Assets.Load<RoomTheme>(template.Room) ?? new RoomTheme();
        Floor = new RoomFloor(theme.OnFloor(floor), map.Size.X, map.Size.Y);
        dresser = new RoomDresser(Floor, Node);
        if (Node.FindUp<Stage>() is { } stage)
        {
            (stage.Floor, stage.Light) = (Floor, SceneLight.Afternoon);
            Template.Environment?.Apply(stage);
        }

        Dress(map.GateTypes);
        dresser.DressSides();
        CloseGates(map.GateTypes);
    }

    /// <summary>Opens the gate of one side, with a sound if somebody is to notice.</summary>
    public void OpenGate(BattleMap.GateOrientation ori, bool playAnim)
    {
        if (!gates.TryGetValue(ori, out var gate))
            return;

        gate.Play("Open", from: playAnim ? 0 : 1);
        if (playAnim)
            KAudio.Instance.PlaySound(Template.OpenAudio);
    }

    public string? GetSpecialStoneModel(Cell size) => Template.SpecialStones.GetValueOrDefault(size.ToString());

    public bool IsCovered(Cell cell) => Floor[cell.X, cell.Y] == FloorKind.Covered;

    /// <summary>Puts a stone on a cell: most often the common one, now and then another.</summary>
    public Node PutStone(Cell cell)
    {
        var kit = Floor.Theme.Stones;
        var isCommon = kit.Count == 1 || fixedRandom.NextDouble() < KTableUtil.GameConfig.TerrainStoneWeight;
        Floor[cell.X, cell.Y] = FloorKind.Covered;
        var stone = kit[isCommon ? 0 : fixedRandom.Next(1, kit.Count)];
        return PutStill(stone, cell, fixedRandom.Next(2) * 2 * Upright, Floor.Theme.StoneTint);
    }

    /// <summary>Puts one stone over a block of cells.</summary>
    public Node PutSpecialStone(string model, Cell corner, Cell size)
    {
        for (var x = corner.X; x < Math.Min(corner.X + size.X, Floor.Columns); x++)
        {
            for (var y = corner.Y; y < Math.Min(corner.Y + size.Y, Floor.Rows); y++)
                Floor[x, y] = FloorKind.Covered;
        }

        var middle = Floor.At(corner.X + ((size.X - 1) / 2f), corner.Y + ((size.Y - 1) / 2f));
        return dresser.Put(model, middle, 0, Vector3.One, Vector3.One).Node;
    }

    /// <summary>Fills a cell with water that glitters a little.</summary>
    public Node SetWaterTile(Cell cell)
    {
        Floor[cell.X, cell.Y] = FloorKind.Water;
        var glint = Put("models/water", Node, Floor.At(cell.X + GetRandomShift(), cell.Y + GetRandomShift()));
        glint.Fraction = (float)fixedRandom.NextDouble();
        return glint.Node;
    }

    /// <summary>Puts the piece of a rail that fits between its neighbours.</summary>
    public Node PutRail(Cell cell, SawChain? horizontal, SawChain? vertical)
    {
        if ((horizontal == null) == (vertical == null))
            return PutStill(Template.SawKit[2], cell, 0);

        var chain = (horizontal ?? vertical)!;
        var turn = horizontal != null ? 0 : -Upright;
        if (cell != chain.Begin && cell != chain.End)
            return PutStill(Template.SawKit[0], cell, turn);

        var low = chain.Begin.X + chain.Begin.Y <= chain.End.X + chain.End.Y ? chain.Begin : chain.End;
        return PutStill(Template.SawKit[1], cell, cell == low ? turn : turn + (2 * Upright));
    }

    public ModelView PutNail(Node nail)
    {
        var view = nail.Add<ModelView>();
        view.Show(Template.NailKit[fixedRandom.Next(Template.NailKit.Count)]);
        return view;
    }

    public ModelView PutSaw(Node saw)
    {
        var view = saw.Add<ModelView>();
        view.Show(Template.Saw);
        return view;
    }

    protected ModelView Put(string model, Node parent, Vector3 at, float turn = 0)
    {
        var node = new Node(model, parent)
        {
            Position = at,
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(turn)),
        };
        var view = node.Add<ModelView>();
        view.Show(model);
        return view;
    }

    /// <summary>Puts small things down, except where something of the map stands.</summary>
    protected void Strew(IEnumerable<PlacedDec> decs, BattleMap map)
    {
        foreach (var dec in decs)
        {
            var at = new Vector3(dec.Place.X, 0, BattleField.BgLengthToBattle(dec.Place.Y));
            if (map.GetTile(map.CoordinateOfPosition(at)) == BattleObjectCategory.EMPTY)
                dresser.Put(dec.Model, at, dec.Turn, new Vector3(dec.Scale), Vector3.One).Mirrored = dec.Mirrored;
        }
    }

    protected void DressYard() => dresser.DressYard();

    protected void AddEffect(string address, Vector3 at) =>
        new Node(address, Node) { Position = at }.Add<EffectView>().Play(address);

    private void Dress(BattleMap.GateOrientation sides) => dresser.Dress(
        sides.HasFlag(BattleMap.GateOrientation.UP), sides.HasFlag(BattleMap.GateOrientation.DOWN),
        sides.HasFlag(BattleMap.GateOrientation.LEFT), sides.HasFlag(BattleMap.GateOrientation.RIGHT));

    private void CloseGates(BattleMap.GateOrientation sides)
    {
        // a wall is one cell thick, and so is the gate in it
        var (x, y) = ((Floor.Columns - 1) / 2f, (Floor.Rows - 1) / 2f);
        Close(BattleMap.GateOrientation.UP, x, Floor.Rows, 0);
        Close(BattleMap.GateOrientation.RIGHT, Floor.Columns, y, 90);
        Close(BattleMap.GateOrientation.DOWN, x, -1, 180);
        Close(BattleMap.GateOrientation.LEFT, -1, y, 270);

        void Close(BattleMap.GateOrientation side, float column, float row, float turn)
        {
            if (!sides.HasFlag(side))
                return;

            gates[side] = Put(Template.Gate, Node, Floor.At(column, row), turn);
            gates[side].Play("Closed");
        }
    }

    private Node PutStill(string model, Cell cell, float turn, Colour? tint = null) =>
        dresser.Put(model, Floor.At(cell.X, cell.Y), turn, Vector3.One, (tint ?? Colour.White).Rgb).Node;

    private float GetRandomShift() => GameUtils.NextFloatRange(fixedRandom, -0.2f, 0.2f);
}
