using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>Things that circle somebody.</summary>
public interface ISurroundConfig
{
    /// <summary>Seconds for a full turn; 0 stands still.</summary>
    float RotateSpeed { get; }

    /// <summary>From the owner to the things.</summary>
    float Radius { get; }

    SurroundView EffectTemplete { get; }

    /// <summary>Whoever attacks faster also turns them faster.</summary>
    bool RelyAttackSpeed => false;
}

/// <summary>How one of these things looks and how large it is.</summary>
/// <param name="Model">A figure below <c>models</c>.</param>
/// <param name="Effect">An effect that goes along with it.</param>
/// <param name="Size">The radius with which it touches others.</param>
public sealed record SurroundView(string Model = "", string Effect = "", float Size = 0.3f)
{
    internal ColliderBridge Build(Node parent)
    {
        var node = new Node("piece", parent);
        node.Add(new Collider { IsTrigger = true, Shape = GroundShape.Circle(Size) });
        if (Model != "")
            node.Add<ModelView>().Show("models/" + Model);
        if (Effect != "")
            node.Add<EffectView>().Play("effects/" + Effect);
        return node.Add<ColliderBridge>();
    }
}

/// <summary>
/// Lets things circle its owner. Each time that such a skill is gained a group of them joins, and all groups spread evenly
/// over the circle.
/// </summary>
public abstract class SurroundEffect<TConfig> : AbilityBase
    where TConfig : SkillConfig, ISurroundConfig
{
    private readonly List<SEffect> effects = [];

    public IReadOnlyList<SEffect> Effects => effects;

    public SEffect Add(TConfig config, int count)
    {
        var root = new Node("ring", Owner.View.Root) { Position = new Vector3(0, Owner.GetIdleHeadHeight() / 3, 0) };
        var effect = new SEffect(config, root);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / count);
            var piece = config.EffectTemplete.Build(root);
            piece.Node.Position = new Vector3(cos, 0, sin) * config.Radius;
            piece.Node.Rotation = GameUtils.LookRotation(-piece.Node.Position);
            SetupSubEffect(piece);
            Owner.AddColliderListener(this, piece);
            effect.Pieces.Add(piece);
        }

        effects.Add(effect);
        Layout();
        return effect;
    }

    protected abstract void SetupSubEffect(ColliderBridge piece);

    protected SEffect? GroupOf(ColliderBridge piece) => effects.Find(effect => effect.Pieces.Contains(piece));

    protected void Remove(SEffect effect)
    {
        effects.Remove(effect);
        effect.Root.Destroy();
        Layout();
    }

    protected override void BattleUpdate()
    {
        foreach (var effect in effects)
        {
            if (effect.Config.RotateSpeed <= 0)
                continue;

            var faster = effect.Config.RelyAttackSpeed ? 1 + Owner.Property!.GetFloat(PName.AttackSpeedPct) : 1;
            effect.Yaw += BattleDeltaTime * 360 / effect.Config.RotateSpeed * faster;
        }
    }

    protected internal override void DestroyAbility()
    {
        foreach (var effect in effects)
            effect.Root.Destroy();
        effects.Clear();
        base.DestroyAbility();
    }

    private void Layout()
    {
        for (var i = 1; i < effects.Count; i++)
            effects[i].Yaw = effects[0].Yaw + (i * (180 / effects.Count));
    }

    /// <summary>What one gain of the skill has added.</summary>
    public sealed class SEffect(TConfig config, Node root)
    {
        public TConfig Config => config;

        public List<ColliderBridge> Pieces { get; } = [];

        /// <summary>Degrees by which it has turned.</summary>
        public float Yaw
        {
            get;
            internal set
            {
                field = value % 360;
                root.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(field));
            }
        }

        internal Node Root => root;
    }
}
