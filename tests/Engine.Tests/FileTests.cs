/*
 * Checks how file content, run notes, preferences and secrets survive damage, failed writes and a
 * restart. The tests share one temporary folder, made for the test object and deleted with its
 * content in Dispose. Store tests go through Open, whose log fills the list of messages, and read
 * back with Parse, which throws on bad content. The later tests open a second object on the same
 * folder to stand for the next run.
 */
using System.Globalization;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Engine.Tests;

public sealed class FileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("varrowmede").FullName;
    private readonly List<string> logged = [];

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_damaged_file_is_set_aside_and_the_program_goes_on(bool onDisk)
    {
        var files = Open(onDisk);
        Assert.Null(files.Read("saves/a", Parse));
        Assert.True(files.Write("saves/a", "12"));
        Assert.Equal("12", files.Read("saves/a", Parse));

        // These bytes are written without complaint and fail on reading: Parse throws at the x,
        // Read answers null, logs one message and moves the content to saves/a.damaged.
        files.Write("saves/a", "12x");
        Assert.Null(files.Read("saves/a", Parse));
        Assert.Single(logged);
        Assert.False(files.Exists("saves/a"));
        Assert.Equal("12x", files.ReadText("saves/a.damaged"));
        // A name that climbs out of the store throws, whereas a failed write answers false.
        Assert.Throws<ArgumentException>(() => files.Write("saves/../../a", "1"));
    }

    [Fact]
    public void A_file_that_cannot_be_written_keeps_its_old_content()
    {
        var files = Open(onDisk: true);
        files.Write("a", "old");
        // The directory occupies the name a.new, which is enough to make the next write to a fail.
        Directory.CreateDirectory(Path.Combine(folder, "a.new"));
        Assert.False(files.Write("a", "new"));
        Assert.Equal("old", files.ReadText("a"));
        Assert.Single(logged);
    }

    [Fact]
    public void Notes_of_the_run_before_stay_and_a_place_that_takes_none_ends_nothing()
    {
        // The second pass opens the same name again, so "first" must have moved to log-before.txt
        // by then.
        foreach (var line in new[] { "first", "second" })
        {
            using var notes = new RunFile(folder, "log.txt");
            notes.WriteLine(line);
        }

        var log = Path.Combine(folder, "log.txt");
        Assert.Equal("second", File.ReadAllText(log).TrimEnd());
        Assert.Equal("first", File.ReadAllText(Path.Combine(folder, "log-before.txt")).TrimEnd());

        // Here a file is passed as the folder, so nothing can be created below it; neither the
        // constructor nor WriteLine may throw.
        using var nowhere = new RunFile(log, "log.txt");
        nowhere.WriteLine("lost");
    }

    [Fact]
    public void Preferences_outlive_the_program()
    {
        using (var host = new Host(new HostOptions { DataFolder = folder }))
        {
            var preferences = host.Service<Preferences>();
            preferences.Set("count", 3);
            preferences.Set("share", 0.5f);
            preferences.Set("name", "Marlo");
        }

        using var next = new Host(new HostOptions { DataFolder = folder });
        var stored = next.Service<Preferences>();
        Assert.Equal((3, 0.5f, "Marlo"), (stored.GetInt("count"), stored.GetFloat("share"), stored.GetText("name")));
        // The stored text is no number, so the given default of 7 comes back.
        Assert.Equal(7, stored.GetInt("name", 7));
        Assert.False(stored.Has("else"));
    }

    [Fact]
    public void A_secret_opens_only_with_the_key_that_locked_it()
    {
        var data = Path.Combine(folder, "data");
        Assert.Equal("sesame", Read("mine", preferences => preferences.Set("door", "sesame")));
        Assert.Equal("sesame", Read("mine"));
        Assert.DoesNotContain(Directory.GetFiles(data), file => File.ReadAllText(file).Contains("sesame"));
        Assert.Equal("", Read("yours"));

        // Builds a new host per call over the same data folder, so a call without prepare can find
        // the secret only on disk. The key file lies beside that folder, outside the search for
        // plain text.
        string Read(string key, Action<Preferences>? prepare = null)
        {
            using var host = new Host(new HostOptions { DataFolder = data, KeyFile = Path.Combine(folder, key) });
            prepare?.Invoke(host.Service<Preferences>());
            return host.Service<Secrets>().Get("door");
        }
    }

    private static string Parse(byte[] content) =>
        int.Parse(content, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture);

    private FileStore Open(bool onDisk)
    {
        var log = new Log();
        log.AddSink(entry => logged.Add(entry.Message));
        return new FileStore(onDisk ? folder : null, log);
    }
}
