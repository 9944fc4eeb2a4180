using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets;

/// <summary>As many stars as a quality has.</summary>
public sealed class QualityStar : View
{
    public List<Node> stars = [];

    /// <summary>Hides all of it for a quality without stars.</summary>
    public void UpdateStar(KTableEquipmentQualityUp.Entry? quality)
    {
        var count = quality?.QualityFlag ?? 0;
        Node.SetActive(count is >= 1 and <= 5);
        for (var i = 0; i < stars.Count; i++)
            stars[i].SetActive(i < count);
    }
}
