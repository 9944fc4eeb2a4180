using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Paints its label from head to foot with one of the gradients that all labels share.</summary>
public sealed class LabelColorGradientComponent : Component
{
    /// <summary>An unknown name leaves the label as it is.</summary>
    public string gradientId
    {
        get;
        set
        {
            field = value;
            if (Host.Service<LabelColorGradientManager>().Find(value) is { } found && Node.Get<Text>() is { } label)
                (label.Colour, label.LowColour) = (found.head, found.foot);
        }
    } = "";
}

/// <summary>The gradients of <c>assets/gradients.json</c>.</summary>
public sealed class LabelColorGradientManager
{
    private const string FileName = "gradients";

    private readonly AssetStore assets = Host.Current.Assets;

    public LabelColorGradientManager() => assets.AddLoader(FileName, file => file.Json<LabelColorGradientData>());

    public GradientInfo? Find(string id) => GetColorGradients().FirstOrDefault(gradient => gradient.id == id);

    public IReadOnlyList<GradientInfo> GetColorGradients() =>
        assets.Load<LabelColorGradientData>(FileName)?.colorGradients ?? [];
}

public sealed record LabelColorGradientData(IReadOnlyList<GradientInfo> colorGradients);

public sealed record GradientInfo(string id, Colour head, Colour foot);
