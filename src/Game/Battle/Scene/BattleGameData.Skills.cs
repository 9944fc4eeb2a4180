using Google.Protobuf.Collections;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Loot;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>On what occasion skills are offered.</summary>
public enum DropSkillTiming
{
    SKILL,
    NPC,
}

/// <content>The skills of the run: what is offered, what is gained, and what each remembers.</content>
public abstract partial class BattleGameData
{
    /// <summary>How many skills one choice offers.</summary>
    public const int SKILL_COUNT = 3;

    /// <summary>The skills gained so far, in their order.</summary>
    public RepeatedField<int> AddedRawSkills => BasicSerializedData.SkillHistory;

    public int ReselectSkillChance => BasicSerializedData.ReselectChance;

    public void OnReselectSkill() => BasicSerializedData.ReselectChance--;

    public int GetSkillAddTimes(int skillId) => AddedRawSkills.Count(id => id == skillId);

    /// <summary>The text that offers a skill to this hero.</summary>
    public string GetSkillDesc(KTableSkill.Entry skill) =>
        skill.SkillDescAgain != "" && GetSkillAddTimes(skill.Id) > 0 ? skill.SkillDescAgain : skill.SkillDesc;

    /// <summary>Whether the hero has a skill as often as anybody can have it, from wherever.</summary>
    public bool IsMastered(KTableSkill.Entry skill) =>
        skill.MaxPickTimes >= 0 && GetSkillAddTimes(skill.Id) + GetOwnSkills().Count(id => id == skill.Id) >= skill.MaxPickTimes;

    /// <summary>What he can do without having learned it: by what he wears, and by nature.</summary>
    public IEnumerable<int> GetOwnSkills()
    {
        foreach (var (position, item) in GetEquipments())
        {
            if (position == EquipmentPos.WEAPON || KTableManager.GetItemByID(item.ItemId) is not { } row)
                continue;

            foreach (var skill in KTableUtil.GetEquipmentByItemId(item.ItemId)?.GetSkills(row) ?? [])
                yield return skill;
        }

        yield return KTableManager.GetHeroByID(HeroId)?.InitSkill ?? 0;
    }

    /// <summary>The gained skills that the player is shown, repetitions included.</summary>
    public List<int> GetAddedSkillList() =>
        [.. AddedRawSkills.Where(id => KTableManager.GetSkillByID(id)?.ShowSkill == 1)];

    /// <summary>Any of the gained skills, for who wants one in exchange.</summary>
    public KTableSkill.Entry? GetReplaceableSkill() =>
        GetAddedSkillList() is { Count: > 0 } shown ? KTableManager.GetSkillByID(shown[GameUtils.Rng.Next(shown.Count)]) : null;

    /// <summary>Draws an offer of skills from a pool. It is always complete: the first skill of all fills it up.</summary>
    public void DropSkill(
        List<KTableSkill.Entry> result, DropSkillTiming timing, int pool, int count, IEnumerable<int>? without = null)
    {
        result.Clear();
        var stream = GetRandom(timing == DropSkillTiming.NPC ? RandomKey.NPC_CONTENT : RandomKey.SKILL);
        var chapter = Player.HighestChapterReached(GameMode.Roguelike)?.Id ?? 0;
        HashSet<int> excluded = [.. without ?? []];
        for (var i = 0; i < count; i++)
        {
            KTableManager.GetSkillDrop().RollDrop(pool, 1, result, stream, LeaveOutUnfit);
            if (result.Count > 0)
                excluded.Add(result[^1].Id);
        }

        while (result.Count < count)
            result.Add(KTableManager.GetSkill().Entries[0]);

        bool LeaveOutUnfit(RandomType type, KTableSkill.Entry? skill, int before, out int after)
        {
            after = 0;
            return skill != null && (excluded.Contains(skill.Id) || !Fits(skill, result, chapter));
        }
    }

    /// <summary>Rolls what a character offers: rare things more often for who has an eye for them.</summary>
    public void CreateNpcItemDrop(int dropList, List<GameItem> result) =>
        KTableManager.GetDropList().RollDrop(dropList, result, GetRandom(RandomKey.NPC_CONTENT), FavourRareItems);

    public GameItem? CreateNpcEquipmentDrop(int dropList)
    {
        List<GameItem> found = [];
        KTableManager.GetDropList().RollDrop(dropList, found, GetRandom(RandomKey.NPC_CONTENT));
        return found.FirstOrDefault();
    }

    /// <summary>The counters of a skill: those it had before the hero was made anew, or fresh ones.</summary>
    public SkillRunningData GetOrCreateSkillRunningData(int skillId)
    {
        var stored = BasicSerializedData.SkillRunningDatas;
        var data = stored.FirstOrDefault(known => !known.Binded && known.Id == skillId);
        if (data == null)
        {
            data = new SkillRunningData { Id = skillId };
            stored.Add(data);
        }

        data.Binded = true;
        return data;
    }

    /// <summary>A skill is used up and does not come back.</summary>
    public void RemoveRunningSkill(SkillRunningData data)
    {
        if (!BasicSerializedData.SkillRunningDatas.Remove(data))
        {
            Host.Current.Log.Error("battle", $"skill data {data.Id} is not in storage!");
            return;
        }

        AddedRawSkills.Remove(data.Id);
        BasicSerializedData.SkillRemoved.Add(data.Id);
    }

    /// <summary>Hands out the gained skills to be gained again, and frees their counters.</summary>
    public List<int> PrepareForSkillRestore()
    {
        List<int> skills = [.. AddedRawSkills];
        AddedRawSkills.Clear();
        foreach (var data in BasicSerializedData.SkillRunningDatas)
            data.Binded = false;
        return skills;
    }

    /// <summary>Drops the counters of skills that the hero has given away: who learns one again begins anew.</summary>
    public void ForgetIdleCounters()
    {
        var stored = BasicSerializedData.SkillRunningDatas;
        for (var i = stored.Count - 1; i >= 0; i--)
        {
            if (!stored[i].Binded)
                stored.RemoveAt(i);
        }
    }

    protected bool FavourRareItems(RandomType type, int itemId, float before, out float after)
    {
        var more = GetFloat(PName.RareItemAppearScale);
        after = before * (1 + more);
        return more > 0 && KTableManager.GetItemByID(itemId) is { IsRare: true };
    }

    /// <summary>Research finds more fragments.</summary>
    protected virtual bool FavourFragments(RandomType type, int itemId, float before, out float after)
    {
        var more = Player.GetTechParam(TechType.ITEM_DROP);
        after = before * (1 + more);
        return more > 0 && KTableManager.GetItemByID(itemId)?.Type == ItemType.FRAGMENT;
    }

    private bool Fits(KTableSkill.Entry skill, List<KTableSkill.Entry> offered, int highestChapter)
    {
        var isGone = skill.Id == KTableSkillDrop.NPC_REVIVE_SKILL_ID
            && (AddedRawSkills.Contains(skill.Id) || BasicSerializedData.SkillRemoved.Contains(skill.Id));
        return !isGone && !IsMastered(skill)
            && highestChapter >= skill.UnlockChapter
            && !weapon.SkillBlackSet.Contains(skill.Id)
            && HasGroundFor(skill)
            && (skill.RunOnly == 0 || BattleUtils.IsRoguelikeMode(GameMode))
            && (skill.RunOnly != 2 || !RoomEntry.IsFinalLevel)
            && !offered.Exists(other => skill.SkillType != 0 && other.SkillType == skill.SkillType)
            && !skill.AgainstSkillId.Any(id =>
                id != 0 && (AddedRawSkills.Contains(id) || offered.Exists(other => other.Id == id)));
    }

    private bool HasGroundFor(KTableSkill.Entry skill) => skill.NeedsSkillId.All(id => id == 0) || skill.NeedsSkillId.Any(id =>
        id != 0 && (AddedRawSkills.Contains(id) || weapon.AttackSkill == id || GetOwnSkills().Contains(id)));
}
