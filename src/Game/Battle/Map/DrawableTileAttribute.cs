namespace Varrowmede.Battle.Map;

/// <summary>Marks what the room editor can paint, with the word on its brush.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DrawableTileAttribute(string name) : Attribute
{
    public string Name => name;
}
