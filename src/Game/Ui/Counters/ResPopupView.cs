using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Counters;

/// <summary>Tells beside a counter what a thing is for and how full its store is, until the next touch.</summary>
[Layout("Main_Res_Popup")]
public sealed class ResPopupView : View
{
    private const float Margin = 24;

    public required Rect contentRoot;
    public required Text txtTitle;
    public required Text txtContent;
    public required Text txtCapacity;
    public required Slider sliderCapacity;

    /// <summary>Shines while the store has room.</summary>
    public required Node notFilledLight;

    /// <param name="capacity">0: there is no store.</param>
    public void Show(string title, string content, int currentValue, int capacity, Rect? relative)
    {
        Node.SetActive(true);
        txtTitle.Value = title;
        txtContent.Value = content;
        sliderCapacity.Node.SetActive(capacity > 0);
        txtCapacity.Value = GameUtils.Localization(
            "TID_CODE_STORAGE_MAX", KResBar.FormatValue(currentValue), KResBar.FormatValue(capacity));
        sliderCapacity.Value = capacity > 0 ? (float)currentValue / capacity : 0;
        notFilledLight.SetActive(currentValue != capacity);
        Host.Display.Refresh();
        SetPosition(relative);
    }

    protected override void OnUpdate()
    {
        if (Host.Input.Touches.Any(touch => touch.Phase == PointerPhase.Began))
            Node.SetActive(false);
    }

    /// <summary>Above or below the counter, towards the middle of the screen, and wholly in the picture.</summary>
    private void SetPosition(Rect? relative)
    {
        var screen = Host.Display.Size;
        var place = screen / 2;
        if (relative != null)
        {
            var anchor = relative.GetCentre();
            var distance = (relative.Size.Y + contentRoot.Size.Y + Margin) / 2;
            var room = contentRoot.Size.X / 2 + Margin;
            place = new Vector2(
                Math.Clamp(anchor.X, room, screen.X - room), anchor.Y + (anchor.Y > place.Y ? -distance : distance));
        }

        contentRoot.Node.WorldPosition = new Vector3(place, 0);
    }
}
