using System.Globalization;
using System.Security.Cryptography;
using Varrowmede.Engine;
using Varrowmede.Engine.Storage;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>What the game asks of the device.</summary>
public static class KPlatformUtils
{
    public const string DefaultLanguage = "EN";

    private const string DeviceIdKey = "k.device.id";

    private static readonly Dictionary<string, string> LangMap = new()
    {
        ["zhs"] = "CHS", ["zh"] = "CH", ["en"] = "EN", ["de"] = "DE", ["fr"] = "FR", ["it"] = "IT", ["ja"] = "JP",
        ["ko"] = "KR", ["es"] = "ES", ["ru"] = "RU", ["th"] = "TH", ["pt"] = "PT", ["in"] = "IN", ["id"] = "IN",
        ["nl"] = "DU", ["tr"] = "TR",
    };

    /// <summary>The device's id, made once. Whoever knows it can log in as this device, so it is never logged.</summary>
    public static string GetUUID()
    {
        var stored = Host.Current.Service<Preferences>();
        if (!stored.Has(DeviceIdKey))
        {
            stored.Set(DeviceIdKey, RandomNumberGenerator.GetHexString(32, lowercase: true));
            stored.Save();
        }

        return stored.GetText(DeviceIdKey);
    }

    /// <summary>The platform as servers know it: the desktop gets what phones get.</summary>
    public static string GetPlatform() => "Android";

    /// <summary>Random letters, to tell things apart that nobody has to guess: mails, battles.</summary>
    public static string GenUUID(int len) =>
        string.Create(len, GameUtils.Rng, (letters, random) =>
        {
            for (var i = 0; i < letters.Length; i++)
                letters[i] = (char)('a' + random.Next(26));
        });

    /// <summary>The device's language as the game's code for it.</summary>
    public static string GetSystemLanguage() =>
        SystemLangToLanguageCode(CultureInfo.CurrentUICulture.TwoLetterISOLanguageName);

    public static string SystemLangToLanguageCode(string code) => LangMap.GetValueOrDefault(code, DefaultLanguage);

    public static void Exit() => Host.Current.Quit();
}
