/*
 * Checks how an id becomes a text, and when a complaint is logged, on a small string table loaded
 * anew for each case.
 */
using Varrowmede.Data;

namespace Varrowmede.Game.Tests.Data;

public sealed class LocalizationTests : TablesTest
{
    /// <summary>
    /// The bars are turned into tabs before loading. A raw string keeps backslashes as written, so
    /// the table really holds both \\n and \n, and both must come out as a line break.
    /// </summary>
    private const string Texts = """
        id|value
        TID_UI_OK|OK
        TID_LINES|one\\ntwo\nthree \"four\"
        TID_COUNT|{0} coins
        TID_LOST|{1} coins
        """;

    /// <summary>
    /// Spaces in an id count as underscores. Text that doesn't look like an id comes back without
    /// complaint, a missing id comes back with one, and a text asking for more arguments than given
    /// stays unfilled and is logged.
    /// </summary>
    [Theory]
    [InlineData("TID_UI_OK", "OK", 0)]
    [InlineData("TID UI OK", "OK", 0)]
    [InlineData("tid_ui_ok", "tid_ui_ok", 0)]
    [InlineData("TID_NONE", "TID_NONE", 1)]
    [InlineData("TID_LINES", "one\ntwo\nthree \"four\"", 0)]
    [InlineData("TID_COUNT", "3 coins", 0, 3)]
    [InlineData("TID_LOST", "{1} coins", 1, 3)]
    public void Ids_become_texts(string id, string expected, int complaints, params object[] arguments)
    {
        KTableManager.GetString().LoadTable(Texts.Replace('|', '\t'));
        KTableManager.GetString().AfterTablesLoaded();
        var texts = KLocalizationManager.Instance;
        Assert.Equal(expected, arguments.Length == 0 ? texts.Translate(id) : texts.Translate(id, arguments));
        Assert.Equal(complaints, Log.Count);
    }
}
