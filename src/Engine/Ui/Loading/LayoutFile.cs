using System.Xml.Linq;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>An interface layout as it is written.</summary>
internal sealed record LayoutFile(AssetFile File, XElement Root)
{
    public const string Folder = "layouts/";

    public static LayoutFile Read(AssetFile file) => new(file, file.Xml().Element);
}
