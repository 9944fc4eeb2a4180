using System.Globalization;
using Varrowmede.Engine;
using Varrowmede.Runtime;

namespace Varrowmede.Data;

/// <summary>Turns text ids into the texts of the player's language.</summary>
public sealed class KLocalizationManager
{
    private const string kTID = "TID";

    private readonly Dictionary<string, int> turns = [];
    private string currentLang = nameof(SupportedLangs.EN);

    /// <summary>Hears the code of a new language, when its texts are there.</summary>
    public event Action<string>? LanguangeChangeEvent;

    public enum SupportedLangs
    {
        EN = 1,
    }

    public static KLocalizationManager Instance => Host.Current.Service<KLocalizationManager>();

    public bool IsInited { get; private set; }

    /// <summary>The language's code. One that is not supported counts as English. Set it through the settings.</summary>
    public string CurrentLang
    {
        get => currentLang;
        set
        {
            if (value == currentLang)
                return;

            currentLang = IsLanguageSupported(value) ? value : nameof(SupportedLangs.EN);
            KTableUtil.ReloadStringTable();
            LanguangeChangeEvent?.Invoke(currentLang);
        }
    }

    /// <summary>How the language writes numbers and dates.</summary>
    public CultureInfo CurrentCulture => CultureInfo.InvariantCulture;

    public void Init()
    {
        var saved = KGameSettings.GetSavedLanguage();
        if (IsLanguageSupported(saved))
            currentLang = saved;
        IsInited = true;
    }

    public bool IsLanguageSupported(string code) => Enum.GetNames<SupportedLangs>().Contains(code);

    /// <summary>The text of an id. What does not begin with TID is no id and comes back as it is.</summary>
    public string Translate(string tid)
    {
        if (!tid.StartsWith(kTID, StringComparison.Ordinal))
            return tid;

        tid = tid.Replace(' ', '_');
        if (KTableManager.GetStringByID(tid) is { } text)
            return text.Value;

        Host.Current.Log.Warn("text", $"tid not found {tid}");
        return tid;
    }

    /// <summary>Whoever says a text often has others like it, ID_OR_2, ID_OR_3 and so on. Answers the id whose turn it is.</summary>
    public string NextOf(string tid)
    {
        var turn = turns.GetValueOrDefault(tid) + 1;
        var next = turn == 1 ? tid : $"{tid}_OR_{turn}";
        if (turn > 1 && KTableManager.GetStringByID(next) == null)
            (turn, next) = (1, tid);
        turns[tid] = turn;
        return next;
    }

    /// <summary>The text of an id with {0}, {1} and so on filled in.</summary>
    public string Translate(string tid, params object?[] arguments)
    {
        var text = Translate(tid);
        try
        {
            return string.Format(CurrentCulture, text, arguments);
        }
        catch (FormatException error)
        {
            Host.Current.Log.Error("text", $"translate tid:{tid} ex:{error.Message} text:{text}");
            return text;
        }
    }
}
