using System.Numerics;
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Engine;

namespace Varrowmede.Battle.Trial;

/// <summary>How a fight ended, with what was left of the hero, and who still stood where.</summary>
public sealed record FightReport(TrialResult Result, float Seconds, int HeroHp, string Left);

/// <summary>One fight in a room, played to its end as fast as it goes.</summary>
public sealed class TrialFight : IBattleScreen
{
    /// <summary>Nobody needs longer for one room: somebody is stuck.</summary>
    private const float MostSeconds = 300;

    /// <summary>No attack takes longer: whoever is still at it hangs.</summary>
    private const float LongestAttack = 12;

    private readonly Func<BattleScene, Vector3> steer;
    private readonly TrialScene scene;
    private readonly Dictionary<Creature, float> attackingSince = [];

    private TrialFight(Node parent, TrialData data, IEnumerable<int> skills, Func<BattleScene, Vector3>? steer = null)
    {
        this.steer = steer ?? new TrialPilot().Steer;
        scene = TrialScene.Start(parent, data, this);
        scene.DelayInvokeFrame(5, () => Learn(skills), owner: 0);
    }

    Vector3 IBattleScreen.Joystick => steer(scene);

    /// <summary>Begins a fight that plays itself, for whoever wants to watch it.</summary>
    public static TrialScene Begin(Node parent, TrialData data, IEnumerable<int> skills) =>
        new TrialFight(parent, data, skills).scene;

    /// <summary>Plays a fight in the current host.</summary>
    /// <param name="skills">What the hero has learned before.</param>
    /// <param name="steer">Holds the stick; by default a player on his first evening does.</param>
    public static FightReport Play(TrialData data, IEnumerable<int>? skills = null, Func<BattleScene, Vector3>? steer = null)
    {
        var host = Host.Current;
        var place = new Node("fight");
        var fight = new TrialFight(place, data, skills ?? [], steer);
        var scene = fight.scene;
        while (scene.Result == TrialResult.OPEN && scene.Time < MostSeconds && !fight.SomebodyHangs())
            host.Tick();
        var left = string.Join(' ', scene.Monsters.Prepend(scene.Player!).Select(Describe));
        var report = new FightReport(scene.Result, scene.Time, scene.PlayerHp, left);
        place.Destroy();
        host.Tick();
        return report;
    }

    private static string Describe(Creature monster) =>
        $"{monster.Property!.Name}({monster.Position.X:0.0},{monster.Position.Z:0.0})";

    private bool SomebodyHangs()
    {
        foreach (var creature in scene.Monsters.Prepend(scene.Player!))
        {
            if (!creature.InAttacking)
                attackingSince.Remove(creature);
            else if (!attackingSince.TryAdd(creature, scene.Time) && scene.Time - attackingSince[creature] > LongestAttack)
            {
                // one attack may follow the other without a pause
                attackingSince[creature] = creature.GetAbilities<Attack>().Max(static attack => attack.LastFinishTime);
                if (scene.Time - attackingSince[creature] > LongestAttack)
                    return true;
            }
        }

        return false;
    }

    private void Learn(IEnumerable<int> skills)
    {
        foreach (var skill in skills)
            scene.AddSkill(skill, recordHistroy: true, isRestore: false);
    }
}
