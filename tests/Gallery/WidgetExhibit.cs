/*
 * Lays out the spare widgets on one page, each with made-up content. Show goes from one to the
 * next and places them through the local Add, which gives a node its position and size below the
 * parent; the lake has its own local function. The figure is the exception: its model stands on a
 * node without a parent and reaches the page as a picture.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui.Widgets.Spare;
using Varrowmede.Util.Spare;

namespace Varrowmede.Gallery;

/// <summary>Widgets that no screen needs so far, so that whoever could use one finds it.</summary>
internal static class WidgetExhibit
{
    /// <summary>
    /// Showcase.Open compares the whole address with this, so no file is needed.
    /// </summary>
    public const string Address = "widgets";

    private const int BlurLayer = 1;

    public static void Show(Node parent)
    {
        parent.Add(new Image { Colour = new Colour(0x6B, 0xA3, 0x6E) });
        var host = parent.Host;

        Vector2[] stations = [new(-400, 700), new(-100, 560), new(180, 760), new(420, 600)];
        // The link sits at zero, so its points can use the same coordinates as the stations.
        Add("link", default, new Vector2(100)).Add(new UILinkingLine { Sprite = Find("ui/link"), radius = 60 })
            .UpdatePoints(stations);
        foreach (var station in stations)
            Add("station", station, new Vector2(56)).Add(new Image { Address = "ui/badge" });

        ShowLake(["..##.", ".####", "###.#", ".###."]);

        var label = Add("label", new Vector2(0, -160), new Vector2(900, 140));
        label.Add(new Text { Value = "Golden hour", FontSize = 110, IsBold = true, Outline = 6 });
        label.Add<LabelColorGradientComponent>().gradientId = "gold";

        var mask = Add("mask", new Vector2(-300, -420), new Vector2(260)).Rect;
        // Larger than the mask and set off from it, so that part of the badge is cut away.
        var masked = Add("masked", new Vector2(-220, -480), new Vector2(340));
        // The mask is the Rect of a sibling, not of a parent.
        masked.Add(new Group { Mask = mask });
        masked.Add(new Image { Address = "ui/badge" });

        var figure = new Node("figure").Add<ModelView>();
        figure.Show("models/hetty");
        // Rendered at 360, the size of the node that shows it.
        Add("figure", new Vector2(100, -440), new Vector2(360)).Add<Picture>().Source =
            host.Service<RenderTextureManager>().AddRenderObject(figure.Node, 360, default, Quaternion.Identity, 1.6f);

        var glass = Add("glass", new Vector2(100, 40), new Vector2(260));
        glass.Layer = BlurLayer;
        glass.Add<GaussianFilter>();

        Sprite Find(string address) => host.Assets.Load<Sprite>(address) ?? Sprite.Missing;

        Node Add(string name, Vector2 place, Vector2 size)
        {
            var node = new Node(name, parent);
            var rect = node.Add<Rect>();
            (rect.AnchoredPosition, rect.Size) = (place, size);
            return node;
        }

        void ShowLake(string[] map)
        {
            // One atlas serves all tiles of the lake.
            var atlas = new WaterAtlas(Find("ui/water"), threshold: 0);
            for (var y = 0; y < map.Length; y++)
            {
                for (var x = 0; x < map[y].Length; x++)
                {
                    if (IsWater(x, y))
                    {
                        // Tiles of 100 stand 100 apart and so touch; rows run downwards from 340.
                        // The flags are left, right, above, below, then the diagonals, upper ones
                        // first. The tile at x 2, y 0 has water to the right, below and on both
                        // lower diagonals, and none elsewhere.
                        Add("tile", new Vector2(-300 + x * 100, 340 - y * 100), new Vector2(100)).Add<CornerCombineView>().SetUp(
                            atlas,
                            IsWater(x - 1, y),
                            IsWater(x + 1, y),
                            IsWater(x, y - 1),
                            IsWater(x, y + 1),
                            IsWater(x - 1, y - 1),
                            IsWater(x + 1, y - 1),
                            IsWater(x - 1, y + 1),
                            IsWater(x + 1, y + 1));
                    }
                }
            }

            // Beyond the map counts as land: a missing row gives null and a missing column a zero
            // character, and neither equals '#'. That also holds for -1.
            bool IsWater(int x, int y) => map.ElementAtOrDefault(y)?.ElementAtOrDefault(x) == '#';
        }
    }
}
