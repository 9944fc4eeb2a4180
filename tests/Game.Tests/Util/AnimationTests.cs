/*
 * Checks that curve-driven moves, delayed calls, clip playback and the icon pool finish when they
 * should. Where time matters, a test moves it on with Host.Tick() and looks at the callbacks in
 * between. Messages logged on the way are compared through Log.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class AnimationTests : HostTest
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.01f, 1)]
    [InlineData(0.1f, 6)]
    public void A_value_follows_its_curve_and_lands_exactly(float duration, int steps)
    {
        var node = new Node("page");
        var rect = node.Add<Rect>();
        rect.AnchoredPosition = new Vector2(10, 0);
        var places = new List<float>();
        var done = false;
        // The curve ends at 0.8, which alone would stop X at 90 on its way from 10 to 110; the end
        // must still be 110. Durations 0 and 0.01 finish inside the call, so the loop body never
        // runs and the one recorded place is already 110.
        GameUtils.DoAnchorPositionByCurve(
            rect, duration, Curve.Parse("0 0, 1 0.8"), new Vector2(110, 0), _ => done = true, node.Add<ClipPlayer>());
        for (places.Add(rect.AnchoredPosition.X); !done; places.Add(rect.AnchoredPosition.X))
            Host.Tick();

        Assert.Equal(steps, places.Count);
        Assert.Equal(steps == 1 ? 110 : 10, places[0]);
        Assert.Equal(110, places[^1]);
    }

    [Fact]
    public void Delays_call_back_in_game_time_and_end_with_their_owner()
    {
        var owner = new Node("owner").Add<Rect>();
        var log = new List<string>();
        owner.Delay(0, () => log.Add("next"));
        owner.Delay(0.1f, () => log.Add("late"));
        // The log never holds four entries, so the condition stays true and "finish" must not
        // appear.
        owner.IntervalDo(() => log.Count < 4, 0.06f, () => log.Add("finish"), 0);
        Assert.Null(owner.Delay(1, null));
        Assert.Empty(log);
        Host.Tick();
        Assert.Equal(["next"], log);
        for (var i = 0; i < 4; i++)
            Host.Tick();
        Assert.Equal(["next", "late"], log);

        owner.Delay(0.02f, () => log.Add("never"));
        // Five ticks cover 0.1, so two would be enough for 0.02; the callback stays away because
        // its owner is inactive.
        owner.Node.SetActive(false);
        Host.Tick();
        Host.Tick();
        Assert.Equal(2, log.Count);
    }

    [Fact]
    public void A_missing_clip_calls_back_at_once()
    {
        var owner = new Node("owner").Add<ClipPlayer>();
        var called = false;
        Assert.False(owner.PlayAnimation(owner, "open", () => called = true));
        Assert.True(called);
        Assert.Equal(["anim not found open"], Log);
    }

    [Fact]
    public void Flying_icons_come_from_their_pool()
    {
        var pool = ReusePool.Instance;
        // Init() does its work in steps, and the pool is asked only once they have run out.
        for (var steps = pool.Init(); steps.MoveNext();)
            Host.Tick();
        Assert.Equal([true, true, false], new[] { Reusable.COIN, Reusable.DAILY_ACTIVITY_POINT, Reusable.NONE }.Select(pool.isCurrency));

        var icon = pool.Fetch<Image>(Reusable.GEM)!;
        Assert.Equal("ui/icon-gem", icon.Address);
        pool.Recycle(icon.Node);
        Assert.False(icon.Node.IsActive);
        Assert.Null(pool.Fetch(Reusable.NONE));
        Assert.Equal(["ReusePool can not found type: NONE"], Log);
    }
}
