/*
 * Keeps the address of the Image on the same node in step with the current language. SetPath
 * attaches the component and hands it the neutral path; from then on each language change works
 * the address out again from that path, never from the address shown last.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util.Spare;

/// <summary>Shows the picture of the player's language: for ui/title that in ui/en/title, where there is one.</summary>
public sealed class KLocalizationImage : Component
{
    private string orgImagePath = "";

    public static KLocalizationImage SetPath(Image image, string path)
    {
        var localised = image.Node.GetOrAdd<KLocalizationImage>();
        localised.SetImagePath(path);
        return localised;
    }

    public void SetImagePath(string path)
    {
        orgImagePath = path;
        OnLanguageChange(KLocalizationManager.Instance.CurrentLang);
    }

    protected override void OnCreate() => KLocalizationManager.Instance.LanguangeChangeEvent += OnLanguageChange;

    /// <summary>
    /// Without this the manager would go on calling a destroyed component.
    /// </summary>
    protected override void OnDestroy() => KLocalizationManager.Instance.LanguangeChangeEvent -= OnLanguageChange;

    private void OnLanguageChange(string language)
    {
        // Without a slash LastIndexOf gives -1, so name is 0 and "title" becomes "en/title".
        var name = orgImagePath.LastIndexOf('/') + 1;
        var localised = $"{orgImagePath[..name]}{language.ToLowerInvariant()}/{orgImagePath[name..]}";
        Node.Get<Image>()!.Address = Host.Assets.Exists(localised) ? localised : orgImagePath;
    }
}
