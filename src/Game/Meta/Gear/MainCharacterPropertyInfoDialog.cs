/*
 * Lists the current hero's numbers in two tables: four fixed basics, and the property types whose
 * row has IsShow set to 1. Both are filled through Show, which labels, stripes and formats a row.
 * The basics are read directly, while the others go through ValueOf, which finds the typed name
 * for a property type.
 */
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>All numbers of the chosen hero, with what he wears.</summary>
public sealed class MainCharacterPropertyInfoDialog : KGameDialogBase<MainCharacterPropertyInfoView>
{
    private static HeroProperty Hero => UserData.Current.PlayerProperty;

    protected override void Refresh()
    {
        // Counts towards both kinds of defence: with 10 melee, 5 ranged and 3 here, the rows show
        // 13 and 8.
        var defence = Hero.GetInt(PName.DefAll);
        (HeroPropertyType Type, float Value)[] basics =
        [
            (HeroPropertyType.ATTACK, Hero.GetFloat(PName.Damage)),
            (HeroPropertyType.MAX_HP, Hero.GetInt(PName.MaxHp)),
            (HeroPropertyType.DEF_TOUCH, Hero.GetInt(PName.DefMelee) + defence),
            (HeroPropertyType.DEF_RANGE, Hero.GetInt(PName.DefRanged) + defence),
        ];
        // The four basic types must have rows in the property table, as Show reads the type
        // without a check.
        GameUtils.CreateWithTemplate(basics, view.baseItemNode, view.baseParent, (number, row, place) =>
            Show(row, place, KTableManager.GetPropertyTypeByID(number.Type)!, number.Value));
        GameUtils.CreateWithTemplate(
            KTableManager.GetPropertyType().Entries.Where(type => type.IsShow == 1),
            view.advancedItemNode, view.advancedParent, (type, row, place) => Show(row, place, type, ValueOf(type.Id)));
    }

    private static void Show(PropertyItem row, int place, KTablePropertyType.Entry type, float? value)
    {
        // Odd places get the dark ground, so that neighbouring rows differ.
        row.darkBg.Node.SetActive(place % 2 == 1);
        row.nameText.Value = GameUtils.Localization(type.NameString) + ":";
        // Without a value the template's text stays as it is.
        if (value != null)
            row.valueText.Value = type.FormatValue(value.Value);
    }

    private static float? ValueOf(HeroPropertyType type)
    {
        // The kind of name decides which getter is used. A type missing from the map gives null,
        // falls to the default, is logged and leaves its row without a number.
        switch (PName.ValueMap.GetValueOrDefault(type))
        {
            case PInt whole:
                return Hero.GetInt(whole);
            case PFloat real:
                return Hero.GetFloat(real);
            default:
                Host.Current.Log.Error("player", $"PName.ValueMap is not contain {type}");
                return null;
        }
    }
}

[Layout("Main_Character_Property_Info_Dialog")]
public sealed class MainCharacterPropertyInfoView : DialogViewBase
{
    public required Node baseParent;
    public required PropertyItem baseItemNode;
    public required Node advancedParent;
    public required PropertyItem advancedItemNode;
    public required Button btnClose;
}
