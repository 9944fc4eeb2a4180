/*
 * Reads currency counts from the stackable items, and fills a new message's nested parts.
 */
namespace Varrowmede.Protocol;

public sealed partial class PBUserData
{
    private const int Coin = 1;
    private const int Gem = 4;

    public int GetCoin() => Amount(Coin);

    public int GetGem() => Amount(Gem);

    /// <summary>
    /// An item without an entry counts as 0.
    /// </summary>
    private int Amount(int itemId) => StackableItems.TryGetValue(itemId, out var item) ? item.Count : 0;

    /// <summary>
    /// Message fields start as null; KProto.RestoreParts relies on a fresh message having these
    /// parts to replace nulls.
    /// </summary>
    partial void OnConstruction()
    {
        Energy = new EnergyInfo();
        PackageInfo = new PackageInfo();
        Citadel = new CitadelData();
        GuildHelpInfos = new GuildHelp();
        GuildPrivate = new GuildPrivateInfo();
        AdRecord = new AdRecord();
        BeginnerLoginRecord = new BeginnerLoginRecord();
        DailyMissionRecord = new DailyMissionRecord();
        Summary = new UserSummary();
    }
}
