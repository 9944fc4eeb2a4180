/*
 * Turns an address into a picture of what lies behind it. Open replaces the present exhibit with a
 * new node and picks who fills it: fights and widgets by address alone, other content by the
 * table, and the index when nothing fits. The index gets Open as its callback, so a choice there
 * comes back here. The address is kept so that a changed asset can rebuild the same exhibit.
 */
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Gallery;

/// <summary>Shows the content behind an address, and again whenever a file changes.</summary>
internal sealed class Showcase : Component
{
    /// <summary>
    /// What can be shown, by the beginning of the address or the ending of its file. The first that fits wins.
    /// </summary>
    private static readonly (string Folder, string Ending, Action<Node, string> Show)[] Exhibits =
    [
        ("", ".svg", SpriteExhibit.Show),
        ("sounds/", ".json", SoundExhibit.Show),
        ("models/", ".xml", ModelExhibit.Show),
        ("effects/", ".json", EffectExhibit.Show),
        ("rooms/", ".json", RoomExhibit.Show),
        (MapFile.Folder, ".json", MapExhibit.Show),
        ("terrain/", ".json", MapExhibit.Show),
        ("", ".xml", (node, address) => Layouts.Build(address, node)),
    ];

    private string shown = "";
    private Node? exhibit;

    /// <summary>
    /// The old exhibit goes first, so there is one at a time. The address is noted before anything
    /// is shown, as Reopen relies on it.
    /// </summary>
    public void Open(string address)
    {
        exhibit?.Destroy();
        shown = address;
        exhibit = new Node("Exhibit", Node);
        exhibit.Add<Rect>().Fill();
        exhibit.Add<Canvas>();
        var file = Host.Assets.FileOf(address) ?? "";
        // An empty folder fits every address, so the general ".xml" entry has to stay behind
        // "models/". When no entry fits, the default tuple comes back and its Show is null.
        var (_, _, show) = Exhibits.FirstOrDefault(entry =>
            address.StartsWith(entry.Folder, StringComparison.Ordinal)
            && file.EndsWith(entry.Ending, StringComparison.Ordinal));
        if (address.StartsWith(FightExhibit.Folder, StringComparison.Ordinal))
            FightExhibit.Show(exhibit, address);
        else if (address == WidgetExhibit.Address)
            WidgetExhibit.Show(exhibit);
        else if (file == "" || show == null)
            IndexExhibit.Show(exhibit, address, Open);
        else
            show(exhibit, address);
    }

    protected override void OnCreate() => Host.Assets.Changed += Reopen;

    /// <summary>
    /// Takes back what OnCreate added; otherwise the assets would go on calling a destroyed
    /// component.
    /// </summary>
    protected override void OnDestroy() => Host.Assets.Changed -= Reopen;

    protected override void OnUpdate()
    {
        if (Host.Input.WentDown(Key.Back))
            Open("");
        if (Host.Input.WentDown(Key.F12))
            Host.Display.CaptureAll().WhenReady(picture => File.WriteAllBytes("gallery.png", picture.Encode()));
    }

    /// <summary>
    /// Which file changed doesn't matter, since an exhibit may draw on files other than its own.
    /// </summary>
    private void Reopen(string changed) => Open(shown);
}
