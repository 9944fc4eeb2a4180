using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Platform;
using Varrowmede.Protocol;

namespace Varrowmede.Player;

// The heroes, one of whom fights, and their talents, one group of which works. Levels of a talent are rows of its
// group.
public sealed partial class UserData
{
    private const int FirstHero = 1;

    /// <summary>The numbers of the chosen hero, up to date after every change that touches them.</summary>
    public HeroProperty PlayerProperty { get; } = new();

    /// <summary>The chosen hero.</summary>
    public int HeroId => data.HeroId == 0 ? FirstHero : data.HeroId;

    public int SelectedTalentGroupId =>
        data.SelectedTalent.TryGetValue(HeroId, out var group) ? group : InitTalentGroup;

    /// <summary>The talent group that the chosen hero brings along.</summary>
    private int InitTalentGroup => KTableManager.GetHeroByID(HeroId)?.Talent[0] ?? 0;

    public int GetPlayerPower() => PlayerProperty.Power;

    /// <param name="init">The player's first choice, which also settles the hero's talent.</param>
    public void SetHeroId(int id, bool init = false)
    {
        data.HeroId = id;
        if (init && !data.SelectedTalent.ContainsKey(id))
            data.SelectedTalent[id] = InitTalentGroup;
        ReCalcPlayerProperty();
    }

    /// <summary>Everybody has the default hero from the first time that somebody asks.</summary>
    public bool IsHeroUnlocked(int id)
    {
        var first = KTableUtil.GameConfigRl.DefaultHero;
        if (!data.Heros.Contains(first))
            data.Heros.Add(first);
        return data.Heros.Contains(id);
    }

    public CostOperation BuyHeroWithGems(int heroId)
    {
        if (IsHeroUnlocked(heroId) || KTableManager.GetHeroByID(heroId) is not { } hero)
            return CostOperation.Exception;

        var result = CheckCost(Currency.GEM, hero.UnlockParam);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        CostItem(Currency.GEM, hero.UnlockParam, "buy_hero", NewGroup);
        UnlockHero(heroId);
        return result;
    }

    public void UnlockHero(int id)
    {
        if (!data.Heros.Contains(id))
            data.Heros.Add(id);
        MarkDirty();
    }

    /// <summary>For testers.</summary>
    public void ClearHero()
    {
        data.Heros.Clear();
        MarkDirty();
    }

    /// <summary>The levels of a talent group, the lowest first.</summary>
    public static List<KTableTalent.Entry> GetTalentsByGroupId(int groupId) =>
        [.. KTableManager.GetTalent().Entries.Where(talent => talent.TalentGroup == groupId)];

    public List<TalentState> GetTalents() => [.. data.TalentData.Keys.Select(GetTalentStateByGroupId)];

    /// <summary>The talent that the chosen hero brings along is learned from the start.</summary>
    public TalentState GetTalentStateByGroupId(int groupId)
    {
        if (data.TalentData.TryGetValue(groupId, out var learned))
            return new TalentState(groupId, learned, Unlocked: true);

        var first = GetTalentsByGroupId(groupId).FirstOrDefault()?.Id ?? 0;
        if (groupId != InitTalentGroup || first == 0)
            return new TalentState(groupId, first, Unlocked: false);

        data.TalentData[groupId] = first;
        return new TalentState(groupId, first, Unlocked: true);
    }

    public void SelectTalentByGroupId(int groupId)
    {
        data.SelectedTalent[HeroId] = groupId;
        MarkDirty();
    }

    /// <summary>
    /// Raises a talent by a level for the price of its present one, or learns it for the price of the group.
    /// </summary>
    public CostOperation TalentLearnOrUpgradeByGroupId(int groupId, int unlockCost)
    {
        var state = GetTalentStateByGroupId(groupId);
        var levels = GetTalentsByGroupId(groupId);
        var present = Math.Max(levels.FindIndex(level => level.Id == state.TalentId), 0);
        if (levels.ElementAtOrDefault(state.Unlocked ? present + 1 : present) is not { } next)
            return CostOperation.Exception;

        var price = state.Unlocked ? levels[present].UpgradeCost : unlockCost;
        var result = CheckCost(Currency.GEM, price);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        var before = GetGem();
        data.TalentData[groupId] = next.Id;
        CostItem(Currency.GEM, price, state.Unlocked ? "upgrade_talent" : "unlock_talent", NewGroup);
        MarkDirty();
        Tracking.Talent($"{next.Id}", next.TalentLevel, price, before, GetGem());
        return CostOperation.Ok;
    }

    /// <summary>
    /// What a battle begins with, whatever is worn at home: the plain coat and the hero's own weapon.
    /// </summary>
    public Dictionary<EquipmentPos, GameItem> GetEquipments() => new()
    {
        [EquipmentPos.ARMOR] = GameItem.NewNonStackable(KTableUtil.GameConfig.EmptyArmorItem, 1, 0, 0, 0),
        [EquipmentPos.WEAPON] =
            GameItem.NewNonStackable(KTableManager.GetHeroByID(HeroId)?.InitWeapon ?? 0, 1, 0, 0, 0),
    };

    /// <summary>Nothing at home adds to the hero's numbers.</summary>
    public IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() => null;

    public KTableForgingWorkshop.Entry? GetCraftedWeapon() => KTableManager.GetForgingWorkshopByID(data.CraftedWeapon);

    public GameItem? ConsumeCraftedWeapon()
    {
        if (GetCraftedWeapon() is not { } crafted)
            return null;

        data.CraftedWeapon = 0;
        MarkDirty();
        return new GameItem(crafted.WeaponId, 1);
    }

    public void ReCalcPlayerProperty()
    {
        PlayerProperty.CalcWith(this);
        data.Summary.Power = PlayerProperty.Power;
        MarkDirty();
    }
}
