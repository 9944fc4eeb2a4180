using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Drops;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Npc;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Battle.Events.BattleEvents;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene;

/// <content>Who and what waits in a room: characters, chests, weapons and loot.</content>
public partial class BattleSceneRL
{
    private const float LootOfMonsterSpread = 3;
    private const float ChestClearance = 2;

    /// <summary>Where characters stand besides the room's own: so many cells from the corner.</summary>
    private const int CornerOfStranger = 3;

    /// <summary>The kind of chest that takes blows.</summary>
    private const int Crate = 1;

    private readonly List<BattleObject> inEarshot = [];

    /// <summary>Whom the hero can speak to now.</summary>
    private BattleObject? listener;

    public BattleTaskManager Tasks { get; private set; } = null!;

    public override void Init(BattleGameData data, IBattleScreen? ui)
    {
        base.Init(data, ui);
        Tasks = new BattleTaskManager(this);
        var events = GetEventComp();
        events.Listen<CreateNpc>(wish => CreateNPC(wish.npcId, CenterOfMap));
        events.Listen<CreateChest>(wish => CreateChest(Map.Middle, wish.chestId, isOpened: false));
        events.Listen<CreateRewardsInBattleRL>(wish => CreateRewardInBattle(wish.itemId, wish.count));
        events.Listen<OnHideNpcInteractiveBtn>(_ => listener = null);
    }

    public void CreateNPC(int npcId, Vector3 position)
    {
        if (KTableManager.GetNpcByID(npcId) is not { } row)
        {
            Host.Log.Error("battle", $"can not find npc with id {npcId}");
            return;
        }

        var npc = CreatePlayerEnterTriggerObject(row.Model, position, row, PlayerEnterAny.EvtType.NPC);
        npc.AddAbility<NpcAnimator>();
        if (row.NPCTypeReadable == NPCTypeReadable.MAP_TASK)
            Tasks.CreateTask(BattleGameDataRoguelike.GetCurrentRoom().TaskPoolId, BattleGameDataRoguelike.CurrentLayerIndex);
        Ui?.OnNpcCreated(npc, row);
    }

    /// <summary>Pays somebody with the coins of the run. False, and nothing paid, when there are too few.</summary>
    public bool Pay(int coins)
    {
        if (BattleGameDataRoguelike.GetBattleCoin() < coins)
            return false;

        BattleGameData.ComsumeReward(new GameItem(Currency.COIN_BATTLE, coins));
        GetEventComp().Send(OnConsumeRewardsByNpc.Create(coins));
        return true;
    }

    public override void OnCollectNPCRewards(IReadOnlyList<GameItem> items)
    {
        foreach (var item in items)
            HandOver(item);
    }

    /// <summary>Gives the hero a thing that he has bought, won or earned.</summary>
    public void HandOver(GameItem thing)
    {
        var row = KTableManager.GetItemByID(thing.ItemId);
        if (row?.Type == ItemType.WEAPON)
            GetEventComp().Send(GetNewWeapon.Create(row));
        else if (row?.Type == ItemType.POTION)
            OnGetPotion(thing.Count);
        else
            BattleGameData.CollectDrops(thing);
    }

    /// <summary>
    /// Writes down a deal, so that closing the game undoes none of it. In a fight the next gate does that: whoever began
    /// the room again would find its monsters again, but keep what they had left.
    /// </summary>
    public void KeepDeal()
    {
        if (Phase == BattlePhase.OPEN)
            Keep();
    }

    private void Keep()
    {
        // a hero who is being made anew has saved his health before
        if (PlayerHp > 0)
            BattleGameData.SaveHp(this);
        BattleGameData.Save(SavePoint.AllFinished);
    }

    /// <summary>A chest as the hero left it: an opened one stands open, a broken one is gone.</summary>
    public void CreateChest(Cell cell, int chestId, bool isOpened)
    {
        if (KTableManager.GetChestRlByID(chestId) is not { } row || (isOpened && row.Type != 0))
            return;

        if (CreateChest(cell, chestId) is { } chest && isOpened)
            chest.Animator?.Play("Opened");
    }

    /// <summary>A chest gives what is in it, and the room remembers that.</summary>
    public void OnOpenChest(BattleObject chest)
    {
        if (chest.ExtraData is not KTableChestRl.Entry row)
            return;

        var run = BattleGameDataRoguelike;
        var rewards = run.GetChestRewards(row);
        if (row.Type == Crate && Player?.GetAbility<BattlefieldScavenging>() is { } nose
            && run.CanGetPotionWhenDestroyChest(nose.GetRate()))
            rewards.Add(new GameItem(KTableManager.GetItem().Entries.First(item => item.Type == ItemType.POTION).Id, 1));
        foreach (var reward in rewards)
            DropLoot(chest.Position, reward.ItemId, reward.Count, row.ChestLootSpreadRadius, ChestClearance);
        if (rewards.Select(reward => KTableManager.GetItemByID(reward.ItemId)).FirstOrDefault(item =>
                item is { Type: ItemType.WEAPON, IsRare: true }) is { } weapon)
        {
            Effect.LoadFx("level_up").To(chest.Position).LifeTime(3);
            Ui?.ShowRareFind(weapon);
        }

        KAudio.Instance.PlaySound(row.ChestOpenSound);
        Effect.LoadFx(row.ChestOpenEffect).To(chest.Position).LifeTime(3);
        if (MapRoom.RoomType == RoomType.REWARD)
            run.SetCurrentRoomCompleteState(1);
        var cell = CellOf(chest);
        run.GetCurrentRoomRecord().Chests.Add(new BattleRoomChestState { CoordinateX = cell.X, CoordinateY = cell.Y, State = 1 });
    }

    /// <summary>Lets things fall to the ground, each by itself.</summary>
    public void DropLoot(Vector3 from, int itemId, int itemCount, float maxRange, float minRange)
    {
        var run = BattleGameDataRoguelike;
        for (var i = 0; i < itemCount; i++)
        {
            var uid = run.GenUuid();
            var drop = GameUtils.FloatApproximateEqual(maxRange, 0)
                ? AutoResponseEffect.Restore(this, itemId, uid, from)
                : AutoResponseEffect.Drop(this, itemId, uid, from, maxRange, minRange);
            if (drop != null)
                run.OnDropLoot(uid, drop.ItemEntry.Id, 1, drop.Node.Position);
        }
    }

    /// <summary>Takes a weapon into the hero's hands, who is made anew for it.</summary>
    public void PickWeapon(GameItem newWeapon, bool overrideCurrent, out GameItem? abandonWeapon)
    {
        BattleGameDataRoguelike.PickWeapon(newWeapon, overrideCurrent, out abandonWeapon);
        StartRoutine(RecreatePlayer(() => TellWeapon(newWeapon, isRecreated: true)));
    }

    public GameItem ExchangeWeapon()
    {
        var weapon = BattleGameDataRoguelike.ExchangeWeapon();
        CreatureFactory.ChangeWeapon(Player!.View, BattleGameData);
        Player.Soul?.ReloadAttackSkill();
        TellWeapon(weapon, isRecreated: false);
        return weapon;
    }

    public void CreateRewardInBattle(int itemId, int count) =>
        BattleGameData.CollectDrops(new GameItem { ItemId = itemId, Count = count });

    /// <summary>What one bowl gives back.</summary>
    public int HealthOfSoup => (int)(Player?.Property?.GetFloat(PName.PotionLifeRecover) ?? 0);

    /// <summary>The hero eats soup.</summary>
    public void OnGetPotion(int count) =>
        Player?.Life?.Heal((int)(Player.Property!.GetFloat(PName.PotionLifeRecover) * count));

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (inEarshot.Count > 0 && Player != null)
            OfferTalk();
    }

    protected override void OnPlayerEnterAny(PlayerEnterAny meeting)
    {
        base.OnPlayerEnterAny(meeting);
        var met = meeting.ability.Owner;
        if (meeting.ability.EventType == PlayerEnterAny.EvtType.CHEST)
            OnPlayerEnterChest(met);
        else if (meeting.ability.EventType == PlayerEnterAny.EvtType.NPC)
            PlayerEnterNpc(met, (KTableNpc.Entry)met.ExtraData!);
    }

    protected override void OnMonstersDied(Creature monster, DestroyBattleObjectReason reason)
    {
        base.OnMonstersDied(monster, reason);
        if (reason == DestroyBattleObjectReason.KILLED)
        {
            HealByKill();
            foreach (var drop in monster.Drops ?? [])
                DropLoot(monster.Position, drop.ItemId, drop.Count, LootOfMonsterSpread, 0);
        }

        Tasks.OnMonsterKilled(((MonsterProperty)monster.Property!).ConfigEntry.Id);
        if (IsMonstersClear)
            OnAllMonsterDied();
    }

    private void OnPlayerEnterChest(BattleObject chest)
    {
        if (IsChestOpened(CellOf(chest)))
            return;

        OnOpenChest(chest);
        chest.Animator?.Play("Open");
    }

    private void PlayerEnterNpc(BattleObject figure, KTableNpc.Entry npc)
    {
        if (npc.NPCTypeReadable == NPCTypeReadable.STORY_RADIO)
            return;

        inEarshot.Remove(figure);
        inEarshot.Add(figure);
        OfferTalk();
    }

    /// <summary>Of several who hear the hero, the nearest is the one to speak to.</summary>
    private void OfferTalk()
    {
        inEarshot.RemoveAll(static figure => figure.IsGone || figure.GetAbility<SendEventWhenPlayerEnter>() is not { IsMet: true });
        var nearest = inEarshot.MinBy(figure => GameUtils.DistanceXZ(figure.Position, Player!.Position));
        if (nearest == listener)
            return;

        listener = nearest;
        if (nearest?.ExtraData is KTableNpc.Entry npc)
            GetEventComp().Send(OnShowNpcInteractiveBtn.Create(npc, () => SpeakTo(nearest, npc)));
    }

    private void SpeakTo(BattleObject figure, KTableNpc.Entry npc)
    {
        if (PlayerDead)
            return;

        // whoever deals with him counts the coins that still fly
        TakeLootAlong();
        Tasks.OnEncounterNpc(npc.Id);
        switch (npc.NPCTypeReadable)
        {
            case NPCTypeReadable.PORTAL_LAYER:
                PlayerEnterGate(BattleMap.GateOrientation.TRANSPORT);
                break;
            case NPCTypeReadable.PORTAL_CHAPTER:
                FinishBattle(succ: true);
                break;
            case NPCTypeReadable.MAP_TASK:
                Ui?.ShowTask(figure);
                break;
            case var _ when !npc.GivesOnce:
                Ui?.SpeakTo(npc, finished: null);
                break;
            case var _ when BattleGameDataRoguelike.IsNPCTriggered(npc.Id):
                GameUtils.Prompt("TID_NPC_NOTHING_TO_SAY");
                break;
            default:
                Ui?.SpeakTo(npc, () => TakeLeaveOf(npc));
                break;
        }
    }

    private void TakeLeaveOf(KTableNpc.Entry npc)
    {
        BattleGameDataRoguelike.TriggerNPC(npc.Id);
        inEarshot.RemoveAll(figure => figure.ExtraData == npc);
        GetEventComp().Send(OnHideNpcInteractiveBtn.Create());
        KeepDeal();
    }

    private Cell CellOf(BattleObject chest) =>
        ChestPosDic.TryGetValue(chest, out var cell) ? cell : Map.CoordinateOfPosition(chest.Position);

    private bool IsChestOpened(Cell cell) => BattleGameDataRoguelike.GetCurrentRoomRecord().Chests
        .Any(chest => chest.State == 1 && new Cell(chest.CoordinateX, chest.CoordinateY) == cell);

    /// <summary>Puts everything back that the hero has left lying in this room.</summary>
    private void RestoreLoot()
    {
        foreach (var loot in BattleGameDataRoguelike.GetCurrentRoomRecord().Loots)
            AutoResponseEffect.Restore(this, loot.ItemId, loot.ItemUid, new Vector3(loot.PosX, 0, loot.PosY));
    }

    /// <summary>Nothing that was as good as taken stays behind.</summary>
    private void TakeLootAlong() => ThisLvObjectRoot.FindAll<AutoResponseEffect>().ForEach(loot => loot.Hurry());

    private void TellWeapon(GameItem weapon, bool isRecreated)
    {
        if (KTableManager.GetItemByID(weapon.ItemId) is { } row)
            GetEventComp().Send(OnWeaponChanged.Create(row, isRecreated));
    }
}
