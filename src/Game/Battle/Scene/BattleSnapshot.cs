using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// The one file on this device from which a battle goes on, and one that keeps the end of a battle until its result is
/// recorded. They belong to an account, and everything in them is checked, because anybody can write them.
/// </summary>
public static class BattleSnapshot
{
    public const int VERSION = 2;

    /// <summary>Below 1024, so that it never breaks a pair of characters.</summary>
    private const int SnapshotKey = 419;

    public enum RestoreResult
    {
        OK,
        FILE_NOT_FOUND,
        JSON_NULL,
        USER_ID_NOT_MATCH,
        VERSION_NOT_MATCH,
        LOAD_FAILED,
        EXCEPTION,

        /// <summary>The record knows nothing of this battle, so its entry was never paid, or it has its result.</summary>
        BATTLE_NOT_MATCH,

        /// <summary>It waits for a better moment.</summary>
        OTHER_OCCASION,

        /// <summary>The battle is over. Only its result is missing.</summary>
        BATTLE_OVER,
    }

    public static string BattleGameDataFileName => "snapshot.json";

    public static string EndingFileName => "ending.json";

    private static UserData Player => UserData.Current;

    /// <summary>Writes a battle's state and answers the text of the whole file.</summary>
    public static string Save(GameMode mode, string raw)
    {
        if (raw == "")
            return "";

        var text = KProto.FormatEnumAsInt(Pack(mode, raw));
        WriteSave(text);
        return text;
    }

    public static void WriteSave(string file)
    {
        if (file != "")
            KFileUtil.WriteXORString(BattleGameDataFileName, file, SnapshotKey);
    }

    /// <summary>Keeps the last state of a battle. It counts before the saved one.</summary>
    public static void SaveEnding(GameMode mode, string raw, bool won)
    {
        if (raw == "")
            return;

        var package = Pack(mode, raw);
        (package.Won, package.Revives) = (won, Player.BattleRevives);
        KFileUtil.WriteXORString(EndingFileName, KProto.FormatEnumAsInt(package), SnapshotKey);
    }

    /// <summary>Reads the files and rebuilds the battle.</summary>
    /// <param name="occasion">Why it is taken up: some battles only go on from a place of their own.</param>
    /// <param name="data">The battle, also when it is too late for it to go on.</param>
    public static RestoreResult Restore(object occasion, out BattleGameData? data)
    {
        var ending = Restore(EndingFileName, occasion, isOver: true, out data);
        return ending == RestoreResult.BATTLE_OVER
            ? ending
            : Restore(BattleGameDataFileName, occasion, isOver: false, out data);
    }

    /// <summary>There is nothing that could go on.</summary>
    public static void ClearSave() => Host.Current.Files.Delete(BattleGameDataFileName);

    /// <summary>The hero has got up again, so nothing has ended.</summary>
    public static void ClearEnding() => Host.Current.Files.Delete(EndingFileName);

    /// <summary>Gives the battle up, whatever it has brought.</summary>
    public static void ClearRestoreData()
    {
        ClearSave();
        ClearEnding();
    }

    /// <summary>The text of a whole file, as <see cref="Save"/> answers it.</summary>
    internal static string? Read(string file) => KFileUtil.ReadXORString(file, SnapshotKey, text => text);

    /// <summary>A guild's battle goes on when the guild is known to be the same, and no other battle does then.</summary>
    private static bool IsOccasionOf(GameMode mode, object occasion, bool isOver) =>
        occasion is GameEvents.EventTryRestoreDungeonBattle
            ? mode == GameMode.Dungeon
            : mode != GameMode.Dungeon || isOver || !ProjectConfig.IsOpen(OpenParts.Guild);

    private static BattleSavePackage Pack(GameMode mode, string raw) => new()
    {
        Type = mode,
        RawJsonData = raw,
        Version = VERSION,
        UserId = Player.UserId,
        BattleUuid = Player.BattleUuid,
    };

    private static RestoreResult Restore(string file, object occasion, bool isOver, out BattleGameData? data)
    {
        data = null;
        if (!Host.Current.Files.Exists(file))
            return RestoreResult.FILE_NOT_FOUND;

        try
        {
            var text = Read(file);
            if (string.IsNullOrEmpty(text))
                return RestoreResult.JSON_NULL;

            var package = KProto.Parse<BattleSavePackage>(text);
            if (package.UserId != Player.UserId)
                return RestoreResult.USER_ID_NOT_MATCH;
            if (package.Version != VERSION)
                return RestoreResult.VERSION_NOT_MATCH;

            // who has paid to stand up goes on, even if nobody saw him standing
            if (!Player.IsBattleOpen(package.BattleUuid) || (isOver && package.Revives != Player.BattleRevives))
                return RestoreResult.BATTLE_NOT_MATCH;

            if (!IsOccasionOf(package.Type, occasion, isOver))
                return RestoreResult.OTHER_OCCASION;

            data = BattleGameData.NewEmptyData(package.Type)
                ?? throw new InvalidOperationException($"no battle of mode {package.Type} can go on.");
            (data.LastSave, data.IsWon) = (text, package.Won);
            if (!data.Load(package.RawJsonData, isOver))
            {
                data = null;
                return RestoreResult.LOAD_FAILED;
            }

            return isOver ? RestoreResult.BATTLE_OVER
                : data.VerifyRestore(occasion) ? RestoreResult.OK
                : RestoreResult.LOAD_FAILED;
        }
        catch (Exception error)
        {
            Host.Current.Log.Error("battle", error);
            return RestoreResult.EXCEPTION;
        }
    }
}
