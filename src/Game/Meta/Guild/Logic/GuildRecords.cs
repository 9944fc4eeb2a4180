/*
 * Turns the server's guild, member and chat messages into names, numbers and localized texts,
 * through extension members on the message types. Many values sit in loosely typed protobuf
 * Structs, so the readers go through Number or Find, which give null for a missing key, and choose
 * their own fallback. Chat lines are also written to: the sync methods store the state of a help
 * request in the line's Extra, and GetHelpInfo reads the same keys back. Authors' names and
 * portraits come from the member cache of GuildLogic, the player's own id and power from
 * UserData.Current.
 */
using System.Globalization;
using Google.Protobuf.WellKnownTypes;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol.Api;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild.Logic;

/// <summary>What the server says of guilds, members and chat lines, as players read it.</summary>
public static class GuildRecords
{
    /// <summary>
    /// Read anew at each use, so it follows UserData.Current when another account takes its place.
    /// </summary>
    private static string PlayerId => UserData.Current.UserId;

    extension(GuildInfoSimple guild)
    {
        public static string GetJoinType(GuildJoinType type) => type switch
        {
            GuildJoinType.FORBIDDEN => GameUtils.Localization("TID_CODE_GUILD_TYPE_DENY"),
            GuildJoinType.AUTO => GameUtils.Localization("TID_CODE_GUILD_TYPE_AUTO"),
            GuildJoinType.AUDIT => GameUtils.Localization("TID_CODE_GUILD_TYPE_MANUAL"),
            _ => "",
        };

        // The message holds the type as a plain value, hence the cast; one that the switch does
        // not list gives an empty text.
        public string GetJoinType() => GuildInfoSimple.GetJoinType((GuildJoinType)guild.AllowJoin);

        // A member without a saved power adds 0, except the player, who adds his local power. LINQ
        // sums ints checked, so a total beyond the int range throws instead of wrapping.
        public int GetTotalPower() => guild.MemberInfo.Sum(member => member.GetPower());

        /// <summary>The sprite of the guild's badge.</summary>
        public string GetBadge() =>
            (KTableManager.GetHeadPortraitByID(guild.BadgeId) ?? KTableManager.GetHeadPortrait().GetEntryByType(KTableHeadPortrait.GUILD)[0])
            .IconResource;

        // Null when the player is not among the members that this message lists.
        public GuildMemberInfo? GetMyMemberInfo() => guild.MemberInfo.FirstOrDefault(member => member.UserId == PlayerId);
    }

    extension(GuildMemberInfo member)
    {
        public string ShownName => member.NickName == "" ? member.UserId : member.NickName;

        /// <summary>How long ago he was last there.</summary>
        public string GetLastLogin() => -member.GetLastLoginDuration() switch
        {
            < 60 => GameUtils.Localization("TID_CODE_GUILD_LOGIN_TIME_MIN"),
            < 3600 => GameUtils.Localization("TID_CODE_GUILD_LOGIN_TIME_HOUR"),
            < 86400 and var age => GameUtils.Localization("TID_CODE_GUILD_LOGIN_TIME_DAY", age / 3600),
            var age => GameUtils.Localization("TID_CODE_GUILD_LOGIN_TIME_DAYS", age / 86400),
        };

        /// <summary>Seconds from now to his last save, so mostly negative.</summary>
        public int GetLastLoginDuration() =>
            Number(Synced(member), "ss") is { } saved ? (int)(saved - TimeUtils.ServerTimestamp) : 0;

        // The avatar is a row number in digits. Text that is no number becomes 0, and when the
        // table has no such row, row 1 is shown, so row 1 has to exist.
        public string GetPortrait() => (KTableManager.GetHeadPortraitByID(ToNumber(member.Avatar))
            ?? KTableManager.GetHeadPortraitByID(1)!).IconResource;

        /// <summary>The player knows how strong he is before any saved record tells it.</summary>
        public int GetPower() =>
            (int)(Number(Synced(member), "ce") ?? (member.UserId == PlayerId ? UserData.Current.GetPlayerPower() : 0));

        // Level 1 stands in when the member has no synced record or the record has no numeric
        // level.
        public string GetMainBuildingLevel() =>
            GameUtils.Localization("TID_CODE_MEMBER_BUILDING_LEVEL_INFO", (int)(Number(Synced(member), "mbl") ?? 1));

        // Chapter and level are read from Info itself, not from its syncData; the dotted names are
        // single flat keys, not paths.
        public string GetProgress()
        {
            var chapter = Number(member.Info, "battleRecord.chapterReached");
            // A level means nothing without its chapter, so it is dropped when the chapter is
            // missing: a level of 4 alone shows 1 and 1, while chapter 3 alone shows 3 and 1.
            var level = chapter == null ? null : Number(member.Info, "battleRecord.chapterLevelReached");
            return GameUtils.Localization("TID_CODE_MEMBER_CHAPTER_PROGRESS_INFO", (int)(chapter ?? 1), (int)(level ?? 1));
        }
    }

    extension(GuildChatInfo line)
    {
        /// <summary>Notices bring the name of somebody whom nobody may know yet.</summary>
        public string NickName => Author(line)?.NickName ?? Find(line, "nick_name")?.StringValue ?? "";

        /// <summary>A row of <c>head_portrait</c>, or 0.</summary>
        public int Avatar => ToNumber(Author(line)?.Avatar);

        /// <summary>What a notice of the guild says.</summary>
        public string SystemMsg => NoticeOf(line) switch
        {
            GuildSystemChatType.MsgSystemGuildJoin => GameUtils.Localization("TID_CODE_NEW_MEMBER", line.NickName),
            GuildSystemChatType.MsgSystemGuildLeave => GameUtils.Localization("TID_CODE_MEMBER_QUIT", line.NickName),
            GuildSystemChatType.MsgSystemGuildKickOut => GameUtils.Localization("TID_CODE_CAPTAIN_BANISH", line.NickName),
            GuildSystemChatType.MsgSystemGuildNewLeader => GameUtils.Localization("TID_CODE_NEW_CAPTAIN", line.NickName),
            GuildSystemChatType.MsgSystemGetRareBuff
                when line.Extra.Fields.TryGetValue("nick_name", out var name)
                    && KTableManager.GetGuildDungeonEventByID(line.GetBuffId()) is { } card =>
                GameUtils.Localization("TID_CODE_GUILD_RARE_CARD", name.StringValue, GameUtils.Localization(card.Title)),
            _ => "",
        };

        // Takes over the server's state as a whole: is_supported is overwritten too, so this can
        // also clear a mark that MarkHelped has set.
        public void SyncHelpInfo(GuildSupportStatus status)
        {
            Write(line, status.SupportId, status.CurProgress, status.MaxProgress);
            if (line.Extra != null)
                line.Extra.Fields["is_supported"] = Value.ForBool(status.IsSupported);
        }

        public void SyncHelpInfoFromHelpReceiveChat(HelpInfo info)
        {
            // Progress changes whoever helped, but the mark is set only when the helper is the
            // player. Somebody else's help leaves an earlier mark standing.
            Write(line, info.helpId, info.currentProgress, info.maxProgress);
            if (info.helperUserId == PlayerId)
                line.MarkHelped();
        }

        // The result, not the id, tells whether the line names a request: without a numeric
        // support_id the id is 0 and the result false.
        public bool GetHelpId(out long id)
        {
            var stored = Number(line.Extra, "support_id");
            id = (int)(stored ?? 0);
            return stored != null;
        }

        /// <summary>The player has helped.</summary>
        public void MarkHelped() => line.Extra?.Fields["is_supported"] = Value.ForBool(true);

        // A line without the flag counts as not helped. Unlike GetHelpInfo, this does not look
        // into helper_list.
        public bool IsHelped() => Find(line, "is_supported")?.BoolValue ?? false;

        public bool IsNewGuildLeader() =>
            (int?)Number(line.Extra, "sysType") == (int)GuildSystemChatType.MsgSystemGuildNewLeader;

        /// <summary>The card of a notice, which comes as a number or as its digits; 0 when there is none.</summary>
        public int GetBuffId() => Find(line, "buff_id") switch
        {
            { KindCase: Value.KindOneofCase.StringValue } text => ToNumber(text.StringValue),
            { } number => (int)number.NumberValue,
            null => 0,
        };

        /// <param name="isSuccess">False when the line should name a request and does not.</param>
        public HelpInfo GetHelpInfo(out bool isSuccess)
        {
            // A line with no Extra at all is no failure: the caller gets an empty HelpInfo and
            // true. With an Extra but no numeric support_id, the value stays false.
            isSuccess = line.Extra == null;
            if (isSuccess || !line.GetHelpId(out var id))
                return new HelpInfo();

            isSuccess = true;
            // Missing progress counts as 0. The list of helpers is consulted only when
            // is_supported is present but false; without that key the player counts as not having
            // helped, even if the list names him.
            return new HelpInfo
            {
                helpId = id,
                currentProgress = (int)(Number(line.Extra, "cur_progress") ?? 0),
                maxProgress = (int)(Number(line.Extra, "max_progress") ?? 0),
                isHelped = Find(line, "is_supported") is { } flag && (flag.BoolValue
                    || (Find(line, "helper_list")?.ListValue?.Values.Any(helper => helper.StringValue == PlayerId) ?? false)),
                helperUserId = Find(line, "helper_user_id")?.StringValue,
            };
        }
    }

    /// <summary>
    /// Null as soon as one step is missing: no Info, no syncData key, or a value that is not a
    /// Struct.
    /// </summary>
    private static Struct? Synced(GuildMemberInfo member) => member.Info?.Fields.GetValueOrDefault("syncData")?.StructValue;

    /// <summary>
    /// Gives null for a value of another kind as well, so digits sent as a string are not read here
    /// and the caller's fallback applies.
    /// </summary>
    private static double? Number(Struct? data, string key) =>
        data?.Fields.GetValueOrDefault(key) is { KindCase: Value.KindOneofCase.NumberValue } value ? value.NumberValue : null;

    /// <summary>
    /// Returns the value whatever its kind. Reading it as another kind yields that kind's default,
    /// such as false or an empty string, and does not throw.
    /// </summary>
    private static Value? Find(GuildChatInfo line, string key) => line.Extra?.Fields.GetValueOrDefault(key);

    /// <summary>
    /// Only digits with an optional leading sign are accepted, independent of the device's culture:
    /// "12" gives 12, while null, "", "1.5" and numbers beyond the int range give 0.
    /// </summary>
    private static int ToNumber(string? digits) =>
        int.TryParse(digits, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>
    /// Null while the cache does not know the user or the logic is not there, so callers need a
    /// fallback.
    /// </summary>
    private static GuildMemberInfoSimple? Author(GuildChatInfo line) =>
        KGameRuntime.Instance.GetLogic<GuildLogic>()?.GetGuildMemberInfo(line.UserId);

    /// <summary>Numbers of the server may be a little off.</summary>
    private static GuildSystemChatType NoticeOf(GuildChatInfo line) => Number(line.Extra, "sysType") is { } type
        && Math.Abs(type - Math.Round(type)) < 0.01
            ? (GuildSystemChatType)(int)Math.Round(type)
            : GuildSystemChatType.MsgSystemBlank;

    private static void Write(GuildChatInfo line, long helpId, int progress, int maxProgress)
    {
        if (line.Extra == null)
            return;

        // Stored as numbers because Number, through which they are read back, ignores other kinds.
        line.Extra.Fields["support_id"] = Value.ForNumber(helpId);
        line.Extra.Fields["cur_progress"] = Value.ForNumber(progress);
        line.Extra.Fields["max_progress"] = Value.ForNumber(maxProgress);
    }
}
