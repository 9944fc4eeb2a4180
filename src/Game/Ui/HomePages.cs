/*
 * Maps each page type to a function, so a page is made only when Make asks for it, and the
 * functions listed here make a new one each time. A type without an entry gets a PageToCome.
 */
using Varrowmede.Meta.Crafting;
using Varrowmede.Meta.Events;
using Varrowmede.Meta.Gear;
using Varrowmede.Meta.Heroes;
using Varrowmede.Meta.Progression;
using Varrowmede.Meta.Shop;
using Varrowmede.Meta.Town;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>Makes the pages of the home menu. A new one is its line here.</summary>
public sealed class HomePages
{
    /// <summary>
    /// The choice for TALENT is made at each call, not when the table is built.
    /// </summary>
    private readonly Dictionary<MainPageType, Func<MainDialogPageBase>> makers = new()
    {
        [MainPageType.SHOP] = () => new MainShopPage(),
        [MainPageType.TALENT] = () => ProjectConfig.IsOpen(OpenParts.Gear) ? new HeroPage() : new MainTalentPage(),
        [MainPageType.BATTLE] = () => new MainPreparePage(),
        [MainPageType.WORKSHOP] = () => new MainWorkshopPage(),
        [MainPageType.EVENT] = () => new MainEventPage(),
        [MainPageType.CITADEL] = () => new CitadelDialog(),
    };

    /// <summary>
    /// Replaces an entry that is already there.
    /// </summary>
    public void Add(MainPageType type, Func<MainDialogPageBase> maker) => makers[type] = maker;

    public MainDialogPageBase Make(MainPageType type) =>
        makers.TryGetValue(type, out var maker) ? maker() : new PageToCome(type);
}
