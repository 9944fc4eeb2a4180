using System.Numerics;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Battle.Projectiles;

/// <summary>What is seen of a projectile, and the area with which it touches others.</summary>
public sealed class ProjectileView : ReuseableGameObj, IBattleObjectView
{
    private static readonly Template Shot = new("projectile", parent => new Node("projectile", parent));

    private readonly List<EffectView> adornments = [];
    private BattleEffectPlayer effects = null!;
    private EffectView effect = null!;
    private int adorned;

    public Node Root => Node;

    public Node VisibilityRoot => effect.Node;

    public ColliderBridge Trigger { get; private set; } = null!;

    ColliderBridge? IBattleObjectView.Trigger => Trigger;

    public float Radius { get; private set; }

    /// <summary>A view below the battle's objects that shows an effect.</summary>
    public static ProjectileView Create(BattleScene battle, string effect, float radius)
    {
        var view = battle.Pool.Fetch<ProjectileView>(Shot);
        view.effects = battle.Effect;
        view.Node.SetParent(battle.ObjectRoot);
        view.SetRadius(radius);
        view.Display(effect);
        return view;
    }

    /// <summary>Makes it as large as an area that others stand in.</summary>
    public void SetRadius(float radius) => SetSize(radius, length: 0);

    /// <summary>As wide as its radius, and drawn out along its forward direction to both sides of where it is.</summary>
    public void SetSize(float radius, float length)
    {
        Radius = radius;
        Trigger.Collider.Shape = GroundShape.Stadium(radius, length + (2 * radius));
        Trigger.Collider.Offset = Vector3.Zero;
        (effect.Node.Position, effect.Node.Scale) = (new Vector3(0, 0, -length / 2), new Vector3(1, 1, length > 0 ? length : 1));
    }

    /// <summary>Makes it a beam that begins where it is and is as long as its node is scaled.</summary>
    public RayView AsRay(Obstacles obstacle)
    {
        Trigger.Collider.Shape = GroundShape.Box(2 * Radius, depth: 1);
        Trigger.Collider.Offset = new Vector3(0, 0, 0.5f);
        var ray = Node.GetOrAdd<RayView>();
        ray.Obstacle = obstacle;
        return ray;
    }

    /// <summary>Draws it larger. What fills an area is drawn for a radius of one.</summary>
    public void Enlarge(float factor) => effect.Node.Scale = new Vector3(factor);

    /// <summary>Shows it as another effect.</summary>
    public void Display(string name)
    {
        if (name != "")
            effect.Play(effects.AddressOf(name));
    }

    /// <summary>Shows one more effect together with it.</summary>
    public void Adorn(string name)
    {
        if (name == "")
            return;

        if (adorned == adornments.Count)
            adornments.Add(new Node("adornment", effect.Node).Add<EffectView>());
        var added = adornments[adorned++];
        added.Node.SetActive(true);
        added.Play(effects.AddressOf(name));
    }

    public override void OnRecycle()
    {
        Trigger.Owner = null;
        effect.Clear();
        effect.Node.SetActive(true);
        Enlarge(1);
        for (; adorned > 0; adorned--)
            adornments[adorned - 1].Node.SetActive(false);
        Node.Scale = Vector3.One;
    }

    protected override void OnCreate()
    {
        Node.Add(new Collider { IsTrigger = true });
        Trigger = Node.Add<ColliderBridge>();
        effect = new Node("effect", Node).Add<EffectView>();
    }
}
