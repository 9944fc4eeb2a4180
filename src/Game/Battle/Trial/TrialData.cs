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
    public TrialData(BattleMap map, int weapon, int hero = 1, int chapter = FirstChapter)
    {
        Map = map;
        Init(chapter, new Newcomer(hero, weapon));
    }

    /// <summary>Who stands where the room leaves the choice.</summary>
    public IReadOnlyList<int> Monsters { get; init; } = [];

    public override BasicBattleSerializedData BasicSerializedData { get; } = new() { Statistics = new BattleStatistics() };

    public override GameMode GameMode => GameMode.Roguelike;

    public override IRoomEntry RoomEntry { get; } = new KTableMapRoom.Entry();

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

    /// <summary>A hero with a weapon and his own talent, and nothing else.</summary>
    private sealed class Newcomer(int hero, int weapon) : IHeroDataSource
    {
        public int HeroId => hero;

        public int SelectedTalentGroupId { get; } = KTableManager.GetHeroByID(hero)!.Talent[0];

        public Dictionary<EquipmentPos, GameItem> GetEquipments() =>
            new() { [EquipmentPos.WEAPON] = new GameItem { ItemId = weapon, Count = 1 } };

        public GameItem? ConsumeCraftedWeapon() => null;

        public List<TalentState> GetTalents() =>
            [new(SelectedTalentGroupId, (SelectedTalentGroupId * 100) + 1, Unlocked: true)];

        public IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() => null;
    }
}
