/*
 * Registers the readers that the asset store uses for sprites, layouts, templates and shared
 * styles.
 */
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui.Loading;

namespace Varrowmede.Engine.Ui;

/// <summary>The kinds of content that interfaces are made of.</summary>
internal static class InterfaceContent
{
    public static void AddLoaders(AssetStore assets)
    {
        assets.AddLoader("ui/", Sprite.Read);
        assets.AddLoader(LayoutFile.Folder, LayoutFile.Read);
        // A template builds nothing by itself; Layouts.Build runs whenever it is asked for a node.
        assets.AddLoader(LayoutFile.Folder, file => new Template(
            file.Address, parent => Layouts.Build(file.Address, parent)));
        assets.AddLoader(LayoutStyles.Address, LayoutStyles.Read);
    }
}
