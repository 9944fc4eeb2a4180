using System.Globalization;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Gallery;

/// <summary>
/// Lets a fight play itself in the room of a map: <c>fight/dust_f04</c>. Behind it may stand who fights there, what the
/// hero has learned and what he holds: <c>fight/dust_f04+1108+422+422+5103</c>.
/// </summary>
internal sealed class FightExhibit : Component
{
    public const string Folder = "fight/";

    private const int OldFaithful = 5101;
    private const int FirstMonster = 1000;
    private const int FirstWeapon = 5100;
    private const int LastWeapon = 5199;

    private Node fight = null!;

    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var words = address[Folder.Length..].Split('+');
        var file = MapFile.Load(words[0]) ?? MapFile.Load("dust_f04")!;
        var wishes = words.Skip(1).Select(word => int.Parse(word, CultureInfo.InvariantCulture)).ToList();
        var weapon = wishes.FindLast(id => id is > FirstWeapon and <= LastWeapon);
        var monsters = wishes.FindAll(id => id is >= FirstMonster and < FirstWeapon);
        var room = KTableManager.GetMapRoom().Entries.FirstOrDefault(row => row.GetAllMaps().Contains(file.Id));
        var data = new TrialData(file.Map, weapon == 0 ? OldFaithful : weapon)
        {
            Monsters = monsters.Count > 0 ? monsters : room?.Monsters ?? [],
        };

        // rules reckon from the origin, where no interface node stands
        var fight = parent.Add<FightExhibit>().fight = new Node("fight");
        TrialFight.Begin(fight, data, wishes.Where(id => id is < FirstMonster or > LastWeapon));
    }

    protected override void OnDestroy() => fight.Destroy();
}
