using Varrowmede.Engine;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Shows a picture that is kept as a file of pixels: WebP, PNG or JPEG.</summary>
public sealed class BytesImage : Component
{
    /// <summary>Address of the file.</summary>
    public string textAsset { get; set; } = "";

    /// <summary>Reads the picture. What is none leaves the widget as it was.</summary>
    public void CreateTexture()
    {
        if (!Host.Assets.Exists(textAsset) || PixelPicture.Decode(Host.Assets.Open(textAsset).Bytes) is not { } picture)
            return;

        Node.GetOrAdd<Picture>().Source = picture;
    }

    protected override void OnStart() => CreateTexture();
}
