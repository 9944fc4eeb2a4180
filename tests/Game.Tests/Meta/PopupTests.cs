using Varrowmede.Engine;
using Varrowmede.Game.Tests.Data;
using Varrowmede.Meta.Popups;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Meta;

public sealed class PopupTests : TablesTest
{
    private readonly List<string> heard = [];
    private KGameEventComponent events = null!;

    /// <param name="levels">Those of pack, weapon and rating.</param>
    /// <param name="due">Which of them want to open: their first letters.</param>
    /// <param name="expected">What opens, one word after each closing; "end" is the end of the run.</param>
    [Theory]
    [InlineData("0 0 0", "", "end")]
    [InlineData("0 0 0", "pwr", "pack weapon rating end")]
    [InlineData("2 0 2", "pwr", "pack weapon end")]
    [InlineData("0 2 0", "wr", "weapon rating end")]
    [InlineData("0 1 0", "pwr", "pack weapon+end")]
    [InlineData("3 0 0", "pwr", "weapon rating end")]
    public void Dialogs_open_one_after_the_other_as_far_as_their_levels_allow(string levels, string due, string expected)
    {
        Begin(levels, due);
        events.Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, "gift", () => heard.Add("end")));
        var shown = new List<string>();
        while (heard.Count > 0)
        {
            shown.Add(string.Join('+', heard));
            // Clearing must come before the closing event, because sending it fills the list again
            // at once. The loop ends when a closing brings nothing new; "0 1 0" gives "pack" and
            // then "weapon+end".
            heard.Clear();
            events.Send(GameEvents.PopupContinuePop.Create("any"));
        }

        Assert.Equal(expected, string.Join(' ', shown));
        Assert.Equal(levels.StartsWith('3') ? ["popup: config id:1. eat is unknown value:3"] : [], Log);
    }

    [Fact]
    public void A_new_occasion_replaces_one_that_still_waits_but_a_battle_a_login_or_another_page_ends_it_quietly()
    {
        Begin("0 0 0", "p");
        events.Send(GameEvents.TriggerPopup.Create(PopupCondition.PREPARE_IN, null, () => heard.Add("end")));
        // No row of the table has this condition, so nothing opens, and the callback is not called
        // either.
        Assert.Empty(heard);

        for (var i = 0; i < 2; i++)
            events.Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, "gift", () => heard.Add("end")));
        // The second occasion starts over with the pack, and the replaced one never reports its
        // end; only the log tells that it was still running.
        Assert.Equal(["pack", "pack"], heard);
        Assert.Contains("running cond:ENTER_GAME, level:0, index:2, name:Main_Package_Dialog tag:trigger", Assert.Single(Log));

        KGameEvent[] ends =
        [
            GameEvents.EnterBattle.Create(), new UserDataEvents.UserDataLoaded(), GameEvents.SwitchMenuPage.Create(MainPageType.EVENT),
        ];
        // Every round ends the run left by the round before and starts a new one. Had an event
        // failed to end it, the next occasion would log a second "running" line, and the single
        // entry checked below would no longer be alone.
        foreach (var end in ends)
        {
            events.Send(end);
            events.Send(GameEvents.TriggerPopup.Create(PopupCondition.ENTER_GAME, "gift"));
        }

        Assert.Single(Log);
    }

    private void Begin(string levels, string due)
    {
        var level = levels.Split(' ');
        // The rows stand out of order on purpose of the test: pack, weapon, rating can only come
        // from dialog_order, not from their place in the table.
        Load(("pop_dialog", $"""
            id name dialog condition eat dialog_order
            3 rating Rating_Feeling_Dialog enter_game {level[2]} 3
            1 pack Main_Package_Dialog enter_game {level[0]} 1
            2 weapon Main_WeaponGift_Dialog enter_game {level[1]} 2
            """));
        events = KGameEventComponent.Create(new Node("owners"));
        Own<GameEvents.PopPackage>("pack");
        Own<GameEvents.PopWeaponPackage>("weapon");
        Own<GameEvents.PopRatingFeelingDialog>("rating");
        new Node("popups").Add<KPopupLogic>();

        void Own<T>(string name)
            where T : GameEvents.PopupEventBase => events.Listen<T>(popup =>
        {
            Assert.Equal("gift", popup.PopupArgs);
            // An owner that does not want to open leaves the status unset, which tells the logic
            // to try the next popup. The letters are p, w and r.
            if (!due.Contains(name[0]))
                return;

            heard.Add(name);
            popup.SetPopStatus(true);
        });
    }
}
