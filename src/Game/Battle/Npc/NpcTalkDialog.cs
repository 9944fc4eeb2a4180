using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>The talk with somebody whom the hero meets: who he is, what he says, and the panel with his deal.</summary>
/// <param name="finished">Runs when the talk is over.</param>
public sealed class NpcTalkDialog(INPCDialogContentDataSource npc, BattleScene scene, Action? finished)
    : KGameDialogBase<NpcTalkView>
{
    private NpcTalkContent? panel;

    /// <summary>The deal that the keys make; null: none now.</summary>
    private Button? Deal => panel?.ConfirmButton is { CanInteract: true } deal ? deal : null;

    private bool LeavesByKey =>
        (panel == null || finished == null) && (Deal == null || HasPrice(Deal)) && view.onClose.CanInteract;

    public INPCDialogContentDataSource Npc { get; private set; } = npc;

    public BattleScene battle => scene;

    /// <summary>For developers: who speaks in the next talk, whomever the hero meets; -1: nobody else.</summary>
    public static ref int NPC_OVERRIDE => ref Host.Current.Service<Override>().NpcId;

    public override ResBar ResBarMask => ResBar.ResNone;

    public static void Show(INPCDialogContentDataSource npc, BattleScene scene, Action? finished) =>
        new NpcTalkDialog(npc, scene, finished).Open();

    /// <summary>He says something else.</summary>
    public void Say(string textId, params object?[] arguments) => KLocalizeLabel.SetText(view.txtDesc, textId, arguments);

    /// <summary>Notes a deal for the statistics.</summary>
    public void TrackDeal(int coins) => Tracking.Npc(Npc.Id, coins, UserData.Current.BattleUuid);

    /// <summary>Lets a button choose a skill. Held for a while, it first tells what the skill does.</summary>
    public void AddSkillButton(Button button, KTableSkill.Entry skill, Action choose)
    {
        GameUtils.SetListener(button, choose);
        view.bubble.TellOn(button, () => skill, scene.BattleGameData);
    }

    /// <summary>Shows something that the hero has already got.</summary>
    /// <param name="seen">Runs when the player has seen it.</param>
    public void ShowPrize(GameItem prize, Action seen) =>
        ItemClaimDialog.Show([prize], "TID_UI_ITEM_CLAIM_TITLE", "", playPendingAnim: true)?.onClose = seen;

    /// <summary>While a wheel turns, nobody leaves.</summary>
    public void LetLeave(bool allowed) => view.onClose.Node.SetActive(allowed);

    /// <summary>Only his own buttons end a talk.</summary>
    public override void OnBackKey() { }

    /// <summary>
    /// Takes the framed card, or makes the deal; only Enter pays. Else the player leaves, from an open deal by Space alone, unless
    /// he could not come back for what he left.
    /// </summary>
    public override void OnConfirmKey()
    {
        if (panel != null && CardKeys.TakeFramed(panel.Node))
            return;

        if (Deal != null && AnswersKey(Deal))
            Deal.Click();
        else if (LeavesByKey && (Deal == null || Host.Input.WentDown(Key.Space)))
            view.onClose.Click();
    }

    public override void OnDisappearFinished() => finished?.Invoke();

    public override void OnPush()
    {
        Npc = KTableManager.GetNpcByID(NPC_OVERRIDE) ?? Npc;
        NPC_OVERRIDE = -1;
        KLocalizeLabel.SetText(view.txtTitle, Npc.Title);
        KLocalizeLabel.SetText(view.txtDesc, KLocalizationManager.Instance.NextOf(Npc.Npctalk[0]));
        view.imgNpc.Address = Npc.Picture;
        KAudio.Instance.PlaySound(KTableManager.GetNpcByID(Npc.Id)?.Sound ?? "");

        panel = BuildPanel();
        view.title.SetActive(panel is not { TellsName: true });
        Move(view.imgNpc.Rect, panel?.speaker);
        Move(view.speech, panel?.words);
        Move(view.onClose.Rect, panel?.exit);
        if (panel?.backdrop is { } backdrop)
        {
            backdrop.SetParent(view.imgNpc.Node.Parent!, keepWorld: false);
            backdrop.SiblingIndex = 0;
        }

        panel?.Show(this, Npc);
        LetLeave(panel is not { CanLeave: false });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.onClose, OnClose);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        view.leaveKey.SetActive(LeavesByKey);
        panel?.payKey?.SetActive(Deal != null);
    }

    private static void Move(Rect part, Rect? place)
    {
        if (place == null)
            return;

        (part.AnchorMin, part.AnchorMax, part.Pivot) = (place.AnchorMin, place.AnchorMax, place.Pivot);
        (part.AnchoredPosition, part.SizeDelta) = (place.AnchoredPosition, place.SizeDelta);
    }

    /// <summary>Null for who only talks.</summary>
    private NpcTalkContent? BuildPanel()
    {
        // what the hero has tried and given back is offered by who had lent it to him
        var tried = scene.BattleGameData.TryEndNpcEvent<NpcRecommendedPurchaseEvent>(onlyFinished: true).FirstOrDefault();
        if (tried?.NpcId == Npc.Id)
            return Build<NpcTalkContentIap>("purchase");

        return Npc.ContentType switch
        {
            NPCDialogContentType.ICON_AND_BTN or NPCDialogContentType.BTNS or NPCDialogContentType.AWARDS
                or NPCDialogContentType.SELECT_EQUIPMENT => Build<NpcTalkContentBtnAndIcon>("offers"),
            NPCDialogContentType.BUY_ITEMS or NPCDialogContentType.BUY_SKILLS => Build<NpcTalkContentBusinessman>("goods"),
            NPCDialogContentType.GAMBLER_DROP => Build<NpcTalkContentGambler>("cards"),
            NPCDialogContentType.TURNTABLE_LIST => Build<ChapterWheel>("wheel"),
            NPCDialogContentType.BOSS_TURNTABLE_LIST => Build<BossWheel>("wheel"),
            NPCDialogContentType.GASHAPON_MACHINE_DROP => Build<PaidWheel>("wheel"),
            NPCDialogContentType.REFORGE_WEAPON => Build<NpcTalkContentReforgeWeapon>("scales"),
            NPCDialogContentType.EXCHANGE => Build<NpcTalkContentSkillExchange>("exchange"),
            NPCDialogContentType.M_CHOOSE_N => Build<NpcTalkMChooseN>("choose"),
            _ => null,
        };

        T Build<T>(string layout)
            where T : NpcTalkContent => Layouts.Build<T>($"layouts/npc/{layout}", view.contentParent);
    }

    private sealed class Override
    {
        public int NpcId = -1;
    }
}

[Layout("Game_Npctalk_Option_Dialog")]
public sealed class NpcTalkView : DialogViewBase
{
    /// <summary>Where the panel does not tell the name itself.</summary>
    public required Node title;
    public required Text txtTitle;
    public required Image imgNpc;
    public required Rect speech;
    public required Text txtDesc;
    public required Node contentParent;
    public required Button onClose;

    /// <summary>Seen while a key does the same.</summary>
    public required Node leaveKey;
    public required SkillBubble bubble;
}
