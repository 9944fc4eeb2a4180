/*
 * Checks how an AssetStore finds, loads, reloads and lists files, and how it reports mistakes. The
 * test framework makes a new object for each test, so each works in a temporary folder of its own
 * with a fresh store, and Dispose deletes the folder. Tests put files there with Write, ask the
 * store for them, and compare the messages gathered in the failed list.
 */
namespace Varrowmede.Engine.Tests;

public sealed class AssetTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("assets").FullName;
    private readonly List<string> failed = [];
    private readonly AssetStore assets;

    public AssetTests()
    {
        assets = new AssetStore(folder);
        // The temporary folder has a random name; "assets" takes its place so that messages can be
        // compared word for word.
        assets.Failed += error => failed.Add(error.ToString().Replace(Path.GetFileName(folder), "assets"));
        // Only addresses below things/ get a loader, which is why "other/box" fails further down.
        assets.AddLoader("things/", file => file.Json<Thing>());
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_file_is_loaded_once_and_again_when_it_was_edited()
    {
        Write("things/box.json", """{ "size": 1 }""");
        var box = assets.Load<Thing>("things/box");
        // The form with brackets leads to the same address and so to the same object, not to a
        // second load.
        Assert.Same(box, assets.Load<Thing>("things[box]"));
        Assert.NotSame(box, assets.LoadAnew<Thing>("things/box"));

        var changed = new List<string>();
        assets.Changed += changed.Add;
        // The set time surely differs from that of the first write; two writes in quick succession
        // could otherwise bear the same one.
        Write("things/box.json", """{ "size": 22 }""", new DateTime(2030, 1, 1));
        Write("things/new.json", "{}");
        assets.Refresh();
        // Both the edited file and the new one are announced, each by its address without the
        // extension.
        Assert.Equal(["things/box", "things/new"], changed);
        Assert.Equal(22, assets.Load<Thing>("things/box")!.Size);
        Assert.Empty(failed);
    }

    [Fact]
    public void A_running_game_notices_an_edited_file_by_itself()
    {
        Write("things/box.json", """{ "size": 1 }""");
        assets.Load<Thing>("things/box");
        Write("things/box.json", """{ "size": 22 }""", new DateTime(2030, 1, 1));
        // How soon Poll sees the edit isn't fixed, so the test asks again and again and fails only
        // after 20 seconds.
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                assets.Poll();
                return assets.Load<Thing>("things/box")!.Size == 22;
            },
            TimeSpan.FromSeconds(20)));
    }

    /// <summary>
    /// Columns count the characters read up to the mistake: two blanks, "size", a colon, a blank
    /// and "x" with its quotes make 13. The last case leaves the end of the message open, as only
    /// its beginning is compared.
    /// </summary>
    [Theory]
    [InlineData("things/none", "", "things/none: there is no such file.")]
    [InlineData("other/box", "{}", "assets/other/box.json: nothing reads Thing from here.")]
    [InlineData("things/box", "{\n  \"size\": \"x\"\n}", "assets/things/box.json(2,13): size: this value does not fit here.")]
    [InlineData("things/box", "{ \"sise\": 1 }", "assets/things/box.json(1,9): sise: there is no such member.")]
    [InlineData("things/box", "{ \"size\": 1", "assets/things/box.json(1,11): ")]
    public void A_mistake_names_file_and_line_and_gives_nothing(string address, string text, string message)
    {
        // An empty text stands for a file that doesn't exist.
        if (text != "")
            Write(address + ".json", text);
        Assert.Null(assets.Load<Thing>(address));
        // Loading again gives null again but adds no second message, which Assert.Single below
        // proves.
        Assert.Null(assets.Load<Thing>(address));
        Assert.StartsWith(message, Assert.Single(failed), StringComparison.Ordinal);
    }

    [Fact]
    public void Labels_list_addresses_and_folders()
    {
        // An entry that ends with a slash stands for all files in that folder. "b" is listed
        // although no such file exists, and the result is sorted.
        Write("labels.json", """{ "boxes": ["things/", "b"] }""");
        Write("things/c.json", "{}");
        Write("things/a.json", "{}");
        Assert.Equal(["b", "things/a", "things/c"], assets.Labelled("boxes"));
        Assert.Empty(assets.Labelled("none"));

        // An array where an object is expected: the labels read before are dropped, not kept, and
        // the mistake is reported once.
        Write("labels.json", "[]", new DateTime(2030, 1, 1));
        assets.Refresh();
        Assert.Empty(assets.Labelled("boxes"));
        Assert.Equal(["assets/labels.json(1,1): this value does not fit here."], failed);
    }

    [Fact]
    public void Two_files_with_one_address_are_a_mistake()
    {
        Write("a.json", "{}");
        Write("a.txt", "");
        // The .json file holds the address; the .txt file is the one reported.
        Assert.EndsWith("a.json", assets.FileOf("a"), StringComparison.Ordinal);
        assets.Refresh();
        Assert.Equal(["assets/a.txt: assets/a.json already has this address."], failed);
    }

    [Fact]
    public void A_file_that_vanishes_is_a_mistake()
    {
        Write("things/box.json", "{}");
        Assert.True(assets.Exists("things/box"));
        // Deleted without a Refresh, so the store still knows the address when Load finds the file
        // gone; that must give null and a message, not an exception.
        File.Delete(Path.Combine(folder, "things/box.json"));
        Assert.Null(assets.Load<Thing>("things/box"));
        Assert.StartsWith("assets/things/box.json: ", Assert.Single(failed), StringComparison.Ordinal);
    }

    private void Write(string name, string text, DateTime? edited = null)
    {
        var path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        if (edited != null)
            File.SetLastWriteTimeUtc(path, edited.Value);
    }

    /// <summary>
    /// The default lets "{}" be read as a valid thing.
    /// </summary>
    private sealed record Thing(int Size = 0);
}
