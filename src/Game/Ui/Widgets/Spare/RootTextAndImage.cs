using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>A text with an icon, shown and hidden as one. What a view does not need may be missing.</summary>
public sealed class RootTextAndImage : View
{
    public Text? content;

    /// <summary>A second text: the name of the value.</summary>
    public Text? txtLabel;
    public Image? icon;

    /// <summary>Stands in the icon's place while the thing can't be had.</summary>
    public Image? disableIcon;

    public void SetIconColor(Colour colour) => SetIconMaterial(image => image.Colour = colour);

    /// <summary>Changes how all its pictures are drawn: grey, flashing, bright.</summary>
    public void SetIconMaterial(Action<Image> material)
    {
        if (icon != null)
            Node.FindAll<Image>(includeInactive: true).ForEach(material);
    }
}
