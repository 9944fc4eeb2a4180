using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Ability;

/// <summary>
/// Tells the battle that the hero came to its owner: a gate once for each time it is switched on, characters and chests
/// whenever he comes.
/// </summary>
public sealed class SendEventWhenPlayerEnter(BattleEvents.PlayerEnterAny.EvtType eventType) : AbilityBase
{
    private int processingId;

    public BattleEvents.PlayerEnterAny.EvtType EventType => eventType;

    /// <summary>The hero is still there.</summary>
    public bool IsMet => processingId != 0;

    private bool IsGate => eventType == BattleEvents.PlayerEnterAny.EvtType.GATE;

    protected override void Start()
    {
        base.Start();
        Owner.AddColliderListener(this);
    }

    protected override void TriggerEnter(ColliderBridge bridge, Collider other) => Meet(other);

    /// <summary>Whoever appears where the hero stands never sees him come.</summary>
    protected override void TriggerStay(ColliderBridge bridge, Collider other) => Meet(other);

    protected override void TriggerExit(ColliderBridge bridge, Collider other)
    {
        if (!IsGate && other.IsTrigger && BattleObject.Of(other)?.BattleObjectId == processingId)
            TakeLeave();
    }

    /// <summary>Who is left behind in a room can't be spoken to any more.</summary>
    protected internal override void DestroyAbility()
    {
        if (!IsGate && processingId != 0)
            TakeLeave();
        base.DestroyAbility();
    }

    private void TakeLeave()
    {
        processingId = 0;
        Send(BattleEvents.OnHideNpcInteractiveBtn.Create());
    }

    private void Meet(Collider other)
    {
        // he is through a gate with his whole body, but near a chest as soon as it could hit him
        if (other.IsTrigger == IsGate)
            return;
        if (Battle.PlayerDead || BattleObject.Of(other) is not { IsPlayer: true } player
            || player.BattleObjectId == processingId)
            return;

        if (IsGate)
            Active = false;
        else
            processingId = player.BattleObjectId;
        Send(BattleEvents.PlayerEnterAny.Create(this));
    }
}
