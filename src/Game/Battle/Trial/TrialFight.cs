using System.Numerics;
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

    private readonly TrialPilot pilot = new();
    private readonly TrialScene scene;

    private TrialFight(Node parent, TrialData data, IEnumerable<int> skills)
    {
        scene = TrialScene.Start(parent, data, this);
        scene.DelayInvokeFrame(5, () => Learn(skills), owner: 0);
    }

    Vector3 IBattleScreen.Joystick => pilot.Steer(scene);

    /// <summary>Begins a fight that plays itself, for whoever wants to watch it.</summary>
    public static TrialScene Begin(Node parent, TrialData data, IEnumerable<int> skills) => new TrialFight(parent, data, skills).scene;

    /// <summary>Plays a fight in the current host.</summary>
    /// <param name="skills">What the hero has learned before.</param>
    public static FightReport Play(TrialData data, IEnumerable<int>? skills = null)
    {
        var host = Host.Current;
        var place = new Node("fight");
        var scene = new TrialFight(place, data, skills ?? []).scene;
        while (scene.Result == TrialResult.OPEN && scene.Time < MostSeconds)
            host.Tick();
        var report = new FightReport(scene.Result, scene.Time, scene.PlayerHp, string.Join(' ', scene.Monsters.Prepend(scene.Player!).Select(Describe)));
        place.Destroy();
        host.Tick();
        return report;
    }

    private static string Describe(Creature monster) =>
        $"{monster.Property!.Name}({monster.Position.X:0.0},{monster.Position.Z:0.0})";

    private void Learn(IEnumerable<int> skills)
    {
        foreach (var skill in skills)
            scene.AddSkill(skill, recordHistroy: true, isRestore: false);
    }
}
