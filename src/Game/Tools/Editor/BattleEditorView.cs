using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Tools.Editor;

[Layout("Battle_Editor_Dialog")]
public sealed class BattleEditorView : DialogViewBase
{
    /// <summary>The place of the room, where the mouse paints.</summary>
    public required Node touchPad;
    public required Text lbSaveState, lbChanged, lbCoordinate;
    public required TextField inputName;
    public required Node tileButtons;
    public required BrushView buttonTemplate;
    public required ToolChoice monsterChoice, chestChoice, sizeChoice;
    public required ToolEntry titleEntry, widthEntry, heightEntry;
    public required ToolChoice terrainChoice, layerChoice, refreshTypeChoice;
    public required ToolEntry durationEntry;
    public required ToolChoice heroChoice, weaponChoice;
    public required ToolEntry skillEntry;
    public required ToolEntry stoneEntry, modifyEntry, waterEntry, nailEntry, monsterEntry, monsterPctEntry, monsterAddEntry;
    public required Node mistakes;
    public required Text mistake, lbFine;
    public required Button btnClose;
}

/// <summary>A brush to choose.</summary>
public sealed class BrushView : View
{
    public required Text txtName;
}

/// <summary>A name with a button that shows what is chosen; a click chooses another.</summary>
public sealed class ToolChoice : View
{
    public required Text txtName;
    public required Button btn;

    public string Value
    {
        get => btn.Label!.Value;
        set => btn.Label!.Value = value;
    }

    public void OnClick(Action choose) => GameUtils.SetListener(btn, choose);
}

/// <summary>A name with a field beside it.</summary>
public sealed class ToolEntry : View
{
    public required Text txtName;
    public required TextField input;

    /// <summary>Null while it is no number.</summary>
    public float? Number =>
        float.TryParse(input.Value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>Shows a value, unless somebody is typing another.</summary>
    public void Show(FormattableString value)
    {
        if (!input.HasFocus)
            input.Value = FormattableString.Invariant(value);
    }
}
