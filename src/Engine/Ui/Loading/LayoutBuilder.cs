/*
 * Turns the XML of one layout into nodes. Build makes a node, and Fill reads its element, builds
 * the children, runs the action that the element's reader answered and adds the clips. For a Use
 * element, BuildOther fills the same node through a second builder for the other layout; the
 * LayoutUse between them carries changed attributes and the children to insert. Content mistakes
 * are caught for each step, so that the neighbours are still built.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Varrowmede.Engine.Ui.Loading;

/// <summary>Builds the nodes of one layout file. A mistake is reported and marked, and the rest still stands.</summary>
/// <param name="use">Where another layout uses this one; null: it stands by itself.</param>
internal sealed class LayoutBuilder(Host host, LayoutFile layout, LayoutUse? use = null)
{
    private readonly LayoutElements elements = host.Service<LayoutElements>();
    /// <summary>
    /// Without a styles file there are simply no styles, and each use of one becomes a mistake in
    /// its place.
    /// </summary>
    private readonly LayoutStyles styles = host.Assets.Load<LayoutStyles>(LayoutStyles.Address) ?? new LayoutStyles();

    public Node Build(Node parent) => Build(layout.Root, parent, new Vector2(Display.Width, Display.MinHeight));

    /// <param name="room">Size of the parent in the picture that the file was written for.</param>
    public Node Build(XElement element, Node parent, Vector2 room)
    {
        // For a Use element, name and "active" are taken from the using element, not from the root
        // of the layout it names.
        var node = new Node((string?)element.Attribute("name") ?? "", parent);
        // hooks shall find everything in its place
        node.SetActive(false);
        if (element.Name == "Use")
            BuildOther(node, element, room);
        else
            Fill(node, element, element.Elements(), room);
        if ((string?)element.Attribute("active") != "no")
            node.SetActive(true);
        // Keeps the element and the room, so that a copy is read from the XML again, and the first
        // node, whose components show what code has added since.
        node.Template = new Template(layout.File.Name, above => BuildAgain(node, element, above, room));
        return node;
    }

    private void Fill(Node node, XElement element, IEnumerable<XElement> children, Vector2 room)
    {
        var rect = node.Add<Rect>();
        Action? finish = null;
        // If reading fails, finish stays null and the children are still built under the mark.
        Try(node, () => finish = ReadElement(node, element, room));
        // Works out the size in the picture the file was drawn for, not on the real screen;
        // children need it for "box". In a room 1000 wide, anchors from 0 to 1 and a SizeDelta of
        // -40 give 960.
        var size = room * (rect.AnchorMax - rect.AnchorMin) + rect.SizeDelta;
        var inner = size - new Vector2(rect.Borders(0), rect.Borders(1));
        foreach (var child in children)
        {
            // Clips are no nodes; ReadClips takes them below. Change answers null when the using
            // layout alters nothing in this child, which then serves as written.
            if (child.Name != "clip")
                Build(use?.Change(child) ?? child, node, inner);
        }

        // Children from the using layout come after the slot's own, and before the finishing
        // action, which therefore sees them too.
        use?.FillSlot(element, node, inner);

        Try(node, () => finish?.Invoke());
        ReadClips(node, element, children);
    }

    private Action? ReadElement(Node node, XElement element, Vector2 room)
    {
        var kind = element.Name.LocalName;
        // Looked up straight from the element because XmlFields needs the style when it is made.
        var style = (string?)element.Attribute("style") is { } name ? styles.Find(kind, name) : null;
        var fields = new XmlFields(layout.File, element, style);
        if (fields.Text("style") is { } wanted && style == null)
            throw fields.Mistake($"there is no style '{wanted}' for <{kind}>.");

        // These are read elsewhere, directly from the element. Asking for them here keeps End from
        // taking them for unknown attributes.
        foreach (var read in (string[])["name", "active", "clips", "play"])
            fields.Text(read);
        var open = RectAttributes.Read(node.Rect!, fields, room);
        ReadCommon(node, fields);
        var reader = elements.Find(kind) ?? throw fields.Mistake($"there is no element <{kind}>.");
        var finish = reader(node, fields);
        // Must follow the reader, since the text, arrangement or image it adds decides how an open
        // side is sized.
        SetOpenSize(node, open);
        fields.End();
        return finish;
    }

    private static void ReadCommon(Node node, XmlFields fields)
    {
        node.Tag = fields.Text("tag") ?? "";
        node.Layer = fields.Whole("layer");
        node.Scale = fields.Vector("scale", Vector3.One);
        // "turn" is in degrees: 90 becomes a quarter turn about the Z axis.
        node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, fields.Number("turn") * MathF.PI / 180);
        if (fields.Text("order") != null)
            node.Add(new Canvas { SortingOrder = fields.Whole("order") });

        var group = new Group
        {
            Alpha = fields.Number("alpha", 1),
            Clips = fields.Flag("clip"),
            TakesTouches = !fields.Flag("ghost"),
        };
        // A group is added only when it would change something, so plain nodes carry none.
        if (group is not { Alpha: 1, Clips: false, TakesTouches: true })
            node.Add(group);
    }

    /// <summary>What has no size takes that of its text, children or sprite; anything else fills its parent.</summary>
    private static void SetOpenSize(Node node, (bool Width, bool Height) open)
    {
        var rect = node.Rect!;
        if (open is (false, false))
            return;

        // Asked before the image, so a node with both fits itself to its text or children, not to
        // its sprite.
        if (node.Get<Text>() != null || node.Get<Arrangement>() != null)
        {
            node.Add(new Fit { Width = open.Width, Height = open.Height });
        }
        else if (node.Get<Image>() is { Sprite: not null } image)
        {
            var (given, own) = (rect.SizeDelta, image.PreferredSize);
            // A width of 300 with an open height and a sprite of 200 by 80 gives 300 by 80.
            rect.SizeDelta = new Vector2(open.Width ? own.X : given.X, open.Height ? own.Y : given.Y);
        }
        else
        {
            // SizeDelta is 0 on an open side, so stretching the anchors makes it exactly as large
            // as the parent.
            rect.AnchorMin = new Vector2(open.Width ? 0 : rect.AnchorMin.X, open.Height ? 0 : rect.AnchorMin.Y);
            rect.AnchorMax = new Vector2(open.Width ? 1 : rect.AnchorMax.X, open.Height ? 1 : rect.AnchorMax.Y);
        }
    }

    private void ReadClips(Node node, XElement element, IEnumerable<XElement> children)
    {
        var own = children.Where(child => child.Name == "clip").ToList();
        var family = (string?)element.Attribute("clips");
        if (own.Count == 0 && family == null)
            return;

        var player = new ClipPlayer { AutoPlay = (string?)element.Attribute("play") ?? "" };
        // The shared clips of the family go in first, then the element's own. Each of those is
        // tried alone, so a broken one does not cost the others.
        foreach (var clip in family == null ? [] : styles.ClipsOf(family))
            player.Add(clip);
        foreach (var clip in own)
            Try(node, () => player.Add(ClipData.Read(new XmlFields(layout.File, clip))));
        node.Add(player);
    }

    /// <summary>Puts the root of another layout in the place of an element.</summary>
    private void BuildOther(Node node, XElement element, Vector2 room)
    {
        try
        {
            var other = LayoutUse.Read(host, new XmlFields(layout.File, element), this, use);
            // The new builder reads with the other layout's file, so mistakes name the right one.
            // Children of the Use element are still built by this builder, which was handed to
            // LayoutUse.Read.
            new LayoutBuilder(host, other.Layout, other).Fill(node, other.Root, other.Parts, room);
        }
        catch (ContentException mistake)
        {
            // Read failed before Fill could add a rect, and the mark is placed within one.
            node.Add<Rect>();
            Mark(node, mistake);
        }
    }

    /// <summary>Builds a node once more, with the components that were added to the first one by code.</summary>
    private Node BuildAgain(Node first, XElement element, Node parent, Vector2 room)
    {
        var node = Build(element, parent, room);
        foreach (var component in first.Components)
        {
            var type = component.GetType();
            // Components are compared by exact type; what the XML has produced already is not
            // added twice.
            if (node.Components.Any(other => other.GetType() == type))
                continue;

            // A view is bound anew, so its fields point into the copy. Other components start with
            // their defaults, as no values are carried over; types without a parameterless
            // constructor are left out.
            if (component is View)
                ViewBinder.Bind(type, node);
            else if (type.GetConstructor(Type.EmptyTypes) != null)
                node.Add((Component)Activator.CreateInstance(type)!);
        }

        return node;
    }

    /// <summary>Reads something; a mistake in it is reported and shown in its place.</summary>
    private void Try(Node node, Action read)
    {
        try
        {
            read();
        }
        catch (ContentException mistake)
        {
            Mark(node, mistake);
        }
    }

    private void Mark(Node node, ContentException mistake)
    {
        host.Assets.Report(mistake.Error);
        MistakeMark.Put(node, mistake.Message);
    }
}
