using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Runtime;

/// <summary>
/// Finds in names and messages what nobody shall write where others read it: the words of <c>assets/unsaid.txt</c>, one a
/// line, in small letters.
/// </summary>
public sealed class SensitiveWordLogic : KLogicBase
{
    private readonly FastScanner scanner = new();

    protected override void registerEvents()
    {
        var lines = (Host.Assets.Text("unsaid") ?? "").Split('\n');
        scanner.Init([.. lines.Where(line => !line.StartsWith('#'))]);
        GetEventComp().Listen<GameEvents.SearchSensitiveWord>(
            wish => wish.callback(scanner.Search(wish.content.ToLowerInvariant())));
    }
}
