/*
 * Registers on an asset store how files below models/, rooms/ and effects/ are turned into
 * objects.
 */
using Varrowmede.Engine.Models;

namespace Varrowmede.Engine.Scene;

/// <summary>Says how the content of scenes is read.</summary>
internal static class SceneContent
{
    public static void AddLoaders(AssetStore assets)
    {
        assets.AddLoader("models/", ModelReader.Read);
        assets.AddLoader("rooms/", file => file.Json<RoomTheme>());
        assets.AddLoader("effects/", file => file.Json<EffectData>());
        // The same effect file also yields a template, whose nodes carry an EffectView that plays
        // that address.
        assets.AddLoader("effects/", file => new Template(file.Address, parent =>
        {
            var node = new Node(file.Address, parent);
            node.Add<EffectView>().Play(file.Address);
            return node;
        }));
    }
}
