using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <content>
/// What characters give to the hero, besides skills. A mode in which he can wear what he doesn't own makes more of it.
/// </content>
public abstract partial class BattleScene
{
    /// <summary>Somebody gives him things.</summary>
    public virtual void OnCollectNPCRewards(IReadOnlyList<GameItem> items) => BattleGameData.CollectDrops(items);

    /// <summary>He may try a piece of equipment for some levels.</summary>
    public virtual void OnSelectEquipment(KTableItem.Entry item, int level, int npcId) { }

    /// <summary>He takes a bet: after so many cleared levels somebody waits with a reward.</summary>
    public virtual void OnGamblerTask(int rounds, int rewarder) { }

    /// <summary>He wears something else for the rest of the battle.</summary>
    public virtual void OverrideEquipment(KTableItem.Entry item) { }

    /// <summary>The player has bought what the hero was trying.</summary>
    public virtual void OnBuyTriedEquipment(int itemId) { }
}
