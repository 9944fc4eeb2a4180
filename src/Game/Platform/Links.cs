using System.Diagnostics;
using Varrowmede.Engine;

namespace Varrowmede.Platform;

/// <summary>Opens pages and mails in the player's own programs.</summary>
public sealed class Links
{
    /// <summary>Only the program with a window opens anything; a test looks at what it was asked for.</summary>
    public Action<Uri> Opener { get; set; } = link => Host.Current.Log.Info("links", $"{link}");

    /// <summary>Addresses come from tables and servers, so nothing but pages and mails is let through. False: it was not.</summary>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link) || link.Scheme is not ("https" or "http" or "mailto"))
        {
            Host.Current.Log.Warn("links", $"not opened: {address}");
            return false;
        }

        Host.Current.Guard("links", () => Host.Current.Service<Links>().Opener(link));
        return true;
    }

    /// <summary>Shows a picture that the game has just made.</summary>
    public static void OpenPicture(string path) =>
        Host.Current.Guard("links", () => Host.Current.Service<Links>().Opener(new Uri(path)));

    public static void OpenInSystem(Uri link) =>
        Process.Start(new ProcessStartInfo(link.AbsoluteUri) { UseShellExecute = true })?.Dispose();
}
