using System.Collections;
using Google.Protobuf;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

// The player's own clock. He keeps the time zone in which he began, so that travelling gives him no second day.
public sealed partial class UserData
{
    /// <summary>Added to a stored offset, so that 0 can say that there is none yet.</summary>
    private const int StoredOffsetBase = 100;

    /// <summary>Fields of the record, and of its parts, that say when something happened or began.</summary>
    private static readonly HashSet<string> PastMoments =
    [
        "create_time", "last_login_time", "lottery_free_stamp", "battle_pass_daily_ts", "stamp", "upgrade_time", "ts",
        "current_package_start_time", "start_time", "last_bar_rv_watch_time", "last_coin_rv_watch_time",
        "last_energy_rv_watch_time", "last_receive_time", "energy_stamp", "buy_stamp", "guild_help_req_ts", "guild_help_rwd_ts",
    ];

    /// <summary>The player's whole hours east of UTC, taken from the device when they are first asked for.</summary>
    public int TimeOffset
    {
        get
        {
            if (data.TimeOffset == 0)
            {
                var offset = TimeZoneInfo.Local.GetUtcOffset(Host.Current.Time.UtcNow);
                data.TimeOffset = (int)offset.TotalHours + StoredOffsetBase;
                MarkDirty();
            }

            return data.TimeOffset - StoredOffsetBase;
        }
    }

    public DateTime ToUserDateTime(long ts) => TimeUtils.ToDateTime(ts, TimeOffset);

    /// <summary>
    /// Whether a moment lies in the game day that is now. Whatever has a daily limit begins anew when it does not.
    /// </summary>
    public bool NotReset(long time) => NotReset(time, ServerTs);

    /// <summary>Seconds until whatever has a daily limit begins anew.</summary>
    public long NextResetTime()
    {
        var now = ToUserDateTime(ServerTs);
        ScheduleHelper.Daily(now, KTableUtil.GameConfig.ResetTime, out _, out var end);
        return (long)(end - now).TotalSeconds;
    }

    /// <summary>Whether two moments lie in the same game day, which begins at the reset hour.</summary>
    public bool NotReset(long time, long compare)
    {
        ScheduleHelper.Daily(ToUserDateTime(time), KTableUtil.GameConfig.ResetTime, out var start, out var end);
        var other = ToUserDateTime(compare);
        return start <= other && other < end;
    }

    /// <summary>
    /// Takes moments that should be over and have not come yet for now. A clock that was ahead once left them, and whatever counts
    /// from one would stand still for as long.
    /// </summary>
    private void BringMomentsBack()
    {
        BringMomentsBack(data, ServerTs);

        // what is being raised makes no currency meanwhile, because its start lies ahead
        foreach (var (_, creating) in data.Citadel.Creatings.Where(
            work => work.Value.Type != CreatingType.Item || !IsUpgradingBuilding(work.Key)))
            creating.Time = Math.Min(creating.Time, ServerTs);
    }

    private static void BringMomentsBack(object? part, long now)
    {
        switch (part)
        {
            case string:
                break;
            case IMessage message:
                foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
                {
                    var value = field.Accessor.GetValue(message);
                    if (!PastMoments.Contains(field.Name))
                        BringMomentsBack(value, now);
                    else if (value is long moment && moment > now)
                        field.Accessor.SetValue(message, now);
                }

                break;
            case IDictionary map:
                BringMomentsBack(map.Values, now);
                break;
            case IEnumerable parts:
                foreach (var inner in parts)
                    BringMomentsBack(inner, now);
                break;
        }
    }
}
