using System.Text;
using System.Text.RegularExpressions;

namespace Varrowmede.Tools.Commands;

/// <summary>
/// A command that developers type, and also the console on which commands are registered. It is put together in a chain:
/// <c>new DevCMD("give").PushCmd("give", "").PushArg("item", "").PushExecFunction(Give)</c>. Register words in small
/// letters: what is typed is compared in these.
/// </summary>
public sealed partial class DevCMD(string d)
{
    private readonly List<(string Word, string Description, bool IsArgument)> cmds = [];
    private Func<string, string[], DevCMD, bool>? function;

    /// <summary>What the command does.</summary>
    public string CmdDesc { get; private set; } = "";

    /// <summary>Its name.</summary>
    public string CmdNodeDesc => d;

    public List<DevCMD> Commands { get; } = [];

    /// <summary>What is typed as it stands.</summary>
    public string Line => string.Join(' ', cmds.Where(part => !part.IsArgument).Select(part => part.Word));

    /// <summary>The names of what is typed behind it.</summary>
    public string Arguments => string.Join(' ', cmds.Where(part => part.IsArgument).Select(part => part.Word));

    [GeneratedRegex(@"\s+")]
    private static partial Regex Blanks { get; }

    public DevCMD RegisterCmd(DevCMD command)
    {
        Commands.Add(command);
        return this;
    }

    /// <summary>Adds a word that must be typed as it stands.</summary>
    public DevCMD PushCmd(string word, string description) => Push(word, description, isArgument: false);

    /// <summary>Adds a place for any word.</summary>
    public DevCMD PushArg(string name, string description) => Push(name, description, isArgument: true);

    /// <param name="run">
    /// Gets the line as it was typed, its words in small letters and the command; answers whether it worked.
    /// </param>
    public DevCMD PushExecFunction(Func<string, string[], DevCMD, bool> run)
    {
        function = run;
        return this;
    }

    public DevCMD PushDescription(string description)
    {
        CmdDesc = description;
        return this;
    }

    /// <summary>Lists the registered commands.</summary>
    public void GetAllCmdsInfo(StringBuilder text)
    {
        text.Append('\n');
        for (var i = 0; i < Commands.Count; i++)
        {
            text.Append($"#{i + 1}:{Commands[i].CmdNodeDesc}\n");
            foreach (var (word, description, _) in Commands[i].cmds)
                text.Append(word).Append(InBrackets(description)).Append("  ");
            text.Append("\n*****************\n");
        }
    }

    /// <summary>The command in one line.</summary>
    public string SelfCmdInfo()
    {
        var words = string.Concat(cmds.Select(part => $"  {part.Word}{InBrackets(part.Description)}"));
        return $"[{CmdNodeDesc}{words}]{(CmdDesc == "" ? "" : $"--{CmdDesc}")}";
    }

    /// <summary>Runs the first registered command that fits what was typed, and tells how it went.</summary>
    public string ExecAdminCmd(string? input, out string cmdName)
    {
        cmdName = "";
        var line = input?.Trim() ?? "";
        if (line == "")
            return "cmd input is empty";

        var words = Blanks.Split(line.ToLowerInvariant());
        if (Commands.Find(known => known.Fits(words)) is not { } command)
        {
            cmdName = "unknown cmd";
            var help = new StringBuilder(line).Append('\n');
            GetAllCmdsInfo(help);
            return help.ToString();
        }

        cmdName = command.CmdNodeDesc;
        try
        {
            return command.function!(line, words, command)
                ? $"exec succeed {cmdName}, input: {line}"
                : $"exec failure {command.SelfCmdInfo()}, input: {line}";
        }
        catch (Exception error)
        {
            return $"exec exception {command.SelfCmdInfo()}\n{error.Message}\n{error.StackTrace}";
        }
    }

    private static string InBrackets(string? description) => string.IsNullOrWhiteSpace(description) ? "" : $"({description})";

    private DevCMD Push(string word, string description, bool isArgument)
    {
        cmds.Add((word, description, isArgument));
        return this;
    }

    private bool Fits(string[] words) =>
        words.Length == cmds.Count && cmds.Zip(words).All(pair => pair.First.IsArgument || pair.First.Word == pair.Second);
}
