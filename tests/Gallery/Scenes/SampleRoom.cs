/*
 * Builds a small furnished room on a stage and offers Put, Play and Add to set models, effects and
 * other components into it. The constructor makes the floor from the size of the text map, dresses
 * it, walks the map cell by cell through Furnish, and last hands the floor and the camera's centre
 * to the stage. Positions are given through Floor.At in columns and rows.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Gallery.Scenes;

/// <summary>A furnished room to show things in.</summary>
internal sealed class SampleRoom
{
    /// <summary>
    /// The lines must be equally long, since the first one gives the number of columns. The last
    /// line is row 0.
    /// </summary>
    private static readonly string[] Cells =
    [
        ".............",
        ".............",
        "..s.......s..",
        ".............",
        ".............",
        "..ww.....n...",
        "..www....n...",
        "...ww....n...",
        ".............",
        ".............",
        ".............",
        "......s......",
        ".........ss..",
        "..n..........",
        "..n..........",
        "........s....",
        ".............",
    ];

    private readonly RoomDresser dresser;

    public SampleRoom(Stage stage, string theme)
    {
        // Set first, because Put and Add hang their nodes below Stage.Node.
        Stage = stage;
        var look = stage.Host.Assets.Load<RoomTheme>(theme) ?? new RoomTheme();
        Floor = new RoomFloor(look, Cells[0].Length, Cells.Length);
        dresser = new RoomDresser(Floor, stage.Node);
        dresser.Dress();
        dresser.DressYard();
        for (var row = 0; row < Floor.Rows; row++)
        {
            for (var column = 0; column < Floor.Columns; column++)
                Furnish(column, row);
        }

        dresser.Put("models/cactus", Floor.At(0.1f, 9.1f), 160, Vector3.One, Vector3.One);
        dresser.Put("models/wheel", Floor.At(11.8f, 5.2f), 20, Vector3.One, Vector3.One);
        // Column 6 is the middle of 13, and row 17 lies one past the last row.
        Put("models/gate", Floor.At(6, Floor.Rows)).Play("Closed");
        stage.Floor = Floor;
        // a little above the middle: the controls are below
        stage.Camera.Centre = new Vector2(0, 9.1f);
    }

    public Stage Stage { get; }

    public RoomFloor Floor { get; }

    public ModelView Put(string model, Vector3 at, float turn = 0, string? held = null)
    {
        var view = Add<ModelView>(model, at, turn);
        view.Show(model, held);
        return view;
    }

    public EffectView Play(string effect, Vector3 at, float turn = 0)
    {
        var view = Add<EffectView>(effect, at, turn);
        view.Play(effect);
        return view;
    }

    /// <summary>
    /// The turn comes in degrees, while the quaternion wants radians.
    /// </summary>
    public T Add<T>(string name, Vector3 at, float turn = 0)
        where T : Component, new() => new Node(name, Stage.Node)
        {
            Position = at,
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180),
        }.Add<T>();

    private void Furnish(int column, int row)
    {
        var at = Floor.At(column, row);
        // Varies the pieces without chance, so a room looks the same each time. The stone in
        // column 8 of row 1 has variant 39: divisible by 3, it takes the second of the theme's
        // stones, and being odd it is turned by 180 degrees.
        var variant = row * 31 + column;
        switch (Cells[Floor.Rows - 1 - row][column])
        {
            case 's':
                Floor[column, row] = FloorKind.Covered;
                var stones = Floor.Theme.Stones;
                dresser.Put(stones[variant % 3 == 0 ? 1 : 0], at, variant % 2 * 180, Vector3.One, Vector3.One);
                break;
            case 'w':
                Floor[column, row] = FloorKind.Water;
                var aside = new Vector3(variant % 5 * 0.07f - 0.15f, 0, variant % 3 * 0.2f - 0.2f);
                var glint = Put("models/water", at + aside);
                // Sevenths from 0 to 6/7, so that neighbouring waters differ; the "f" keeps the
                // division from rounding down to 0.
                glint.Fraction = variant % 7 / 7f;
                break;
            case 'n':
                Put("models/spike", at);
                break;
        }
    }
}
