using System.Xml.Linq;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>
/// What layouts share. Attributes by element and name: <c>&lt;Text name="title" font="52"/&gt;</c> serves every
/// <c>&lt;Text style="title"&gt;</c>. Clips by the first word of their names: <c>clips="dialog"</c> has
/// <c>dialog_open</c> and the like.
/// </summary>
internal sealed class LayoutStyles
{
    public const string Address = "layouts/styles";

    private readonly Dictionary<(string Kind, string Name), XElement> styles = [];
    private readonly List<ClipData> clips = [];

    public static LayoutStyles Read(AssetFile file)
    {
        var read = new LayoutStyles();
        foreach (var fields in file.Xml().Children())
        {
            if (fields.Element.Name == "clip")
                read.clips.Add(ClipData.Read(fields));
            else if (!read.styles.TryAdd((fields.Element.Name.LocalName, fields.Required("name")), fields.Element))
                throw fields.Mistake($"there is another <{fields.Element.Name}> of this name.");
        }

        return read;
    }

    public XElement? Find(string kind, string name) => styles.GetValueOrDefault((kind, name));

    public IEnumerable<ClipData> ClipsOf(string family) =>
        clips.Where(clip => clip.Name.StartsWith(family + '_', StringComparison.Ordinal));
}
