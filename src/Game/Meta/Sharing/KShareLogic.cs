/*
 * Answers the share event: it writes the picture to a file and hands the path to the platform's
 * share call. The event's callback hears true or false, also when the file could not be written
 * and nothing was shared.
 */
using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using static Varrowmede.Platform.Social.KoraSocialWrapper;

namespace Varrowmede.Meta.Sharing;

/// <summary>Hands pictures over to whoever shares them.</summary>
public sealed class KShareLogic : KLogicBase
{
    private const string SHARE_IMAGE_PATH = "share.png";

    protected override void registerEvents() => GetEventComp().Listen<ShareEvents.Share>(DoShare);

    /// <summary>The picture lies in a file for that: it is the latest one until the next.</summary>
    private void DoShare(ShareEvents.Share wish)
    {
        var path = Path.Combine(Host.Files.Folder ?? Path.GetTempPath(), SHARE_IMAGE_PATH);
        try
        {
            File.WriteAllBytes(path, wish.Picture);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Only file and permission errors end here, as a failed share; other exceptions go on
            // to the caller.
            Host.Log.Warn("share", error.Message);
            wish.Callback(false);
            return;
        }

        // Only sharing to all passes the title and the link; a single platform gets the text and
        // the picture.
        if (wish.Platform == SharePlatformType.SharePlatform_All)
            ShareToAll(wish.Title, wish.Content, wish.Url, path, () => wish.Callback(true), () => wish.Callback(false));
        else
            ShareToPlatform(wish.Platform, wish.Content, path, () => wish.Callback(true), () => wish.Callback(false));
    }
}
