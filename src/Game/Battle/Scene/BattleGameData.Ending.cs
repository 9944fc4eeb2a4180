using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <content>
/// How a battle ends. From its last moment on a file keeps what it gave, until the player's record has it at the server; and
/// the record that has it knows that this battle is over. So a program that is killed meanwhile loses nothing and gives
/// nothing twice.
/// </content>
public abstract partial class BattleGameData
{
    private bool hasFallen;
    private bool isGivenUp;

    /// <summary>Of a battle that was taken up after its end: whether it was won.</summary>
    public bool IsWon { get; internal set; }

    /// <summary>A battle whose hero lies on the ground does not go on by itself, but what he has found is the player's.</summary>
    public void OnPlayerDied()
    {
        hasFallen = true;
        KeepEnding(isWon: false);
    }

    public virtual void OnPlayerRevive()
    {
        hasFallen = false;
        Statistics.ReviveCount++;
        BattleSnapshot.WriteSave(LastSave);
        BattleSnapshot.ClearEnding();
    }

    /// <summary>Notes the result in the player's record and gives him what the battle brought.</summary>
    public GameClearInfo Settle(bool success)
    {
        hasFallen = false;
        KeepEnding(success);
        var info = Record(success);
        Player.SettleBattle(info);
        return info;
    }

    /// <summary>The player wants nothing more of it. What still happens until he is home is not kept either.</summary>
    public void GiveUp()
    {
        isGivenUp = true;
        BattleSnapshot.ClearRestoreData();
    }

    /// <summary>What would come home now.</summary>
    internal virtual List<GameItem> FindRewards(bool success) => [];

    /// <summary>What the result means in this mode.</summary>
    protected virtual GameClearInfo Record(bool success) => new(success, this, ReturnPage);

    private void KeepEnding(bool isWon) => BattleSnapshot.SaveEnding(GameMode, SerializeNow(), isWon);
}
