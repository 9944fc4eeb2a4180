namespace Varrowmede.Ui;

/// <summary>The pages of the home menu, from left to right; what is not from 0 to 4 is not always there, or never.</summary>
public enum MainPageType
{
    INIT = -1,
    SHOP = 0,
    TALENT = 1,
    BATTLE = 2,
    WORKSHOP = 3,
    EVENT = 4,
    COUNT = 5,
    HERO = 6,

    /// <summary>The town, right of the others. Where that is shut, the menu shows <see cref="BATTLE"/> in its place.</summary>
    CITADEL = 7,
}
