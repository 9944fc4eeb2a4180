using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Battle.Terrain;

/// <summary>The light of a battle's scene.</summary>
public sealed record CfgSceneEnvironment
{
    /// <summary>In which it falls: x, y and z.</summary>
    public float[] LightDir { get; init; } = [0, -1, 0];

    /// <summary>How bright it makes what it hits squarely.</summary>
    public float LightIntensity { get; init; }

    /// <summary>Multiplies the colours of sides that it doesn't reach.</summary>
    public Colour ShadowColor { get; init; } = Colour.Black;

    /// <summary>In which a figure lights up that was hit.</summary>
    public Colour DamageColor { get; init; } = Colour.White;

    public void Apply(Stage stage) =>
        stage.Light = new SceneLight(new Vector3(LightDir), LightIntensity, ShadowColor, DamageColor);
}
