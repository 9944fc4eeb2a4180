using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Battle.Entity;

/// <content>How it falls and, if it is the hero, gets up again.</content>
public sealed partial class Creature
{
    private const string DieClip = "Die";
    private const float DissolveSeconds = 2.5f;
    private const float GoneAfterDissolve = 2.6f;
    private const float ReviveSeconds = 0.25f;

    /// <summary>Whoever falls is dim and lies behind those who still fight, so that these stand out.</summary>
    private const float BehindOthers = -1;
    private static readonly Colour Fallen = new(0x9C, 0x94, 0xB0);

    /// <summary>The hero falls but keeps all that he has. Answers how long that takes.</summary>
    public float DieAndWaitRevive()
    {
        BattleObjectState = State.WAITING_REVIVE;
        return PlayDieAnim();
    }

    public void Revive()
    {
        Animator.Idle();
        Soul?.OnRevive();
        DelayInvoke(ReviveSeconds, () => BattleObjectState = State.NORMAL);
    }

    public override void Kill(bool withAnimation)
    {
        if (!withAnimation)
        {
            base.Kill(withAnimation);
            // whoever was still falling is gone as well
            Leave();
            return;
        }

        if (BattleObjectState == State.DEAD)
            return;

        WillKill();
        View.Body.Enabled = false;
        if (!IsBoss)
            (View.Model.Tint, View.Model.Nearer) = (Fallen, BehindOthers);
        var seconds = PlayDieAnim();
        FallDown(seconds);
        var dissolveAt = seconds + KTableUtil.GameConfigRl.CreatureDieDissolveDelayTime;
        DelayInvoke(dissolveAt, () => View.Model.Dissolve(DissolveSeconds));
        DelayInvoke(dissolveAt + GoneAfterDissolve, Leave);
    }

    private float PlayDieAnim()
    {
        Soul?.OnPlayDieAnim();
        return Animator.Play(DieClip);
    }

    /// <summary>Whoever flew or leapt comes down where he is.</summary>
    private void FallDown(float seconds)
    {
        var figure = View.Model.Node;
        var height = Position.Y + figure.Position.Y;
        KeepOnGround();
        if (height <= 0 || seconds <= 0)
            return;

        Tween.Of(height, 0f, MathF.Max(0.1f, seconds - 0.1f), y => figure.Position = new Vector3(0, y, 0)).Run(View);
    }

    private void Leave()
    {
        Battle.RemoveFromBattle(this);
        StopAllTimers();
    }
}
