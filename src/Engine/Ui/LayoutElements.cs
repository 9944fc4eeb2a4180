using Varrowmede.Engine.Ui.Loading;

namespace Varrowmede.Engine.Ui;

/// <summary>
/// Gives a node the components of its element, read from its attributes. What it answers runs when the node's children
/// are there.
/// </summary>
public delegate Action? ElementReader(Node node, XmlFields fields);

/// <summary>The elements that layouts know, and how they show texts.</summary>
public sealed class LayoutElements
{
    private readonly Dictionary<string, ElementReader> readers = new()
    {
        ["Node"] = (_, _) => null,
        ["Dialog"] = (_, _) => null,
        ["Image"] = WidgetElements.Image,
        ["Picture"] = WidgetElements.Picture,
        ["Text"] = WidgetElements.Text,
        ["Button"] = ControlElements.Button,
        ["Toggle"] = ControlElements.Toggle,
        ["Slider"] = ControlElements.Slider,
        ["Field"] = ControlElements.Field,
        ["Scroll"] = ControlElements.Scroll,
        ["Row"] = ArrangementElements.Row,
        ["Column"] = ArrangementElements.Column,
        ["Grid"] = ArrangementElements.Grid,
    };

    /// <summary>Shows the text behind an id such as TID_UI_OK. Anything else is shown as it is written.</summary>
    public Action<Text, string> ShowId { get; set; } = (text, id) => text.Value = id;

    /// <summary>Makes layouts know another element.</summary>
    public void Add(string name, ElementReader reader) => readers[name] = reader;

    internal ElementReader? Find(string name) => readers.GetValueOrDefault(name);

    internal void Show(Text text, string written)
    {
        if (written.StartsWith("TID_", StringComparison.Ordinal))
            ShowId(text, written);
        else
            text.Value = written;
    }
}
