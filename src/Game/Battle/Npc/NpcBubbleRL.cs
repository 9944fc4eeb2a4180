/*
 * Hangs a sign over a character and switches it between his name, a task hint and his talk. Init
 * has to run first, because the other methods read the table entry and the run that it stores.
 * After that battle events drive the sign: they open or close the talk through ChangeBubbleState,
 * pick another line through UpdateTalkText, or start the payment tip. OnUpdate runs that tip down,
 * moves an open talk to where it hides least, and ends a radio's talk, for which no event is heard
 * here.
 */
using System.Numerics;
using Varrowmede.Ability;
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

    /// <summary>So far to either side of him it would lie over whoever stands behind him.</summary>
    private const float HalfBubble = 3.2f;
    /// <summary>
    /// Used twice: as the distance of a lowered talk from the feet, and as that of the arrow from
    /// the edge of the talk.
    /// </summary>
    private const float ArrowGap = 36;

    public required Node nodeName, nodeTalk, nodeConsumeTips, taskTips, talkKey;
    public required Rect talkArrow;
    public required Text txtTalk, txtCostCoin;

    private KTableNpc.Entry npcEntry = null!;
    private BattleGameDataRL battle = null!;
    /// <summary>
    /// The line whose emptiness ChangeBubbleState checks. UpdateTalkText sets it, even when that
    /// line is empty.
    /// </summary>
    private int talkIndex;
    private float tipSeconds;

    /// <summary>It can't be spoken to. It always has something to say.</summary>
    private bool IsRadio => npcEntry.NPCTypeReadable == NPCTypeReadable.STORY_RADIO;

    private bool IsPaid => npcEntry.NPCTypeReadable is NPCTypeReadable.GAMBLER_DROP or NPCTypeReadable.GASHAPON_MACHINE;

    public void Init(BattleObject owner, KTableNpc.Entry npc, BattleGameDataRL run)
    {
        (npcEntry, battle) = (npc, run);
        var isWayOut = npc.NPCTypeReadable is NPCTypeReadable.PORTAL_LAYER or NPCTypeReadable.PORTAL_CHAPTER;
        // Handed to the title as its second argument, after the chapter's name: on floor 3 it is
        // 4, in a beginner's run 1.
        var nextFloor = run is BattleGameDataBeginner ? 1 : run.TerrainEntry.Floor + 1;
        Hang(owner, isWayOut, npc.Title, GameUtils.Localization(run.Chapter.ChapterName), nextFloor);
        UpdateTalkText(0);
        ChangeBubbleState(showBubble: false);

        var events = KGameEventComponent.Create(Node);
        talkKey.SetActive(!IsRadio);
        if (IsRadio)
        {
            // The event tells of any meeting in the battle; Broadcast picks out those with this
            // character.
            events.Listen<BattleEvents.PlayerEnterAny>(meeting => Broadcast(meeting.ability.Owner));
        }
        else
        {
            // whose gift is taken has no more to offer
            events.Listen<BattleEvents.OnShowNpcInteractiveBtn>(offer =>
                ChangeBubbleState(offer.entry == npcEntry && !(npc.GivesOnce && run.IsNPCTriggered(npc.Id))));
            // Carries no entry, so it closes the talk whoever the button belonged to. An offer of
            // another entry closes it too, as the comparison above is then false.
            events.Listen<BattleEvents.OnHideNpcInteractiveBtn>(() => ChangeBubbleState(showBubble: false));
        }

        if (npc.NPCTypeReadable == NPCTypeReadable.GAMBLER_DROP)
            events.Listen<BattleEvents.OnChangeNpcModel>(() => UpdateTalkText(1));
        if (IsPaid)
            events.Listen<BattleEvents.OnConsumeRewardsByNpc>(payment => RefreshWeaponTips(payment.costCoinNum));
    }

    /// <summary>
    /// At most one of the three nodes is on. With showBubble and an empty line all are off, the
    /// name included. A radio also needs a line that isn't empty, although Broadcast puts a loading
    /// tip in its place.
    /// </summary>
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
        // Judged only when this method is called, so coins won or spent later change nothing until
        // the next call. Exactly the price is enough.
        var isTooPoor = npcEntry.NPCTypeReadable == NPCTypeReadable.GASHAPON_MACHINE && battle.GetBattleCoin() < price;
        KLocalizeLabel.SetText(txtTalk, isTooPoor ? "TID_CODE_TURNTABLE_LACK_COIN" : KLocalizationManager.Instance.NextOf(line), price);
    }

    /// <summary>He waits while the key that speaks to him would do something else.</summary>
    public void LetSpeak(bool isHeard) => nodeTalk.GetOrAdd<Group>().Alpha = isHeard ? 1 : 0;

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
        // Set, not added: a payment with half a second left brings the tip back to 2, not to 2.5.
        tipSeconds = ShowTime;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // While another screen lies on top the time stands still, so the tip isn't used up unseen.
        if (IsSeen)
            tipSeconds -= Clock.Step;
        nodeConsumeTips.SetActive(tipSeconds > 0);
        if (nodeTalk.ActiveSelf)
            PlaceTalk();
        // A character without the ability counts as not met, so the talk closes then as well.
        if (IsRadio && nodeTalk.ActiveSelf && Figure.GetAbility<SendEventWhenPlayerEnter>() is not { IsMet: true })
            ChangeBubbleState(showBubble: false);
    }

    /// <summary>It hangs over him, but below his feet while the hero stands behind him.</summary>
    private void PlaceTalk()
    {
        var way = (Figure.Battle.Player?.Position ?? Vector3.Zero) - Figure.Position;
        // A hero 2 to the side and 1 behind moves the talk below; at 4 to the side, or in front,
        // it stays above.
        var isBelow = way.Z > 0 && MathF.Abs(way.X) < HalfBubble;
        // Serves as pivot and as anchor: 1 holds the talk by its upper edge so that it grows
        // downwards, 0 by its lower edge so that it grows upwards.
        var side = isBelow ? 1 : 0;
        var talk = nodeTalk.Rect!;
        talk.Pivot = talk.Pivot with { Y = side };
        // The offset counts from the sign itself: with feet at 300 and the sign at 500 it is 300 -
        // 500 - 36 = -236.
        talk.AnchoredPosition = isBelow && Follow.PlaceOf(Figure.Node, Vector3.Zero) is { } feet
            ? new Vector2(0, feet.Y - Node.WorldPosition.Y - ArrowGap)
            : Vector2.Zero;
        talkArrow.AnchorMin = talkArrow.AnchorMax = new Vector2(0.5f, side);
        talkArrow.AnchoredPosition = new Vector2(0, isBelow ? ArrowGap : -ArrowGap);
        talkArrow.Node.Rotation = isBelow ? UpsideDown : Quaternion.Identity;
    }
}
