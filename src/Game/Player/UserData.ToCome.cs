using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

// Topics of the record whose rules have not begun. Whoever builds one takes its line away and writes the method; the
// calls are in their places.
public sealed partial class UserData
{
    /// <summary>Counts something for the quests of the season.</summary>
    partial void UpdateBattleQuest(BattlePassQuestType type, int count);

    /// <summary>Makes the chests of newly passed levels ready.</summary>
    partial void UpdateChapterReward(GameMode mode);

    /// <summary>Looks whether the home base has an event of the day.</summary>
    partial void RefreshCitadelDaily();

    /// <summary>Takes up the season's pass after a purchase.</summary>
    partial void InitBattlePass();

    /// <summary>The piece that was tried in a battle and has been paid for.</summary>
    partial void KeepTriedEquipment(string reason);
}
