using System.Text.RegularExpressions;
using Varrowmede.Player.Saving;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;

namespace Varrowmede.Player;

// A save carries the whole record and, as a log, every change of the currencies and goods that are worth one.
public sealed partial class UserData
{
    private const int CMD_TIMESTAMP_BASE = 1583216600;

    private static readonly FieldPath StackableItems = FieldPath.Record[nameof(PBUserData.StackableItems)];

    private readonly Queue<FileCmd> cmdQueue = [];

    /// <summary>The changes made so far, by device.</summary>
    private readonly Dictionary<string, uint> verMap = [];

    /// <summary>The number of the next command.</summary>
    private ulong cmdSeq = 1;

    /// <summary>The server's time in unix seconds.</summary>
    public static long ServerTs => TimeUtils.ServerTimestamp;

    /// <summary>Ties the commands of one operation together. Read it once, before the first change.</summary>
    private ulong NewGroup => cmdSeq + 1;

    /// <summary>
    /// Takes over what a login brought: the account's record, or a new one for a new player. A reply without an
    /// account, or with a file but no record in it, is no login: false, and nothing changes.
    /// </summary>
    public bool Merge(LoginReplyV2 reply)
    {
        if (reply.Account == null || reply.File is { Data: null })
            return false;

        // icons of rewards that belong to the record before
        pendingAnim.Clear();
        IsResBarAnimNeedDelay = false;
        verMap.Clear();
        if (reply.File is { } file)
        {
            foreach (var (device, version) in file.VerMap)
                verMap[device] = version;
            ResetCommands(file.SeqId);
            data = file.Data;
        }
        else
        {
            Init();
            verMap.Clear();
        }

        SetUserId(reply.Account.Id);
        if (data.CreateTime == 0)
            data.CreateTime = ServerTs;
        Validate();
        InitRuntimeData();
        Version++;
        OnDataLoaded?.Invoke();
        return true;
    }

    /// <summary>
    /// Puts everything that the server needs into a file, behind the commands of an earlier save that got no answer.
    /// The log is empty afterwards.
    /// </summary>
    public void FillData(FileV2 file)
    {
        file.UserId = UserId;
        file.Data = data.Clone();
        file.Cmds ??= new FileCmds();
        if (file.Cmds.Commands.Count + cmdQueue.Count == 0)
            PushCmd(StackableItems.Key(Currency.GEM)[nameof(GameItemInternal.Count)].Increase(0, "placeholder"));

        file.Cmds.Commands.Add(cmdQueue);
        cmdQueue.Clear();
        foreach (var (device, version) in verMap)
            file.VerMap[device] = version;
    }

    /// <summary>What a save would store now, for developers. It changes nothing.</summary>
    public FileV2 DebugSave()
    {
        var file = new FileV2 { SeqId = cmdSeq - 1, Data = data.Clone() };
        foreach (var (device, version) in verMap)
            file.VerMap[device] = version + 1;
        return file;
    }

    /// <summary>
    /// Only counts of items whose id begins with 1 to 4 are logged: what the player keeps, without energy.
    /// </summary>
    private static bool FieldNeedCheck(FileCmd command) => LoggedField().IsMatch(command.Field);

    [GeneratedRegex(@"^stackableItems\.[1-4]")]
    private static partial Regex LoggedField();

    /// <summary>Logs a change if it is worth it, and marks the record in any case.</summary>
    private void PushCmd(FileCmd command)
    {
        if (FieldNeedCheck(command))
        {
            command.SeqId = cmdSeq++;
            command.ActionTs = ServerTs - CMD_TIMESTAMP_BASE;
            cmdQueue.Enqueue(command);
        }

        MarkDirty();
    }

    private void ResetCommands(ulong lastSeqId)
    {
        cmdQueue.Clear();
        cmdSeq = lastSeqId + 1;
    }

    private void SetUserId(string userId)
    {
        if (UserId == userId)
            return;

        UserId = userId;
        MarkDirty();
    }
}
