using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Player.Saving;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using static Varrowmede.Protocol.Api.Credential.Types;
using ProjectConfig = Varrowmede.Util.ProjectConfig;

namespace Varrowmede.Tools;

/// <summary>
/// Speaks to a game server by hand, without a game: logs in, saves a record, and saves again with one change at a time. It
/// keeps a record of its own, and tells every answer.
/// </summary>
public sealed class KLab(Action<string> tell)
{
    private const int Timeout = 30;
    private const string Device = "test_device";
    private const string DataId = "1";

    private readonly string deviceId = KPlatformUtils.GenUUID(20);
    private ulong cmdSeq;
    private int cmd3BuildingPos;
    private int cmd4BuildingPos;

    /// <summary>The record that the next save sends.</summary>
    public PBUserData Data { get; } = new();

    /// <summary>The account; empty before the first login.</summary>
    public string UserId { get; private set; } = "";

    private static FieldPath CmdIs => FieldPath.Record;

    private static FieldPath Coins => CmdIs[nameof(PBUserData.StackableItems)].Key(0)[nameof(GameItemInternal.Count)];

    private static FieldPath Buildings => CmdIs[nameof(PBUserData.Citadel)][nameof(CitadelData.Buildings)];

    private GameItemInternal Stack
    {
        get
        {
            if (!Data.StackableItems.TryGetValue(0, out var stack))
                Data.StackableItems[0] = stack = new GameItemInternal();
            return stack;
        }
    }

    /// <summary>Logs in as this device, and answers what the server has of it; null when it refuses.</summary>
    public async Task<LoginReplyV2?> Login()
    {
        var login = new LoginRequestV2
        {
            Credential = new Credential { Type = CredentialType.Device, DeviceId = deviceId },
            FileDataId = DataId,
            ProjectId = ProjectConfig.K_PROJECT_ID,
        };
        var (reply, request) = await Network.DoRequest<LoginReplyV2>(
            RequestPath.Of(login), KProto.FormatEnumAsInt(login), withToken: false, Timeout);
        if (reply is not { ErrCode: ErrorCode.Ok })
        {
            tell($"login: {reply?.ErrCode.ToString() ?? request.Text}");
            return null;
        }

        // the answer itself holds the token, which nobody else shall read
        (UserId, Network.SessionToken) = (reply.Account.Id, reply.SessionToken);
        tell($"login: {UserId}");
        return reply;
    }

    /// <summary>Saves the whole record.</summary>
    public Task<bool> Save()
    {
        Data.UserName = UserId;
        return Send("save", version: 1, cmds: null);
    }

    public Task<bool> Cmd()
    {
        Stack.Count += 123;
        return TestCmd("increase", Coins.Increase(123, "rv_reward,item,0,123", 1));
    }

    public Task<bool> Cmd2()
    {
        Stack.Count = 321;
        return TestCmd("update", Coins.Update(321, "some_action,item,0,321", 2));
    }

    public Task<bool> Cmd3()
    {
        var building = new BuildingData { Id = 1, Pos = 10, Level = 1, Type = 1 };
        Citadel.Buildings[++cmd3BuildingPos] = building;
        return TestCmd("insert", Buildings.InsertValueByKey(cmd3BuildingPos, building, $"cmd3,{cmd3BuildingPos}", cmdSeq + 1));
    }

    public Task<bool> Cmd4()
    {
        Citadel.Buildings.Remove(++cmd4BuildingPos);
        return TestCmd("delete", Buildings.DeleteValueByKey(cmd4BuildingPos, $"cmd4,{cmd4BuildingPos}", cmdSeq + 1));
    }

    /// <summary>The same, by the place of the entry itself.</summary>
    public Task<bool> Cmd4_2()
    {
        Citadel.Buildings.Remove(++cmd4BuildingPos);
        return TestCmd("delete 2", Buildings.Key(cmd4BuildingPos).Delete($"cmd4_2,{cmd4BuildingPos}", cmdSeq + 1));
    }

    /// <summary>The command says something else than the record. The record counts.</summary>
    public Task<bool> CmdFail()
    {
        Stack.Count = 222;
        return TestCmd("cheat", Coins.Update(111, "some_action,item,0,321", 2));
    }

    private CitadelData Citadel => Data.Citadel ??= new CitadelData();

    private Task<bool> TestCmd(string name, FileCmd command)
    {
        command.SeqId = ++cmdSeq;
        return Send(name, (uint)cmdSeq + 1000, new FileCmds { Commands = { command } });
    }

    private async Task<bool> Send(string name, uint version, FileCmds? cmds)
    {
        if (UserId == "")
        {
            tell($"{name}: log in first");
            return false;
        }

        var file = new FileV2
        {
            ProjectId = ProjectConfig.K_PROJECT_ID, UserId = UserId, DataId = DataId, Data = Data, Cmds = cmds,
            VerMap = { [Device] = version },
        };
        var (reply, request) = await Network.DoRequest<SaveFileReplyV2>(new SaveFileRequestV2 { Files = { file } }, Timeout);
        tell($"{name}: {KProto.FormatEnumAsInt(cmds ?? new FileCmds())} {request.Text}");
        return reply is { ErrCode: ErrorCode.Ok };
    }
}
