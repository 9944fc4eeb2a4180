using System.Globalization;
using Varrowmede.Engine;

namespace Varrowmede.Data;

/// <summary>Turns text ids into the texts of the player's language.</summary>
public sealed class KLocalizationManager
{
    private const string kTID = "TID";

    public enum SupportedLangs
    {
        EN = 1,
    }

    public static KLocalizationManager Instance => Host.Current.Service<KLocalizationManager>();

    public string CurrentLang { get; private set; } = nameof(SupportedLangs.EN);

    /// <summary>The text of an id. What does not begin with TID is no id and comes back as it is.</summary>
    public string Translate(string tid)
    {
        if (!tid.StartsWith(kTID, StringComparison.Ordinal))
            return tid;

        tid = tid.Replace(' ', '_');
        if (KTableManager.GetStringByID(tid) is { } text)
            return text.Value.Replace(@"\n", "\n");

        Host.Current.Log.Warn("text", $"tid not found {tid}");
        return tid;
    }

    /// <summary>The text of an id with {0}, {1} and so on filled in.</summary>
    public string Translate(string tid, params object?[] arguments)
    {
        var text = Translate(tid);
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, arguments);
        }
        catch (FormatException error)
        {
            Host.Current.Log.Error("text", $"translate tid:{tid} ex:{error.Message} text:{text}");
            return text;
        }
    }
}
