namespace Varrowmede.Player;

/// <summary>The lottery of the shop. One draw a game day is free.</summary>
public sealed class Lottery(UserData player) : UserData.Topic(player)
{
    /// <summary>Seconds until the next free draw; 0 when there is one.</summary>
    public long GetFreeLotteryLeftTime()
    {
        // a clock that went back must not keep the free draw away for as long
        Record.LotteryFreeStamp = Math.Min(Record.LotteryFreeStamp, UserData.ServerTs);
        return Player.NotReset(Record.LotteryFreeStamp) ? Player.NextResetTime() : 0;
    }
}
