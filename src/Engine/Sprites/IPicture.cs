using System.Numerics;

namespace Varrowmede.Engine.Sprites;

/// <summary>Pixels that whoever draws has a texture for.</summary>
public interface IPicture
{
    /// <summary>Width and height in pixels.</summary>
    Vector2 Size { get; }

    /// <summary>Whether the rows begin at the bottom, as in what a graphics card has drawn.</summary>
    bool RunsUp => false;
}
