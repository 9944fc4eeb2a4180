using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>The talk with somebody whom the hero meets: who he is, what he says, and the panel with his deal.</summary>
public sealed class NpcTalkDialog : KGameDialogBase<NpcTalkView>
{
    private Action? callback;
    private int npcId;

    public BattleScene battle { get; private set; } = null!;

    /// <summary>For developers: who speaks in the next talk, whomever the hero meets; -1: nobody else.</summary>
    public static ref int NPC_OVERRIDE => ref Host.Current.Service<Override>().NpcId;

    public override ResBar ResBarMask => ResBar.ResNone;

    /// <param name="finished">Runs when the talk is over.</param>
    public static void Show(INPCDialogContentDataSource npc, BattleScene scene, Action? finished) => KUIManager.Instance
        .PushDialog<NpcTalkDialog>(Dialog.Game_Npctalk_Option_Dialog)?.Init(npc, scene, finished);

    public void Init(INPCDialogContentDataSource npc, BattleScene scene, Action? finished)
    {
        npc = KTableManager.GetNpcByID(NPC_OVERRIDE) ?? npc;
        NPC_OVERRIDE = -1;
        (battle, callback, npcId) = (scene, finished, npc.Id);
        KLocalizeLabel.SetText(view.txtTitle, npc.Title);
        KLocalizeLabel.SetText(view.txtDesc, npc.Npctalk[0]);
        view.title.SetActive(npc.ContentType != NPCDialogContentType.M_CHOOSE_N);
        view.imgNpc.Address = npc.Picture;
        KAudio.Instance.PlaySound(KTableManager.GetNpcByID(npcId)?.Sound ?? "");

        var panel = PanelOf(npc.ContentType);
        view.onClose.Node.SetActive(panel is not { CanLeave: false });
        panel?.Show(this, npc);
    }

    /// <summary>He says something else.</summary>
    public void Say(string textId, params object?[] arguments) => KLocalizeLabel.SetText(view.txtDesc, textId, arguments);

    /// <summary>Notes a deal for the statistics.</summary>
    public void TrackDeal(int coins) => Tracking.Npc(npcId, coins, KGameRuntime.Instance.UserData.BattleUuid);

    /// <summary>Lets a button choose a skill. Held for a while, it first tells what the skill does.</summary>
    public void AddSkillButton(Button button, KTableSkill.Entry skill, Action choose)
    {
        GameUtils.SetListener(button, choose);
        view.bubble.TellOn(button, () => skill);
    }

    /// <summary>Only his own buttons end a talk.</summary>
    public override void OnBackKey() { }

    public override void OnDisappearFinished() => callback?.Invoke();

    protected override void OnCreate()
    {
        base.OnCreate();
        GameUtils.AddListener(view.onClose, OnClose);
    }

    /// <summary>Null for who only talks.</summary>
    private NpcTalkContent? PanelOf(NPCDialogContentType deal) => deal switch
    {
        NPCDialogContentType.BUY_ITEMS or NPCDialogContentType.BUY_SKILLS =>
            Layouts.Build<NpcTalkContentBusinessman>("layouts/npc/goods", view.contentParent),
        NPCDialogContentType.M_CHOOSE_N => Layouts.Build<NpcTalkMChooseN>("layouts/npc/choose", view.contentParent),
        NPCDialogContentType.EXCHANGE =>
            Layouts.Build<NpcTalkContentSkillExchange>("layouts/npc/exchange", view.contentParent),
        _ => null,
    };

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
    public required Text txtDesc;
    public required Node contentParent;
    public required Button onClose;
    public required SkillBubble bubble;
}
