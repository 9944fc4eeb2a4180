/*
 * Tests the filter for forbidden words and the rule for player names.
 */
using Varrowmede.Protocol;

namespace Varrowmede.Game.Tests.Protocol;

public class WordingTests
{
    /// <summary>
    /// "Badminton" contains "admin" only in the middle of a word. In "TheAdmins" the capital letter
    /// starts a new word, so it is caught.
    /// </summary>
    [Theory]
    [InlineData("Who plays badminton?", true)]
    [InlineData("Badminton4U", true)]
    [InlineData("The administration has an ADMIN", false)]
    [InlineData("TheAdmins", false)]
    public void Words_that_only_sound_bad_are_fine(string text, bool expected) => Assert.Equal(expected, Wording.IsClean(text));

    /// <summary>
    /// Characters that show as blank do not make a name, and neither does one with a space.
    /// </summary>
    [Theory]
    [InlineData("Pella_4", true)]
    [InlineData("ペラ", true)]
    [InlineData("Two Words", false)]
    [InlineData("\u3164\u3164\u3164", false)]
    [InlineData("\u2003\u200B\u2003", false)]
    public void Name_has_something_to_read(string name, bool expected) => Assert.Equal(expected, Wording.IsName(name));
}
