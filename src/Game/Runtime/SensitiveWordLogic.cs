using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Runtime;

/// <summary>
/// Finds in names and messages what nobody shall write where others read it: the words of <c>assets/unsaid.txt</c>, one a
/// line, in small letters. Behind a plus stand harmless ones in which some of them hide.
/// </summary>
public sealed class SensitiveWordLogic : KLogicBase
{
    private readonly FastScanner scanner = new();
    private readonly HashSet<string> harmless = [];

    protected override void registerEvents()
    {
        var words = (Host.Assets.Text("unsaid") ?? "").Split('\n').Where(line => !line.StartsWith('#')).ToList();
        harmless.UnionWith(words.Where(word => word.StartsWith('+')).Select(word => word[1..].Trim()));
        scanner.Init([.. words.Select(word => word.TrimStart('+'))]);
        GetEventComp().Listen<GameEvents.SearchSensitiveWord>(wish => wish.callback(Search(wish.content.ToLowerInvariant())));
    }

    private List<IndexWord> Search(string text)
    {
        var found = scanner.Search(text);
        var fine = found.FindAll(hit => harmless.Contains(hit.Word));
        return found.FindAll(hit => !fine.Exists(word =>
            word.Index <= hit.Index && hit.Index + hit.Word.Length <= word.Index + word.Word.Length));
    }
}
