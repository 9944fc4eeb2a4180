using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>Takes turns at the lottery. The free one costs a film.</summary>
public sealed class DrawLotteryButton : View
{
    /// <summary>The price.</summary>
    public required Text content;

    /// <summary>What it is paid with.</summary>
    public required Image icon;

    private KTableLottery.Entry entry = null!;
    private bool free;
    private int count;
    private int costGem;
    private Action<List<GameItem>, bool, bool> callback = null!;
    private bool forIntro;
    private long filmBegan;

    private static UserData Player => UserData.Current;

    private KGameEventComponent Events => KGameEventComponent.Create(Node);

    /// <param name="callback">Hears what was drawn, whether it was free, and whether it went by mail.</param>
    public void Init(
        KTableLottery.Entry entry, bool free, int count, int costGem, Action<List<GameItem>, bool, bool> callback)
    {
        (this.entry, this.free, this.count, this.costGem, this.callback) = (entry, free, count, costGem, callback);
        GameUtils.SetListener(Node.Get<Button>()!, OnBtnClick);
    }

    /// <summary>For the lesson about the lottery: the turn costs no film, and brings the hero's first weapon.</summary>
    public void PrepareForIntro(bool isIntro)
    {
        forIntro = isIntro;
        icon.Node.SetActive(!isIntro);
    }

    protected override void OnCreate() => Events.Listen<GameEvents.OnRewardedVideoAdClosed>(film =>
    {
        if (!free || film is not { slot: RvSlot.LOTTERY, isRewarded: true })
            return;

        // it may have run over the reset hour, and the new day has a turn of its own
        Player.Lottery.ResetFreeLotteryTimestamp(filmBegan);
        OnDrawLottery();
    });

    private void OnBtnClick()
    {
        if (forIntro)
        {
            DrawFirstWeapon();
        }
        else if (free)
        {
            filmBegan = UserData.ServerTs;
            Events.Send(GameEvents.ShowRv.Create(RvSlot.LOTTERY));
            Tracking.AdRewardVideo(
                Player.BattleUuid, Tracking.AdRewardVideoReason.VIDEO_LOTTERY, Tracking.AdRewardVideoPlayerClick.PLAY);
        }
        else
        {
            OnDrawLottery();
        }
    }

    private void OnDrawLottery() => Events.Send(GameEvents.DrawLottery.Create(entry, free, count, costGem, callback));

    private void DrawFirstWeapon()
    {
        var weapon = KTableManager.GetHeroByID(Player.HeroId)!.FirstChestWeapon;
        var items = new List<GameItem> { new(weapon, 1) };
        Player.Lottery.ResetFreeLotteryTimestamp();
        var result = Player.Lottery.DrawLottery(0, items, Tracking.LotteryType.VIDEO);
        callback(items, free, result.Is(DrawLotteryResultCode.STORAGE_FULL));
    }
}
