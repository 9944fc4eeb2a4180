using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>A picture with a name and a value.</summary>
[Layout("kit/figure")]
public sealed class LabelIconLabelGroup : View
{
    public required Text txtLabel, txtContent;
    public required Image Icon;
}

/// <summary>One of many rows with a name and a value.</summary>
[Layout("kit/property")]
public sealed class PropertyItem : View
{
    public required Text nameText, valueText;

    /// <summary>Shown behind every other row.</summary>
    public required Image darkBg;
}

/// <summary>A refined property: how much of what there could be.</summary>
[Layout("kit/refine")]
public sealed class RefinePropertySlider : View
{
    public required Text txtName, txtMaxValue;
    public required Slider slider;
}

/// <summary>A building that can be put up.</summary>
[Layout("kit/building")]
public sealed class BuildListItemView : View
{
    public required Image img;
    public required Text buildingName, desc, buildTime, buildCost;
}
