/*
 * Turns the attributes of an XML element into an image, picture or text component on a given node.
 * Image, Picture and Text each add their component and return null, so they leave no action to the
 * caller. AddImage and AddText hand back the component itself for further use. AddText sets only
 * the look; the words come from a later call of Show, which passes them to the host's
 * LayoutElements.
 */
using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>Reads the elements that are seen.</summary>
internal static class WidgetElements
{
    public static Action? Image(Node node, XmlFields fields)
    {
        AddImage(node, fields);
        return null;
    }

    /// <summary>
    /// Takes touches unless told otherwise, whereas pictures and texts take them only when the
    /// attribute asks for it.
    /// </summary>
    public static Image AddImage(Node node, XmlFields fields) => node.Add(new Image
    {
        Sprite = Sprite(node, fields, "sprite"),
        Colour = fields.Colour("colour") ?? Colour.White,
        TakesTouches = fields.Flag("touch", true),
        SliceScale = fields.Number("slice", 1),
        IsTiled = fields.Flag("tiled"),
        KeepsAspect = fields.Flag("aspect"),
        IsGrey = fields.Flag("grey"),
        Fill = fields.Number("fill", 1),
        FillKind = fields.Choice("way", FillKind.Right),
        Fades = fields.Flag("fades"),
    });

    public static Action? Picture(Node node, XmlFields fields)
    {
        node.Add(new Picture { Colour = fields.Colour("colour") ?? Colour.White, TakesTouches = fields.Flag("touch") });
        return null;
    }

    public static Action? Text(Node node, XmlFields fields)
    {
        Show(AddText(node, fields, "colour", fields.Choice("align", Align.Centre)), fields);
        return null;
    }

    /// <param name="colour">Name of the attribute for the colour of the letters.</param>
    public static Text AddText(Node node, XmlFields fields, string colour, Align align)
    {
        // With font 30 and min 20, a text too large for its rectangle is tried at 30, 29 and so on
        // down to 20.
        var text = node.Add(new Text
        {
            FontSize = fields.Number("font", 30),
            IsBold = fields.Flag("bold"),
            Colour = fields.Colour(colour) ?? new Colour(0xFF, 0xF6, 0xE3),
            LowColour = fields.Colour("low"),
            Outline = fields.Number("outline"),
            ClipAlpha = fields.Number("bare"),
            Align = align,
            VerticalAlign = fields.Choice("valign", VerticalAlign.Middle),
            Wraps = fields.Flag("wrap"),
            LineHeight = fields.Number("line"),
            MinFontSize = fields.Number("min"),
            IsPlain = fields.Flag("plain"),
            TakesTouches = fields.Flag("touch"),
        });
        // Shadow and edge are set only when given, so that the defaults of the component stay
        // otherwise.
        if (fields.Text("shadow") is { } shadow)
            text.Shadow = new Vector2(fields.Numbers("shadow", shadow, 2));
        if (fields.Colour("edge") is { } edge)
            text.OutlineColour = edge;
        return text;
    }

    /// <summary>Shows what the attribute <c>text</c> says.</summary>
    public static void Show(Text text, XmlFields fields) =>
        text.Host.Service<LayoutElements>().Show(text, fields.Text("text") ?? "");

    public static Sprite? Sprite(Node node, XmlFields fields, string attribute)
    {
        if (fields.Text(attribute) is not { Length: > 0 } address)
            return null;

        // An unknown address throws, while one that exists but loads as null shows the Missing
        // sprite. The type needs its namespace here because Sprite alone names this method.
        return node.Host.Assets.Exists(address)
            ? node.Host.Assets.Load<Sprite>(address) ?? Sprites.Sprite.Missing
            : throw fields.Mistake($"there is no sprite '{address}'.");
    }
}
