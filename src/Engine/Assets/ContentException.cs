namespace Varrowmede.Engine;

/// <summary>Ends the loading of a content file at its first mistake.</summary>
public sealed class ContentException(ContentError error) : Exception(error.ToString())
{
    public ContentError Error { get; } = error;
}
