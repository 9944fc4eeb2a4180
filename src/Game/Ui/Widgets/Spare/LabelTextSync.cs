/*
 * Compares the node's label with the last copied text on each update and passes on a difference;
 * the setter does so at once.
 */
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Keeps other labels at the text of its own.</summary>
public sealed class LabelTextSync : Component
{
    private string content = "";

    /// <summary>
    /// Adding a label does not fill it; the next SyncText does.
    /// </summary>
    public List<Text?> syncLabels { get; } = [];

    public string text
    {
        set
        {
            if (Node.Get<Text>() is not { } origin)
                return;

            origin.Value = value;
            SyncText();
        }
    }

    public void SyncText()
    {
        // With no label on the node, the last text goes out again.
        content = Node.Get<Text>()?.Value ?? content;
        foreach (var label in syncLabels)
            label?.Value = content;
    }

    protected override void OnUpdate()
    {
        if (Node.Get<Text>() is { } origin && origin.Value != content)
            SyncText();
    }
}
