using Varrowmede.Engine;
using Varrowmede.Engine.Models;

namespace Varrowmede.Battle.Entity;

/// <summary>Where a figure is shown.</summary>
public enum HeroModelDisplayMode
{
    BATTLE = 0,
    UI_BRIGHT = 1,
    UI_DARK = 2,
}

/// <summary>Changes the look of a whole figure: of all models on a node and below it that are switched on.</summary>
public static class BattleMaterialSwitcher
{
    private static readonly Colour Shade = new(0xEE, 0xE6, 0xF4);

    /// <summary>In a menu a figure throws no shadow, and in the dark mode it stands back a little.</summary>
    public static void SwitchMaterial(Node root, HeroModelDisplayMode displayMode)
    {
        foreach (var view in root.FindAll<ModelView>())
        {
            view.Shadow = displayMode == HeroModelDisplayMode.BATTLE ? 1 : 0;
            view.Tint = displayMode == HeroModelDisplayMode.UI_DARK ? Shade : Colour.White;
        }
    }
}
