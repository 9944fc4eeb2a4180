using System.Numerics;

namespace Varrowmede.Engine.Sprites;

/// <summary>Pixels that whoever draws has a texture for.</summary>
public interface IPicture
{
    /// <summary>Width and height in pixels.</summary>
    Vector2 Size { get; }
}
