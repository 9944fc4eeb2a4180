using System.Numerics;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>What part of the ground fills the picture.</summary>
/// <param name="Centre">x and z of the middle.</param>
/// <param name="Size">Visible width and height in units of the picture.</param>
internal readonly record struct View(Vector2 Centre, Vector2 Size)
{
    public Vector4 ForShader => new(Centre, 2 / Size.X, 2 / Size.Y);
}
