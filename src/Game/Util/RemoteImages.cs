/*
 * Show looks in the program's assets, then, if asked to keep pictures, among those in memory, and
 * downloads only after that. Pixels go into a Picture on the image's node, which Cover puts in
 * place of the image. Each download gets a number, stored in awaited as the latest of its image;
 * after the wait, Fetch goes on only if that number still stands, so a newer Show or a Forget
 * makes the old result void.
 */
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;

namespace Varrowmede.Util;

/// <summary>Fetches pictures from the web for images of the interface.</summary>
public sealed class RemoteImages
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private readonly Dictionary<Image, int> awaited = [];
    private readonly Dictionary<string, PixelPicture> kept = [];
    private int lastRequest;

    /// <summary>Nothing of an earlier request shows after this one.</summary>
    public void Show(Image? image, string url, bool isKept)
    {
        if (image == null)
            return;

        // Comes before the check for an empty address, so that an empty one still cancels a
        // pending download.
        Forget(image);
        if (url.Length == 0)
            return;

        if (image.Host.Assets.Exists(url))
            (image.Address, image.Enabled, image.Node.GetOrAdd<Picture>().Source) = (url, true, null);
        else if (isKept && kept.TryGetValue(url, out var known))
            Cover(image, known);
        else if (Connection.IsSafe(url))
            _ = Fetch(image, url, isKept);
    }

    public void Forget(Image image) => awaited.Remove(image);

    private async Task Fetch(Image image, string url, bool isKept)
    {
        var host = image.Host;
        var request = awaited[image] = ++lastRequest;
        var picture = await host.Await(Download(host.Service<Connection>().Client, url));
        // Numbers start at 1, so the 0 that a forgotten image yields matches no request.
        if (awaited.GetValueOrDefault(image) != request)
            return;

        Forget(image);
        if (picture == null)
            return;

        if (isKept)
            kept[url] = picture;
        // The node may have died during the wait; the picture is kept all the same.
        if (image.Node.IsAlive)
            Cover(image, picture);
    }

    private static async Task<PixelPicture?> Download(HttpClient client, string url)
    {
        try
        {
            using var deadline = new CancellationTokenSource(Patience);
            return PixelPicture.Decode(await client.GetByteArrayAsync(url, deadline.Token));
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            return null;
        }
    }

    /// <summary>An image draws sprites; pixels lie in its place.</summary>
    private static void Cover(Image image, PixelPicture picture)
    {
        image.Node.GetOrAdd<Picture>().Source = picture;
        image.Enabled = false;
    }
}
