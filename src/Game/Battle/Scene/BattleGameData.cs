using Google.Protobuf.Collections;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// All that a battle knows and keeps, from its start to the way home. It is at the same time the hero's numbers; what
/// outlives the program stands in its message.
/// </summary>
public abstract partial class BattleGameData : BattleProperty, IHeroDataSource, IDynamicMonsterProperty
{
    private int baseMaxHp;

    /// <summary>The part of the state that all modes have.</summary>
    public abstract BasicBattleSerializedData BasicSerializedData { get; }

    public abstract IRoomEntry RoomEntry { get; }

    public BattleMap Map { get; set; } = new();

    public BattleStatistics Statistics => BasicSerializedData.Statistics;

    public int LastSavedHp => BasicSerializedData.Hp;

    public int LastSaveJacket => BasicSerializedData.Jacket;

    /// <summary>The skills gained so far, in their order.</summary>
    public RepeatedField<int> AddedRawSkills => BasicSerializedData.SkillHistory;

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

    public abstract int HeroId { get; }

    public abstract int SelectedTalentGroupId { get; }

    public override int CreatureType => KTableUtil.CREATUR_TYPE_PLAYER;

    public override int SoulId => BattleDefines.SOUL_PLAYER;

    public override Camp Camp => Camp.PLAYER;

    public override bool CanBleed => false;

    public override string Name => "player";

    /// <summary>How much stronger traps are than the battle's configuration says.</summary>
    public virtual float TrapStrength => 1 + RoomEntry.TerrainFactor;

    /// <summary>Seconds for which a hero in need is spared, once a battle; 0 until that is researched.</summary>
    public virtual float SuperTime => 0;

    public abstract Dictionary<EquipmentPos, GameItem> GetEquipments();

    public virtual GameItem? ConsumeCraftedWeapon() => null;

    public abstract List<TalentState> GetTalents();

    public virtual IEnumerable<(HeroPropertyType Property, float Value, string Source)>? GetExPropertiesEnhance() => null;

    public virtual int MaxHP(KTableMonster.Entry monster, IRoomEntry room) => monster.MaxHp;

    public virtual int Damage(KTableMonster.Entry monster, IRoomEntry room) => monster.Attack;

    public virtual float AttackIntervalPct(KTableMonster.Entry monster, IRoomEntry room) => 0;

    public virtual int GetMonster(Cell cell, int layer) => Map.GetMonster(cell, layer);

    /// <summary>What the monster of a cell leaves behind.</summary>
    public virtual List<GameItem>? GetMonsterDrop(Cell cell, int layer) => null;

    /// <summary>Reckons the hero's numbers anew from what he wears.</summary>
    public virtual void ReCalcHero() => CalcWith(this);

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

    /// <summary>The hero is down, and what was saved of this battle no longer counts.</summary>
    public virtual void OnPlayerDied() { }

    public virtual void OnPlayerRevive() => Statistics.ReviveCount++;

    public void OnSuperTime() => Statistics.SuperTimeCount++;

    public void IncreDeathCount() => Statistics.DeathCount++;

    public void SetLowestHp(float share) => Statistics.LowestHpPercent = Math.Min(Statistics.LowestHpPercent, share);

    /// <summary>The battle adapts to how the hero fares: a wave comes.</summary>
    public virtual void UpdateDynd() { }
}
