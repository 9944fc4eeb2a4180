using Varrowmede.Engine;

namespace Varrowmede.Platform.Desktop;

/// <summary>
/// Needs no consent, because nothing leaves this device; has no store to write a review in; and lets everybody play.
/// </summary>
internal static class DesktopCore
{
    public static object? Answer(string method, object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("checkUserInChinaMainland", [_, Action<bool> answer]):
                answer(false);
                break;
            case ("showInAppReviews", [_, Action completed]):
                completed();
                break;
            case ("finishActivity", [Host game]):
                game.Quit();
                break;
        }

        return null;
    }
}
