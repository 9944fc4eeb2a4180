using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Gallery;

/// <summary>Lets a fight play itself: <c>fight/</c> and whatever <see cref="FightOrder"/> understands.</summary>
internal sealed class FightExhibit : Component
{
    public const string Folder = "fight/";

    private Node fight = null!;

    public static void Show(Node parent, string address)
    {
        KTableUtil.ReloadTable();
        var (data, skills) = FightOrder.Prepare(address[Folder.Length..]);

        // rules reckon from the origin, where no interface node stands
        var fight = parent.Add<FightExhibit>().fight = new Node("fight");
        TrialFight.Begin(fight, data, skills);
    }

    protected override void OnDestroy() => fight.Destroy();
}
