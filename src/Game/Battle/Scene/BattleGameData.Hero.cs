using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <content>The hero of the battle: who he is, what he wears and how hard he hits.</content>
public abstract partial class BattleGameData
{
    private IHeroDataSource origin = null!;
    private KTableWeaponType.Entry weapon = new();
    private int baseMaxHp;

    /// <summary>The hero's health at the start of the battle. Only the first value counts.</summary>
    public int BaseMaxHp
    {
        get => baseMaxHp;
        set
        {
            if (baseMaxHp == 0)
                baseMaxHp = value;
        }
    }

    public override int CreatureType => KTableUtil.CREATUR_TYPE_PLAYER;

    public override int SoulId => BattleDefines.SOUL_PLAYER;

    public override Camp Camp => Camp.PLAYER;

    public override bool CanBleed => false;

    public override string Name => "player";

    public virtual int HeroId => origin.HeroId;

    public int SelectedTalentGroupId => origin.SelectedTalentGroupId;

    /// <summary>Replaces the weapon's speed while it is above 0, as for a gun that has to warm up.</summary>
    public float OverrideAttackSpeed { get; set; }

    public override float AttackSpeed =>
        OverrideAttackSpeed > 0 ? OverrideAttackSpeed : weapon.AttackSpeed * (1 + GetFloat(PName.AttackSpeedPct));

    public override IWeapon Weapon => weapon;

    public override string AttackPointInfoKey => weapon.Model;

    protected IHeroDataSource Origin => origin;

    public KTableWeaponType.Entry GetWeaponTypeInfo() => weapon;

    public virtual Dictionary<EquipmentPos, GameItem> GetEquipments() => origin.GetEquipments();

    /// <summary>A battle that runs takes no further weapon from the workshop.</summary>
    public GameItem? ConsumeCraftedWeapon() => null;

    public List<TalentState> GetTalents() => origin.GetTalents();

    /// <summary>What the hero has brought along; null before he knows any.</summary>
    public KTableTalent.Entry? SelectedTalent => GetTalents().Where(talent => talent.GroupId == SelectedTalentGroupId)
        .Select(talent => KTableManager.GetTalentByID(talent.TalentId)).FirstOrDefault();

    public virtual IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() => null;

    /// <summary>Reckons the hero's numbers anew from what he wears.</summary>
    public void ReCalcHero()
    {
        CalcWith(this);
        BaseMaxHp = GetInt(PName.MaxHp);
        UpdateWeapon();
    }

    /// <summary>The weapon that is in use now, as an item.</summary>
    public KTableItem.Entry? WeaponItem { get; private set; }

    /// <summary>Takes the kind of weapon that is in use now.</summary>
    public void UpdateWeapon()
    {
        var item = GetEquipments()[EquipmentPos.WEAPON].ItemId;
        weapon = KTableUtil.GetWeaponByItemId(item) ?? throw new InvalidOperationException($"item {item} is no weapon.");
        WeaponItem = KTableManager.GetItemByID(item);
    }

    public bool CanRevive() => Statistics.ReviveCount < KTableUtil.GameConfig.ReviveMax;
}
