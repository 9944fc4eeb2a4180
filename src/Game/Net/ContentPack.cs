using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;

namespace Varrowmede.Net;

/// <summary>Content that is fetched as one file and unpacked into a folder, which is there whole or not at all.</summary>
internal sealed class ContentPack(string label, string hash, long size, string folder)
{
    private const int BlockSize = 64 * 1024;

    /// <summary>So long the server may keep silent.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private readonly string part = $"{folder}.part";
    private long received;

    public string Label => label;

    public long Size => size;

    public string Folder => folder;

    public OtaState State { get; set; } = OtaState.PENDING;

    public bool IsThere => Directory.Exists(folder);

    public float Progress => size > 0 ? Math.Clamp((float)Interlocked.Read(ref received) / size, 0, 1) : 0;

    /// <summary>Fetches what is missing, on any thread. Answers what went wrong, or null.</summary>
    /// <param name="pause">Ends it; the next time goes on from there.</param>
    public async Task<string?> Fetch(HttpClient client, string url, CancellationToken pause = default)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(folder)!);
            await Receive(client, url, pause);
            if (!IsWhole())
            {
                File.Delete(part);
                return "What came is damaged.";
            }

            Unpack();
            return null;
        }
        catch (Exception error) when (error is HttpRequestException or IOException or InvalidDataException
            or UnauthorizedAccessException or OperationCanceledException or ObjectDisposedException)
        {
            return error.Message;
        }
    }

    /// <summary>Removes what there is of its earlier versions.</summary>
    public void CleanOld()
    {
        var all = new DirectoryInfo(Path.GetDirectoryName(folder)!);
        foreach (var old in all.EnumerateDirectories($"{label}-*").Where(old => old.FullName != Path.GetFullPath(folder)))
            old.Delete(recursive: true);
    }

    private async Task Receive(HttpClient client, string url, CancellationToken pause)
    {
        // what is longer than the pack is no part of it
        await using var file = new FileStream(part, FileMode.OpenOrCreate);
        if (file.Length > size)
            file.SetLength(0);
        file.Position = received = file.Length;
        if (received == size)
            return;

        using var silence = CancellationTokenSource.CreateLinkedTokenSource(pause);
        silence.CancelAfter(Patience);
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        request.Headers.Range = new RangeHeaderValue(received, null);
        using var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token);
        response.EnsureSuccessStatusCode();

        // who doesn't know how to go on begins anew
        if (response.StatusCode != HttpStatusCode.PartialContent)
            file.SetLength(received = 0);

        await using var stream = await response.Content.ReadAsStreamAsync(silence.Token);
        var block = new byte[BlockSize];
        while (await stream.ReadAsync(block, silence.Token) is var length and > 0)
        {
            await file.WriteAsync(block.AsMemory(0, length), silence.Token);
            if (Interlocked.Add(ref received, length) > size)
                throw new InvalidDataException("More comes than was told.");
            silence.CancelAfter(Patience);
        }

        if (received < size)
            throw new IOException("The download was broken off.");
    }

    private bool IsWhole()
    {
        using var file = File.OpenRead(part);
        return Convert.ToHexStringLower(SHA256.HashData(file)) == hash;
    }

    /// <summary>No file gets out of the folder: the library refuses such names.</summary>
    private void Unpack()
    {
        var unfinished = $"{folder}.new";
        if (Directory.Exists(unfinished))
            Directory.Delete(unfinished, recursive: true);
        ZipFile.ExtractToDirectory(part, unfinished);
        Directory.Move(unfinished, folder);
        File.Delete(part);
    }
}
