/*
 * Pins down the wire format of the protocol messages, in JSON and in bytes, along with request
 * paths and the building of item lists. JSON is compared as text after Compact has removed the
 * layout, so the order of properties counts as well. Reading is tested more loosely than writing:
 * one reply has to be understood in several spellings. A change to a field name, field number or
 * default child message would show up here.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Game.Tests.Protocol;

public class MessageTests
{
    /// <summary>
    /// An empty player record is not an empty object: its child messages exist from the start and
    /// are written as {}, while plain fields at their default are left out.
    /// </summary>
    public static TheoryData<IMessage, string> Requests => new()
    {
        {
            new PBUserData(),
            """
            {"energy":{},"packageInfo":{},"citadel":{"daily":{}},"guildHelpInfos":{},"guildPrivate":{},"adRecord":{},
            "beginnerLoginRecord":{},"dailyMissionRecord":{},"summary":{}}
            """
        },
        {
            new FileV2
            {
                ProjectId = "varrowmede",
                VerMap = { ["device"] = 3 },
                Cmds = new FileCmds
                {
                    Commands =
                    {
                        new FileCmd
                        {
                            // The sequence number has 64 bits and is therefore quoted in JSON,
                            // unlike versionCode.
                            SeqId = 12, Field = "stackableItems.4.count", Value = "5",
                            ValueType = FileCmd.Types.FileCmdValueType.Integer, VersionCode = 35,
                        },
                    },
                },
            },
            """
            {"projectId":"varrowmede","verMap":{"device":3},"cmds":{"commands":[{"seqId":"12",
            "field":"stackableItems.4.count","value":"5","valueType":"Integer","versionCode":35}]}}
            """
        },
        {
            new LoginRequestV2
            {
                Credential = new Credential { DeviceId = "d", Partition = "Official" },
                CheckVersionUpdate = new LoginRequestV2.Types.CheckVersionUpdate
                {
                    Params = { ["native_version"] = "35" }, UpdateType = UpdateType.MustUpdate,
                },
            },
            """
            {"credential":{"deviceId":"d","partition":"Official"},
            "checkVersionUpdate":{"params":{"native_version":"35"},"updateType":"MUST_UPDATE"}}
            """
        },
    };

    [Theory]
    [MemberData(nameof(Requests))]
    public void Requests_name_their_enumerations_and_leave_out_defaults(IMessage message, string json)
    {
        Assert.Equal(Compact(json), Compact(KProto.Format(message)));
    }

    [Fact]
    public void A_battle_snapshot_numbers_its_enumerations_and_comes_back_the_same()
    {
        var battle = new BattleSerializedDataSimpleEvents();
        battle.ChapterData.EquipmentsOverride[1] = new GameItem(301, 1);
        // BasicData leads to the same object as ChapterData.BasicData, so the mode appears inside
        // chapterData in the JSON.
        battle.BasicData.Mode = GameMode.ChapterMaster;
        battle.EventData.Season = 1700000000;

        // Here the mode has to be the number 1001, where KProto.Format would write a name.
        var json = KProto.FormatEnumAsInt(battle);

        Assert.Equal(
            Compact("""
            {"chapterData":{"basicData":{"mode":1001,"statistics":{}},
            "equipmentsOverride":{"1":{"itemId":301,"count":1}}},
            "eventData":{"season":"1700000000"}}
            """),
            Compact(json));
        Assert.Equal(battle, KProto.Parse<BattleSerializedDataSimpleEvents>(json));
    }

    /// <summary>
    /// The forms differ in four ways: the error code by name or as 200, field names in camel or
    /// snake case, 64-bit numbers with or without quotes, and an unknown field that has to be
    /// skipped.
    /// </summary>
    [Theory]
    [InlineData("""{"errCode":"OK","serverTime":"1700000000","file":{"data":{"uaid":7}}}""")]
    [InlineData("""{"err_code":200,"server_time":1700000000,"file":{"data":{"update_announcement_id":7}}}""")]
    [InlineData("""{"errCode":200,"new":[{}],"serverTime":"1700000000","file":{"data":{"uaid":7,"energy":null}}}""")]
    public void A_login_reply_is_read_in_every_form_that_a_server_may_choose(string json)
    {
        var reply = KProto.Parse<LoginReplyV2>(json);

        Assert.Equal((ErrorCode.Ok, 1700000000UL), (reply.ErrCode, reply.ServerTime));
        // A null for energy counts as absent, so the record equals a new one with only the
        // announcement id set.
        Assert.Equal(new PBUserData { UpdateAnnouncementId = 7 }, reply.File.Data);
    }

    /// <summary>
    /// Each field is written as a tag, made of its number and wire type, followed by the value. For
    /// the errand, 08 03 is field 1 with 3, and 18 01 is field 3 with true. Renumbering a field
    /// changes these bytes and breaks exchange with stored data and servers.
    /// </summary>
    public static TheoryData<IMessage, string> Bytes => new()
    {
        { new UpdateAdjustReply { ErrCode = ErrorCode.Ok }, "08C801" },
        { new UnbindCredentialRequest { Credential = new Credential() }, "1A00" },
        { new GuildInfo { Extra = new Struct() }, "A20100" },
        { new GetTopGuildRankListRequest { RankId = "r", GuildId = "g" }, "0A01721A0167" },
        { new ProjectConfig { IdType = GenIdType.LongNum, UseLongIdForMail = true }, "F00102800201" },
        { new BattlePassQuest { Id = 3, Completed = true }, "08031801" },
    };

    [Theory]
    [MemberData(nameof(Bytes))]
    public void Fields_keep_their_numbers(IMessage message, string hex)
    {
        Assert.Equal(hex, Convert.ToHexString(message.ToByteArray()));
    }

    [Fact]
    public void A_guild_record_keeps_the_fields_of_a_newer_server()
    {
        // The first three bytes are the guild id "g". The others form a field that GuildInfoSimple
        // does not declare.
        var bytes = Convert.FromHexString("0A0167" + "920301" + "78");

        var guild = GuildInfoSimple.Parser.ParseFrom(bytes);

        Assert.Equal("g", guild.GuildId);
        // The unknown field has to survive both the cloning and the writing.
        Assert.Equal(bytes, guild.Clone().ToByteArray());
    }

    /// <summary>
    /// The path is found by type or from an instance. A V2 at the end of the type name does not
    /// show in the last part of the path.
    /// </summary>
    [Fact]
    public void Requests_know_their_path()
    {
        Assert.Equal("/v2/login/login", RequestPath.Of<LoginRequestV2>());
        Assert.Equal("/v2/account/unbind_credential", RequestPath.Of<UnbindCredentialRequest>());
        Assert.Equal("/v2/file/save_file", RequestPath.Of(new SaveFileRequestV2()));
    }

    [Fact]
    public void A_skipped_item_uses_up_its_count()
    {
        GameItem[] expected = [new(4, 10), new(2, 30)];

        // Ids and counts are paired by position. Id 0 is skipped together with its 20, so 2 still
        // gets 30.
        Assert.Equal(expected, GameItem.GenItems([4, 0, 2], [10, 20, 30], GameItem.NewStackable));

        var items = new List<GameItem>();
        // Here 9 is refused by the filter and 5 is dropped for its count of 0.
        GameItem.AddItemsTo(items, [4, 9, 2, 5], [10, 20, 30, 0], itemId => itemId != 9);
        Assert.Equal(expected, items);
    }

    /// <summary>
    /// Spaces inside values vanish too, on both sides of the comparison.
    /// </summary>
    private static string Compact(string json) => json.Replace(" ", "").ReplaceLineEndings("");
}
