/*
 * Tests a scanner that looks for many words in a text at once and reports each hit with its start.
 * Hits come in the order in which they end, so "a" precedes "ab" at the same place.
 */
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Protocol;

public class FastScannerTests
{
    /// <summary>
    /// Padded words are trimmed and blank ones ignored.
    /// </summary>
    private static readonly string[] words = ["caa", " ab ", "a", "bab", "  ", "bc", "bca", "c", "ab"];

    /// <summary>
    /// IsQuick stops at the first hit; IsLongest keeps the longest word for each start.
    /// </summary>
    [Theory]
    [InlineData(null, "0a 0ab 1bc 2c 3c 4a 4ab")]
    [InlineData("IsQuick", "0a")]
    [InlineData("IsLongest", "0ab 1bc 2c 3c 4ab")]
    public void Finds_each_word_where_it_stands(string? options, string expected) =>
        Assert.Equal(expected, Find(words, "abccab", options));

    [Fact]
    public void Goes_on_with_the_end_of_a_word_that_did_not_fit() =>
        Assert.Equal("1she 2he 2hers", Find(["he", "she", "his", "hers", "sheet"], "ushers"));

    [Fact]
    public void Learns_another_word()
    {
        var scanner = new FastScanner();
        scanner.Init(["he"]);
        scanner.Add(" she ");
        scanner.Add(" ");
        // Adding "she" after Init must still let "he" be found inside it.
        Assert.Equal([(0, "she"), (1, "he")], scanner.Search("she").Select(hit => (hit.Index, hit.Word)));
        Assert.Equal(2, scanner.Hits("hehe")["he"]);
        Assert.True(scanner.Locate("she")!.Accept);
        Assert.Null(scanner.Locate("sheep"));
    }

    private static string Find(string[] list, string text, string? options = null)
    {
        var scanner = new FastScanner();
        scanner.Init([.. list]);
        return string.Join(' ', scanner.Search(text, options).Select(hit => $"{hit.Index}{hit.Word}"));
    }
}
