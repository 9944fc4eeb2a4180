/*
 * Checks easings, curves, tweens, sequences, timers, delayed nodes and rounded corners against
 * values worked out by hand. A tick is 0.02 seconds, which ties the durations to the numbers of
 * ticks: 0.1 seconds are five. Tweens and sequences run on the inherited Owner and end with its
 * node. The timer tests add a runner to that node and either step it by hand or let Tick drive it,
 * and they compare logs, because the order of callbacks matters as much as their number.
 */
using System.Numerics;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Tests;

public sealed class TimingTests : HostFixture
{
    /// <summary>
    /// Times outside 0 to 1 are not treated alike. QuadIn stops at the end for 1.5 but follows its
    /// square below zero, so -0.5 gives 10 + 10 * 0.25 = 12.5, while BackOut runs on past 1 to
    /// 27.63.
    /// </summary>
    [Theory]
    [InlineData(EaseType.Linear, 0.5f, 15)]
    [InlineData(EaseType.QuadIn, 1.5f, 20)]
    [InlineData(EaseType.QuadIn, -0.5f, 12.5f)]
    [InlineData(EaseType.QuadInOut, 0.75f, 18.75f)]
    [InlineData(EaseType.CubicOut, 0.5f, 18.75f)]
    [InlineData(EaseType.QuartInOut, 0.25f, 10.3125f)]
    [InlineData(EaseType.ExpoIn, 0, 10.009765625f)]
    [InlineData(EaseType.CircOut, 0.4f, 18)]
    [InlineData(EaseType.BackIn, 0.5f, 9.123f)]
    [InlineData(EaseType.BackOut, 1.5f, 27.6309f)]
    [InlineData(EaseType.BackInOut, 0.25f, 9.003f)]
    [InlineData(EaseType.ElasticOut, 0.3f, 18.75f)]
    [InlineData(EaseType.ElasticInOut, 1, 19.99915f)]
    [InlineData(EaseType.BounceOut, 0.5f, 17.65625f)]
    [InlineData(EaseType.BounceOut, 1, 20)]
    [InlineData(EaseType.BounceIn, 0, 10)]
    [InlineData(EaseType.BounceInOut, 0.25f, 11.171875f)]
    [InlineData(EaseType.Spring, 7, 20)]
    public void Easings_follow_their_formulas(EaseType type, float time, float expected) =>
        Assert.Equal(expected, EaseUtils.EaseFloat(type, 10, 20, time), 0.001f);

    [Fact]
    public void All_easings_lead_from_start_to_end()
    {
        foreach (var type in Enum.GetValues<EaseType>())
        {
            // The tolerance is needed because some formulas do not meet their ends exactly: ExpoIn
            // begins at 2^-10, about 0.001.
            Assert.Equal(0, EaseUtils.EaseFloat(type, 0, 1, 0), 0.002f);
            Assert.Equal(1, EaseUtils.EaseFloat(type, 0, 1, 1), 0.002f);
        }
    }

    [Fact]
    public void A_curve_passes_its_keys_with_the_slopes_it_is_given()
    {
        // A key is a time, a value and, if wanted, a slope. Before the first key and after the
        // last one the curve keeps their values, as the times -1 and 5 show.
        var curve = Curve.Parse("0 0, 0.5 1.2, 1 1 0");
        Assert.Equal([0, 1.2f, 1, 1], new[] { -1f, 0.5f, 1, 5 }.Select(curve.Evaluate));
        Assert.Equal(0.5f, Curve.Parse("0 0 0, 1 1 0").Evaluate(0.5f));
        // Two keys without slopes are joined by a straight line.
        Assert.Equal(0.3f, Curve.Parse("0 0, 1 1").Evaluate(0.3f), 0.0001f);
        Assert.Throws<FormatException>(() => Curve.Parse("0 0, x"));
    }

    [Fact]
    public void A_tween_sets_its_first_value_at_once_and_its_last_one_exactly()
    {
        var values = new List<float>();
        var done = 0;
        Tween.Of(0f, 0.3f, 0.1f, values.Add, EaseType.Linear).Run(Owner).Then(() => done = values.Count);
        Assert.Equal([0], values);

        Tick(9);
        // The value set by Run and those of five ticks make six. Then is called after the last
        // value is set, and the four ticks left over add nothing.
        Assert.Equal(6, done);
        Assert.Equal(0.06f, values[1], 0.0001f);
        Assert.Equal(0.3f, values[^1]);
    }

    [Fact]
    public void A_sequence_keeps_its_order()
    {
        var log = new List<string>();
        var sequence = new Sequence()
            .Append(Logging("a", 0.1f)).Join(Logging("b", 0.06f)).Wait(0.04f).Call(() => log.Add("call"))
            .Append(Logging("c", 0.02f));
        // Join runs b beside a, so the longer one counts: 0.1 + 0.04 + 0.02 = 0.16. Call takes no
        // time.
        Assert.Equal(0.16f, sequence.Duration, 0.0001f);

        sequence.Run(Owner, delay: 0.02f);
        Tick(8);
        // Eight ticks less the delay of one make 0.14 seconds, just where the wait ends and the
        // call is due. The ninth tick finishes c.
        Assert.Equal(["b", "a", "call"], log);
        Tick(1);
        Assert.Equal("c", log[^1]);
        Assert.True(sequence.IsComplete);

        Tween Logging(string name, float seconds) => Tween.Of(0f, 1, seconds, _ => { }).Then(() => log.Add(name));
    }

    [Fact]
    public void Tweens_end_by_target_or_with_their_owner()
    {
        var values = new Dictionary<string, float>();
        Run("stopped", "arrow");
        Run("completed", "bow");
        Run("orphan", null);
        Tick(2);
        Tween.Kill("arrow");
        // With complete the tween is set to its end value before it goes; without, the value stays
        // where it was, at 0.4 after two of five ticks.
        Tween.Kill("bow", complete: true);
        Owner.Node.Destroy();
        Tick(20);
        Assert.Equal(0.4f, values["stopped"], 0.001f);
        Assert.Equal(1, values["completed"]);
        Assert.Equal(0.4f, values["orphan"], 0.001f);

        void Run(string name, string? target) =>
            Tween.Of(0f, 1, 0.1f, value => values[name] = value, EaseType.Linear).Run(Owner, target: target);
    }

    [Fact]
    public void Timers_fire_in_the_tick_after_their_time_is_full()
    {
        var runner = Owner.Node.Add<KoraTimerRunner>();
        runner.ManualUpdate = true;
        // Log reads this variable when it is called, so callbacks that run during the scheduling
        // itself are logged with tick 0.
        var tick = 0;
        var log = new List<string>();
        Assert.Equal(1, runner.DelayInvoke(0, () => Log("now")));
        Assert.Equal(2, runner.DelayInvoke(1, () => Log("second")));
        runner.DelayInvokeFrame(1, () => Log("frame"));
        runner.DelayInvokeFrame(3, () => Log("third frame"));
        runner.Schedule(1, timer => Log($"again {timer.FireIndex}"), callOnInit: true);
        runner.ScheduleTimes(0.5f, 2, timer => Log($"counted {timer.FireIndex}"), () => Log("over"));
        // With a count of zero nothing is scheduled: the answer is 0 instead of a number that
        // names a timer, and not even the closing callback runs.
        Assert.Equal(0, runner.ScheduleTimes(0.5f, 0, _ => Log("never"), () => Log("never")));

        for (tick = 1; tick <= 10; tick++)
            runner.Tick(0.25f);
        // A second is full after four ticks of 0.25, so "second" comes in the fifth. The counted
        // timer fires in 3 and 6, and its end follows one more interval later, in 9. Within a tick
        // the timer added last comes first.
        Assert.Equal(
            [
                "0 now", "0 again 0", "1 frame", "3 counted 0", "3 third frame", "5 again 1", "5 second", "6 counted 1",
                "9 over", "10 again 2",
            ],
            log);
        // Only the repeating timer is left.
        Assert.Equal(1, runner.TimerCount);

        void Log(string what) => log.Add($"{tick} {what}");
    }

    [Fact]
    public void Timers_stop_from_within_callbacks_and_one_that_fails_harms_no_other()
    {
        var runner = Owner.Node.Add<KoraTimerRunner>();
        var log = new List<string>();
        runner.Schedule(0, _ => log.Add("older"), owner: 7);
        runner.Schedule(0, Fail);
        runner.Schedule(0, timer =>
        {
            log.Add("newer");
            if (timer.FireIndex == 1)
                runner.RemoveByOwner(7);
            if (timer.FireIndex == 2)
                timer.Stop();
        });
        Tick(4);
        // By ticks: newer, fail, older; then newer removes older before its turn; then newer stops
        // itself but fail still runs; then fail is alone. Its exception does not keep the others
        // from running.
        Assert.Equal(["newer", "fail", "older", "newer", "fail", "newer", "fail", "fail"], log);

        runner.UpdateAction(_ => { });
        // Here the exception reaches the caller, unlike one thrown during a tick.
        Assert.Throws<InvalidOperationException>(() => runner.UpdateAction(Fail));
        runner.Unschedule(Fail);
        Assert.Equal(0, runner.TimerCount);

        void Fail(KoraTimerRunner.ScheduleTimer timer)
        {
            log.Add("fail");
            throw new InvalidOperationException();
        }
    }

    [Fact]
    public void A_delayed_node_appears_later_each_time_it_is_switched_on()
    {
        var node = new Node("late");
        node.Add(new Delay { DelayTime = 0.1f });
        for (var round = 0; round < 2; round++)
        {
            Assert.False(node.IsActive);
            // The delay is full after five ticks; the sixth leaves room for the switching itself.
            Tick(6);
            Assert.True(node.IsActive);
            node.SetActive(false);
            // Switching on starts the delay anew, so the next round finds the node inactive again.
            node.SetActive(true);
        }
    }

    [Fact]
    public void Corners_are_rounded_from_the_last_point_made()
    {
        var config = new BezierTool.BezierConfig(5, 1, 0.5f);
        Vector3[] points = [Vector3.Zero, new(4, 0, 0), new(4, 0, 0.5f)];
        var line = BezierTool.CalcBezier(points, config, loop: false);
        // The start, five points for the one corner, and the end.
        Assert.Equal(7, line.Count);
        Assert.Equal(points[0], line[0]);
        // The second leg is only 0.5 long, and the rounding ends at its middle, 0.25, so that it
        // does not use up the whole leg.
        Assert.Equal(new Vector3(4, 0, 0.25f), line[5]);
        Assert.Equal(points[2], line[6]);

        var closed = BezierTool.CalcBezier(points, config, loop: true);
        // A loop rounds all three corners with five points each and repeats the first point to
        // close the line.
        Assert.Equal(16, closed.Count);
        Assert.Equal(closed[0], closed[^1]);
    }
}
