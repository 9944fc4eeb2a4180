using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Meta.Heroes;

/// <summary>
/// A small stage with one figure, drawn into a picture. The camera looks down on heads as in a battle, so the figure
/// leans back until one sees its face.
/// </summary>
public sealed class HeroDrawerScene : Component
{
    private const float Lean = 32;
    private const float Turn = 176;
    private const float Width = 3.25f;

    /// <summary>The feet stand near the lower edge.</summary>
    private const float Middle = 1.325f;

    public Stage Stage { get; private set; } = null!;

    public ModelView Figure { get; private set; } = null!;

    protected override void OnCreate()
    {
        Stage = Node.Add<Stage>();
        (Stage.Camera.Width, Stage.Camera.Centre) = (Width, new Vector2(0, Middle));
        Figure = new Node("heroRoot", Node)
        {
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(Lean))
                * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Turn)),
        }.Add<ModelView>();
    }
}
