using System.Collections;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Util;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene;

/// <content>Steps for modes where the hero rises by levels. Their scenes queue them around the fight.</content>
public abstract partial class BattleScene
{
    private const float SecondsToFillLevel = 0.4f;
    private const float SecondsBeforeFilling = 0.4f;
    private const float SecondsBetweenLevels = 0.2f;
    private const float SecondsOfFullBar = 2;

    /// <summary>A smaller part of a level is not worth showing.</summary>
    private const float SmallestGain = 0.01f;

    private Routine? hidesExp;

    /// <summary>
    /// A step after which the battle is saved. A battle that goes on leaves out what it has behind it; so a level must begin
    /// by saving that it is entered.
    /// </summary>
    protected IEnumerator SavePointFlow(SavePoint point, IEnumerator step)
    {
        if (BattleGameData.SavePointPassed(point))
            yield break;

        yield return step;
        BattleGameData.SaveHp(this);
        BattleGameData.Save(point);
    }

    /// <summary>Turns the hero's experience into levels, one after the other, and each level into a skill.</summary>
    protected IEnumerator LevelUp()
    {
        var data = BattleGameData;
        var (level, exp, max) = (data.PlayerLevel, data.PlayerExp, data.MaxPlayerLevel);
        if (level < max && (exp >= BattleGameData.GetTargetExp(level) || ShareOfLevel() > data.LastExpPercentage + SmallestGain))
        {
            ShowExp(level, data.LastExpPercentage);
            yield return Wait.Seconds(SecondsBeforeFilling);
            while (level < max && exp >= BattleGameData.GetTargetExp(level))
            {
                yield return FillExp(level, 1);
                exp -= BattleGameData.GetTargetExp(level);
                level++;
                if (level == data.Chapter.UniqueSkillDropMaxLevel)
                    UserData.AddChapterChallengeTimes(data.ChapterId);
                Player!.Life!.Heal((int)data.GetFloat(PName.LvUpLifeRecover));
                (Player.Soul as SoulPlayer)?.LvUp();
                yield return Wait.Seconds(SecondsBetweenLevels);
                ShowExp(level, level < max ? 0 : 1);
            }

            if (level < max)
                yield return FillExp(level, ShareOfLevel());
            HideExpLater();
        }

        yield return PauseIsClosed;
        var isTaught = false;
        PopUpSkillSelectDialog(BattleSkillDialog.Reason.LV_UP, level - data.PlayerLevel, () => isTaught = true, level);
        yield return Wait.Until(() => isTaught);
        data.OnSkillSelectionFinished(level, exp);

        float ShareOfLevel() => (float)exp / BattleGameData.GetTargetExp(level);
    }

    /// <summary>Lets the player choose so many skills, and then goes on.</summary>
    /// <param name="level">The level that the last one is for.</param>
    protected void PopUpSkillSelectDialog(BattleSkillDialog.Reason reason, int count, Action onFinished, int level)
    {
        if (Ui == null)
            onFinished();
        else
            Ui.PopUpSkillSelectDialog(reason, count, onFinished, level);
    }

    private void ListenToLevels() => GetEventComp().Listen<BattleEvents.PlayerLevelMaxUp>(rise =>
    {
        // who stood at the end of the way sees that it goes on
        if (RestoringSkill || BattleGameData.PlayerLevel != BattleGameData.MaxPlayerLevel - rise.level)
            return;

        ShowExp(BattleGameData.PlayerLevel, 0);
        HideExpLater();
    });

    private Wait FillExp(int level, float share)
    {
        var from = BattleGameData.LastExpPercentage;
        var fill = Tween.Of(from, share, (share - from) * SecondsToFillLevel, part => ShowExp(level, part), EaseType.Linear)
            .Run(this);
        return Wait.Until(() => fill.IsDone);
    }

    private void ShowExp(int level, float share)
    {
        hidesExp?.Stop();
        BattleGameData.LastExpPercentage = share;
        Ui?.ShowExp(level, BattleGameData.MaxPlayerLevel, share);
    }

    private void HideExpLater() => hidesExp = this.Delay(SecondsOfFullBar, () => Ui?.HideExp());
}
