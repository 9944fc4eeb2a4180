using Varrowmede.Ability;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>
/// A battle that plays the levels of a chapter one after the other, each on a map of its own. Most chapters have a level
/// before the first, in which nobody fights: there the hero gets ready. A mode says which levels it plays.
/// </summary>
public abstract partial class BattleGameDataChapterlike : BattleGameData
{
    /// <summary>The part of the state that all these modes have.</summary>
    public abstract BattleSerializedDataChapter SerializedDataChapter { get; }

    public override BasicBattleSerializedData BasicSerializedData => SerializedDataChapter.BasicData;

    public KTableChapterLevel.Entry LevelConfig { get; private set; } = null!;

    public override IRoomEntry RoomEntry => LevelConfig;

    public override string MapResources => LevelConfig.Terrain is { Length: > 0 } own ? own : base.MapResources;

    /// <summary>The number of the level in its chapter, from 1. While the hero gets ready it is that of the next one.</summary>
    public int MapLevelId => SerializedDataChapter.MapLevelId;

    public bool IsPrepareLevel => SerializedDataChapter.Preparing;

    public override bool IsLastMap => !IsPrepareLevel && MapLevelId >= LastLevel;

    public override bool InNoviceProtectLevels => LevelConfig.Id < KTableUtil.GameConfig.NoviceProtectEndLevel;

    /// <summary>What a level is called.</summary>
    public virtual string LevelCaption => "TID_UI_LEVEL";

    /// <summary>Whether the hero may choose a skill before the first level.</summary>
    public virtual bool OffersFirstSkill => true;

    /// <summary>Whether gates tell the number of the level behind them.</summary>
    public virtual bool ShowsLevelNumbers => true;

    protected virtual int FirstLevel => 1;

    protected virtual int LastLevel => Chapter.Levels.Count;

    /// <summary>A saved battle goes on before its level and not behind it: it had not got any further.</summary>
    protected virtual bool RepeatsLevel => !SavePointPassed(SavePoint.MonsterClear);

    /// <summary>What the hero wears, or what somebody has lent him for this battle.</summary>
    public override Dictionary<EquipmentPos, GameItem> GetEquipments()
    {
        var worn = base.GetEquipments();
        foreach (var (position, lent) in SerializedDataChapter.EquipmentsOverride)
            worn[(EquipmentPos)position] = lent;
        return worn;
    }

    /// <summary>Lends the hero something for a place, or takes it back.</summary>
    public void OverrideEquipment(EquipmentPos position, GameItem? item)
    {
        var lent = SerializedDataChapter.EquipmentsOverride;
        if (!lent.Remove((uint)position) && item == null)
            return;

        if (item != null)
            lent[(uint)position] = item;
        ReCalcHero();
    }

    /// <summary>The level is won: it gives its experience.</summary>
    public void OnAllMonsterDied() =>
        BasicSerializedData.Exp += (int)(LevelConfig.LevelExp * (1 + Player.GetTechParam(TechType.EXP_RAISE)));

    public override void LoadMap(bool restore)
    {
        var isCleared = restore && (!RepeatsLevel || StepBack());
        LevelConfig = IsPrepareLevel ? Chapter.PrepareLv! : Chapter.GetLevelByProgress(MapLevelId)
            ?? throw new InvalidOperationException($"chapter {ChapterId} has no level {MapLevelId}.");
        MapJsonId = RecallOrChooseMap(IsPrepareLevel ? 0 : MapLevelId - FirstLevel + (Chapter.PrepareLv == null ? 0 : 1));
        var file = MapFile.Load(MapJsonId) ?? throw new InvalidOperationException($"there is no map '{MapJsonId}'.");
        Map = file.Read(empty: isCleared);
        Map.GateTypes = BattleMap.GateOrientation.UP | BattleMap.GateOrientation.DOWN;
        CreateDrop();
    }

    public override void ToNextMap(BattleScene scene, BattleMap.GateOrientation gate)
    {
        if (IsPrepareLevel)
            SerializedDataChapter.Preparing = false;
        else
            SerializedDataChapter.MapLevelId++;

        // who left a battle and came back finds the next level as it would have been
        if (!Map.AllMonsterIsDied)
            Reseed(new SeededRandom(BasicSerializedData.Rstate).Next());
        LoadMap(restore: false);
    }

    /// <summary>Rolls who waits for the hero after a level: somebody in the middle, and somebody before the exit.</summary>
    public void RollNPC(Action<NPCLocation, int> create)
    {
        var stream = GetRandom(RandomKey.NPC);
        Roll(NPCLocation.MIDDLE, LevelConfig.MiddleNpcDropId, LevelConfig.MiddleNpcProbability);
        if (Statistics.LevelDamageTakenTimes < 1)
            Roll(NPCLocation.UPSIDE, LevelConfig.UpsideNohurtNpc, LevelConfig.UpsideNohurtNpcProbability);
        else
            Roll(NPCLocation.UPSIDE, LevelConfig.UpsideHurtNpc, LevelConfig.UpsideHurtNpcProbability);

        void Roll(NPCLocation place, int pool, float chance)
        {
            if (pool > 0 && GameUtils.Posibility(chance, stream)
                && KTableManager.GetNpcDrop().RollDrop(pool, stream) is { } npc)
                create(place, npc.Id);
        }
    }

    /// <summary>All characters are gone. Where one level is all, whoever has learnt something begins it with full health.</summary>
    public void OnNpcClear(Life hero)
    {
        if (FirstLevel == LastLevel && AddedRawSkills.Count > 0)
            hero.FullHp();
    }

    protected override void OnInit() =>
        (SerializedDataChapter.MapLevelId, SerializedDataChapter.Preparing) = (FirstLevel, Chapter.PrepareLv != null);

    protected override void OnRestore() => BasicSerializedData.Hp = Math.Max(1, BasicSerializedData.Hp);

    /// <summary>
    /// Goes back to the end of the level before. False when there is none, and the first one must be played anew.
    /// </summary>
    private bool StepBack()
    {
        var state = SerializedDataChapter;
        if (IsPrepareLevel)
            return true;
        if (MapLevelId > FirstLevel)
            state.MapLevelId--;
        else if (Chapter.PrepareLv != null)
            state.Preparing = true;
        else
            return false;

        Save(SavePoint.AllFinished);
        return true;
    }

    /// <summary>A level that was played before keeps its map; any other gets one that this battle has not seen.</summary>
    /// <param name="place">The level's place among those that this battle plays, from 0.</param>
    private string RecallOrChooseMap(int place)
    {
        var appeared = BasicSerializedData.AppearedMaps;
        if (place >= appeared.Count)
            appeared.Add(ChooseMap(appeared));
        return appeared[Math.Min(place, appeared.Count - 1)];
    }
}
