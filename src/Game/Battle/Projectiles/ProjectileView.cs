using Varrowmede.Battle.Entity;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Battle.Projectiles;

/// <summary>What is seen of a projectile, and the area with which it touches others.</summary>
public sealed class ProjectileView : ReuseableGameObj, IBattleObjectView
{
    private const string Folder = "effects/";

    private static readonly Template Shot = new("projectile", parent => new Node("projectile", parent));

    private EffectView effect = null!;

    public Node Root => Node;

    public Node VisibilityRoot => effect.Node;

    public ColliderBridge Trigger { get; private set; } = null!;

    ColliderBridge? IBattleObjectView.Trigger => Trigger;

    public float Radius { get; private set; }

    /// <summary>A view below the battle's objects that shows an effect.</summary>
    public static ProjectileView Create(Scene.BattleScene battle, string effect, float radius)
    {
        var view = battle.Pool.Fetch<ProjectileView>(Shot);
        view.Node.SetParent(battle.ObjectRoot);
        view.SetRadius(radius);
        view.Display(effect);
        return view;
    }

    /// <summary>Makes it as large as an area that others stand in.</summary>
    public void SetRadius(float radius)
    {
        Radius = radius;
        Trigger.Collider.Shape = GroundShape.Circle(radius);
    }

    public override void OnRecycle()
    {
        Trigger.Owner = null;
        effect.Clear();
        effect.Node.SetActive(true);
        Node.Scale = System.Numerics.Vector3.One;
    }

    protected override void OnCreate()
    {
        Node.Add(new Collider { IsTrigger = true });
        Trigger = Node.Add<ColliderBridge>();
        effect = new Node("effect", Node).Add<EffectView>();
    }

    /// <summary>Shows it as another effect.</summary>
    public void Display(string name)
    {
        if (name != "")
            effect.Play(Folder + name);
    }
}
