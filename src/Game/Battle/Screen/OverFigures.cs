using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Battle.Screen;

/// <summary>Keeps parts of the screen over figures of the battle.</summary>
internal static class OverFigures
{
    /// <summary>Lets a part hang over somebody, wherever he goes.</summary>
    /// <param name="height">How far above his feet.</param>
    public static void HangOver(this View part, Node figure, float height)
    {
        var follow = part.Node.GetOrAdd<Follow>();
        (follow.Target, follow.Offset, follow.StaysInside) = (figure, new Vector3(0, height, 0), true);
        follow.Place();
    }
}
