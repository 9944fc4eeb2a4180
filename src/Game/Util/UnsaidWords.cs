using Varrowmede.Engine;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Util;

/// <summary>Finds in a text what nobody shall write where others read it: the words of <c>assets/unsaid.txt</c>, one a line.</summary>
public sealed class UnsaidWords
{
    private readonly string[] words = (Host.Current.Assets.Text("unsaid") ?? "")
        .Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Where(word => word[0] != '#').ToArray();

    public List<IndexWord> Search(string text) =>
    [
        .. words.Select(word => new IndexWord(text.IndexOf(word, StringComparison.OrdinalIgnoreCase), word))
            .Where(found => found.Index >= 0),
    ];
}
