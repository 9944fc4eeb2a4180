using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;

namespace Varrowmede.Util;

/// <summary>Places on a figure where effects and numbers appear. Without a model all are the node's own place.</summary>
public static partial class GameUtils
{
    /// <summary>The figure's place on the ground with its height as y, wherever it floats.</summary>
    public static Vector3 GetSkinnedMeshTop(Node node) =>
        ModelOf(node) is { } view ? view.Top with { Y = view.Top.Y - view.Node.WorldPosition.Y } : node.WorldPosition;

    public static Vector3 GetSkinnedMeshCenter(Node node) =>
        ModelOf(node) is { } view ? (view.Node.WorldPosition + view.Top) / 2 : node.WorldPosition;

    public static Vector3 GetSkinnedMeshBottom(Node node) => (ModelOf(node)?.Node ?? node).WorldPosition;

    private static ModelView? ModelOf(Node node) => node.Find<ModelView>(includeInactive: true);
}
