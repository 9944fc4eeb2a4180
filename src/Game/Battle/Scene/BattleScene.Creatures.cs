using System.Collections;
using System.Numerics;
using Varrowmede.Ability;
using Varrowmede.Battle.Effect;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Projectiles;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ground;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <content>Who lives in the battle: how they come and how they leave.</content>
public abstract partial class BattleScene
{
    private const float RefreshLaunchTime = 1.5f;

    /// <summary>From how far away a character can be spoken to.</summary>
    private const float EarShot = 2.5f;

    /// <summary>From how far away a chest opens.</summary>
    private const float Grasp = 0.8f;

    /// <summary>So much farther than a monster a character keeps the hero away, who would stand before his face otherwise.</summary>
    private const float ArmLength = 0.4f;

    /// <summary>So far from everybody the hero gets up again.</summary>
    private const float Breath = 1.5f;

    private readonly List<Creature> monsters = [];
    private readonly List<Creature> buddies = [];

    public Creature? Player { get; private set; }

    public IReadOnlyList<Creature> Monsters => monsters;

    /// <summary>The hero's companions.</summary>
    public IReadOnlyList<Creature> Buddies => buddies;

    /// <summary>The cells of the chests that still stand.</summary>
    public Dictionary<BattleObject, Cell> ChestPosDic { get; } = [];

    /// <summary>The hero lies on the ground, until he gets up or the run ends.</summary>
    public bool PlayerDead { get; private set; }

    /// <summary>A boss makes its entrance: nobody fights.</summary>
    public bool IsBossAppearing { get; protected set; }

    public int PlayerHp => Player?.Life?.CurrentHp ?? 0;

    public int PlayerJacket => Player?.Life?.OwnJacket ?? 0;

    /// <summary>How far the stick is pushed.</summary>
    public float JoystickDistance => Joystick.Z;

    public Vector2 JoystickDir => new(Joystick.X, Joystick.Y);

    private Vector3 Joystick => PlayerDead || IsBossAppearing || Ui == null ? Vector3.Zero : Ui.Joystick;

    /// <summary>The hero's footfalls.</summary>
    protected WalkAudios Steps => Node.GetOrAdd<WalkAudios>();

    public void CreatePlayer()
    {
        var view = Place(CreatureFactory.Create(BattleGameData, Pool), Vector3.Zero);
        Steps.Figure = view.Model;
        Steps.IsInWater = () => Map.GetTile(Map.CoordinateOfPosition(Player!.Position)) == BattleObjectCategory.TILE_WATER;
        Player = Add(new Creature(), view, BattleGameData);
    }

    /// <summary>What an object's health begins with.</summary>
    public int GetInitHpValue(BattleObject obj) => obj.IsPlayer ? BattleGameData.LastSavedHp : obj.Property!.GetInt(PName.MaxHp);

    public int GetInitJacketValue(BattleObject obj) => obj.Camp == Camp.PLAYER ? BattleGameData.LastSaveJacket : 0;

    /// <summary>Puts the hero to where he enters the room.</summary>
    public virtual void InitPlayerPosition(bool restore) =>
        SetPlayerPositionAndRotation(Map.PlayerBornPoint, GameUtils.LookRotation(Map.PlayerFaceDir), resetCamPos: true);

    public virtual void SetPlayerPositionAndRotation(Vector3 position, Quaternion rotation, bool resetCamPos)
    {
        Player!.MoveTo(position);
        Player.SetRotation(rotation);
        Cameras.StartFollowPlayer(Player.Node, resetCamPos);
        GetEventComp().Send(BattleEvents.PlayerResetPosition.Create());
    }

    /// <summary>Makes the hero anew where he stands, with all that he has gained, as other equipment wants it.</summary>
    public IEnumerator RecreatePlayer(Action? callback = null)
    {
        var (position, rotation, hp) = (Player!.Position, Player.FaceDirection, PlayerHp);
        // a new body begins with what was saved
        BattleGameData.SaveHp(this);
        GetEventComp().Send(BattleEvents.OnBattleObjectDestroy.Create(Player, DestroyBattleObjectReason.REPLACE));
        Player.Kill(withAnimation: false);
        CreatePlayer();
        SetPlayerPositionAndRotation(position, rotation, resetCamPos: false);
        var body = Player;
        yield return Wait.Until(() => Player.BattleObjectState != BattleObject.State.LAUNCHING);

        // made anew again meanwhile, he gets everything only once
        if (Player == body)
        {
            RestoreSkills();
            Player.Life!.SetCurrentHpImmediately(hp);
        }

        callback?.Invoke();
    }

    /// <summary>A monster on a cell of the room; null when nobody knows its id.</summary>
    public Creature? CreateMonster(Cell cell, int id) => CreateMonster(MiddleOf(cell), id);

    public Creature? CreateMonster(Vector3 position, int id) =>
        KTableManager.GetMonsterByID(id) is { } row ? CreateMonster(position, row) : null;

    public Creature CreateMonster(Vector3 position, KTableMonster.Entry row, object? extraData = null)
    {
        var view = Place(CreatureFactory.Create(row.Model, Pool), position);
        var monster = Add(new Creature(), view, new MonsterProperty(row, BattleGameData.RoomEntry, BattleGameData), extraData);
        if (monster.CanTurnAround)
            monster.TurnTo((Player?.Position ?? Map.PlayerBornPoint) - position);
        else
            monster.TurnTo(-Vector3.UnitZ);
        monsters.Add(monster);
        return monster;
    }

    /// <summary>Somebody who fights on the hero's side.</summary>
    public Creature? CreateBuddy(int id, Vector3 position)
    {
        if (KTableManager.GetMonsterByID(id) is not { } row)
            return null;

        var buddy = Add(new Creature(), Place(CreatureFactory.Create(row.Model, Pool), position), new BuddyProperty(row));
        buddies.Add(buddy);
        return buddy;
    }

    /// <summary>A chest to walk to, or a crate that takes blows and counts as a monster. Its row goes along with it.</summary>
    public virtual BattleObject? CreateChest(Cell cell, int chestId)
    {
        if (KTableManager.GetChestRlByID(chestId) is not { } row)
            return null;

        var chest = row.Type == 0
            ? CreatePlayerEnterTriggerObject(row.ChestModel, MiddleOf(cell), row, BattleEvents.PlayerEnterAny.EvtType.CHEST)
            : CreateMonster(MiddleOf(cell), KTableMonster.FakeEntryChest(row.ChestModel), row);
        ChestPosDic[chest] = ClampCell(cell);
        return chest;
    }

    /// <summary>Something that waits for the hero to come near.</summary>
    public BattleObject CreatePlayerEnterTriggerObject(
        string model, Vector3 position, object data, BattleEvents.PlayerEnterAny.EvtType kind)
    {
        var view = CreatureFactory.Create(model, Pool);
        if (kind == BattleEvents.PlayerEnterAny.EvtType.NPC)
        {
            view.Trigger.Collider.Shape = GroundShape.Circle(view.TriggerSize + EarShot);
            view.Body.Shape = GroundShape.Circle(view.ModelSize + ArmLength);
        }
        else
        {
            view.Trigger.Collider.Shape = GroundShape.Circle(view.TriggerSize + Grasp);
        }

        Place(view, position);
        if (kind == BattleEvents.PlayerEnterAny.EvtType.NPC)
            StopBehindHero(view);
        var made = Add(new BattleObject(), view, null, data);
        made.TurnTo(-Vector3.UnitZ); // toward the camera, however the last one stood who had this view
        made.AddAbility(new SendEventWhenPlayerEnter(kind));
        return made;
    }

    /// <summary>Whoever would arrive upon the hero or before him leaves him standing in front.</summary>
    private void StopBehindHero(CreatureView guest)
    {
        if (Player is not { } hero)
            return;

        var reach = guest.ModelSize + ArmLength + ((IWalker)hero).ModelRadius;
        if (guest.Hides(hero.Position, across: reach, around: reach))
            Place(guest, guest.Node.Position with { Z = hero.Position.Z + reach });
    }

    /// <summary>Nobody to be seen, in whose name something still happens.</summary>
    public BattleObject CreateDummy(Vector3 position, BattleProperty property)
    {
        var dummy = new Node("dummy", ObjectRoot) { Position = position };
        return Add(new BattleObject(), new PlainView(dummy), property);
    }

    /// <summary>Nobody is hurt any more by whoever has fallen.</summary>
    internal void EndMonsterShots()
    {
        foreach (var shot in objects.OfType<Projectile>().Where(static shot => shot.IsMonster).ToList())
            DestroyBattleObject(shot, DestroyBattleObjectReason.DISAPPEAR);
    }

    /// <summary>The one way to end an object, whoever it is.</summary>
    public void DestroyBattleObject(BattleObject obj, DestroyBattleObjectReason reason)
    {
        GetEventComp().Send(BattleEvents.OnBattleObjectDestroy.Create(obj, reason));
        if (obj is not Creature creature)
            obj.Kill(withAnimation: true);
        else if (obj.BattleObjectState is BattleObject.State.DEAD or BattleObject.State.WAITING_REVIVE)
            return;
        else if (creature == Player)
            OnPlayerDied();
        else if (creature.Camp == Camp.PLAYER)
            OnBuddyDied(creature);
        else
            OnMonstersDied(creature, reason);
    }

    /// <summary>Ends all monsters that the question is true for.</summary>
    public void KillAll(Camp camp, Func<Creature, bool> which)
    {
        if (camp == Camp.PLAYER)
            return;

        for (var i = monsters.Count - 1; i >= 0; i--)
        {
            if (i < monsters.Count && which(monsters[i]))
                DestroyBattleObject(monsters[i], DestroyBattleObjectReason.KILLED);
        }
    }

    /// <summary>Another monster takes the place of one; null when nobody knows its id.</summary>
    public Creature? ReplaceMonster(Creature source, int id)
    {
        if (CreateMonster(source.Position, id) is not { } made)
            return null;

        made.TurnTo(source.Forward);
        (made.Drops, source.Drops) = (source.Drops, null);
        DestroyBattleObject(source, DestroyBattleObjectReason.REPLACE);
        return made;
    }

    /// <summary>Gets the fallen hero up again, and lets nothing hurt him for a while.</summary>
    public void Revive()
    {
        if (!PlayerDead)
            return;

        PlayerDead = false;
        Player!.Revive();
        Player.MoveTo(FindClearPlace(Player));
        BattleGameData.OnPlayerRevive();
        GetEventComp().Send(BattleEvents.OnBattleObjectRevive.Create(Player));
        KAudio.Instance.PlaySound("player_revive_01");
        ShowAtHeroesFeet("revive", seconds: 2);
        InvincibilityOnce(KTableUtil.GameConfig.ReviveCoverTime);
        Pause(PauseType.PLAYER_DIE, false);
        if (IsMonstersClear)
            OnAllMonsterDied();
    }

    /// <summary>Where nobody stands upon the hero or before him: the nearest such place to which he could walk.</summary>
    private Vector3 FindClearPlace(IWalker hero)
    {
        var obstacles = ObstacleTools.NotPass(hero.MoveType);
        return (from x in Enumerable.Range(0, Map.Size.X)
                from y in Enumerable.Range(0, Map.Size.Y)
                select MiddleOf(new Cell(x, y)))
            .Prepend(hero.Position)
            .OrderBy(place => Vector3.Distance(place, hero.Position))
            .Where(place => !monsters.Exists(monster => Hides(monster, hero, place)))
            .FirstOrDefault(
                place => place == hero.Position || (NavigateMap.CanMoveTo(hero, place)
                    && !HasBarrierOnLine(hero.Position, place, obstacles, hero.ModelRadius, includeCreatures: false)),
                hero.Position);
    }

    /// <summary>Monsters who stand in each other drift apart, so that the player sees them all. What is rooted stays.</summary>
    private void PartMonsters()
    {
        const float Pace = 1.2f;
        for (var i = 0; i < monsters.Count; i++)
        {
            for (var k = 0; k < i; k++)
            {
                var (one, other) = (monsters[i], monsters[k]);
                var way = (one.Position - other.Position) with { Y = 0 };
                if (way.Length() >= ((IWalker)one).ModelRadius + ((IWalker)other).ModelRadius)
                    continue;

                var step = (way == Vector3.Zero ? Vector3.UnitX : way.Normalized()) * (Pace * DeltaTime);
                MakeRoom(one, step);
                MakeRoom(other, -step);
            }
        }

        static void MakeRoom(Creature monster, Vector3 step)
        {
            if (!monster.InAttacking && monster.Property is MonsterProperty { ConfigEntry.MoveSpeed: > 0 })
                monster.Move(step);
        }
    }

    private static bool Hides(Creature monster, IWalker hero, Vector3 place)
    {
        var reach = ((IWalker)monster).ModelRadius + hero.ModelRadius + Breath;
        return monster.View.Hides(place, across: reach, around: reach);
    }

    /// <summary>Nothing hurts the hero for some seconds.</summary>
    public void InvincibilityOnce(float seconds) => Player!.GetOrAddAbility<InvincibilityOnce>().Run(seconds);

    /// <summary>A monster leaves. Modes add what it leaves behind.</summary>
    protected virtual void OnMonstersDied(Creature monster, DestroyBattleObjectReason reason)
    {
        monsters.Remove(monster);
        ChestPosDic.Remove(monster);
        if (reason == DestroyBattleObjectReason.KILLED)
        {
            Statistics.MonsterKilled++;
            Statistics.LevelMonsterKilledNum++;
            if (monster.Property!.CreatureType == KTableUtil.CREATUR_TYPE_BOSS)
                Statistics.BossKilled++;
            if (monster.IsBoss && !monsters.Exists(other => other.IsBoss))
                BossFall.ForGood(monster);
        }

        monster.Kill(withAnimation: reason != DestroyBattleObjectReason.REPLACE);
    }

    /// <summary>Who has studied it may get some health for a beaten monster.</summary>
    protected void HealByKill()
    {
        if (UserData.GetTechParam(TechType.KILL_HP) is > 0 and var health && GameUtils.RangeE0I1() <= KTableUtil.BattleConfig.KillHpRatio)
            Player?.Life?.Heal((int)MathF.Ceiling(health));
    }

    protected virtual void OnHpLoss(BattleEvents.OnHpLoss loss)
    {
        if (loss.target.Owner.Camp != Camp.PLAYER || loss.target.CurrentHp < 1)
            return;

        var share = (float)loss.target.CurrentHp / BattleGameData.GetInt(PName.MaxHp);
        if (loss.target.Owner.IsPlayer && Statistics.SuperTimeCount == 0
            && share <= KTableUtil.BattleConfig.SuperTimeHpRatio && BattleGameData.SuperTime > 0)
        {
            InvincibilityOnce(BattleGameData.SuperTime);
            BattleGameData.OnSuperTime();
        }

        BattleGameData.SetLowestHp(share);
    }

    private void ShowAtHeroesFeet(string effect, float seconds) =>
        Effect.LoadFx(effect).To(Player!, EffectRootType.ANCHOR, EffectPositionType.FEET).LifeTime(seconds);

    private Cell ClampCell(Cell cell) =>
        new(Math.Clamp(cell.X, 0, Map.Size.X - 1), Math.Clamp(cell.Y, 0, Map.Size.Y - 1));

    private Vector3 MiddleOf(Cell cell) => Map.PositionOfCoordinate(ClampCell(cell));

    private CreatureView Place(CreatureView view, Vector3 position)
    {
        view.Node.SetParent(ObjectRoot);
        view.Node.Position = position;
        return view;
    }

    private void OnBuddyDied(Creature buddy)
    {
        buddies.Remove(buddy);
        buddy.Kill(withAnimation: true);
    }

    private void OnPlayerDied()
    {
        PlayerDead = true;
        Ui?.CancelJoystick();
        BattleGameData.OnPlayerDied();
        DelayInvoke(Player!.DieAndWaitRevive(), TellScreen, owner: 0);

        void TellScreen()
        {
            Pause(PauseType.PLAYER_DIE, true);
            Ui?.OnPlayerDied();
        }
    }

    private void ListenToCreatures()
    {
        var events = GetEventComp();
        events.Listen<BattleEvents.PlayerEnterAny>(OnPlayerEnterAny);
        events.Listen<BattleEvents.OnHpLoss>(OnHpLoss);
        events.Listen<BattleEvents.OnHpGain>(gain =>
        {
            if (gain.target.Owner.Camp == Camp.PLAYER && Player != null)
                ShowAtHeroesFeet("heal", seconds: 2);
        });
        events.Listen<BattleEvents.ProcessDie>(
            death =>
            {
                if (death.owner.Camp == Camp.PLAYER)
                    BattleGameData.IncreDeathCount();
            },
            DamageProcessPriority.GM);
    }
}
