using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Util.Spare;

/// <summary>Shows only the child whose name begins with the player's language, as in EN_title, if there is one.</summary>
public sealed class KLocalizationImageRoot : Component
{
    protected override void OnStart()
    {
        KLocalizationManager.Instance.LanguangeChangeEvent += OnLanguageChange;
        OnLanguageChange(KLocalizationManager.Instance.CurrentLang);
    }

    protected override void OnDestroy() => KLocalizationManager.Instance.LanguangeChangeEvent -= OnLanguageChange;

    private void OnLanguageChange(string language)
    {
        if (!Node.Children.Any(IsShown))
            return;

        foreach (var child in Node.Children)
            child.SetActive(IsShown(child));

        bool IsShown(Node child) => child.Name.Length >= 2
            && child.Name[..2].Equals(language, StringComparison.OrdinalIgnoreCase);
    }
}
