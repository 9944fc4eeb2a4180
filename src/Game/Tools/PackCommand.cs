/*
 * Moves map files that just one chapter uses into a zip per chapter, and lists the zips in a
 * manifest. Run loads the tables, OwnAddresses picks what a chapter shares with no other, and
 * Write packs those files before Run deletes them from the asset folder. That folder is therefore
 * changed for good, so it has to be a copy.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Protocol;

namespace Varrowmede.Tools;

/// <summary>
/// The command <c>pack</c>: takes what only the chapters marked by <c>need_download</c> use out of a copy of the content, and
/// makes the packs from which the game fetches it.
/// </summary>
public static class PackCommand
{
    public static bool Run(string assetFolder, string packFolder, TextWriter output)
    {
        using var host = new Host(new HostOptions { AssetFolder = assetFolder });
        using var scope = host.Enter();
        KTableUtil.ReloadTable();
        Directory.CreateDirectory(packFolder);
        var manifest = new AssetManifest();
        foreach (var chapter in KTableManager.GetChapter().Entries.Where(chapter => chapter.NeedDownload != 0))
        {
            // The label names the zip and is also the key under which the manifest keeps its hash
            // and size.
            var label = OtaManager.ChapterIdToLabel(chapter.Id);
            var files = OwnAddresses(chapter).Select(host.Assets.FileOf).OfType<string>().ToList();
            var pack = Path.Combine(packFolder, $"{label}.zip");
            Write(pack, host.Assets.Folder, files);
            manifest.BundleName[label] = label;
            // The hash and size are read back from disk, so Write must have closed the zip by now.
            manifest.Hash[label] = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(pack)));
            manifest.Size[label] = new FileInfo(pack).Length;
            // Deleting comes last, since the zip is made from these very files.
            files.ForEach(File.Delete);
            output.WriteLine($"{pack}: {files.Count} files, {manifest.Size[label]} bytes");
        }

        if (manifest.Hash.Count == 0)
            output.WriteLine("No chapter has need_download 1 in chapter.txt.");
        // The manifest is written even when it is empty; only the result then tells that nothing
        // was packed.
        File.WriteAllText(Path.Combine(assetFolder, $"{OtaManager.Manifest}.json"), KProto.Format(manifest));
        return manifest.Hash.Count > 0;
    }

    /// <summary>The ground and the maps that no other chapter plays on.</summary>
    private static IEnumerable<string> OwnAddresses(KTableChapter.Entry chapter) =>
        AddressesOf(chapter).Except(KTableManager.GetChapter().Entries.Where(other => other != chapter).SelectMany(AddressesOf));

    /// <summary>
    /// A map may come up twice here, but Except in OwnAddresses drops repeats, so each goes into
    /// the zip once.
    /// </summary>
    private static IEnumerable<string> AddressesOf(KTableChapter.Entry chapter)
    {
        var rooms = KTableManager.GetMapRoom().Entries.Where(room => room.ChapterId == chapter.Id);
        return [chapter.MapResources, .. rooms.Concat<RoomRow>(chapter.Levels).SelectMany(room => room.GetAllMaps()).Select(map => $"maps/{map}")];
    }

    private static void Write(string pack, string root, List<string> files)
    {
        // ZipFile.Open in Create mode throws when the file exists, so a pack from an earlier run
        // has to go first.
        File.Delete(pack);
        using var zip = ZipFile.Open(pack, ZipArchiveMode.Create);
        foreach (var file in files)
            zip.CreateEntryFromFile(file, Path.GetRelativePath(root, file).Replace('\\', '/'));
    }
}
