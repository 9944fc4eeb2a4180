using Varrowmede.Battle.Events;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;

namespace Varrowmede.Ui.Widgets;

/// <summary>Lets the clips of its node stand still while the battle does.</summary>
public sealed class AnimationPauser : KComponentBase
{
    private float speed = 1;

    protected override void OnCreate() => GetEventComp().Listen<BattleEvents.OnBattlePauseStateChanged>(sent =>
    {
        if (Node.Get<ClipPlayer>() is not { } clips || clips.Speed == 0 == sent.pause)
            return;

        if (sent.pause)
            speed = clips.Speed;
        clips.Speed = sent.pause ? 0 : speed;
    });
}
