using Varrowmede.Engine;
using Varrowmede.Engine.Ground;

namespace Varrowmede.Battle.Map;

/// <content>Who is what on the ground: layers, tags and what they make of a collider.</content>
public abstract partial class BattleField
{
    public const int LAYER_OBSTACLE = 1;
    public const int LAYER_PLAYER = 2;
    public const int LAYER_MONSTER = 3;
    public const int LAYER_PROJECTILE_MONSTER = 4;
    public const int LAYER_PROJECTILE_PLAYER = 5;

    /// <summary>Where monsters can be hit; their bodies are on <see cref="LAYER_MONSTER"/>.</summary>
    public const int LAYER_DR_MONSTER = 6;

    public const int LAYER_DR_PLAYER = 7;

    public const string TAG_BORDER = "BORDER";
    public const string TAG_STONE = "STONE";
    public const string TAG_NAIL = "NAIL";
    public const string TAG_WATER = "WATER";
    public const string TAG_SHIELD = "SHIELD";

    public const int ObstacleLayerMask = 1 << LAYER_OBSTACLE;
    public const int PlayerLayerMask = 1 << LAYER_DR_PLAYER;
    public const int MonsterLayerMask = 1 << LAYER_DR_MONSTER;
    public const int ObstacleAndCreatureLayerMask = ObstacleLayerMask | PlayerLayerMask | MonsterLayerMask;

    /// <summary>Gates, chests and characters: whoever only waits for the hero.</summary>
    protected const int LayerOfProbes = 0;

    /// <summary>Tells the ground which layers meet.</summary>
    public static void SetupValues(GroundWorld ground) => ground.SetContacts(
        (LAYER_OBSTACLE, LAYER_PLAYER),
        (LAYER_OBSTACLE, LAYER_MONSTER),
        (LAYER_OBSTACLE, LAYER_PROJECTILE_PLAYER),
        (LAYER_OBSTACLE, LAYER_PROJECTILE_MONSTER),
        (LAYER_PLAYER, LAYER_MONSTER),
        (LAYER_PROJECTILE_PLAYER, LAYER_DR_MONSTER),
        (LAYER_PROJECTILE_MONSTER, LAYER_DR_PLAYER),
        (LAYER_DR_MONSTER, LAYER_DR_PLAYER),
        // bodies that let the hero pass are on this layer too, and still stop at stones
        (LAYER_OBSTACLE, LAYER_DR_MONSTER),
        (LayerOfProbes, LAYER_PLAYER),
        (LayerOfProbes, LAYER_DR_PLAYER));

    /// <summary>What a collider is to a side of the fight.</summary>
    public static BattleObjectCategory GetBattleObjectCategory(Collider collider, Camp asker)
    {
        var tag = collider.Node.Tag;
        return collider.Node.Layer switch
        {
            LAYER_OBSTACLE => tag switch
            {
                TAG_STONE => BattleObjectCategory.TILE_STONE,
                TAG_WATER => BattleObjectCategory.TILE_WATER,
                TAG_BORDER => BattleObjectCategory.TILE_BORDER,
                _ => BattleObjectCategory.EMPTY,
            },
            LAYER_DR_MONSTER when tag == TAG_NAIL => BattleObjectCategory.TILE_NAIL,
            LAYER_DR_PLAYER => OfCreature(tag, isOurs: asker == Camp.PLAYER),
            LAYER_DR_MONSTER => OfCreature(tag, isOurs: asker != Camp.PLAYER),
            LAYER_PLAYER => BattleObjectCategory.PLAYER_CORE,
            _ => BattleObjectCategory.EMPTY,
        };
    }

    public static bool IsCreature(Node node) => node.Layer is LAYER_DR_PLAYER or LAYER_DR_MONSTER;

    public static bool IsProjectile(Node node) => node.Layer is LAYER_PROJECTILE_PLAYER or LAYER_PROJECTILE_MONSTER;

    public static bool IsCreatureCore(Node node) => node.Layer is LAYER_MONSTER or LAYER_PLAYER;

    public static int ProjectileLayerMask(Camp camp) => 1 << ProjectileLayer(camp);

    /// <summary>Puts an object with everything below it on its side's layer of shots.</summary>
    public static void SetupProjectile(Node node, Camp camp)
    {
        node.Layer = ProjectileLayer(camp);
        for (var i = 0; i < node.Children.Count; i++)
            SetupProjectile(node.Children[i], camp);
    }

    private static int ProjectileLayer(Camp camp) =>
        camp == Camp.PLAYER ? LAYER_PROJECTILE_PLAYER : LAYER_PROJECTILE_MONSTER;

    private static BattleObjectCategory OfCreature(string tag, bool isOurs) => (tag == TAG_SHIELD, isOurs) switch
    {
        (true, true) => BattleObjectCategory.OUR_SHIELD,
        (true, false) => BattleObjectCategory.ENEMY_SHIELD,
        (false, true) => BattleObjectCategory.US,
        (false, false) => BattleObjectCategory.ENEMY,
    };
}
