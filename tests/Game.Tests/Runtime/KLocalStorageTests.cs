/*
 * Checks that the local store keeps each account's entries through restarts, killed programs,
 * failed writes and damaged files. Each test works in a temporary folder of its own, which Dispose
 * deletes. Reopen plays one start of the program: it builds a host on that folder, selects the
 * account with Init, runs the body and disposes the host, so a later Reopen depends on what
 * reached the disk.
 */
using System.Text;
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Game.Tests.Runtime;

public sealed class KLocalStorageTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("varrowmede").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void What_was_kept_for_five_seconds_survives_a_killed_program()
    {
        // never disposed, as if the power had gone
        var killed = new Host(new HostOptions { DataFolder = folder });
        using (killed.Enter())
        {
            KLocalStorage.Init("77");
            KLocalStorage.SetString(LSKey.BAG_ITEM_NEW, "5101 5102 \ud83d\udca5");
            KLocalStorage.SetInt(LSKey.ENTER_CHAPTER, "2001", 3);
            KLocalStorage.SetBool(LSKey.EQUIPMENT_UNLOCK, true);
            // No dispose follows, so whatever Reopen finds below was written before this loop
            // ended.
            for (var i = 0; i < 251; i++)
                killed.Tick();
        }

        Reopen("77", () =>
        {
            Assert.Equal("5101 5102 \ud83d\udca5", KLocalStorage.GetString(LSKey.BAG_ITEM_NEW));
            Assert.Equal(3, KLocalStorage.GetInt(LSKey.ENTER_CHAPTER, "2001"));
            // The 3 was stored under the sub-key 2001, which does not make the bare key exist.
            Assert.False(KLocalStorage.HasKey(LSKey.ENTER_CHAPTER));
            Assert.True(KLocalStorage.GetBool(LSKey.EQUIPMENT_UNLOCK));
        });
        Assert.DoesNotContain("5101", File.ReadAllText(Path.Combine(folder, "77")));
    }

    [Fact]
    public void Accounts_keep_apart_and_lose_nothing_when_they_change()
    {
        // For a folder /tmp/x, outside is its sibling /tmp/xb and other is ../xb, an account name
        // that would lead out of the data folder if it were used as a path unchanged.
        var outside = $"{folder}b";
        var other = Path.GetRelativePath(folder, outside);
        Reopen("a", () =>
        {
            KLocalStorage.SetInt(LSKey.BAG_ORDER, 1);
            KLocalStorage.Init(other);
            Assert.Equal(0, KLocalStorage.GetInt(LSKey.BAG_ORDER));
            KLocalStorage.SetInt(LSKey.BAG_ORDER, 2);
        });
        Reopen("a", () => Assert.Equal(1, KLocalStorage.GetInt(LSKey.BAG_ORDER)));
        Reopen(other, () => Assert.Equal(2, KLocalStorage.GetInt(LSKey.BAG_ORDER)));
        Assert.False(File.Exists(outside));
    }

    [Fact]
    public void Disk_that_refuses_writes_costs_nothing_at_a_new_login()
    {
        Reopen("a", () =>
        {
            // A directory now occupies the name a.new, so a file of that name cannot be written
            // until it is deleted.
            var obstacle = Directory.CreateDirectory(Path.Combine(folder, "a.new"));
            KLocalStorage.SetInt(LSKey.BAG_ORDER, 1);
            // Leaves account a and returns to it while its writes fail; the 1 has to come through
            // without the disk.
            foreach (var account in new[] { "a", "b", "a" })
                KLocalStorage.Init(account);
            Assert.Equal(1, KLocalStorage.GetInt(LSKey.BAG_ORDER));
            obstacle.Delete();
        });
        Reopen("a", () => Assert.Equal(1, KLocalStorage.GetInt(LSKey.BAG_ORDER)));
    }

    [Fact]
    public void Deleting_takes_one_entry_or_all_below_a_key()
    {
        Reopen("a", () =>
        {
            KLocalStorage.SetInt(LSKey.ENTER_CHAPTER, 1);
            KLocalStorage.SetInt(LSKey.ENTER_CHAPTER, "1001", 2);
            KLocalStorage.SetInt(LSKey.ENTER_CHAPTER, "1002", 3);
            KLocalStorage.Delete(LSKey.ENTER_CHAPTER, "1001");
            Assert.Equal(3, KLocalStorage.GetInt(LSKey.ENTER_CHAPTER, "1002"));
            // Takes the sub-key 1002 away but leaves the bare key, which still holds 1.
            KLocalStorage.DeleteAllKeyStartWith(LSKey.ENTER_CHAPTER);
            Assert.Equal(0, KLocalStorage.GetInt(LSKey.ENTER_CHAPTER, "1002"));
            Assert.Equal(1, KLocalStorage.GetInt(LSKey.ENTER_CHAPTER));
        });
    }

    [Fact]
    public void A_damaged_file_is_set_aside()
    {
        // These bytes are no valid store: Init has to start empty and move them to a.damaged
        // instead of failing.
        File.WriteAllBytes(Path.Combine(folder, "a"), Encoding.UTF8.GetBytes("nonsense"));
        Reopen("a", () => Assert.False(KLocalStorage.HasKey(LSKey.BAG_ORDER)));
        Assert.True(File.Exists(Path.Combine(folder, "a.damaged")));
    }

    private void Reopen(string account, Action use)
    {
        // Disposal runs in reverse order, so the scope is left before the host is disposed.
        using var host = new Host(new HostOptions { DataFolder = folder });
        using var scope = host.Enter();
        KLocalStorage.Init(account);
        use();
    }
}
