/*
 * Feeds scripted replies to the request for player statistics and checks which ranks are kept, and
 * what the view of a won level shows of them. The first two replies lack an OK code and must lead
 * to another request; the third has the ranks, after which no fourth request may be sent.
 */
using Varrowmede.Battle.Dialogs;
using Varrowmede.Engine.Ui;
using Varrowmede.Net;

namespace Varrowmede.Game.Tests.Net;

public sealed class ChapterStatisticsTests : NetTest
{
    [Fact]
    public void A_rank_is_asked_for_until_it_is_told_and_then_kept()
    {
        using var game = Play();
        string[] replies =
        [
            """{"err_code":"ParamsError"}""", """{"user_level_clear_info":[]}""",
            """{"err_code":"OK","user_level_clear_info":[{"level_id":3,"cumulate_user_count_ratio":37},{"level_id":4,"cumulate_user_count_ratio":"9"}]}""",
            """{"err_code":"OK","user_level_clear_info":[]}""",
        ];
        foreach (var reply in replies)
        {
            Line.Hole = ("/get_user_statistics", new Trouble(Reply: reply));
            ChapterStatistics.Instance.GetUserStatisticsById(2001);
            game.Tick(1);
        }

        // Level 4 came with its ratio as text and reads as 0; level 5 was not in the reply and
        // chapter 2002 was never asked for, so both give -1.
        Assert.Equal([37, 0, -1, -1], new[] { (2001, 3), (2001, 4), (2001, 5), (2002, 3) }
            .Select(asked => ChapterStatistics.Instance.GetRealRank(asked.Item1, asked.Item2)));
        var result = Layouts.Build<GameClearView>("layouts/Game_Clear_Dialog", game.Host.Root);
        result.ShowRank(2001, 3);
        Assert.Equal((true, "Further than 37% of all players"), (result.txtRank.Node.ActiveSelf, result.txtRank.Value));
        result.ShowRank(2001, 4);
        Assert.False(result.txtRank.Node.ActiveSelf);
        Assert.Equal(3, Line.Sent.Count(request => request.Path == "/get_user_statistics"));
    }
}
