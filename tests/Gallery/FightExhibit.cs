using System.Globalization;
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Gallery;

/// <summary>
/// Lets a fight run in the room of a map: <c>fight/dust_f04</c>. Behind it may stand who fights there, what the hero has
/// learned and what he holds: <c>fight/dust_f04+1108+422+422+5103</c>. The hero stands still and shoots.
/// </summary>
internal sealed class FightExhibit : Component
{
    public const string Folder = "fight/";

    private const int OldFaithful = 5101;
    private const int FirstMonster = 1000;
    private const int FirstWeapon = 5100;

    private Node fight = null!;

    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var words = address[Folder.Length..].Split('+');
        var map = MapFile.Load(words[0])?.Map ?? MapFile.Load("dust_f04")!.Map;
        var wishes = words.Skip(1).Select(word => int.Parse(word, CultureInfo.InvariantCulture)).ToList();
        var weapon = wishes.FindLast(id => id > FirstWeapon);
        var data = new TrialData(map, weapon == 0 ? OldFaithful : weapon)
        {
            Monsters = [.. wishes.Where(id => id is >= FirstMonster and < FirstWeapon)],
        };

        // rules reckon from the origin, where no interface node stands
        var fight = parent.Add<FightExhibit>().fight = new Node("fight");
        var scene = TrialScene.Start(fight, data);
        scene.DelayInvokeFrame(5, Prepare, owner: 0);

        void Prepare()
        {
            // nobody leads him, so he waits where they all come
            scene.Player!.MoveTo(new Vector3(0, 0, map.SizeInUnit.Y / 3));
            foreach (var skill in wishes.Where(id => id < FirstMonster))
                scene.AddSkill(skill, recordHistroy: true, isRestore: false);
        }
    }

    protected override void OnDestroy() => fight.Destroy();
}
