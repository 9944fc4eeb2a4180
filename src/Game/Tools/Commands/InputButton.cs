using Varrowmede.Engine.Ui;

namespace Varrowmede.Tools.Commands;

/// <summary>A button with a field beside it, for what the click is about.</summary>
public sealed class InputButton : View
{
    public required Button btn;
    public required TextField input;
    public required Text description;

    public string InputContentText
    {
        get => input.Value;
        set => input.Value = value;
    }

    /// <summary>What the empty field shows.</summary>
    public Text? Placeholder => input.Hint;
}
