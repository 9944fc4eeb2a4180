using static Varrowmede.Platform.Social.KoraSocialWrapper;

namespace Varrowmede.Runtime.Events;

public static class ShareEvents
{
    /// <summary>Show a picture to others.</summary>
    /// <param name="Picture">A PNG file.</param>
    /// <param name="Callback">Hears whether it worked.</param>
    public sealed record Share(
        SharePlatformType Platform, string Title, string Content, string Url, byte[] Picture, Action<bool> Callback) : IGameEvent;
}
