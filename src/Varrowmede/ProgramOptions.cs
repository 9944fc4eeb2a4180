/*
 * Turns the words behind the program's name into settings for a start of the game, and tells where
 * its data and key lie. Parse is the way in: it takes the words from a queue one by one, and an
 * option with a value takes the word behind it as well. The setters are private, so nothing
 * changes once Parse has returned. The folder is worked out only when it is asked for, from what
 * all the words together have set.
 */
using Varrowmede.Util;

namespace Varrowmede;

/// <summary>What the command line asks for.</summary>
internal sealed record ProgramOptions
{
    /// <summary>
    /// The column of the closing quotes is the left margin: the blanks before it are cut from each
    /// line. The commands listed here are matched in Program, the options in Parse, so a new one
    /// needs a change in both places.
    /// </summary>
    public const string Help = """
        varrowmede [options]                          play
        varrowmede check [--tidy]                     check the content
        varrowmede maps ...                           draft, check and list rooms
        varrowmede drops ...                          roll loot often and count what comes
        varrowmede dialogs FOLDER [SIZE] [ID ...]     open every dialog in a window of that size, such as 1600x900, keep
                                                      a picture of each there and tell what goes wrong
        varrowmede pack ASSETS PACKS                  take what chapters fetch later out of a copy of the content
        varrowmede lab [ADDRESS]                      tell whether a game server does what the game relies on

        Trial players, each by its own number, from FIRST on:
        varrowmede fights [COUNT [FIRST]] [FIGHT]     fights, and which go wrong; FIGHT is a room with skills,
                                                      a weapon and monsters, such as dust_b01+411
        varrowmede rows [COUNT [PLACE ...]]           the fights of a room, a floor or a chapter, and which of them drag
        varrowmede runs [COUNT [FIRST [PLACE ...]]]   whole runs, how they go and end
        varrowmede careers [COUNT [FIRST [RUNS]]]     many runs, and when what they bring buys what
        varrowmede towns [DAYS]                       a town that grows, and when what is ready
        varrowmede kills [COUNT [FIRST]]              games that are killed, and what their players lose

        Options:
          --data FOLDER                               keep settings, saves and the log there
          --config FILE                               read addresses and keys from there
          --open town|guild|all                       open what players don't see yet; all: with seasons and equipment
          --editor                                    make rooms
          --develop                                   open the developers' console by F1, and keep what happens in a folder of its own
          --headless                                  start without a window and end on the home screen
          --help                                      show this
        """;

    /// <summary>
    /// Stays null without --data. DataFolder then chooses by IsDeveloper at each reading, so it
    /// doesn't matter whether --data stands before or after --develop, and a given folder wins over
    /// both defaults.
    /// </summary>
    private string? dataFolder;

    /// <summary>Whoever develops leaves what he has as a player alone.</summary>
    public string DataFolder => dataFolder ?? Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        IsDeveloper ? "Varrowmede.Development" : "Varrowmede");

    /// <summary>What locks the player's secrets. It lies apart, so that a copied data folder opens nothing.</summary>
    public static string KeyFile => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Varrowmede.key");

    /// <summary>
    /// Set by --develop and also by --editor; it moves the default data folder.
    /// </summary>
    public bool IsDeveloper { get; private set; }

    /// <summary>Start into the room editor.</summary>
    public bool IsEditor { get; private set; }

    public string? ConfigFile { get; private set; }

    public bool IsHeadless { get; private set; }

    /// <summary>
    /// Starts without any part and gathers the parts of each --open.
    /// </summary>
    public OpenParts Open { get; private set; }

    /// <summary>Reads the command line; null when it cannot be understood or asks for help.</summary>
    public static ProgramOptions? Parse(string[] args)
    {
        var options = new ProgramOptions();
        var words = new Queue<string>(args);
        // Without any words the loop is skipped and the defaults are returned, which means a plain
        // start of the game, not an error.
        while (words.TryDequeue(out var word))
        {
            switch (word)
            {
                case "--headless":
                    options.IsHeadless = true;
                    break;
                case "--editor":
                    // Whoever makes rooms counts as a developer too, so the editor works in the
                    // development folder unless --data names another.
                    options.IsEditor = options.IsDeveloper = true;
                    break;
                case "--develop":
                    options.IsDeveloper = true;
                    break;
                // The guard itself takes the value from the queue. If --data is the last word,
                // there is none to take, the case doesn't match and the default answers null.
                // Given twice, the later folder replaces the earlier one.
                case "--data" when words.TryDequeue(out var folder):
                    options.dataFolder = folder;
                    break;
                case "--config" when words.TryDequeue(out var file):
                    options.ConfigFile = file;
                    break;
                // The parts are united, so "--open town --open guild" opens both. An unknown part
                // has already left the queue when the guard fails, but that does no harm, as the
                // default gives up the whole command line.
                case "--open" when words.TryDequeue(out var part) && Enum.TryParse<OpenParts>(part, ignoreCase: true, out var parts):
                    options.Open |= parts;
                    break;
                default:
                    // One unknown word is enough to refuse everything. --help has no case of its
                    // own and ends here too; Program tells it apart when it chooses the exit code.
                    return null;
            }
        }

        return options;
    }
}
