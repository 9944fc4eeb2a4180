using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>A picture known by a name, and what belongs to it.</summary>
public readonly record struct SpriteSetting(string Name, Sprite Sprite, Node? attachment = null);

/// <summary>Changes an image between pictures known by name.</summary>
public sealed class SpriteSelector : View
{
    /// <summary>The image of the own node when there is no other.</summary>
    public Image? img;

    public List<SpriteSetting> sprites { get; } = [];

    /// <summary>
    /// Shows the first picture of a name in its own size and answers its attachment. An unknown name changes nothing.
    /// </summary>
    public Node? SelectSprite(string name, Image? image = null)
    {
        var index = sprites.FindIndex(setting => setting.Name.Trim() == name);
        if (index < 0 || (image ?? img ?? Node.Get<Image>()) is not { } target)
            return null;

        target.Sprite = sprites[index].Sprite;
        target.SetNativeSize();
        return sprites[index].attachment;
    }

    public void SetText(string id)
    {
        if (Node.Get<Text>() is { } text)
            KLocalizeLabel.SetText(text, id);
    }
}
