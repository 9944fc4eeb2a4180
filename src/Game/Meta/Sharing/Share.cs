/*
 * Opens the share dialog for each kind of occasion, picks the one that fits a won battle, and
 * builds the link that goes with it. Find only returns the action that opens the dialog, so the
 * caller decides when it runs. The dialog calls back into LinkTo with its share row and the same
 * arguments it was opened with.
 */
using System.Net;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Sharing;

/// <summary>Opens the picture of an occasion, for players to show to others.</summary>
public static class Share
{
    /// <summary>
    /// These strings are looked up as ids in the share table and parsed as tracking reasons, and
    /// LinkTo chooses by them, so a change must fit all three.
    /// </summary>
    public const string share_normal = "normal";
    public const string share_first_clear = "first_clear";
    public const string share_new_record = "new_record";
    public const string share_low_hp = "low_hp";
    public const string share_full_hp = "full_hp";
    public const string share_all_clear = "all_clear";

    public static void Normal() => new MainCommonShareDialog(share_normal).Open();

    public static void FirstClear(int chapterId, Action? onClose = null) =>
        new MainCommonShareDialog(share_first_clear, onClose, chapterId).Open();

    /// <summary>
    /// The order counts: the dialog and LinkTo both read the chapter at index 0 and the floor at
    /// index 1.
    /// </summary>
    public static void NewRecord(int chapterId, int floor, Action? onClose = null) =>
        new MainCommonShareDialog(share_new_record, onClose, chapterId, floor).Open();

    public static void LowHP(int chapterId, Action? onClose = null) =>
        new MainCommonShareDialog(share_low_hp, onClose, chapterId).Open();

    public static void FullHp(int chapterId, Action? onClose = null) =>
        new MainCommonShareDialog(share_full_hp, onClose, chapterId).Open();

    public static void AllClear(Action? onClose = null) => new MainCommonShareDialog(share_all_clear, onClose).Open();

    /// <summary>The picture that a chapter ends with, or null: in runs, only one that was won before.</summary>
    /// <param name="onClose">What follows it.</param>
    public static Action? Find(BattleScene battle, GameClearInfo info, Action onClose)
    {
        if (!info.IsWon)
            return null;

        // Life is null when the battle has no player; isClean is then false, and the full-health
        // test below never reads it.
        var (data, life) = (battle.BattleGameData, battle.Player?.Life);
        var (isFirst, isLast) = (info.Result == GameClearResult.NEW_RECORD_CHAPTER, info.Result == GameClearResult.NEW_RECORD_CHAPTER_ALL);
        var isByDay = data.GameMode == GameMode.ChapterNormal;
        var isByNight = data.GameMode == GameMode.ChapterMaster;
        // A win without a death, where the chapter was cleared before. In ChapterMaster a first or
        // last new record counts as well, because the two occasions for those belong to
        // ChapterNormal alone.
        var isClean = data.Statistics.DeathCount == 0 && life != null
            && (info.Result == GameClearResult.CHAPTER_CLEAR || (isByNight && (isFirst || isLast)));
        (string Kind, bool Applies, Action Open)[] occasions =
        [
            (share_all_clear, isByDay && isLast, () => AllClear(onClose)),
            (share_first_clear, isByDay && isFirst, () => FirstClear(data.ChapterId, onClose)),
            (share_low_hp, isClean && data.Statistics.LowestHpPercent < KTableUtil.BattleConfig.LowHpRatio, () =>
                LowHP(data.ChapterId, onClose)),
            (share_full_hp, isClean && life!.CurrentHp == life.MaxHp, () => FullHp(data.ChapterId, onClose)),
        ];
        // The lowest Order wins, and occasions that share it stay together: with orders 3, 1 and
        // 1, the two with 1 remain. A kind without a table row comes last. If none applies, MinBy
        // gives null, and so does Find.
        var best = occasions.Where(occasion => occasion.Applies)
            .GroupBy(occasion => KTableManager.GetShareByID(occasion.Kind)?.Order ?? int.MaxValue)
            .MinBy(equal => equal.Key)?.ToList();
        // Chance decides between equals, so both pictures get their turn.
        return best?[GameUtils.Rng.Next(best.Count)].Open;
    }

    /// <summary>The page that tells of an occasion; none without a site.</summary>
    internal static string LinkTo(KTableShare.Entry row, string language, int[] arguments)
    {
        if (ProjectConfig.SERVER_SHARE == "")
            return "";

        // The id is taken from the row and not from the wish, so a kind that fell back to the
        // normal row links to the normal page. For low_hp and the language EN the link ends in
        // /low_hp/en.
        var link = $"{ProjectConfig.SERVER_SHARE}/varrowmede/{row.Id}/{language.ToLowerInvariant()}";
        // Translated words may hold spaces or signs such as &, which would break the query unless
        // encoded. The title brings the question mark, so it must come before the text.
        var title = $"?tps={WebUtility.UrlEncode(GameUtils.Localization(row.Title))}";
        var text = $"&dps={WebUtility.UrlEncode(GameUtils.Localization(row.Desc))}";
        // A new record needs both arguments, or the index fails. Chapter 3 and floor 12 give
        // num=12 and num2=3, the floor first.
        return row.Id switch
        {
            share_normal => link,
            share_all_clear => link + title,
            share_new_record => $"{link}{title}{text}&num={arguments[1]}&num2={arguments[0]}",
            _ => link + title + text,
        };
    }
}
