using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Trial;

/// <summary>A hero with a weapon and nothing else, who is to fight in one room.</summary>
public sealed class TrialData : BattleGameData
{
    private readonly GameItem weapon;

    public TrialData(int hero, int weapon, BattleMap map)
    {
        this.weapon = new GameItem { ItemId = weapon, Count = 1 };
        (HeroId, Map) = (hero, map);
        ReCalcHero();
        BasicSerializedData.Hp = BaseMaxHp = GetInt(PName.MaxHp);
    }

    public override BasicBattleSerializedData BasicSerializedData { get; } = new() { Statistics = new BattleStatistics() };

    public override IRoomEntry RoomEntry { get; } = new KTableMapRoom.Entry();

    public override int HeroId { get; }

    public override int SelectedTalentGroupId => KTableManager.GetHeroByID(HeroId)!.Talent[0];

    public override float AttackSpeed => Kind.AttackSpeed * (1 + GetFloat(PName.AttackSpeedPct));

    public override IWeapon Weapon => Kind;

    public override string AttackPointInfoKey => Kind.Model;

    private KTableWeaponType.Entry Kind => KTableUtil.GetWeaponByItemId(weapon.ItemId)!;

    public override Dictionary<EquipmentPos, GameItem> GetEquipments() => new() { [EquipmentPos.WEAPON] = weapon };

    /// <summary>The first step of the hero's own talent, which he knows from the start.</summary>
    public override List<TalentState> GetTalents() =>
        [new() { GroupId = SelectedTalentGroupId, TalentId = (SelectedTalentGroupId * 100) + 1 }];
}
