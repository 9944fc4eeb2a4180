using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// All that a battle knows and keeps, from its start to the way home. It is at the same time the hero's numbers; what
/// outlives the program stands in its message.
/// </summary>
public abstract partial class BattleGameData : BattleProperty, IHeroDataSource, IDynamicMonsterProperty
{
    private FixedKeyRandom fixedRandom = new(0);

    /// <summary>The part of the state that all modes have.</summary>
    public abstract BasicBattleSerializedData BasicSerializedData { get; }

    public abstract GameMode GameMode { get; }

    public abstract IRoomEntry RoomEntry { get; }

    public BattleMap Map { get; protected set; } = new();

    public string MapJsonId { get; protected set; } = "";

    public int ChapterId => BasicSerializedData.ChapterId;

    public KTableChapter.Entry Chapter => KTableManager.GetChapterByID(ChapterId)
        ?? throw new InvalidOperationException($"there is no chapter {ChapterId}.");

    public BattleStatistics Statistics => BasicSerializedData.Statistics;

    public int LastSavedHp => BasicSerializedData.Hp;

    public int LastSaveJacket => BasicSerializedData.Jacket;

    public virtual bool ShowLoading => true;

    public virtual bool ShowPauseBtn => true;

    public Cameras.Mode CameraMode => BattleUtils.IsRoguelikeMode(GameMode) ? Cameras.Mode.V2 : Cameras.Mode.V1;

    public virtual bool ShowBossAppearAnim => RoomEntry.IsBossLevel;

    /// <summary>The scenery of the chapter.</summary>
    public virtual string MapResources => Chapter.MapResources;

    /// <summary>The page of the home screen to which the battle leads back.</summary>
    public virtual MainPageType ReturnPage => MainPageType.BATTLE;

    /// <summary>Whether the run ends in this room.</summary>
    public abstract bool IsLastMap { get; }

    /// <summary>How much stronger traps are than the battle's configuration says.</summary>
    public virtual float TrapStrength => 1 + RoomEntry.TerrainFactor;

    /// <summary>Seconds for which a hero in need is spared, once a battle; 0 until that is researched.</summary>
    public float SuperTime => Player.GetTechParam(TechType.SUPER_TIME);

    /// <summary>The run is in the levels where a newcomer is spared.</summary>
    public virtual bool InNoviceProtectLevels => false;

    protected static UserData Player => UserData.Current;

    /// <summary>Makes a battle that stands in its first room.</summary>
    /// <param name="args">What the mode wants to know: a chapter, or the record of an event.</param>
    public static BattleGameData NewData(GameMode mode, object? args, IHeroDataSource source)
    {
        var data = NewEmptyData(mode) ?? throw new NotSupportedException($"there are no battles of mode {mode} yet.");
        data.Init(data.ParseArgs(args), source);
        data.LoadMap(restore: false);
        return data;
    }

    /// <summary>A battle to be filled from a saved one; null for a mode that has none.</summary>
    public static BattleGameData? NewEmptyData(GameMode mode) => mode switch
    {
        GameMode.Roguelike => new BattleGameDataRL(),
        GameMode.ChapterNormal or GameMode.ChapterMaster => new BattleGameDataChapter(mode),
        GameMode.DailyChallenge => new BattleGameDataDailyChallenge(),
        GameMode.Tower => new BattleGameDataTower(),
        GameMode.BossRush => new BattleGameDataBossRush(),
        GameMode.Dungeon => new BattleGameDataDungeon(),
        GameMode.TryEquipment => new BattleGameDataTryEquipment(),
        GameMode.Beginner => new BattleGameDataBeginner(),
        _ => null,
    };

    /// <summary>Starts the battle of a new run: at full health, with nothing gained.</summary>
    public void Init(int chapterId, IHeroDataSource source)
    {
        origin = source;
        var basic = BasicSerializedData;
        (basic.ChapterId, basic.Mode, basic.PlayerLevel) = (chapterId, GameMode, 1);
        basic.Rstate = GameUtils.Rng.Next(int.MaxValue);
        basic.Statistics.LowestHpPercent = 1;
        fixedRandom = new FixedKeyRandom(basic.Rstate);
        OnInit();
        basic.ReselectChance = (int)Player.GetTechParam(TechType.REFRESH_SKILLS);
        ReCalcHero();
        basic.Hp = GetInt(PName.MaxHp);
        OnInitDone();
    }

    public virtual SeededRandom GetRandom(RandomKey key) => fixedRandom.GetRandom((int)key);

    /// <summary>Makes the scene of this mode on a node.</summary>
    public abstract BattleScene AttachScene(Node node);

    /// <summary>Reads the room where the hero is now.</summary>
    public abstract void LoadMap(bool restore);

    /// <summary>Leaves the room through a gate.</summary>
    public abstract void ToNextMap(BattleScene scene, BattleMap.GateOrientation gate);

    public virtual int GetMonster(Cell cell, int layer) => Map.GetMonster(cell, layer);

    /// <summary>What the monster of a cell leaves behind.</summary>
    public virtual List<GameItem>? GetMonsterDrop(Cell cell, int layer) => null;

    public void OnSuperTime() => Statistics.SuperTimeCount++;

    public void IncreDeathCount() => Statistics.DeathCount++;

    public void SetLowestHp(float share) => Statistics.LowestHpPercent = Math.Min(Statistics.LowestHpPercent, share);

    /// <summary>Takes what the battle starts with, and answers its chapter.</summary>
    protected virtual int ParseArgs(object? args) => (int)args!;

    /// <summary>Runs before the hero's numbers are reckoned.</summary>
    protected virtual void OnInit() { }

    protected virtual void OnInitDone() { }

    /// <summary>Starts all streams of chance again.</summary>
    protected void Reseed(int seed) => fixedRandom.Seed = seed;

    private static void Send(KGameEvent sent) => Host.Current.Service<KEventManager>().Send(sent);
}
