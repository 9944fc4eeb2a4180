/*
 * Lets an owner bring about something more as he goes or weakens: DeathSplit puts smaller ones in
 * his place, ExplodeWhenDie sets off a blast, and LossHpCreature calls a friend while he still
 * lives. The first two answer the owner's own destroy event without asking for its reason, and
 * hide him afterwards. LossHpCreature follows changes of shared health and acts once. The skills
 * that create monsters also name their ids through GetRelatedMonsterId.
 */
using Varrowmede.Ability.Attacks;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Scene;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Ability.Passives;

/// <summary>Others come out of its owner when he is gone, and share what he would have dropped.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgDeathSplit : SkillConfig, IGetRelatedMonsterId
{
    public int TargetId { get; init; }

    public int MonsterNum { get; init; }

    public string SkillEffect { get; init; } = "";

    public string SoundEffect { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => AddUniqueAbility<DeathSplit>(owner).With(this);

    public IEnumerable<int> GetRelatedMonsterId() => [TargetId];
}

public sealed class DeathSplit : Passive<CfgDeathSplit>
{
    private const float LaunchTime = 0.2f;

    /// <summary>Deals things out as evenly as it goes.</summary>
    public static List<GameItem>[] SplitDrops(IReadOnlyList<GameItem>? origin, int n)
    {
        // There are n lists even when nothing is dropped, since Split makes one child for each
        // list.
        List<GameItem>[] shares = [.. Enumerable.Range(0, n).Select(_ => new List<GameItem>())];
        foreach (var item in origin ?? [])
        {
            // Each kind of item is split by itself: 5 pieces among 3 may fall as 2, 2 and 1. The
            // shuffle keeps the larger parts from going to the same children each time.
            var counts = GameUtils.SplitToBox(item.Count, n, shuffle: true) ?? [];
            for (var i = 0; i < counts.Length; i++)
            {
                if (counts[i] > 0)
                    shares[i].Add(new GameItem { ItemId = item.ItemId, Count = counts[i] });
            }
        }

        return shares;
    }

    protected override void Start() => ListenOwn<BattleEvents.OnBattleObjectDestroy>(_ => Split());

    private void Split()
    {
        // Leaving here keeps the owner's drops and his looks as they are, so a MonsterNum of 0
        // means no split at all.
        if (Config.MonsterNum < 1 || Owner is not Creature parent)
            return;

        foreach (var drops in SplitDrops(parent.Drops, Config.MonsterNum))
        {
            var place = Battle.FindTransferPointRandomInCircle(parent, parent.Position, 1, 1);
            if (Battle.CreateMonster(place, Config.TargetId) is not { } child)
                continue;

            (child.LaunchTime, child.Drops) = (LaunchTime, drops);
            // Sent after the launch time and the drops are set, so that listeners meet a finished
            // child.
            Send(BattleEvents.OnMonsterCreated.Create(child));
        }

        Send(BattleEvents.MonstersSplit.Create());
        if (parent.IsBoss)
            BossFall.IntoSecondAct(parent, Config.TargetId);
        // The children carry these now; left here they could be dropped twice. It must come after
        // SplitDrops has read them.
        parent.Drops = null;
        Effect.LoadFx(Config.SkillEffect).To(parent.Position).LifeTime(1);
        KAudio.Instance.PlaySound(Config.SoundEffect);
        parent.SetVisible(false);
        Battle.Statistics.ChapterMonsterTotalNum += Config.MonsterNum;
    }
}

/// <summary>Its owner bursts when he is gone, whatever the reason.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgExplodeWhenDie : SkillConfig
{
    public float ExploreRange { get; init; }

    /// <summary>Times its owner's damage.</summary>
    public float Scale { get; init; }

    public string Effect { get; init; } = "explosion";

    public float EffectTime { get; init; } = 1;

    public string ExplorAudios { get; init; } = "";

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<ExplodeWhenDie>().With(this);
}

public sealed class ExplodeWhenDie : Passive<CfgExplodeWhenDie>
{
    protected override void Start() => ListenOwn<BattleEvents.OnBattleObjectDestroy>(_ => Burst());

    private void Burst()
    {
        var blast = CfgExplode.Direct(Config.ExploreRange, Config.Scale, Config.Effect, Config.EffectTime, Config.ExplorAudios);
        // The filter lets everyone through, as the blast has nobody to spare; its strength comes
        // from the owner's property.
        Bomb.Explode(blast, Battle, Owner.Property!, Owner.Position, static (_, _, _) => true);
        Owner.SetVisible(false);
    }
}

/// <summary>Those who share their health call one more to them when little of it is left.</summary>
[ClassName(ClassTag.SKILL)]
public sealed record CfgCreatureShareLifeSummon : SkillConfig, IGetRelatedMonsterId
{
    public float HpPct { get; init; }

    public int TargetId { get; init; }

    public float Radius { get; init; }

    public override AbilityBase? Build(BattleObject owner) => owner.AddAbility<LossHpCreature>().With(this);

    public IEnumerable<int> GetRelatedMonsterId() => [TargetId];
}

public sealed class LossHpCreature : Passive<CfgCreatureShareLifeSummon>
{
    private const float LaunchTime = 0.2f;

    /// <summary>
    /// Belongs to this ability alone: two sharers who both have the skill can call one friend each.
    /// </summary>
    private bool used;

    protected override void Start()
    {
        // An owner with any other kind of life never listens, and the skill stays idle.
        if (Owner.Life is ShareLife life)
            Listen<BattleEvents.ShareHpChange>(change => Call(life, change.life));
    }

    private void Call(ShareLife life, ShareLife changed)
    {
        var share = life.CurrentHpPercentage;
        // The event comes for every shared life in the battle, so strangers are sorted out first.
        // With an HpPct of 0.3 a share of 0.3 is not yet low enough, 0.29 is, and at 0 it is too
        // late.
        if (used || !life.IsSharedWith(changed) || share >= Config.HpPct || share <= 0)
            return;

        // Set before the friend is made, so a change of health during the call cannot bring a
        // second one. A call that creates nobody uses it up too.
        used = true;
        var place = Battle.FindTransferPointRandomInCircle((Creature)Owner, Owner.Position, Config.Radius, Config.Radius);
        if (Battle.CreateMonster(place, Config.TargetId) is not { } friend)
            return;

        (friend.Life as ShareLife)?.ShareWith(life);
        friend.LaunchTime = LaunchTime;
    }
}
