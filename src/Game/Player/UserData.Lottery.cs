namespace Varrowmede.Player;

// The lottery of the shop. One draw a game day is free.
public sealed partial class UserData
{
    /// <summary>Seconds until the next free draw; 0 when there is one.</summary>
    public long GetFreeLotteryLeftTime()
    {
        data.LotteryFreeStamp = Math.Min(data.LotteryFreeStamp, ServerTs);
        return NotReset(data.LotteryFreeStamp) ? NextResetTime() : 0;
    }
}
