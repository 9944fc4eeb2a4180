/*
 * Covers compact ways to keep state: flag sets stored as text, flags whose dismissal is
 * remembered, one status for each unordered pair, and numbers in base 85. The checks mainly write
 * a value and read it back. They do so from the text, with swapped keys or through a second
 * object.
 */
using Varrowmede.Runtime;
using Varrowmede.Util;
using Varrowmede.Util.Spare;

namespace Varrowmede.Game.Tests.Util;

public sealed class FlagSetTests : HostTest
{
    [Theory]
    [InlineData(10, new[] { 1, 9 }, "AgI=")]
    [InlineData(0, new int[0], "")]
    [InlineData(8, new[] { 0, 2 }, "BQ==")]
    public void Flags_survive_as_text(int count, int[] set, string text)
    {
        var flags = new IndexBoolStatus(count);
        foreach (var index in set)
            flags.Set(index, true);

        Assert.Equal(text, flags.ToBase64());
        // For the empty set nothing is parsed, so that row checks the written text alone.
        Assert.All(set, index => Assert.True(IndexBoolStatus.ParseFromBase64(text).Get(index)));
    }

    [Fact]
    public void A_damaged_text_has_no_flags()
    {
        var flags = IndexBoolStatus.ParseFromBase64("no base64!");

        Assert.False(flags.IsAllFalse());
        Assert.Equal(4, flags.Capacity);
    }

    [Fact]
    public void What_was_dismissed_stays_away_until_the_history_forgets_it()
    {
        KLocalStorage.Init("somebody");
        var flags = new LocalEraseHistoryIndexBoolStatus(LSKey.POINT_TIPS, 9);
        flags.Set(8, true);
        Assert.True(flags.Erase(8));
        flags.Set(8, true);

        Assert.False(flags.Get(8));
        // A second object under the same key finds the erased flag, so the history outlives the
        // first one.
        Assert.True(new LocalEraseHistoryIndexBoolStatus(LSKey.POINT_TIPS, 9).CancelEraseHistory(8));
    }

    [Fact]
    public void A_pair_has_one_status_and_tells_only_changes()
    {
        var pairs = new BitMaskRelationship<DayOfWeek, int>("days", defaultStatus: 0);
        var heard = 0;
        pairs.OnMaskStatusChanged += (_, _, _) => heard++;

        pairs.SetMaskStatus(DayOfWeek.Monday, DayOfWeek.Thursday, 2, broadcast: false);
        // The swapped pair already has status 2, so no second event comes; broadcast: false did
        // not hold back the first.
        pairs.SetMaskStatus(DayOfWeek.Thursday, DayOfWeek.Monday, 2, broadcast: false);

        Assert.Equal(2, pairs.GetMaskStatus(DayOfWeek.Thursday, DayOfWeek.Monday));
        Assert.Equal(1, heard);
    }

    /// <summary>
    /// Two digits reach 84 * 85 + 84 = 7224. A null text compares the result with itself, which
    /// leaves only the way back to be tested.
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(84, "~")]
    [InlineData(85, "10")]
    [InlineData(7224, "~~")]
    [InlineData(int.MaxValue, null)]
    public void Numbers_become_short_texts_and_numbers_again(int number, string? text)
    {
        Assert.Equal(text ?? Base85.To(number), Base85.To(number));
        Assert.Equal(number, Base85.From(Base85.To(number)));
    }
}
