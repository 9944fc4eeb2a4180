/*
 * Shows one sprite four times over a plain backdrop: large, at two small heights, and in a fixed
 * broad shape. The local Add makes each image from the address, while the sprite is loaded here
 * only for its size.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Gallery;

/// <summary>A sprite at its own size, small, grey, and stretched when it can be sliced.</summary>
internal static class SpriteExhibit
{
    public static void Show(Node parent, string address)
    {
        parent.Add(new Image { Colour = new Colour(0x3A, 0x44, 0x76) });
        var size = (parent.Host.Assets.Load<Sprite>(address) ?? Sprite.Missing).Size;
        // Four times its size, but no side over 900: 100 by 50 becomes 400 by 200, and 600 by 300
        // becomes 900 by 450.
        Add(new Vector2(0, 300), size * MathF.Min(4, 900 / MathF.Max(size.X, size.Y)));
        Add(new Vector2(-320, -500), size * (64 / size.Y));
        Add(new Vector2(-160, -500), size * (128 / size.Y)).IsGrey = true;
        // Ignores the sprite's proportions, so that stretching shows.
        Add(new Vector2(240, -500), new Vector2(480, 240));

        Image Add(Vector2 place, Vector2 size)
        {
            var image = new Node("image", parent).Add(new Image { Address = address });
            (image.Rect.AnchoredPosition, image.Rect.Size) = (place, size);
            return image;
        }
    }
}
