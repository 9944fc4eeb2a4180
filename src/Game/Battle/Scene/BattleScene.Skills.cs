using System.Globalization;
using Varrowmede.Ability;
using Varrowmede.Ability.Passives;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <content>The skills that the hero has in this battle.</content>
public abstract partial class BattleScene
{
    private const float SecondsBetweenGains = 0.7f;

    /// <summary>Whoever has that much of his health would rather learn something.</summary>
    private const float WellEnough = 0.8f;

    private float lastPlayEffectTime = -SecondsBetweenGains;

    /// <summary>The hero was made anew and gets back what he had: nothing of it is a gain.</summary>
    public bool RestoringSkill { get; private set; }

    /// <summary>Seconds that the talent's skills have rested, by the way in which they are fired.</summary>
    public float[] TalentTimers { get; } = new float[3];

    /// <summary>When skills were last begun by a double tap, by their numbers. It outlives the hero's body.</summary>
    public Dictionary<int, float> DoubleTapTimes { get; } = [];

    /// <summary>Gives the hero a skill.</summary>
    /// <param name="recordHistroy">He keeps it when he is made anew.</param>
    public void AddSkill(int skid, bool recordHistroy, bool isRestore)
    {
        if (Res.LoadConfig(skid) is not { } config)
            return;

        Statistics.LevelEnterSkillGroup.Add(skid.ToString(CultureInfo.InvariantCulture));
        Host.Guard($"skill {skid}", () => config.Build(Player!));
        if (config.IsOneOff || !recordHistroy)
            return;

        BattleGameData.AddedRawSkills.Add(skid);
        if (!isRestore)
            PlayGainSkillEffect(skid);
    }

    /// <summary>Skills that nobody should be offered now: who is well needs no healing, and who fasts gets none.</summary>
    public IEnumerable<int> FindIdleSkills() => Player?.Life is { CurrentHpPercentage: < WellEnough } life && life.Foresee(life.MaxHp) > 0
        ? []
        : KTableManager.GetSkill().Entries.Where(skill => skill.ShowSkill == 0 && Res.LoadConfig(skill.Id) is CfgHeal)
            .Select(skill => skill.Id);

    /// <summary>The player has chosen a skill.</summary>
    public void OnSelectSkill(KTableSkill.Entry skill)
    {
        var gain = GameUtils.Localization(BattleGameData.GetSkillDesc(skill));
        AddSkill(skill.Id, recordHistroy: true, isRestore: false);
        GetEventComp().Send(BattleEvents.BattleTips.Create(GameUtils.Localization(skill.SkillName), gain));
    }

    /// <summary>The hero gains a skill and a lasting weakness.</summary>
    public void OnLifeExchangeSkill(int weakness, KTableSkill.Entry skill)
    {
        AddSkill(weakness, recordHistroy: true, isRestore: false);
        OnSelectSkill(skill);
    }

    /// <summary>The hero forgets a skill for another one. What it did to him ends by making him anew.</summary>
    public void OnSkillExchangeSkill(int lostId, KTableSkill.Entry skill)
    {
        BattleGameData.AddedRawSkills.Remove(lostId);
        StartRoutine(RecreatePlayer(() => OnSelectSkill(skill)));
    }

    /// <summary>Gives the hero what he has learned at home.</summary>
    public void AddTelendSkill(KTableTalent.Entry talent)
    {
        var soul = Player!.Soul as ITalentSoul;
        switch (talent.Mode)
        {
            case KTableTalent.ByItself:
                soul?.AddPassivitySkill(talent.TalentSkill, talent.Cd);
                break;
            case KTableTalent.OnFlick:
                soul?.AddJoystickCancleSkill(talent.TalentSkill, talent.Cd);
                break;
            case KTableTalent.OnDoubleTap:
                soul?.AddDoubleClickSkill(talent.TalentSkill, talent.Cd);
                break;
            default:
                AddSkill(talent.TalentSkill, recordHistroy: false, isRestore: true);
                break;
        }
    }

    /// <summary>Gives the hero, who was made anew, all that he has: equipment, his own skill, gained ones, talents.</summary>
    public virtual void RestoreSkills()
    {
        BattleGameData.ReCalcHero();
        var gained = BattleGameData.PrepareForSkillRestore();
        foreach (var skill in BattleGameData.GetOwnSkills())
            AddSkill(skill, recordHistroy: false, isRestore: true);
        RestoringSkill = true;
        foreach (var skill in gained)
            AddSkill(skill, recordHistroy: true, isRestore: true);
        if (BattleGameData.SelectedTalent is { } talent)
            AddTelendSkill(talent);

        RestoreTaskAbility();
        RestoringSkill = false;
        BattleGameData.ForgetIdleCounters();
    }

    /// <summary>The counters of a skill; for the hero's side they outlive the program.</summary>
    public SkillRunningData LoadSkillRunningData(BattleObject obj, int skillId) => obj.Camp == Camp.PLAYER
        ? BattleGameData.GetOrCreateSkillRunningData(skillId)
        : new SkillRunningData { Id = skillId };

    /// <summary>A skill is used up.</summary>
    public void ExpireRunningSkill(BattleObject obj, SkillRunningData data)
    {
        if (obj.Camp == Camp.PLAYER)
            BattleGameData.RemoveRunningSkill(data);
    }

    /// <summary>Shows that a skill was gained; several at once take turns.</summary>
    public void PlayGainSkillEffect(int skillId)
    {
        if (KTableManager.GetSkillByID(skillId) is not { SkillGainedEffect: not "" and var effect })
            return;

        var now = (float)Host.Time.Now;
        var delay = MathF.Max(0, lastPlayEffectTime + SecondsBetweenGains - now);
        lastPlayEffectTime = now + delay;
        this.Delay(delay, () => ShowAtHeroesFeet(effect, seconds: 2));
    }

    /// <summary>Gives the hero back what the floor's task has laid on him.</summary>
    protected virtual void RestoreTaskAbility() { }
}
