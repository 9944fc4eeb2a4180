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
    public static void SwitchMaterial(Node root, HeroModelDisplayMode displayMode) => ApplyToAll(root, view =>
    {
        view.Shadow = displayMode == HeroModelDisplayMode.BATTLE ? 1 : 0;
        view.Tint = displayMode == HeroModelDisplayMode.UI_DARK ? Shade : Colour.White;
    });

    public static void PlayDissolveAnim(Node root, float duration) => ApplyToAll(root, view =>
    {
        view.Shadow = 0;
        view.Dissolve(duration);
    });

    /// <summary>Lights up for a moment.</summary>
    public static void SetFresnel(Node root) => ApplyToAll(root, view => view.Flash());

    /// <summary>Lays the colour of a state over the figure; none takes it off.</summary>
    public static void SetBuffColor(Node root, Colour? colour) => ApplyToAll(root, view => view.Wash = colour ?? Colour.Clear);

    /// <summary>Brings a figure back to its plain look.</summary>
    public static void ResetMat(Node root) => ApplyToAll(root, view => view.Restore());

    /// <summary>Shifts the clip that runs, so that a crowd does not move as one.</summary>
    public static void InitTimeOffset(Node root, float offset) => ApplyToAll(root, view => view.Fraction = offset);

    public static void ApplyToAll(Node root, Action<ModelView> action)
    {
        foreach (var view in root.FindAll<ModelView>())
            action(view);
    }
}
