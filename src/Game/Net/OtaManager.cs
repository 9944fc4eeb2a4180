using Google.Protobuf;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Net;

public enum OtaState
{
    OK,
    PENDING,
    DOWNING,
    FAILED,
}

/// <param name="Progress">0 to 1.</param>
/// <param name="Size">Megabytes.</param>
public readonly record struct OtaInfo(OtaState State, float Progress = 1, float Size = 0);

/// <summary>
/// Fetches the content of chapters that don't ship with the game (<c>need_download</c>): one pack after the other, in the order
/// in which the player will need them. What has arrived is checked, unpacked in the data folder and found by its addresses from
/// then on. A pack that was broken off goes on where it ended.
/// </summary>
public sealed class OtaManager
{
    /// <summary>A chapter's pack is called by it and the chapter's number.</summary>
    public const string LABEL_PREFIX_CHAPTER = "c";

    /// <summary>Tells what the packs are and what they hold. Without it there is nothing to fetch.</summary>
    public const string Manifest = "asset_manifest";

    private const double Megabyte = 1024 * 1024;
    private const float SmallestSize = 0.1f;

    private readonly Host host = Host.Current;
    private readonly Dictionary<int, ContentPack> packs = [];
    private readonly List<int> queue = [];
    private ContentPack? downloading;
    private CancellationTokenSource pause = new();

    public OtaManager() => (Query, MoveToFront) = (QueryChapter, id =>
    {
        AddToQueue(id, isFirst: true);
        Download();
    });

    public static OtaManager Instance => Host.Current.Service<OtaManager>();

    /// <summary>Tells how far a chapter's content is.</summary>
    public Func<int, OtaInfo> Query { get; set; }

    /// <summary>Fetches a chapter before all others.</summary>
    public Action<int> MoveToFront { get; set; }

    private static string Server => ProjectConfig.SERVER_OTA == ""
        ? $"{ProjectConfig.COMMON_GAME_SERVER}/varrowmede/assets"
        : ProjectConfig.SERVER_OTA;

    public static string ChapterIdToLabel(int chapterId) => $"{LABEL_PREFIX_CHAPTER}{chapterId}";

    /// <summary>Finds what is there already, and begins to fetch what will be needed next.</summary>
    public void Init()
    {
        var manifest = ReadManifest();
        foreach (var chapter in KTableManager.GetChapter().Entries.Where(chapter => chapter.NeedDownload != 0))
        {
            var label = ChapterIdToLabel(chapter.Id);
            if (!manifest.Hash.TryGetValue(label, out var hash))
                host.Log.Warn("ota", $"Unknown label {label}");
            else
                packs[chapter.Id] = new ContentPack(label, hash, manifest.Size.GetValueOrDefault(label), FolderOf(label, hash));
        }

        foreach (var pack in packs.Values.Where(pack => pack.IsThere))
            Open(pack);
        UpdateQueue();
        KGameRuntime.Instance.GetEventComp().Listen<UserDataEvents.OnToNextChapter>(UpdateQueue);
    }

    /// <summary>Fetches nothing more until somebody asks for a chapter.</summary>
    public void Pause()
    {
        queue.Clear();
        pause.Cancel();
    }

    public OtaInfo QueryOtaStateByChapterId(int chapterId) => Query(chapterId);

    /// <summary>Several together: whatever is on its way counts most, and what failed least of what is missing.</summary>
    public OtaInfo QueryOtaStateByChapterIds(IReadOnlyList<int> chapterIds)
    {
        if (chapterIds.Count == 0)
            return new OtaInfo(OtaState.OK, 0);

        OtaState[] order = [OtaState.DOWNING, OtaState.PENDING, OtaState.FAILED, OtaState.OK];
        var all = chapterIds.Select(Query).ToList();
        return new OtaInfo(
            order.First(state => all.Exists(one => one.State == state)), all.Average(one => one.Progress), all.Sum(one => one.Size));
    }

    internal static string FolderOf(string label, string hash) =>
        Path.Combine(Host.Current.Files.Folder ?? Path.GetTempPath(), "content", Path.GetFileName($"{label}-{hash}"));

    /// <summary>A broken one must not keep anybody from playing what ships with the game.</summary>
    private AssetManifest ReadManifest()
    {
        try
        {
            return KProto.Parse<AssetManifest>(host.Assets.Text(Manifest) ?? "{}");
        }
        catch (Exception error) when (error is InvalidProtocolBufferException or InvalidJsonException)
        {
            host.Log.Error("ota", $"{Manifest}: {error.Message}");
            return new AssetManifest();
        }
    }

    private OtaInfo QueryChapter(int chapterId)
    {
        if (KTableManager.GetChapterByID(chapterId) is not { NeedDownload: not 0 })
            return new OtaInfo(OtaState.OK);

        // nobody knows where it is
        if (!packs.TryGetValue(chapterId, out var pack))
            return new OtaInfo(OtaState.FAILED, 0);

        var size = Math.Max(SmallestSize, (float)(pack.Size / Megabyte));
        return pack.State == OtaState.OK ? new OtaInfo(OtaState.OK, 1, size) : new OtaInfo(pack.State, pack.Progress, size);
    }

    /// <summary>Chapters that can be played now or next, and everything outside the campaign.</summary>
    private void UpdateQueue()
    {
        queue.Clear();
        foreach (var mode in KTableManager.GetChapter().Entries.GroupBy(chapter => chapter.GameMode))
        {
            var last = mode.Key switch
            {
                GameMode.Roguelike or GameMode.ChapterMaster => (UserData.Current.HighestChapterReached(mode.Key)?.Id ?? 0) + 1,
                GameMode.Dungeon => 0,
                _ => int.MaxValue,
            };
            foreach (var chapter in mode.Where(chapter => chapter.Id <= last))
                AddToQueue(chapter.Id, isFirst: false);
        }

        Download();
    }

    private void AddToQueue(int chapterId, bool isFirst)
    {
        if (packs.GetValueOrDefault(chapterId) is not { State: OtaState.PENDING or OtaState.FAILED })
            return;

        queue.Remove(chapterId);
        queue.Insert(isFirst ? 0 : queue.Count, chapterId);
    }

    /// <summary>After a failure the others wait until somebody asks for one.</summary>
    private async void Download()
    {
        if (downloading != null || queue.Count == 0)
            return;

        var pack = downloading = packs[queue[0]];
        queue.RemoveAt(0);
        pack.State = OtaState.DOWNING;
        var paused = (pause = new CancellationTokenSource()).Token;
        host.Log.Info("ota", $"ota start download {pack.Label}");
        var client = host.Service<Connection>().Client;
        var url = $"{Server}/{pack.Label}.zip";
        var failure = Connection.IsSafe(url)
            ? await host.Await(Task.Run(() => pack.Fetch(client, url, paused)))
            : "No address, or one of another machine without https.";
        downloading = null;
        host.Log.Info("ota", $"ota {pack.Label} : {failure ?? "done"}");
        if (failure == null)
        {
            Open(pack);
            Download();
        }
        else if (paused.IsCancellationRequested)
        {
            pack.State = OtaState.PENDING;
        }
        else
        {
            pack.State = OtaState.FAILED;
            Tracking.DownloadAssets(pack.Label, failure);
        }
    }

    private void Open(ContentPack pack)
    {
        host.Guard("old packs", pack.CleanOld);
        host.Assets.Add(pack.Folder);
        pack.State = OtaState.OK;
    }
}
