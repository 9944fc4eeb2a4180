using System.Numerics;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Scene;

namespace Varrowmede.Tools;

/// <summary>Plays the hero of the first lesson, who takes the blade from the floor before he fights on.</summary>
public sealed class LessonPilot(BattleSceneBeginner scene, float practice) : RunPilot(scene, practice)
{
    protected override Vector2 AimInFight() =>
        scene.ThisLvObjectRoot.FindAll<AutoResponseEffect>().Find(thing => thing is { IsWeapon: true, FxIcon: not null }) is { } blade
            ? WayTo(blade.FxIcon!.Node.Position)
            : base.AimInFight();
}
