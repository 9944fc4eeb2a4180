using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Sprites;

namespace Varrowmede.Util.Spare;

/// <summary>Shows things of the scene in the interface: each gets a stage of its own.</summary>
public sealed class RenderTextureManager
{
    private const float Width = 6.4f;

    private readonly Dictionary<Node, Stage> Cameras = [];

    /// <summary>The picture in which a thing is seen from now on. It moves there, and stays until it is removed.</summary>
    public IPicture AddRenderObject(Node node, int size, Vector3 position, Quaternion rotation, float scale)
    {
        if (Cameras.TryGetValue(node, out var known))
            return known;

        var stage = new Node($"RTCamera{Cameras.Count}").Add<Stage>();
        (stage.PictureSize, stage.Camera.Width) = (size, Width);
        // whatever is seen looks for its stage when it is switched on
        node.SetActive(false);
        node.SetParent(stage.Node);
        node.SetActive(true);
        (node.Position, node.Rotation, node.Scale) = (position, rotation, new Vector3(scale));
        return Cameras[node] = stage;
    }

    /// <summary>Removes the thing itself together with its picture.</summary>
    public void RemoveRenderObject(Node node)
    {
        if (Cameras.Remove(node, out var stage))
            stage.Node.Destroy();
    }
}
