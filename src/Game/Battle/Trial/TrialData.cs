using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Trial;

/// <summary>A battle of one room, which ends with it and is never saved.</summary>
public class TrialData : BattleGameData
{
    private const int FirstChapter = 2001;

    /// <param name="chapter">Its scenery and limits hold.</param>
    /// <param name="grit">The level of the talent that makes a hero stronger; 0: he has only his own.</param>
    public TrialData(BattleMap map, int weapon, int hero = 1, int chapter = FirstChapter, int grit = 0)
    {
        Map = map;
        Init(chapter, new Newcomer(hero, weapon, grit));
    }

    /// <summary>A fight as it is in a room of a floor.</summary>
    public static TrialData Of(KTableMapRoom.Entry room, BattleMap map, int weapon, int grit = 0)
    {
        var weights = KTableManager.GetMonsterDropByID(room.MonsterWeightGroup)?.GetMonsterPowers(room) ?? [];
        return new TrialData(map, weapon, chapter: room.ChapterId, grit: grit)
        {
            Room = room,
            Monsters = [.. weights.SelectMany((weight, i) => Enumerable.Repeat(room.Monsters[i], weight))],
        };
    }

    /// <summary>Who stands where the room leaves the choice. Who is named more often comes more often.</summary>
    public IReadOnlyList<int> Monsters { get; init; } = [];

    public override BasicBattleSerializedData BasicSerializedData { get; } = new() { Statistics = new BattleStatistics() };

    public override GameMode GameMode => GameMode.Roguelike;

    /// <summary>Says how strong everybody is; by default as strong as his own row.</summary>
    public KTableMapRoom.Entry Room { get; init; } = new();

    public override IRoomEntry RoomEntry => Room;

    public override bool IsLastMap => true;

    public override BattleScene AttachScene(Node node) => node.Add<TrialScene>();

    public override int GetMonster(Cell cell, int layer)
    {
        var id = base.GetMonster(cell, layer);
        return Monsters.Count > 0 && KTableManager.GetMonsterByID(id)?.Type == KTableUtil.CREATUR_TYPE_VIRTUAL
            ? Monsters[GameUtils.Rng.Next(0, Monsters.Count)]
            : id;
    }

    public override void LoadMap(bool restore) { }

    public override void ToNextMap(BattleScene scene, BattleMap.GateOrientation gate) { }

    public override string Serialize() => "";

    protected override void DeserializeData(string text) { }

    /// <summary>A hero with a weapon and one talent, and nothing else.</summary>
    private sealed class Newcomer(int hero, int weapon, int grit) : IHeroDataSource
    {
        public int HeroId => hero;

        public int SelectedTalentGroupId { get; } = KTableManager.GetHeroByID(hero)!.Talent[grit > 0 ? 1 : 0];

        public Dictionary<EquipmentPos, GameItem> GetEquipments() =>
            new() { [EquipmentPos.WEAPON] = new GameItem { ItemId = weapon, Count = 1 } };

        public GameItem? ConsumeCraftedWeapon() => null;

        public List<TalentState> GetTalents() =>
            [new(SelectedTalentGroupId, (SelectedTalentGroupId * 100) + Math.Max(grit, 1), Unlocked: true)];

        public IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() => null;
    }
}
