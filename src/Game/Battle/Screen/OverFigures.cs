using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Engine.Ui.Drawing;

namespace Varrowmede.Battle.Screen;

/// <summary>Keeps parts of the screen over figures of the battle.</summary>
internal static class OverFigures
{
    /// <summary>Of the health over somebody's head.</summary>
    public const float HealthHeight = 0.6f;

    /// <summary>Lets a part hang over somebody, wherever he goes.</summary>
    /// <param name="height">How far above his feet.</param>
    public static void HangOver(this View part, Node figure, float height)
    {
        var follow = part.Node.GetOrAdd<Follow>();
        (follow.Target, follow.Offset, follow.StaysInside) = (figure, new Vector3(0, height, 0), true);
        follow.Place();
    }

    /// <summary>Where somebody is seen, from his feet to the health over his head; null before there is a picture of him.</summary>
    public static Box? PlaceOf(BattleObject somebody)
    {
        var half = somebody.GetRadius(BattleObject.RadiusType.MODEL);
        return Follow.PlaceOf(somebody.Node, new Vector3(-half, 0, 0)) is { } feet
            && Follow.PlaceOf(somebody.Node, new Vector3(half, somebody.GetIdleHeadHeight() + HealthHeight, 0)) is { } head
            ? new Box(feet, head)
            : null;
    }

    public static Box PlaceOnCanvas(this Rect part) => part.Local.Transform(part.ToCanvas);

    /// <summary>Over how many of these places a part of the screen lies.</summary>
    public static int Hides(this Rect part, List<Box> places)
    {
        var box = part.PlaceOnCanvas();
        return places.Count(place => !box.Cut(place).IsEmpty);
    }
}
