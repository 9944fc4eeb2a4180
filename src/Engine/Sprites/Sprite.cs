using System.Numerics;
using System.Xml.Linq;

namespace Varrowmede.Engine.Sprites;

/// <summary>A picture of the interface, drawn as SVG. Its pixels are made only where it is seen.</summary>
/// <param name="Size">Width and height in canvas units.</param>
/// <param name="Slice">Widths of the borders that keep their size: left, top, right, bottom.</param>
/// <param name="IsHollow">Nothing lies between its borders.</param>
public sealed record Sprite(string Address, Vector2 Size, Vector4 Slice, bool IsHollow = false)
{
    /// <summary>Shown in the place of a sprite that is not there.</summary>
    public static readonly Sprite Missing = new("", new Vector2(128), default);

    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    public static Sprite Read(AssetFile file)
    {
        var svg = file.Xml();
        if (svg.Element.Name != Svg + "svg")
            throw svg.Mistake($"a sprite is an <svg xmlns=\"{Svg}\">.");
        var box = svg.Numbers("viewBox", svg.Required("viewBox"), 4);
        var slice = svg.Text("data-slice") is { } text ? new Vector4(svg.Numbers("data-slice", text, 4)) : default;
        return new Sprite(file.Address, new Vector2(box[2], box[3]), slice, svg.Flag("data-hollow"));
    }
}
