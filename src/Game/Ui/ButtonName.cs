namespace Varrowmede.Ui;

/// <summary>A button of a message box, named by its colour.</summary>
public enum ButtonName
{
    BTN_RED,
    BTN_GREEN,
    BTN_BLUE,

    /// <summary>The box's own close button, and Escape.</summary>
    BTN_CLOSE,
}

/// <param name="btnContent">The id of its label.</param>
public readonly record struct ColoredButton(ButtonName btnName, string btnContent)
{
    public static ColoredButton Create(ButtonName btnName, string btnContent) => new(btnName, btnContent);
}
