using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Pools;

namespace Varrowmede.Battle.Entity;

/// <summary>
/// A figure in the battle: its feet on the node, a body that others run into, an area where it is hit, and the model that
/// turns and may rise above all that.
/// </summary>
public sealed class CreatureView : ReuseableGameObj, IBattleObjectView
{
    /// <summary>A body needs a little less room than the area where it is hit.</summary>
    private const float BodyShare = 0.95f;

    public Node Root => Node;

    public Node RotateRoot => Model.Node;

    public ColliderBridge Trigger { get; private set; } = null!;

    ColliderBridge? IBattleObjectView.Trigger => Trigger;

    public Mover Body { get; private set; } = null!;

    Mover? IBattleObjectView.Body => Body;

    public ModelView Model { get; private set; } = null!;

    public CreatureAnimator Animator { get; private set; } = null!;

    public HPBar Bar { get; private set; } = null!;

    public float ModelSize { get; private set; }

    public float TriggerSize { get; private set; }

    /// <summary>Shows a model, with a weapon in its hands if it has one, and takes its sizes.</summary>
    public void Show(string model, string? weapon = null)
    {
        Model.Show(model, weapon);
        Animator.ReloadConfig();
        TriggerSize = Model.Model.Radius;
        ModelSize = MathF.Max(BodyShare * TriggerSize, BattleNavigateMap.MinRadius);
        Trigger.Collider.Shape = GroundShape.Circle(TriggerSize);
        Body.Shape = GroundShape.Circle(ModelSize);
    }

    /// <summary>Whether the figure hides a place: it covers the ground about it, and as much behind it as it is high.</summary>
    public bool Hides(Vector3 place, float across, float around)
    {
        var way = place - Node.Position;
        return MathF.Abs(way.X) < across && way.Z > -around && way.Z < around + Model.Model.Height;
    }

    /// <summary>Whoever rises too high cannot be hit until he comes down.</summary>
    public void FollowHeight() => Trigger.Node.SetActive(Model.Node.Position.Y < BattleDefines.IGNORE_COLLISION_HEIGHT);

    public override void OnRecycle()
    {
        Trigger.Owner = Node.Get<ColliderBridge>()!.Owner = null;
        Trigger.Node.SetActive(true);
        Trigger.Node.Tag = "";
        Node.Scale = Vector3.One;
        (Model.Node.Position, Model.Node.Scale) = (Vector3.Zero, Vector3.One);
        Model.Restore();
    }

    protected override void OnCreate()
    {
        Body = Node.Add<Mover>();
        Node.Add<ColliderBridge>();
        var trigger = new Node("trigger", Node);
        trigger.Add(new Collider { IsTrigger = true });
        Trigger = trigger.Add<ColliderBridge>();
        Model = new Node("figure", Node).Add<ModelView>();
        Animator = new CreatureAnimator(Model);
        Bar = new Node("bar", Node).Add<HPBar>();
    }
}
