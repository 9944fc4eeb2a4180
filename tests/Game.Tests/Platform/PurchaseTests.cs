/*
 * Runs purchases from the shop dialog through the till to the server's grant, and breaks the path
 * at different points. AskForFirstPack leads a game to the open till, Press and FindButton work
 * the till, and PayWithoutGrant talks to the server directly so that an order is paid while the
 * client knows nothing of it. Network requests advance with the game's ticks, so the tests tick
 * until a state is reached instead of waiting. A player starts with 100 gems and the first pack
 * adds 30, hence the sums of 130.
 */
using Google.Protobuf;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Net;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Platform;

/// <summary>Buys gems in the real shop, at the real till, from the real server.</summary>
public sealed class PurchaseTests : NetTest
{
    private const int GemsOfFirstPack = 30;

    [Fact]
    public void What_is_paid_is_shown_and_granted_once()
    {
        // The first game is disposed at the end of this block, before the second one starts. The
        // later game therefore has to get its 130 gems from what was stored, and a second grant of
        // the same order would show as 160.
        using (var game = Play())
        {
            var before = Player.GetGem();
            AskForFirstPack(game);
            Assert.True(OnScreen.IsWaiting);
            Press(game, "btnPay");
            game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Common_Item_Claim_Dialog));
            Assert.False(OnScreen.IsWaiting);
            Assert.Equal(before + GemsOfFirstPack, Player.GetGem());
        }

        using var later = Play();
        later.Tick(2);
        Assert.Equal(100 + GemsOfFirstPack, Player.GetGem());
    }

    /// <summary>
    /// Leaving the till must end the waiting state as well as tell the player that nothing was
    /// paid; otherwise the screen would stay blocked after a cancelled purchase.
    /// </summary>
    [Fact]
    public void Who_leaves_the_till_pays_nothing()
    {
        using var game = Play();
        var before = Player.GetGem();
        AskForFirstPack(game);
        Press(game, "btnLeave");
        game.Tick(1);
        Assert.Contains("nothing was paid", OnScreen.Question);
        Assert.False(OnScreen.IsWaiting);
        Assert.Equal(before, Player.GetGem());
    }

    [Fact]
    public void Payment_whose_answer_was_lost_is_not_reported_as_a_failure()
    {
        using var game = Play();
        AskForFirstPack(game);
        // The troubles are planned once the till is open, so that they meet the requests after the
        // payment and not those that fetched the order. The claim dialog must still appear, and
        // the gems must be granted once: 100 + 30.
        Line.Plan(Trouble.ReplyLost, Trouble.Lost);
        Press(game, "btnPay");
        game.TickUntil(() => OnScreen.Dialogs.Contains(Dialog.Common_Item_Claim_Dialog));
        Assert.Equal(100 + GemsOfFirstPack, Player.GetGem());
    }

    [Fact]
    public void Purchase_that_arrives_late_waits_for_its_buyer()
    {
        using var game = Play();
        AskForFirstPack(game);
        // The purchase is reported while the login state is CONNECTING, so there is no logged-in
        // player to give it to. It has to be kept, and kept for the account that bought it.
        KGlobalValues.LoginState = LoginState.CONNECTING;
        KGameRuntime.Instance.GetLogic<KPurchaseLogic>()!.OnIAPSuccessed(new StorePurchase("varrowmede.gems.80", 1, "order"), "");

        // Another device gets its own session in between. Logging in with it must show 100 gems,
        // and only the return to the first session brings the 30 that were held back.
        var other = Ask<LoginReplyV2>(game, new LoginRequestV2 { Credential = new Credential { DeviceId = "other" } });
        Assert.Equal(100, GemsOf(other.SessionToken));
        Assert.Equal(100 + GemsOfFirstPack, GemsOf(token: ""));

        int GemsOf(string token)
        {
            // The token is set before Relogin is sent, because it decides which account answers.
            // The extra second after the login gives a pending purchase time to be granted, so
            // that a wrong grant to the other account would be seen.
            Network.SessionToken = token;
            KGameRuntime.Instance.GetEventComp().Send<GameEvents.Relogin>();
            game.TickUntil(() => KGlobalValues.IsLoggedIn);
            game.Tick(1);
            return Player.GetGem();
        }
    }

    [Fact]
    public void A_crash_after_the_payment_loses_nothing_and_the_next_start_shows_it()
    {
        using (var game = Play())
        {
            // The server knows the order as paid, but this game ends with 100 gems. The next start
            // must find the open order by itself, as the test sends no further purchase event.
            PayWithoutGrant(game);
            Assert.Equal(100, Player.GetGem());
        }

        using var later = Play();
        later.TickUntil(() => Player.GetGem() == 100 + GemsOfFirstPack);
        // The new sum must also reach the screen and the server. The three seconds leave time for
        // both, and the last save request is the one read, since earlier ones may still hold 100.
        // Single also demands that this request carries exactly one file.
        later.Tick(seconds: 3);
        Assert.Contains($"{100 + GemsOfFirstPack}", OnScreen.TextsOf(later.Host.Root));
        Assert.Equal(100 + GemsOfFirstPack, Sent<SaveFileRequestV2>().Last().Files.Single().Data.GetGem());
    }

    /// <summary>
    /// Logging in replaces the player's record, so a grant made to the outgoing record would be
    /// lost or repeated. Two logins follow one unclaimed payment, and the 30 gems must arrive in
    /// the record that stays.
    /// </summary>
    [Fact]
    public void A_record_that_is_being_replaced_is_granted_nothing()
    {
        using var game = Play();
        PayWithoutGrant(game);
        var events = KGameRuntime.Instance.GetEventComp();
        var grants = 0;
        // Success events without loot are counted as 0, so the sum is the number of real grants.
        // The listener is registered before the first Relogin so that no grant is missed.
        events.Listen<GameEvents.IAPSuccess>(purchase => grants += purchase.loots.Count > 0 ? 1 : 0);
        for (var i = 0; i < 2; i++)
        {
            events.Send<GameEvents.Relogin>();
            game.TickUntil(() => KGlobalValues.IsLoggedIn);
        }

        game.TickUntil(() => Player.GetGem() == 100 + GemsOfFirstPack);
        Assert.Equal(1, grants);
    }

    [Fact]
    public void Without_the_server_the_shop_says_so()
    {
        using var game = Play();
        MainShopGemDialog.Show("", Tracking.IapSlot.UNKNOW, GemShopStyle.None);
        // The loss is planned after the shop is shown and right before the purchase is sent, so it
        // hits the purchase. The test then demands a question to the player and an end to the
        // waiting state.
        Line.Plan(Trouble.Lost);
        game.Host.Service<KEventManager>().Send(GameEvents.IAPBuyProduct.Create(1, Tracking.IapSlot.UNKNOW));
        game.TickUntil(() => OnScreen.Question != null);
        Assert.False(OnScreen.IsWaiting);
    }

    /// <summary>
    /// Ticks the game until the request is answered. Result is read only after completion, since
    /// reading it earlier would block the very thread that ticks. The reply is assumed to be there:
    /// a failed request yields null and breaks the caller.
    /// </summary>
    private static T Ask<T>(GameFixture game, IMessage request)
        where T : class, IMessage, new()
    {
        var answer = Network.DoRequest<T>(request);
        game.TickUntil(() => answer.IsCompleted);
        return answer.Result.Reply!;
    }

    /// <summary>The program ends, or the answer is lost, right after the payment.</summary>
    private static void PayWithoutGrant(GameFixture game)
    {
        var order = Ask<GetPrepayIDReply>(game, new GetPrepayIDRequest { ProductId = "varrowmede.gems.80" });
        Ask<SetOrderDoneReply>(game, new SetOrderDoneRequest { OrderId = order.OrderId });
    }

    /// <summary>
    /// Returns once the pay button exists, so callers may press it or btnLeave at once. The order
    /// is already requested by then, which matters to tests that plan network trouble afterwards.
    /// </summary>
    private static void AskForFirstPack(GameFixture game)
    {
        MainShopGemDialog.Show("", Tracking.IapSlot.CLICK_TOP_INFO, GemShopStyle.CloseByMask);
        game.Tick(1);
        OnScreen.Press("btnPurchase");
        game.TickUntil(() => FindButton(game, "btnPay") != null);
    }

    private static void Press(GameFixture game, string button) => OnScreen.Press(FindButton(game, button)!);

    /// <summary>
    /// Searches the whole tree under the root by node name and gives null while the button is
    /// missing. That lets AskForFirstPack poll with it, whereas Press relies on the button being
    /// there.
    /// </summary>
    private static Button? FindButton(GameFixture game, string name) =>
        game.Host.Root.FindAll<Button>().Find(button => button.Node.Name == name);
}
