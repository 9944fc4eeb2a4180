using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// The one file on this device from which a battle goes on. It belongs to an account, and everything in it is checked,
/// because anybody can write it.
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

        /// <summary>The record knows nothing of this battle, so its entry was never paid.</summary>
        BATTLE_NOT_MATCH,
    }

    public static string BattleGameDataFileName => "snapshot.json";

    private static UserData Player => Host.Current.Service<UserData>();

    /// <summary>Writes a battle's state and answers the text of the whole file.</summary>
    public static string Save(GameMode mode, string raw)
    {
        var text = KProto.FormatEnumAsInt(new BattleSavePackage
        {
            Type = mode,
            RawJsonData = raw,
            Version = VERSION,
            UserId = Player.UserId,
            BattleUuid = Player.BattleUuid,
        });
        WriteSave(text);
        return text;
    }

    public static void WriteSave(string file)
    {
        if (file != "")
            KFileUtil.WriteXORString(BattleGameDataFileName, file, SnapshotKey);
    }

    /// <summary>Reads the file and rebuilds the battle.</summary>
    /// <param name="occasion">Why it is taken up: some battles only go on from a place of their own.</param>
    public static RestoreResult Restore(object occasion, out BattleGameData? data)
    {
        data = null;
        if (!Host.Current.Files.Exists(BattleGameDataFileName))
            return RestoreResult.FILE_NOT_FOUND;

        try
        {
            var text = KFileUtil.ReadXORString(BattleGameDataFileName, SnapshotKey, text => text);
            if (string.IsNullOrEmpty(text))
                return RestoreResult.JSON_NULL;

            var package = KProto.Parse<BattleSavePackage>(text);
            if (package.UserId != Player.UserId)
                return RestoreResult.USER_ID_NOT_MATCH;
            if (package.Version != VERSION)
                return RestoreResult.VERSION_NOT_MATCH;
            if (package.BattleUuid != Player.BattleUuid)
                return RestoreResult.BATTLE_NOT_MATCH;

            data = BattleGameData.NewEmptyData(package.Type)
                ?? throw new InvalidOperationException($"no battle of mode {package.Type} can go on.");
            data.LastSave = text;
            return data.Load(package.RawJsonData) && data.VerifyRestore(occasion) ? RestoreResult.OK : RestoreResult.LOAD_FAILED;
        }
        catch (Exception error)
        {
            Host.Current.Log.Error("battle", error);
            return RestoreResult.EXCEPTION;
        }
    }

    public static void ClearRestoreData() => Host.Current.Files.Delete(BattleGameDataFileName);
}
