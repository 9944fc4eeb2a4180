using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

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

    public int SelectedTalentGroupId => GetSelectedTalentGroupId();

    /// <summary>The talent group that the chosen hero brings along.</summary>
    private int InitTalentGroup => KTableManager.GetHeroByID(HeroId)?.Talent[0] ?? 0;

    public int GetPlayerPower() => PlayerProperty.Power;

    public void InitPlayer()
    {
        data.HeroId = FirstHero;
        AddWhatComesAlong();
    }

    /// <param name="init">The player's first choice, which also settles the hero's talent.</param>
    public void SetHeroId(int id, bool init = false)
    {
        data.HeroId = id;
        AddWhatComesAlong();
        if (init)
            AddInitTalent();
        ReCalcPlayerProperty();
    }

    public bool IsHeroUnlocked(int id) => data.Heros.Contains(id) || IsHeroPaid(id);

    public CostOperation BuyHeroWithGems(int heroId)
    {
        if (IsHeroUnlocked(heroId) || KTableManager.GetHeroByID(heroId) is not { } hero)
            return CostOperation.Exception;

        var result = CheckCost(Currency.GEM, hero.UnlockParam);
        if (!result.Is(CostOperation.Result.OK))
            return result;

        CostItem(Currency.GEM, hero.UnlockParam, GEM_COST_REASON_BUY_HERO, NewGroup);
        UnlockHero(heroId);
        return result;
    }

    /// <summary>A hero who is sold for money belongs to whoever bought his product, wherever and whenever.</summary>
    private bool IsHeroPaid(int id) => KTableManager.GetHeroByID(id) is { UnlockType: KTableHero.ForMoney } hero
        && data.Iaps.Values.Any(bought => bought.Id == hero.UnlockParam);

    public void UnlockHero(int id)
    {
        if (!data.Heros.Contains(id))
            data.Heros.Add(id);
        MarkDirty();
    }

    /// <summary>For testers. The default hero stays.</summary>
    public void ClearHero()
    {
        data.Heros.Clear();
        AddWhatComesAlong();
        MarkDirty();
    }

    /// <summary>The levels of a talent group, the lowest first.</summary>
    public static List<KTableTalent.Entry> GetTalentsByGroupId(int groupId) =>
        [.. KTableManager.GetTalent().Entries.Where(talent => talent.TalentGroup == groupId)];

    public List<TalentState> GetTalents() => [.. data.TalentData.Keys.Select(GetTalentStateByGroupId)];

    public TalentState GetTalentStateByGroupId(int groupId)
    {
        var talentId = GetTalentIdByGroupId(groupId, out var unlocked);
        return new TalentState(groupId, talentId, unlocked);
    }

    /// <summary>
    /// The level at which a group is learned, or its first one. What the chosen hero brings along is learned from the start.
    /// </summary>
    public int GetTalentIdByGroupId(int groupId, out bool unlocked)
    {
        unlocked = data.TalentData.TryGetValue(groupId, out var learned);
        if (unlocked)
            return learned;

        var first = GetTalentsByGroupId(groupId).FirstOrDefault()?.Id ?? 0;
        unlocked = groupId == InitTalentGroup && first != 0;
        return first;
    }

    /// <summary>Gems for the cheapest step that a talent of the chosen hero can take; null when all are at the top.</summary>
    public int? GetNextTalentPrice()
    {
        if (KTableManager.GetHeroByID(HeroId) is not { } hero)
            return null;

        return (from talent in hero.Talent.Zip(hero.UnlockCost)
                let state = GetTalentStateByGroupId(talent.First)
                let level = KTableManager.GetTalentByID(state.TalentId)
                where level != null && !(state.Unlocked && level.IsMaxLevel())
                select (int?)(state.Unlocked ? level.UpgradeCost : talent.Second)).Min();
    }

    /// <summary>The group that works for the chosen hero.</summary>
    public int GetSelectedTalentGroupId() => data.SelectedTalent.GetValueOrDefault(HeroId, InitTalentGroup);

    /// <summary>Settles the chosen hero's talent, unless the player did.</summary>
    public void AddInitTalent() => data.SelectedTalent.TryAdd(HeroId, InitTalentGroup);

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

        var reason = state.Unlocked ? GEM_COST_REASON_UPGRADE_TALENT : GEM_COST_REASON_UNLOCK_TALENT;
        TalentUpgradeByGroupId(groupId, next.Id, reason, [new GameItem(Currency.GEM, price)]);
        return CostOperation.Ok;
    }

    /// <summary>Gives a group a level, for a price that the caller has checked or for nothing.</summary>
    public void TalentUpgradeByGroupId(
        int groupId, int talentId, string reason, IReadOnlyList<GameItem>? shareListCost = null)
    {
        var before = GetGem();
        data.TalentData[groupId] = talentId;
        CostItems(shareListCost ?? [], reason, NewGroup);
        MarkDirty();
        var level = KTableManager.GetTalentByID(talentId)?.TalentLevel ?? 0;
        Tracking.Talent($"{talentId}", level, before - GetGem(), before, GetGem());
        OnTalentUpgrade(talentId);
    }

    /// <summary>
    /// What a battle begins with: the plain coat, the hero's own weapon and, once equipment is open, what he wears.
    /// </summary>
    public Dictionary<EquipmentPos, GameItem> GetEquipments()
    {
        var equipment = new Dictionary<EquipmentPos, GameItem>
        {
            [EquipmentPos.ARMOR] = GameItem.NewNonStackable(KTableUtil.GameConfig.EmptyArmorItem, 1, 0, 0, 0),
            [EquipmentPos.WEAPON] =
                GameItem.NewNonStackable(KTableManager.GetHeroByID(HeroId)?.InitWeapon ?? 0, 1, 0, 0, 0),
        };
        if (ProjectConfig.IsOpen(OpenParts.Gear))
        {
            foreach (var (pos, piece) in Equipment.Worn)
                equipment[pos] = piece;
        }

        return equipment;
    }

    /// <summary>Nothing at home adds to the hero's numbers.</summary>
    public IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() => null;

    public GameItem? ConsumeCraftedWeapon() => Workshop.ConsumeCraftedWeapon();

    public void ReCalcPlayerProperty()
    {
        PlayerProperty.CalcWith(this);
        data.Summary.Power = PlayerProperty.Power;
        MarkDirty();
    }

    /// <summary>Everybody has the default hero, and the talent of the chosen one. True when something was missing.</summary>
    private bool AddWhatComesAlong()
    {
        var first = KTableUtil.GameConfigRl.DefaultHero;
        var isNew = !data.Heros.Contains(first);
        if (isNew)
            data.Heros.Add(first);

        var talent = GetTalentIdByGroupId(InitTalentGroup, out var hasTalent);
        return (hasTalent && data.TalentData.TryAdd(InitTalentGroup, talent)) || isNew;
    }
}
