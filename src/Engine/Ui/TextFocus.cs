namespace Varrowmede.Engine.Ui;

/// <summary>Knows which text field gets what is typed.</summary>
internal sealed class TextFocus
{
    public TextField? Field
    {
        get => field is { IsActive: true } ? field : null;
        private set;
    }

    public void MoveTo(TextField? next)
    {
        var before = Field;
        if (before == next)
            return;

        Field = next;
        before?.End();
    }

    /// <summary>A press anywhere else ends the typing.</summary>
    public void PressedOn(Node? node)
    {
        if (Field is { } focused && node?.FindUp<TextField>() != focused)
            MoveTo(null);
    }
}
