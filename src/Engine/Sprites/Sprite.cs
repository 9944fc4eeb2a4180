using System.Numerics;

namespace Varrowmede.Engine.Sprites;

/// <summary>A picture of the interface, drawn as SVG. Its pixels are made only where it is seen.</summary>
/// <param name="Size">Width and height in canvas units.</param>
/// <param name="Slice">Widths of the borders that keep their size: left, top, right, bottom.</param>
public sealed record Sprite(string Address, Vector2 Size, Vector4 Slice)
{
    /// <summary>Shown in the place of a sprite that is not there.</summary>
    public static readonly Sprite Missing = new("", new Vector2(128), default);

    public static Sprite Read(AssetFile file)
    {
        var svg = file.Xml();
        var box = svg.Numbers("viewBox", svg.Required("viewBox"), 4);
        var slice = svg.Text("data-slice") is { } text ? new Vector4(svg.Numbers("data-slice", text, 4)) : default;
        return new Sprite(file.Address, new Vector2(box[2], box[3]), slice);
    }
}
