/*
 * Checks the remote configuration in a running game: switching the config group, and taking in
 * advice about an update from the server. Both tests read the outcome back from state that
 * outlives the call, namely the loaded tables, GroupId and KLocalStorage.
 */
using Varrowmede.Data;
using Varrowmede.Net;
using Varrowmede.Runtime;

namespace Varrowmede.Game.Tests.Net;

public sealed class KRemoteConfigManagerTests : NetTest
{
    [Fact]
    public void New_group_brings_new_tables_and_an_unknown_one_counts_as_none()
    {
        using var game = Play();
        var row = KTableUtil.GameConfig;
        var calls = 0;
        // No tick follows these calls, so the callback has to run before SetGroupId returns, also
        // when the group stays 0 and the tables are kept.
        KRemoteConfigManager.SetGroupId(0, () => calls++);
        Assert.Same(row, KTableUtil.GameConfig);
        KRemoteConfigManager.SetGroupId(1, () => calls++);
        Assert.NotSame(row, KTableUtil.GameConfig);
        Assert.Equal((2, 1), (calls, KRemoteConfigManager.GroupId));

        KRemoteConfigManager.SetGroupId(2, () => { });
        Assert.Equal(0, KRemoteConfigManager.GroupId);
    }

    [Theory]
    [InlineData("""{"errCode":"OK","updateType":"SUGGEST_UPDATE","versionUpdateId":7}""", true, 100)]
    [InlineData("""{"errCode":"OK","updateType":"SUGGEST_UPDATE","versionUpdateId":8}""", true, -1)]
    [InlineData("""{"errCode":"OK","updateType":"MUST_UPDATE","versionUpdateId":8}""", false, 100)]
    [InlineData("""{"updateType":"SUGGEST_UPDATE","versionUpdateId":8}""", false, 100)]
    public void Advice_counts_as_new_by_its_id(string reply, bool isAccepted, int lastShown)
    {
        using var game = Play();
        KLocalStorage.SetInt(LSKey.RECOMMEND_UPDATE_LAST_ID, 7);
        // Id 7 was last seen and shown at 100. Id 7 again leaves the 100, while id 8 puts it to
        // -1. A forced update or a reply without errCode changes nothing.
        KLocalStorage.SetInt(LSKey.RECOMMEND_UPDATE_LAST_POP, 100);
        Line.Plan(new Trouble(Reply: reply));
        KRemoteConfigManager.CheckRecommendUpdate();
        game.Tick(seconds: 0.1);
        Assert.Equal(isAccepted, KRemoteConfigManager.CurrentSuggestUpdate != null);
        Assert.Equal(lastShown, KLocalStorage.GetInt(LSKey.RECOMMEND_UPDATE_LAST_POP));
    }
}
