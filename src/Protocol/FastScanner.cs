namespace Varrowmede.Protocol;

/// <summary>A word in a text, and where it begins.</summary>
public readonly record struct IndexWord(int Index, string Word);

/// <summary>Finds all words of a list in a text, in one pass however many they are.</summary>
public sealed class FastScanner
{
    /// <summary>Ends with the first hit.</summary>
    public const string IsQuick = "IsQuick";

    /// <summary>Of several words that begin at the same place, only the longest.</summary>
    public const string IsLongest = "IsLongest";

    public WordTree Root { get; private set; } = new('\0', null);

    /// <summary>Begins anew with these words, and trims them.</summary>
    public void Init(IList<string> words)
    {
        Root = new WordTree('\0', null);
        for (var i = 0; i < words.Count; i++)
            Insert(words[i] = words[i].Trim());

        for (List<WordTree> level = [.. Root.Next.Values]; level.Count > 0; level = [.. level.SelectMany(node => node.Next.Values)])
            level.ForEach(Link);
    }

    /// <summary>Adds a word. Whatever else the list has may overlook it where it ends inside a longer one.</summary>
    public void Add(string word)
    {
        var path = new Stack<WordTree>();
        for (var node = Insert(word.Trim()); node.Parent != null; node = node.Parent)
            path.Push(node);
        foreach (var node in path)
            Link(node);
    }

    /// <summary>Answers the words in the order in which they end, the longer ones first.</summary>
    public List<IndexWord> Search(string text, string? options = null)
    {
        var hits = new List<IndexWord>();
        var node = Root;
        for (var i = 0; i < text.Length; i++)
        {
            node = Step(node, text[i]) ?? Root;
            for (var ended = node; ended.Back != null; ended = ended.Back)
            {
                if (!ended.Accept)
                    continue;

                var word = ended.Spell();
                hits.Add(new IndexWord(i - word.Length + 1, word));
                if (options == IsQuick)
                    return hits;
            }
        }

        return options == IsLongest
            ? [.. hits.GroupBy(hit => hit.Index).OrderBy(place => place.Key).Select(place => place.MaxBy(hit => hit.Word.Length))]
            : hits;
    }

    /// <summary>How often each word was found.</summary>
    public Dictionary<string, int> Hits(string text, string? options = null) =>
        Search(text, options).CountBy(hit => hit.Word).ToDictionary();

    /// <summary>Where the letters of a word lead, if they lead anywhere.</summary>
    public WordTree? Locate(string word)
    {
        var node = Root;
        foreach (var letter in word)
        {
            if ((node = node.Next.GetValueOrDefault(letter)) == null)
                return null;
        }

        return node;
    }

    private WordTree Insert(string word)
    {
        var node = Root;
        foreach (var letter in word)
        {
            if (!node.Next.TryGetValue(letter, out var next))
                node.Next[letter] = next = new WordTree(letter, node) { Back = Root };
            node = next;
        }

        node.Accept |= node != Root;
        return node;
    }

    /// <summary>Remembers where to go on when the next letter doesn't fit: at the longest end that also begins a word.</summary>
    private void Link(WordTree node) => node.Back = Step(node.Parent!.Back, node.Val) ?? Root;

    private static WordTree? Step(WordTree? from, char letter)
    {
        for (; from != null; from = from.Back)
        {
            if (from.Next.TryGetValue(letter, out var next))
                return next;
        }

        return null;
    }
}

/// <summary>A letter of one or more words that begin alike.</summary>
public sealed class WordTree(char val, WordTree? parent)
{
    public Dictionary<char, WordTree> Next { get; } = [];

    public char Val => val;

    public WordTree? Parent => parent;

    /// <summary>The longest end of these letters with which a word begins. Only the root has none.</summary>
    public WordTree? Back { get; set; }

    /// <summary>A word ends here.</summary>
    public bool Accept { get; set; }

    public string Spell() => Parent == null ? "" : Parent.Spell() + Val;
}
