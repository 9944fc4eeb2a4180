/*
 * Builds buttons, toggles, sliders, text fields and scroll views from their elements. Each reader
 * adds the control, reads its attributes and makes child nodes through Part for what the control
 * moves or shows. LayoutBuilder calls a reader before the element's own children are built, so
 * whatever depends on those children is put into the answered action, which runs after them.
 */
using System.Numerics;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>Reads the elements that are touched, and builds the parts that most of them have.</summary>
internal static class ControlElements
{
    private const float BarInset = 6;
    private const float FieldInset = 32;

    /// <summary>What several lines keep from the upper and the lower side.</summary>
    private const float FieldLineInset = 22;

    public static Action? Button(Node node, XmlFields fields)
    {
        WidgetElements.AddImage(node, fields);
        var button = node.Add(new Button
        {
            PressedSprite = WidgetElements.Sprite(node, fields, "pressed"),
            OffSprite = WidgetElements.Sprite(node, fields, "off"),
        });
        var interactable = fields.Flag("interactable", true);
        // Without the attribute the button gets no label node; its children can serve as its face.
        if (fields.Text("text") != null)
        {
            // the face of a button lies higher than its middle
            var label = Part(node, "label");
            label.Rect!.Fill(28, 0, 28, 10);
            WidgetElements.Show(WidgetElements.AddText(label, fields, "ink", Align.Centre), fields);
        }

        // The attribute is read above, with the others; only setting it on the button waits for
        // the children.
        return () => button.Interactable = interactable;
    }

    public static Action? Toggle(Node node, XmlFields fields)
    {
        AddTouchArea(node);
        var toggle = node.Add(new Toggle
        {
            IsChoice = fields.Flag("choice"),
            Interactable = fields.Flag("interactable", true),
        });
        var isOn = fields.Flag("value");
        // A sprite given as an attribute makes the mark here. Otherwise a child named "on" or
        // "off" in the layout can be the mark, which the action below finds by name.
        AddMark("on");
        AddMark("off");
        return () =>
        {
            // Marks made from attributes were added before the layout's children, so they win over
            // children of the same name. With neither, the mark is null.
            toggle.OnMark = node.Children.FirstOrDefault(child => child.Name == "on");
            toggle.OffMark = node.Children.FirstOrDefault(child => child.Name == "off");
            // Comes last, when both marks are known to the toggle.
            toggle.Show(isOn);
        };

        void AddMark(string name)
        {
            if (WidgetElements.Sprite(node, fields, name) is { } sprite)
                FillWith(Part(node, name), sprite);
        }
    }

    public static Action? Slider(Node node, XmlFields fields)
    {
        WidgetElements.AddImage(node, fields);
        var slider = node.Add(new Slider
        {
            Min = fields.Number("from"),
            Max = fields.Number("to", 1),
            IsWhole = fields.Flag("whole"),
            Interactable = fields.Flag("interactable", true),
        });
        if (WidgetElements.Sprite(node, fields, "bar") is { } bar)
        {
            slider.Fill = FillWith(Part(node, "bar"), bar);
            // Part has filled the whole slider; this draws the bar in by 6 on each side.
            slider.Fill.Rect.Fill(BarInset, BarInset, BarInset, BarInset);
        }

        if (WidgetElements.Sprite(node, fields, "knob") is { } knob)
        {
            slider.Knob = FillWith(Part(node, "knob"), knob).Rect;
            slider.Knob.SizeDelta = knob.Size;
        }

        // Set after the range, the bar and the knob, so that the value meets a slider that is
        // already complete.
        slider.Value = fields.Number("value");
        return null;
    }

    public static Action? Field(Node node, XmlFields fields)
    {
        WidgetElements.AddImage(node, fields);
        var field = node.Add(new TextField
        {
            MaxLength = fields.Whole("max"),
            IsSecret = fields.Flag("secret"),
            Interactable = fields.Flag("interactable", true),
        });
        // Hint and label lie in a window of their own, which clips text that is longer than the
        // field without clipping the field's picture.
        var window = Part(node, "window");
        // Only a field with several lines keeps a distance above and below; a single line has the
        // full height.
        var edge = fields.Flag("wrap") ? FieldLineInset : 0;
        window.Rect!.Fill(FieldInset, edge, FieldInset, edge);
        window.Add(new Group { Clips = true });
        var align = fields.Choice("align", Align.Left);
        var hint = WidgetElements.AddText(Part(window, "hint"), fields, "hintInk", align);
        var label = WidgetElements.AddText(Part(window, "text"), fields, "ink", align);
        label.IsPlain = true;
        WidgetElements.Show(hint, fields);
        // The caret is a child of the label's node, so it is placed relative to the text and moves
        // along with it.
        var caret = Part(label.Node, "caret");
        caret.Add(new Image { Colour = label.Colour, TakesTouches = false });
        (caret.Rect!.AnchorMin, caret.Rect.AnchorMax) = (new Vector2(0, 0.5f), new Vector2(0, 0.5f));
        // With a font size of 40 the caret is 4 wide and 48 high, centred on the label's left edge
        // by the anchors above.
        caret.Rect.SizeDelta = new Vector2(4, label.FontSize * 1.2f);
        (field.Label, field.Hint, field.Caret) = (label, hint, caret.Rect);
        // Needs label, hint and caret in place, hence after they are handed over.
        field.Value = "";
        return null;
    }

    public static Action? Scroll(Node node, XmlFields fields)
    {
        // Without "across" and "down" it scrolls vertically. "across" alone makes it horizontal
        // only; both together allow both directions.
        var isAcross = fields.Flag("across");
        var scroll = node.Add(new ScrollView
        {
            IsHorizontal = isAcross,
            IsVertical = fields.Flag("down", !isAcross),
            HasInertia = fields.Flag("glide", true),
            IsElastic = fields.Flag("elastic", true),
            Interactable = fields.Flag("interactable", true),
        });
        // ReadCommon may have added a group already, for example for alpha, so that one is used
        // again. Its clipping is off unless asked for, whereas a scroll view clips unless told not
        // to.
        node.GetOrAdd<Group>().Clips = fields.Flag("clip", true);
        AddTouchArea(node);
        return () =>
        {
            var isEmpty = node.Children.Count == 0;
            // The first child is what scrolls. An empty element gets a blank part first, so that
            // the view has content even though the mistake is then thrown.
            scroll.Content = (isEmpty ? Part(node, "content") : node.Children[0]).Rect!;
            if (isEmpty)
                throw fields.Mistake("<Scroll> needs an element that it scrolls.");
            if (WidgetElements.Sprite(node, fields, "more") is { } more)
                scroll.More = AddMore(Part(node, "more"), more);
        };
    }

    private static Image AddMore(Node part, Sprite sprite)
    {
        // Shrinks the filled part to a strip along the lower edge: full width, as high as the
        // sprite and growing upwards from its pivot. It starts out invisible because its colour is
        // clear.
        part.Rect!.AnchorMax = new Vector2(1, 0);
        part.Rect.Pivot = new Vector2(0.5f, 0);
        part.Rect.SizeDelta = new Vector2(0, sprite.Size.Y);
        return part.Add(new Image { Sprite = sprite, TakesTouches = false, Colour = Colour.Clear });
    }

    /// <summary>Lets a node without a picture of its own be touched everywhere.</summary>
    private static void AddTouchArea(Node node) => node.Add(new Image { Colour = Colour.Clear });

    /// <summary>
    /// A part starts by filling its node; callers change its rect afterwards where they need
    /// another place.
    /// </summary>
    private static Node Part(Node node, string name)
    {
        var part = new Node(name, node);
        part.Add<Rect>().Fill();
        return part;
    }

    private static Image FillWith(Node part, Sprite sprite) => part.Add(new Image { Sprite = sprite });
}
