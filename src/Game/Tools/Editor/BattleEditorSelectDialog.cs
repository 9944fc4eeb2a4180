/*
 * Shows a list with a search field and reports the tapped entry by its index. OnCreate restores
 * the last search, each change of the text stores it and redraws, and Refresh builds a row for
 * each entry that contains the text. Once the dialog has appeared, the field gets the focus and
 * the list moves to the current entry.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Tools.Editor;

/// <summary>Lets the editor's user choose from a long list. What he searches for is remembered.</summary>
/// <param name="current">What is chosen now; it is green.</param>
/// <param name="callback">Gets the place of what was tapped in the list.</param>
public sealed class BattleEditorSelectDialog(string title, IReadOnlyList<string> all, string current, Action<int>? callback)
    : KGameDialogBase<BattleEditorSelectView>
{
    private static readonly Colour Green = new(0x6C, 0xC0, 0x4A);

    /// <summary>
    /// Each title remembers its own search.
    /// </summary>
    private string SearchKey => $"battle_editor_last_search_key_word {title}";

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <summary>Enter takes the first one that is left.</summary>
    public override void OnConfirmKey() => view.rows.FindAll<SelectRow>().FirstOrDefault()?.Node.Get<Button>()!.Click();

    protected override void OnCreate()
    {
        base.OnCreate();
        view.dirRootTxt.Value = title;
        view.closeBtn.Node.Add(new ClickDeactive { Closehandler = Node });
        // Set before the handler is added, so restoring the text does not run it.
        view.searchInput.Value = Host.Service<Preferences>().GetText(SearchKey);
        view.searchInput.Changed.Add(text =>
        {
            Host.Service<Preferences>().Set(SearchKey, text);
            Redraw();
            Host.Display.Refresh();
            view.list.NormalisedPosition = Vector2.UnitY;
        });
    }

    protected override void Refresh()
    {
        // Indexing comes before filtering, so callback gets the place in the full list: searching
        // b in a, b, c leaves one row with index 1. An empty search leaves all entries.
        var shown = all.Index().Where(entry => entry.Item.Contains(view.searchInput.Value, StringComparison.OrdinalIgnoreCase));
        GameUtils.CreateWithTemplate(shown, view.Template, view.rows, (entry, row, _) =>
        {
            row.text.Value = entry.Item;
            row.Node.Get<Image>()!.Colour = entry.Item == current ? Green : Colour.White;
            GameUtils.SetListener(row.Node.Get<Button>()!, () =>
            {
                // Closed first, because callback may open a dialog itself.
                CloseDialog();
                callback?.Invoke(entry.Index);
            });
        });
    }

    public override void OnAppearFinished()
    {
        view.searchInput.Focus();
        // If the remembered search hides the current entry, nothing is scrolled.
        if (view.rows.FindAll<SelectRow>().Find(row => row.text.Value == current) is { } chosen)
            view.list.ScrollTo(chosen.Node);
    }
}

[Layout("Battle_Editor_Select_Dialog")]
public sealed class BattleEditorSelectView : DialogViewBase
{
    public required Text dirRootTxt;
    public required Image closeBtn;
    public required TextField searchInput;
    public required ScrollView list;
    public required Node rows;
    public required SelectRow Template;
}

public sealed class SelectRow : View
{
    public required Text text;
}
