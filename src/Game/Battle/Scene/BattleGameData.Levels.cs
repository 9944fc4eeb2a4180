using Varrowmede.Battle.Stats;
using Varrowmede.Data;

namespace Varrowmede.Battle.Scene;

/// <content>The hero's levels in this battle, where the mode has them.</content>
public abstract partial class BattleGameData
{
    public int PlayerLevel => BasicSerializedData.PlayerLevel;

    public int PlayerExp => BasicSerializedData.Exp;

    public int MaxPlayerLevel => GetInt(PName.LevelMaxAddition) + Chapter.PlayerMaxLevel;

    /// <summary>The part of the level that the player was last shown as done, 0 to 1.</summary>
    public float LastExpPercentage
    {
        get => BasicSerializedData.LastExpPercentage;
        set => BasicSerializedData.LastExpPercentage = value;
    }

    /// <summary>Experience that fills a level of the hero in this battle.</summary>
    public static int GetTargetExp(int level) => KTableManager.GetPlayerLevelUpByID(level)?.Exp ?? 0;

    /// <summary>The player has chosen a skill for each new level.</summary>
    public void OnSkillSelectionFinished(int level, int exp) =>
        (BasicSerializedData.PlayerLevel, BasicSerializedData.Exp) = (level, exp);
}
