using System.Numerics;

namespace Varrowmede.Engine.Scene;

/// <summary>The light in which the models of a stage are seen.</summary>
/// <param name="Direction">In which it falls.</param>
/// <param name="Intensity">How bright it makes what it hits squarely.</param>
/// <param name="Shade">Multiplies the colours of sides that it doesn't reach.</param>
/// <param name="Flash">The colour in which a figure lights up that was hit.</param>
public sealed record SceneLight(Vector3 Direction, float Intensity, Colour Shade, Colour Flash)
{
    /// <summary>A sunny afternoon: from the upper left, a little from the viewer.</summary>
    public static readonly SceneLight Afternoon =
        new(new Vector3(0.51f, -0.77f, 0.37f), 1, new Colour(0x8F, 0x8C, 0xCC), new Colour(0xFF, 0xFA, 0xF0));
}
