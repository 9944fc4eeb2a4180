using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <summary>Keeps the text of its node in the player's language.</summary>
public sealed class KLocalizeLabel : Component
{
    private string orgText = "";
    private string shown = "";
    private object?[] paramsArr = [];

    /// <summary>A second text that always shows the same.</summary>
    public Text? fakeShadow { get; set; }

    /// <summary>Shows the text of an id, with {0}, {1} and so on filled in, and again after a change of language.</summary>
    public static KLocalizeLabel SetText(Text label, string tid, params object?[] arguments)
    {
        var localised = label.Node.GetOrAdd<KLocalizeLabel>();
        (localised.orgText, localised.paramsArr) = (tid, arguments);
        localised.UpdateText();
        return localised;
    }

    public void UpdateText()
    {
        if (orgText == "")
            return;

        shown = paramsArr.Length == 0 ? GameUtils.Localization(orgText) : GameUtils.Localization(orgText, paramsArr);
        Node.Get<Text>()!.Value = shown;
        if (fakeShadow != null)
            fakeShadow.Value = shown;
    }

    protected override void OnCreate()
    {
        KLocalizationManager.Instance.LanguangeChangeEvent += OnLanguageChange;
        OnLanguageChange("");
    }

    protected override void OnDestroy() => KLocalizationManager.Instance.LanguangeChangeEvent -= OnLanguageChange;

    /// <summary>What somebody else has written there meanwhile stays: its screen knows better.</summary>
    private void OnLanguageChange(string language)
    {
        if (Node.Get<Text>()!.Value == shown)
            UpdateText();
    }
}
