using System.Globalization;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Gallery;

/// <summary>
/// Lets a fight run in the room of a map: <c>fight/dust_f04</c>. Behind it may stand who fights there and what the hero has
/// learned: <c>fight/dust_f04+1108+422+422</c>. The hero stands still and shoots.
/// </summary>
internal sealed class FightExhibit : Component
{
    public const string Folder = "fight/";

    private const int OldFaithful = 5101;
    private const int FirstMonster = 1000;

    private Node fight = null!;

    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var words = address[Folder.Length..].Split('+');
        var map = MapFile.Load(words[0])?.Map ?? MapFile.Load("dust_f04")!.Map;
        var wishes = words.Skip(1).Select(word => int.Parse(word, CultureInfo.InvariantCulture)).ToLookup(id => id >= FirstMonster);
        // rules reckon from the origin, where no interface node stands
        var fight = parent.Add<FightExhibit>().fight = new Node("fight");
        var scene = TrialScene.Start(fight, new TrialData(map, OldFaithful) { Monsters = [.. wishes[true]] });
        scene.DelayInvokeFrame(5, Learn, owner: 0);

        void Learn()
        {
            foreach (var skill in wishes[false])
                scene.AddSkill(skill, recordHistroy: true, isRestore: false);
        }
    }

    protected override void OnDestroy() => fight.Destroy();
}
