using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>What hangs over a character: his name from afar, and what he says to whom comes near.</summary>
[Layout("npc/bubble")]
public sealed class NpcBubbleRL : NpcSign
{
    private const float ShowTime = 2;

    public required Node nodeName, nodeTalk, nodeConsumeTips, taskTips, talkKey;
    public required Text txtTalk, txtCostCoin;

    private KTableNpc.Entry npcEntry = null!;
    private BattleGameDataRL battle = null!;
    private int talkIndex;
    private float tipSeconds;

    private bool IsPaid => npcEntry.NPCTypeReadable is NPCTypeReadable.GAMBLER_DROP or NPCTypeReadable.GASHAPON_MACHINE;

    public void Init(BattleObject owner, KTableNpc.Entry npc, BattleGameDataRL run)
    {
        (npcEntry, battle) = (npc, run);
        var isWayOut = npc.NPCTypeReadable is NPCTypeReadable.PORTAL_LAYER or NPCTypeReadable.PORTAL_CHAPTER;
        var nextFloor = run is BattleGameDataBeginner ? 1 : run.TerrainEntry.Floor + 1;
        Hang(owner, isWayOut, npc.Title, GameUtils.Localization(run.Chapter.ChapterName), nextFloor);
        UpdateTalkText(0);
        ChangeBubbleState(showBubble: false);

        var events = KGameEventComponent.Create(Node);
        events.Listen<BattleEvents.OnShowNpcInteractiveBtn>(offer => ChangeBubbleState(offer.entry == npcEntry));
        events.Listen<BattleEvents.OnHideNpcInteractiveBtn>(() => ChangeBubbleState(showBubble: false));
        talkKey.SetActive(npc.NPCTypeReadable != NPCTypeReadable.STORY_RADIO);
        if (npc.NPCTypeReadable == NPCTypeReadable.STORY_RADIO)
            events.Listen<BattleEvents.PlayerEnterAny>(meeting => Broadcast(meeting.ability.Owner));
        if (npc.NPCTypeReadable == NPCTypeReadable.GAMBLER_DROP)
            events.Listen<BattleEvents.OnChangeNpcModel>(() => UpdateTalkText(1));
        if (IsPaid)
            events.Listen<BattleEvents.OnConsumeRewardsByNpc>(payment => RefreshWeaponTips(payment.costCoinNum));
    }

    public void ChangeBubbleState(bool showBubble)
    {
        var hasTask = npcEntry.NPCTypeReadable == NPCTypeReadable.MAP_TASK;
        nodeTalk.SetActive(showBubble && npcEntry.NpcTalk[talkIndex] != "");
        taskTips.SetActive(!showBubble && hasTask);
        nodeName.SetActive(!showBubble && !hasTask);
    }

    public void UpdateTalkText(int index)
    {
        talkIndex = index;
        if (npcEntry.NpcTalk[index] is not (not "" and var line))
            return;

        var price = npcEntry.NPCTypeReadable == NPCTypeReadable.GAMBLER_DROP
            ? KTableUtil.GameConfigRl.WishPrice
            : KTableUtil.GameConfigRl.GachaPrice;
        var isTooPoor = npcEntry.NPCTypeReadable == NPCTypeReadable.GASHAPON_MACHINE && battle.GetBattleCoin() < price;
        KLocalizeLabel.SetText(txtTalk, isTooPoor ? "TID_CODE_TURNTABLE_LACK_COIN" : line, price);
    }

    /// <summary>A radio can't be spoken to. It always has something to say.</summary>
    private void Broadcast(BattleObject met)
    {
        if (met != Figure)
            return;

        KAudio.Instance.PlaySound(npcEntry.Sound);
        txtTalk.Value = KTableManager.GetLoadingTips().AnyTip();
        ChangeBubbleState(showBubble: true);
    }

    /// <summary>Tells for a moment what was paid. The next payment takes its place.</summary>
    public void RefreshWeaponTips(int costNum)
    {
        txtCostCoin.Value = $"-{costNum}";
        tipSeconds = ShowTime;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsSeen)
            tipSeconds -= Clock.Step;
        nodeConsumeTips.SetActive(tipSeconds > 0);
    }
}
