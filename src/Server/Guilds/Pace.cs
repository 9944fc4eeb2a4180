/*
 * Keeps a store of permits for each account, refilled by the time since its last call and worked
 * out only when it calls again.
 */
namespace Varrowmede.Server.Guilds;

/// <summary>Lets everybody do something so many times at once, and again as time goes on.</summary>
internal sealed class Pace(int atOnce, double perSecond, TimeProvider time)
{
    private const int Crowd = 1000;

    private readonly Lock access = new();
    private readonly Dictionary<string, (double Left, DateTimeOffset At)> known = [];

    public bool Allows(string accountId)
    {
        lock (access)
        {
            var now = time.GetUtcNow();
            if (known.Count > Crowd)
                ForgetRested(now);
            // An unknown account starts full. With 60 at once and 10 per second, an empty one has
            // 5 again after half a second.
            var left = LeftOf(known.GetValueOrDefault(accountId, (atOnce, now)), now);
            known[accountId] = (left < 1 ? left : left - 1, now);
            return left >= 1;
        }
    }

    private double LeftOf((double Left, DateTimeOffset At) last, DateTimeOffset now) =>
        Math.Min(atOnce, last.Left + (Math.Max(0, (now - last.At).TotalSeconds) * perSecond));

    /// <summary>
    /// A full account is treated like an unknown one, so dropping it changes no answer.
    /// </summary>
    private void ForgetRested(DateTimeOffset now)
    {
        foreach (var (account, last) in known)
        {
            if (LeftOf(last, now) >= atOnce)
                known.Remove(account);
        }
    }
}
