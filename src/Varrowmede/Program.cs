/*
 * Runs the tool that the first word names, or else the game. The switch hands each tool its words
 * and gets back whether all went well. Null means that no tool matched; then ProgramOptions reads
 * the same words as options for the Launcher, and what it can't read ends in the help text. A tool
 * ends with exit code 0 or 1, words that nobody understands with 2.
 */
using System.Globalization;
using Varrowmede;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data.Check;
using Varrowmede.Engine;
using Varrowmede.Tools;

var assets = AssetStore.FindFolder();
// After "fights", the words 5 1 dust_b01+411 fail the first guard because of the last one; the
// second arm then takes that as the order and [5, 1] as the numbers.
bool? isFine = args switch
{
    ["check", .. var wishes] => ContentCheck.Tell(assets, Console.Out, tidy: wishes.Contains("--tidy")),
    ["towns", .. var words] when Numbers(words) is { } numbers => TownsCommand.Run(numbers, Console.Out),
    ["maps", .. var words] => MapCommand.Run(words, assets, Console.Out),
    ["drops", .. var words] => DropTest.Run(words, assets, Console.Out),
    ["fights", .. var words] when Numbers(words) is { } numbers => FightCommand.Run(numbers, null, assets, Console.Out),
    ["fights", .. var words, var order] when Numbers(words) is { } numbers =>
        FightCommand.Run(numbers, order, assets, Console.Out),
    ["rows", .. var words] when Numbers(words) is { } numbers => RowsCommand.Run(numbers, assets, Console.Out),
    ["runs", .. var words] when Numbers(words) is { } numbers => RunsCommand.Run(numbers, Console.Out),
    ["careers", .. var words] when Numbers(words) is { } numbers => CareersCommand.Run(numbers, Console.Out),
    ["dialogs", var folder, .. var names] => DialogsCommand.Run(folder, names, Console.Out),
    ["pack", var copy, var packs] => PackCommand.Run(copy, packs, Console.Out),
    ["lab"] => LabCommand.Run(null, Console.Out),
    ["lab", var place] => LabCommand.Run(place, Console.Out),
    ["kills", "--live", var home, var seed] => new DoomedGame(home, int.Parse(seed, CultureInfo.InvariantCulture)).Live(),
    ["kills", .. var words] when Numbers(words) is { } numbers => KillsCommand.Run(numbers, Console.Out),
    _ => null,
};
if (isFine != null)
    return isFine.Value ? 0 : 1;

if (ProgramOptions.Parse(args) is { } options)
    return Launcher.Run(options);

Console.WriteLine(ProgramOptions.Help);
return args is ["--help"] ? 0 : 2;

// One word that is no whole number gives null and fails the guard. No words at all give an empty
// array, which passes, so a bare "runs" works with its defaults.
static int[]? Numbers(string[] words) => words.All(word => int.TryParse(word, CultureInfo.InvariantCulture, out _))
    ? [.. words.Select(word => int.Parse(word, CultureInfo.InvariantCulture))]
    : null;
