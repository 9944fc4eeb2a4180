using System.Numerics;
using System.Xml.Linq;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>
/// A layout in the place of a <c>&lt;Use&gt;</c>. The element's attributes go to its root, those like
/// <c>imgIcon.sprite</c> to the node of that name; the element's children go into the node <c>content</c>.
/// </summary>
internal sealed class LayoutUse
{
    private const string SlotName = "content";
    private const int Deepest = 16;

    private readonly List<XAttribute> changes;
    private readonly List<XElement> guests;
    private readonly LayoutBuilder user;
    private readonly int depth;

    private LayoutUse(LayoutFile layout, XElement element, LayoutBuilder user, LayoutUse? above)
    {
        (Layout, this.user, depth) = (layout, user, (above?.depth ?? 0) + 1);
        changes = [.. element.Attributes().Where(attribute => attribute.Name.LocalName.Contains('.'))];
        guests = [.. element.Elements().Where(child => child.Name != "clip")];
        Parts = [.. layout.Root.Elements(), .. element.Elements("clip")];
        Root = With(layout.Root, element.Attributes().Where(attribute => attribute.Name != "layout").Except(changes));
    }

    public LayoutFile Layout { get; }

    /// <summary>The layout's root with the attributes of its user.</summary>
    public XElement Root { get; }

    public IReadOnlyList<XElement> Parts { get; }

    public static LayoutUse Read(Host host, XmlFields fields, LayoutBuilder user, LayoutUse? above)
    {
        var address = fields.Required("layout");
        if (above?.depth >= Deepest)
            throw fields.Mistake($"the layout '{address}' uses itself.");
        if (!host.Assets.Exists(address))
            throw fields.Mistake($"there is no layout '{address}'.");

        var layout = host.Assets.Load<LayoutFile>(address) ?? throw fields.Mistake($"'{address}' cannot be shown.");
        var use = new LayoutUse(layout, fields.Element, user, above);
        if (use.guests.Count > 0 && !layout.Root.Descendants().Any(part => (string?)part.Attribute("name") == SlotName))
            throw fields.Mistake($"'{address}' has no node '{SlotName}' for children.");

        foreach (var change in use.changes)
        {
            if (!layout.Root.Descendants().Any(part => IsFor(change, part)))
                throw fields.Mistake($"'{address}' has no node for '{change.Name}'.");
        }

        return use;
    }

    /// <summary>A part of the layout with what its user wants otherwise; null when that is nothing.</summary>
    public XElement? Change(XElement part)
    {
        var own = changes.Where(change => IsFor(change, part))
            .Select(change => new XAttribute(change.Name.LocalName.Split('.')[1], change.Value)).ToList();
        if (own.Count == 0)
            return null;

        var changed = With(part, own);
        changed.Add(part.Elements());
        return changed;
    }

    /// <summary>Builds the children of the using element, if this is the place for them.</summary>
    public void FillSlot(XElement element, Node node, Vector2 room)
    {
        if ((string?)element.Attribute("name") != SlotName)
            return;

        foreach (var guest in guests)
            user.Build(guest, node, room);
    }

    private static bool IsFor(XAttribute change, XElement part) =>
        (string?)part.Attribute("name") == change.Name.LocalName.Split('.')[0];

    private static XElement With(XElement element, IEnumerable<XAttribute> changes)
    {
        var attributes = element.Attributes().ToDictionary(attribute => attribute.Name, attribute => attribute.Value);
        foreach (var change in changes)
            attributes[change.Name] = change.Value;
        return new XElement(element.Name, attributes.Select(pair => new XAttribute(pair.Key, pair.Value)));
    }
}
