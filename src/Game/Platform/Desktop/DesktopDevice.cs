/*
 * Maps the names of device calls to answers. Plain queries return their value straight from
 * Answer, and every other name goes on to Do, which acts and returns null. Planning notifications
 * is a sequence: the begin call empties the plan, each add call appends to it, and the end call
 * writes it to a file and hands it to Reminders. Calls that bring a UtilsListener are answered
 * through it before Do returns.
 */
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text.Json;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;

namespace Varrowmede.Platform.Desktop;

/// <summary>Answers what the game asks of a phone.</summary>
internal sealed class DesktopDevice
{
    private const string DeviceIdKey = "k.device.id";
    private const string PlanFile = "notifications.json";

    /// <summary>Phones show titles of notifications from version 7 on.</summary>
    private const string OsVersion = "10";

    private readonly Host host = Host.Current;
    private readonly List<PlannedNotification> plan = [];

    /// <summary>
    /// Up time is in whole milliseconds: 1.5 seconds give 1500. Free space is measured on the drive
    /// of the data folder, or of the temporary folder when there is none.
    /// </summary>
    public object? Answer(string method, object?[] arguments) => method switch
    {
        "getUDID" => DeviceId(),
        "getCountryCode" => Locale().Country,
        "getLanguage" => Locale().Language,
        "getTotalMemory" => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes,
        "getDeviceName" => RuntimeInformation.OSDescription,
        "getOSVersion" => OsVersion,
        "getSystemUpTime" => (long)(host.Time.Real * 1000),
        "getFileSystemFreeSize" => new DriveInfo(host.Files.Folder ?? Path.GetTempPath()).AvailableFreeSpace,
        "getNotificationAuthorization" => true,
        _ => Do(method, arguments),
    };

    /// <summary>
    /// A case needs both the name and the argument types. A call that fits none does nothing and
    /// raises no error, so a changed type on the caller's side silently turns it off.
    /// </summary>
    private object? Do(string method, object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("exit", _):
                host.Quit();
                break;
            case ("sendEmail", [string title, string body, string address]):
                var receiver = string.Join('@', address.Split('@').Select(Escape));
                Links.Open($"mailto:{receiver}?subject={Escape(title)}&body={Escape(body)}");
                break;
            case ("rateApp", [string url]):
                Links.Open(url);
                break;
            case ("beginScheduleNotification", _):
                plan.Clear();
                break;
            case ("addNotification", [int id, int seconds, string title, string text]):
                plan.Add(new PlannedNotification(id, seconds, title, text));
                break;
            case ("addRepeatNotification", [int id, int seconds, string title, string text, int interval]):
                plan.Add(new PlannedNotification(id, seconds, title, text, interval));
                break;
            case ("endScheduleNotification", _):
                host.Files.Write(PlanFile, JsonSerializer.Serialize(plan));
                // Reminders copies the entries and counts their seconds from this call, so
                // clearing the plan here later doesn't touch what is already waiting.
                host.Service<Reminders>().Plan(plan);
                break;
            case ("unScheduleNotification", _):
                host.Files.Delete(PlanFile);
                host.Service<Reminders>().Plan([]);
                break;
            case ("nativeShare", [.., UtilsListener listener]):
                listener.onShareResult("cancel");
                break;
            case ("saveImageToGallery" or "saveVideoToGallery", [string folder, string path, UtilsListener listener]):
                Keep(folder, path, listener, isImage: method == "saveImageToGallery");
                break;
            case ("showSystemGdpr", [.., UtilsListener listener]):
                listener.onGdprCancel();
                break;
        }

        return null;
    }

    private static string Escape(string text) => Uri.EscapeDataString(text);

    /// <summary>The language, and the country that follows it in the system's settings, such as de_AT.</summary>
    private static (string Language, string Country) Locale()
    {
        // LC_ALL outranks LANG, and an empty variable counts as unset.
        string?[] settings = [Environment.GetEnvironmentVariable("LC_ALL"), Environment.GetEnvironmentVariable("LANG")];
        // Drops the encoding, then parts language from country: "de_AT.UTF-8" becomes "de" and
        // "AT".
        var pieces = settings.FirstOrDefault(setting => !string.IsNullOrEmpty(setting))?.Split('.')[0].Split('_') ?? [];
        // Anything but two pieces of two letters, such as "C" or no setting, falls back to en and
        // US. With zh_CN the language is "zhs"; zh_TW keeps "zh".
        return pieces is [{ Length: 2 } language, { Length: 2 } country]
            ? (language == "zh" && country == "CN" ? "zhs" : language, country)
            : ("en", "US");
    }

    /// <summary>Made once; it opens the account of a player who has no other.</summary>
    private string DeviceId()
    {
        var secrets = host.Service<Secrets>();
        // Stored before it is returned, so that later calls find the same 32 hexadecimal digits.
        if (secrets.Get(DeviceIdKey) == "")
            secrets.Set(DeviceIdKey, RandomNumberGenerator.GetHexString(32, lowercase: true));
        return secrets.Get(DeviceIdKey);
    }

    private void Keep(string folder, string path, UtilsListener listener, bool isImage)
    {
        // Null means that the copy failed and the reason is already in the log; the listener hears
        // exactly one of the two outcomes.
        if (Pictures.Keep(folder, path) != null)
            listener.onSucceedInSavingToGallery(isImage);
        else
            listener.onFailedToSaveToGallery(isImage);
    }
}
