using System.Numerics;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>A part of a sprite, from 0 to 1, y down.</summary>
public readonly record struct SpritePart(Sprite Sprite, Vector2 Min, Vector2 Max);

/// <summary>The pictures of tiles that run into each other.</summary>
public interface IAtlasAdapter
{
    /// <param name="h">Whether the tile joins its neighbour at the side of the corner.</param>
    /// <param name="v">Whether it joins the one above or below.</param>
    /// <param name="c">Whether it joins the one across the corner.</param>
    SpritePart GetSprite(CornerCombineView.Corner corner, bool h, bool v, bool c);
}

/// <summary>A tile of water or the like. Each quarter looks as its neighbours want, so that they have one shore.</summary>
public sealed class CornerCombineView : Widget
{
    private readonly SpritePart[] quarters = new SpritePart[4];

    public enum Corner
    {
        LEFT_TOP,
        RIGHT_TOP,
        LEFT_BOTTOM,
        RIGHT_BOTTOM,
    }

    public override Vector2 PreferredSize => Rect.Size;

    public void SetUp(
        IAtlasAdapter atlas,
        bool left,
        bool right,
        bool top,
        bool bottom,
        bool leftTop,
        bool rightTop,
        bool leftBottom,
        bool rightBottom)
    {
        quarters[0] = atlas.GetSprite(Corner.LEFT_TOP, left, top, leftTop);
        quarters[1] = atlas.GetSprite(Corner.RIGHT_TOP, right, top, rightTop);
        quarters[2] = atlas.GetSprite(Corner.LEFT_BOTTOM, left, bottom, leftBottom);
        quarters[3] = atlas.GetSprite(Corner.RIGHT_BOTTOM, right, bottom, rightBottom);
    }

    protected override void Draw(Brush brush)
    {
        var box = brush.Snap(Rect.Local);
        for (var i = 0; i < quarters.Length; i++)
        {
            var (sprite, min, max) = quarters[i];
            if (sprite == null)
                continue;

            var low = new Vector2(i % 2, i < 2 ? 1 : 0) / 2;
            var area = brush.AreaFor(sprite, box.Size / 2 / (max - min));
            brush.Draw(
                area.Page,
                new Box(box.At(low), box.At(low + new Vector2(0.5f))),
                area.ToPage(new Vector2(min.X, max.Y)),
                area.ToPage(new Vector2(max.X, min.Y)));
        }
    }
}

/// <summary>Cuts the quarters of a tile out of one sprite with 5 x 3 cells.</summary>
/// <param name="atlasSprite">Its left lower cell is the open water; the others have shores.</param>
/// <param name="threshold">What is left out at the edges of each cell, so that none shows its neighbour.</param>
public sealed class WaterAtlas(Sprite atlasSprite, int threshold) : IAtlasAdapter
{
    public const int WIDTH = 5;
    public const int HEIGHT = 3;

    /// <summary>Cells for each corner, counted from the lower left; the place in a row is the half of its key.</summary>
    private static readonly (int X, int Y)[][] Cells =
    [
        [(0, 2), (3, 0), (4, 1), (4, 0)],
        [(1, 2), (3, 0), (2, 1), (2, 0)],
        [(0, 1), (3, 2), (4, 1), (4, 2)],
        [(1, 1), (3, 2), (2, 1), (2, 2)],
    ];

    public SpritePart GetSprite(CornerCombineView.Corner corner, bool h, bool v, bool c)
    {
        var (x, y) = h && v && c ? (0, 0) : Cells[(int)corner][(h ? 1 : 0) + (v ? 2 : 0)];
        var (cell, edge) = (new Vector2(1f / WIDTH, 1f / HEIGHT), new Vector2(threshold) / atlasSprite.Size);
        var min = new Vector2(x, HEIGHT - 1 - y) * cell;
        return new SpritePart(atlasSprite, min + edge, min + cell - edge);
    }
}
