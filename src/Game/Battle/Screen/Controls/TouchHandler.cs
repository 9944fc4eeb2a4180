using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Battle.Screen.Controls;

/// <summary>Follows one finger as long as it stays on its area and off everything that lies over it.</summary>
public abstract class TouchHandler : View
{
    /// <summary>Tag of nodes on which a touch counts.</summary>
    private const string Area = "NotStopJoystick";

    private Pointer? finger;

    public bool IsTouching => finger != null;

    protected override void OnUpdate()
    {
        if (finger is { } followed)
        {
            var isLost = !followed.IsDown || !IsOnArea(followed);
            if (!isLost && followed.Delta != Vector2.Zero)
                OnTouchMoved(followed.Position);
            if (isLost)
                EndTouch();
            return;
        }

        foreach (var touch in Host.Input.Touches)
        {
            if (touch.Phase != PointerPhase.Began || !IsOnArea(touch))
                continue;

            finger = touch;
            OnTouchBegan(touch.Position);
            return;
        }
    }

    // whoever is hidden would never hear that the finger was lifted
    protected override void OnDisable() => finger = null;

    protected virtual void OnTouchBegan(Vector2 position) { }

    protected virtual void OnTouchMoved(Vector2 position) { }

    protected virtual void OnTouchEnded(Vector2 position) { }

    private static bool IsOnArea(Pointer touch)
    {
        for (var node = touch.Over; node != null; node = node.Parent)
        {
            if (node.Tag == Area)
                return true;
        }

        return false;
    }

    private void EndTouch()
    {
        var lifted = finger!;
        finger = null;
        OnTouchEnded(lifted.Position);
    }
}
