using System.Numerics;
using Varrowmede.Engine.Models;

namespace Varrowmede.Engine.Scene;

/// <summary>Puts walls round a floor and scenery outside them, all of it still.</summary>
public sealed class RoomDresser(RoomFloor floor, Node parent)
{
    /// <summary>Cells that a gate takes out of a wall.</summary>
    private const int GateCells = 3;

    /// <summary>After so many rows the things beside a room repeat.</summary>
    private const int SideRows = 16;

    private static readonly Vector3 NearDusk = new(0.86f, 0.74f, 0.84f);
    private static readonly Vector3 FarDusk = new(0.46f, 0.40f, 0.66f);

    /// <summary>Builds the walls with a gap in the middle of those sides that have a gate.</summary>
    public void Dress(bool gateAbove = true, bool gateBelow = false, bool gateLeft = false, bool gateRight = false)
    {
        for (var column = 0; column < floor.Columns; column++)
        {
            var isGate = IsMiddle(column, floor.Columns);
            if (!(gateAbove && isGate))
                Wall(column, floor.Rows, 0, Vector3.One);
            // the near wall is low, or it would hide who stands behind it
            if (!(gateBelow && isGate))
                Wall(column, -1, 0, new Vector3(1, 0.6f, 1));
        }

        for (var row = 0; row < floor.Rows; row++)
        {
            var isGate = IsMiddle(row, floor.Rows);
            if (!(gateLeft && isGate))
                Wall(-1, row, 90, new Vector3(1.02f, 1, 0.94f));
            if (!(gateRight && isGate))
                Wall(floor.Columns, row, 90, new Vector3(1.02f, 1, 0.94f));
        }

        foreach (var column in (ReadOnlySpan<int>)[-1, floor.Columns])
        {
            Put(floor.Theme.Pillar, floor.At(column, floor.Rows), 0, Vector3.One, floor.Theme.WallTint.Rgb);
            Put(floor.Theme.Pillar, floor.At(column, -1), 0, new Vector3(1, 0.7f, 1), floor.Theme.WallTint.Rgb);
        }
    }

    /// <summary>Puts the region's things outside the near and the far wall.</summary>
    public void DressYard()
    {
        foreach (var thing in floor.Theme.Yard)
        {
            var edge = thing.Out > 0 ? floor.Rows * RoomFloor.CellDepth + 1.1f : -1.3f;
            PutOutside(thing, new Vector3(thing.X * floor.Columns / 13f, 0, edge + thing.Out));
        }
    }

    /// <summary>Puts them to the left and right as well, where wide windows show land, and again along a long map.</summary>
    public void DressSides()
    {
        var edge = floor.Columns / 2f + 2.4f;
        for (var first = 0; first < floor.Rows; first += SideRows)
        {
            foreach (var thing in floor.Theme.Yard)
            {
                var x = MathF.CopySign(edge, thing.Out) + thing.Out * 1.5f;
                var row = first + SideRows / 2f + thing.X;
                if (row <= floor.Rows)
                    PutOutside(thing, new Vector3(x, 0, row * RoomFloor.CellDepth));
            }
        }
    }

    /// <summary>Puts something still into the room.</summary>
    public ModelView Put(string model, Vector3 at, float turn, Vector3 scale, Vector3 tint)
    {
        var node = new Node(model, parent)
        {
            Position = at,
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(turn)),
            Scale = scale,
        };
        var view = node.Add(new ModelView { IsStill = true, Tint = new Colour(tint) });
        view.Show(model);
        return view;
    }

    private static bool IsMiddle(int cell, int count) => Math.Abs(2 * cell + 1 - count) <= GateCells;

    private void Wall(int column, int row, float turn, Vector3 scale)
    {
        // neighbours differ in shade and side, so that the row does not look stamped
        var variant = column * 17 + row * 7 + 400;
        var shade = 0.93f + 0.07f * (variant * 37 % 16 / 15f);
        Put(floor.Theme.Wall, floor.At(column, row), turn + variant % 2 * 180, scale, floor.Theme.WallTint.Rgb * shade);
    }

    /// <summary>Paler and cooler with every step away from the wall.</summary>
    private void PutOutside(RoomTheme.Scenery thing, Vector3 at)
    {
        var tint = Vector3.Lerp(NearDusk, FarDusk, MathF.Min(1, MathF.Abs(thing.Out) / 6.5f));
        Put(thing.Model, at, thing.Turn, new Vector3(thing.Size), tint).Shadow = 0.7f;
    }
}
