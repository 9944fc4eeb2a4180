using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <summary>Pictures of images, from the assets or from a web address.</summary>
public static partial class GameUtils
{
    /// <summary>Shows a sprite of the assets; one that is not there changes nothing.</summary>
    public static void SetResourceByPath(Image? image, string path, bool setNativeSize = true)
    {
        if (image == null || path.Length == 0 || Host.Current.Assets.Load<Sprite>(path) is not { } sprite)
            return;

        image.Sprite = sprite;
        if (setNativeSize)
            image.SetNativeSize();
    }

    /// <summary>
    /// Shows a sprite of the assets or, if there is none of that name, the picture at a web address. The image keeps what
    /// it shows until that has come.
    /// </summary>
    public static void OverrideSpriteByURL(Image? image, string url, bool withCache = true) =>
        Host.Current.Service<RemoteImages>().Show(image, url, withCache);

    /// <summary>Lets a picture that is still on its way come to nothing.</summary>
    public static void ClearImageMap(Image image) => Host.Current.Service<RemoteImages>().Forget(image);

    /// <summary>Puts a layout in the place of all children.</summary>
    public static Node? ReplaceChildByTemplate(Node root, string name)
    {
        RemoveAllChildren(root);
        return Host.Current.Assets.Exists(name) ? Layouts.Build(name, root) : null;
    }
}
