using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>A text with an icon, shown and hidden as one. What a view does not need may be missing.</summary>
public sealed class RootTextAndImage : View
{
    public Text? content;

    /// <summary>A second text: the name of the value.</summary>
    public Text? txtLabel;
    public Image? icon;

    /// <summary>Stands in the icon's place while the thing can't be had.</summary>
    public Image? disableIcon;

    public void SetIconColor(Colour colour)
    {
        if (icon != null)
            Node.FindAll<Image>(includeInactive: true).ForEach(image => image.Colour = colour);
    }
}
