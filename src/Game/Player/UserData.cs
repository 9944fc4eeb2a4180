using System.Numerics;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Net;
using Varrowmede.Platform;
using Varrowmede.Protocol;
using Varrowmede.Util;
using static Varrowmede.Platform.Tracking;

namespace Varrowmede.Player;

/// <summary>
/// The player's record with all rules that read and change it; nothing else writes it. The record lives in memory and
/// at the server: whatever changes it ends in <see cref="MarkDirty"/>, and a save follows within a second.
/// </summary>
public sealed partial class UserData : IHeroDataSource
{
    private PBUserData data = new();

    /// <summary>The record of whoever plays in the current host. Before the login it is that of nobody.</summary>
    public static UserData Current => Host.Current.Service<UserData>();

    /// <summary>Something changed that the server does not know yet.</summary>
    public event Action? OnDataDirty;

    /// <summary>
    /// A result, a reward or a purchase is in the record: nobody wants to lose it in the next second.
    /// </summary>
    public event Action? OnSaveAtOnce;

    /// <summary>The record was taken over from the server.</summary>
    public event Action? OnDataLoaded;

    /// <summary>Counts the changes of the record since the start, so that whoever shows it knows when to look again.</summary>
    public int Version { get; private set; }

    /// <summary>The account; empty before the first login.</summary>
    public string UserId { get; private set; } = "";

    /// <summary>The name that the player has chosen; empty until then.</summary>
    public string UserName
    {
        get => data.UserName;
        set
        {
            if (value == data.UserName)
                return;

            data.UserName = value;
            MarkDirty();
        }
    }

    /// <summary>A row of <c>head_portrait</c>; 0 until the player first looks at them.</summary>
    public int UserPortrait
    {
        get => data.UserPortrait;
        set
        {
            if (value == data.UserPortrait)
                return;

            data.UserPortrait = value;
            MarkDirty();
        }
    }

    public string UserNameOrUserId => data.UserName == "" ? UserId : data.UserName;

    /// <summary>When the account was made, in unix seconds.</summary>
    public long CreateTime => data.CreateTime;

    /// <summary>The client version for which the player was last asked whether he likes the game.</summary>
    public int RateVersion
    {
        get => data.RateVersion;
        set
        {
            data.RateVersion = value;
            MarkDirty();
        }
    }

    /// <summary>What he said then: 0 nothing yet, 1 yes, -1 no.</summary>
    public int RateState
    {
        get => data.RateState;
        set
        {
            data.RateState = value;
            MarkDirty();
        }
    }

    /// <summary>The news that the player has not seen yet, or null. The gifts that come along are his then.</summary>
    public KTableUpdateAnnouncement.Entry? TryTakeAnnouncementAwards(List<GameItem> rwds)
    {
        if (KTableManager.GetUpdateAnnouncement().Entries.LastOrDefault() is not { Show: not 0 } news
            || news.Id == data.UpdateAnnouncementId)
            return null;

        data.UpdateAnnouncementId = news.Id;
        GameItem.AddItemsTo(rwds, news.RewardId, news.RewardNum, id => KTableManager.GetItem().Has(id));
        WithFlyAnim(Vector3.Zero, manualPlay: true, action: player =>
            player.AddItems(rwds, ITEM_GAIN_REASON_ANNOUNCEMENT_REWARD));
        MarkDirty();
        return news;
    }

    /// <summary>Makes the record of a new player.</summary>
    public void Init()
    {
        data = new PBUserData { DataVersion = ProjectConfig.DATA_VERSION, GroupId = KRemoteConfigManager.GroupId };
        ResetCommands(lastSeqId: 0);
        InitCitadelData();
        InitItems();
        InitPlayer();
    }

    /// <summary>Works out what follows from the record and is not stored in it.</summary>
    public void InitRuntimeData()
    {
        ReCalcPlayerProperty();
        FindFragmentDropIncTarget();
    }

    /// <summary>
    /// Announces a change of the record. It counts for this device, so that the server can tell devices apart.
    /// </summary>
    public void MarkDirty()
    {
        var device = KPlatformUtils.GetAndroidId();
        verMap[device] = verMap.GetValueOrDefault(device) + 1;
        Version++;
        OnDataDirty?.Invoke();
    }
}
