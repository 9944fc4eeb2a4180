/*
 * Fills a list with a row for each language in the table and stores the one that is switched on in
 * the game settings at once, without a confirm button.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>Lets the player choose the language of all texts.</summary>
public sealed class LangDialog : KGameDialogBase<LangView>
{
    private const int MostRows = 8;
    private const float RowStep = 136;

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.CreateWithTemplate(KTableManager.GetLang().Entries, view.template, view.parent, (language, row, _) =>
        {
            row.txtName.Value = language.Desc;
            // Marked before the listener is added, so that showing the current language can't pass
            // for a choice.
            row.toggle.Show(language.Id == KGameSettings.Instance.CurrentLanguage);
            row.toggle.Changed.Add(isChosen => Select(isChosen, language.Id));
        });

        // as high as its rows, and no higher than it is drawn
        var spare = (MostRows - Math.Min(KTableManager.GetLang().Entries.Count, MostRows)) * RowStep;
        // Five languages take (8 - 5) * 136 = 408 off the height; eight or more take off nothing.
        view.panel.SizeDelta -= new Vector2(0, spare);
    }

    private static void Select(bool isChosen, string language)
    {
        // The toggle also reports being switched off, which chooses nothing.
        if (!isChosen)
            return;

        KAudio.Instance.PlayButtonSound();
        KGameSettings.Instance.CurrentLanguage = language;
    }
}

[Layout("Main_Setting_Language_Dialog")]
public sealed class LangView : DialogViewBase
{
    public required Rect panel;
    public required Button btnClose;
    public required Node parent;
    public required LangRow template;
}

public sealed class LangRow : View
{
    public required Text txtName;

    public Toggle toggle => Node.Get<Toggle>()!;
}
