using System.Globalization;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Trial;

/// <summary>
/// A fight as one writes it: the room of a map, and behind it who waits there, what the hero has learned and what he holds,
/// as in <c>dust_f04+1108+422+422+5103</c>. The number of a floor's room stands for all that its row says.
/// </summary>
public static class FightOrder
{
    private const int FirstChapter = 2001;
    private const int OldFaithful = 5101;
    private const int FirstMonster = 1000;
    private const int FirstWeapon = 5100;
    private const int LastWeapon = 5199;

    /// <summary>The battle, and what the hero has learned. Where nobody is named, those wait whom the room's row lets in.</summary>
    public static (TrialData Data, IReadOnlyList<int> Skills) Prepare(string order)
    {
        var words = order.Split('+');
        var wishes = words.Skip(1).Select(word => int.Parse(word, CultureInfo.InvariantCulture)).ToList();
        var weapon = wishes.FindLast(id => id is > FirstWeapon and <= LastWeapon) is > 0 and var wish ? wish : OldFaithful;
        var monsters = wishes.FindAll(id => id is >= FirstMonster and < FirstWeapon);
        var skills = wishes.FindAll(id => id is < FirstMonster or > LastWeapon);
        if (int.TryParse(words[0], CultureInfo.InvariantCulture, out var id) && KTableManager.GetMapRoomByID(id) is { } row)
        {
            var map = MapFile.Load(GameUtils.RandomElement(row.GetMaps(chapterPassed: false)))!.Read();
            return (TrialData.Of(row, map, weapon), skills);
        }

        var file = MapFile.Load(words[0]) ?? throw new ArgumentException($"there is no map '{words[0]}'.");
        var room = KTableManager.GetMapRoom().Entries.FirstOrDefault(row => row.GetAllMaps().Contains(file.Id));
        var region = KTableManager.GetChapter().GetChaptersByMode(GameMode.Roguelike)
            .FirstOrDefault(row => row.MapResources.EndsWith(file.Id.Split('_')[0], StringComparison.Ordinal));
        var data = new TrialData(file.Read(), weapon, chapter: region?.Id ?? FirstChapter)
        {
            Monsters = monsters.Count > 0 ? monsters : room?.Monsters ?? [],
        };
        return (data, skills);
    }
}
