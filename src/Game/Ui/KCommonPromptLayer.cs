/*
 * Shows one short message at a time, on btnBattlePass for a finished quest and on btnPrompt for
 * anything else. A PromptShowText event reaches ShowText, which picks the bar and has FadeShow run
 * it in and out. The end of that sequence, a click, a newer message and, for quests, a change of
 * page all lead to Stop, which clears the shared field showing. The layer also carries the
 * resource counters, their popup and the time at which flying rewards land.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Ui.Counters;
using Varrowmede.Util;
using static Varrowmede.Runtime.Events.GameEvents;

namespace Varrowmede.Ui;

/// <summary>
/// Lies above the dialogs, below overlays, and shows short messages. A new one takes the place of the old one, unless
/// that tells of a finished quest and is seen.
/// </summary>
public sealed class KCommonPromptLayer : KComponentBase, IUISortingRoot
{
    private const float TIPS_SHOW_TIME_STANDARD = 1.8f;
    private const float TIPS_SHOW_TIME_LONG = 5;
    private const float RiseTime = 0.18f;
    private const float FadeTime = 0.2f;
    private const float Rise = 40;

    private PromptView view = null!;
    /// <summary>
    /// The bar in use, or null when there is no message. It stays set while a quest bar is merely
    /// hidden.
    /// </summary>
    private Button? showing;
    private PromptShowText.Type currentType;
    private ResPopupView? resPopup;
    /// <summary>
    /// Game time of the last arrival, which only moves later: 3 seconds expected at 10 give 13, and
    /// 1 second expected at 11 leaves it at 13.
    /// </summary>
    private double landing;

    /// <summary>The dialog over which the news of a quest has come. Over others they would hide what is being read.</summary>
    private KGameDialogBase? questGround;

    /// <summary>Where rewards fly.</summary>
    public Node effect => view.effect;

    /// <summary>Some are still on their way.</summary>
    public bool RewardsFly => Host.Time.Now < landing;

    public ResourcesBar resBar { get; private set; } = null!;

    public int SortingOrder
    {
        get => Node.Get<Canvas>()!.SortingOrder;
        set
        {
            Node.Get<Canvas>()!.SortingOrder = value;
            // The counters are made in OnCreate, so the order can be set only after that.
            resBar.UpdateSortingOrder();
        }
    }

    /// <summary>Icons have set out, and the last one arrives after so many seconds.</summary>
    public void ExpectRewards(float seconds) => landing = Math.Max(landing, Host.Time.Now + seconds);

    protected override void OnCreate()
    {
        view = Layouts.Bind<PromptView>(Node);
        GameUtils.AddListener(view.btnPrompt, OnPromptClicked);
        GameUtils.AddListener(view.btnBattlePass, OnPromptClicked);
        resBar = view.resBar.Add<ResourcesBar>();
        var events = GetEventComp();
        events.Listen<PromptShowText>(ShowText);
        events.Listen<SetResBarVisible>(wish => view.resBar.SetActive(wish.isShow));
        events.Listen<UpdateResPopup>(ShowPopup);
        events.Listen<OnMenuPageWillChange>(() =>
        {
            if (showing == view.btnBattlePass)
                Stop();
        });
        events.Listen<CitadelDialogOnLostTop>(() => SetQuestVisible(false));
        events.Listen<CitadelDialogOnBecomeTop>(() => SetQuestVisible(true));
    }

    /// <summary>
    /// Hides the quest bar while a dialog other than questGround is on top and brings it back
    /// afterwards. Its sequence belongs to the layer, not to the bar, so the time runs on
    /// meanwhile.
    /// </summary>
    protected override void OnUpdate() => SetQuestVisible(KUIManager.Instance.GetTop() == questGround);

    private void ShowPopup(UpdateResPopup wish)
    {
        resPopup ??= Layouts.Build<ResPopupView>($"layouts/{Dialog.Main_Res_Popup}", Node);
        if (wish.show)
            resPopup.Show(wish.title, wish.content, wish.currentValue, wish.capacityValue, wish.relative);
        else
            resPopup.Node.SetActive(false);
    }

    private void ShowText(PromptShowText sent)
    {
        // The new message is dropped, not queued, even if it tells of another quest. A hidden
        // quest bar does not block it.
        if (showing == view.btnBattlePass && showing.Node.ActiveSelf)
            return;

        Stop();
        var isQuest = sent.type == PromptShowText.Type.QUEST_COMPLETED;
        currentType = sent.type;
        showing = isQuest ? view.btnBattlePass : view.btnPrompt;
        KLocalizeLabel.SetText(isQuest ? view.txtBattlePass : view.promptLabel, sent.text);
        // White also removes the colour a former message left on the same bar.
        showing.Node.Get<Image>()!.Colour = sent.color ?? Colour.White;
        questGround = KUIManager.Instance.GetTop();
        showing.Node.SetActive(true);
        FadeShow(showing, isQuest ? TIPS_SHOW_TIME_LONG : TIPS_SHOW_TIME_STANDARD);
    }

    private void FadeShow(Button bar, float seconds)
    {
        var (group, rect) = (bar.Node.GetOrAdd<Group>(), bar.Rect);
        // Read as the resting place, so the former sequence must have been completed by Stop. Cut
        // off 20 units below, the bar would stay that much too low from then on.
        var place = rect.AnchoredPosition;
        // Fading in and rising run together, so a standard message lasts 0.18 + 1.8 + 0.2 = 2.18
        // seconds and a quest 5.38.
        new Sequence()
            .Append(Tween.Of(0f, 1f, RiseTime, alpha => group.Alpha = alpha))
            .Join(Tween.Of(place - new Vector2(0, Rise), place, RiseTime, at => rect.AnchoredPosition = at))
            .Wait(seconds)
            .Append(Tween.Of(1f, 0f, FadeTime, alpha => group.Alpha = alpha))
            .Then(Stop)
            .Run(this);
    }

    private void Stop()
    {
        if (showing == null)
            return;

        var bar = showing;
        // Cleared before the kill, since completing the sequence can call Stop again, which then
        // returns at once.
        showing = null;
        Tween.Kill(this, complete: true);
        bar.Node.SetActive(false);
    }

    /// <summary>News of a quest keep out of the way of dialogs over the home base.</summary>
    private void SetQuestVisible(bool isVisible)
    {
        if (showing == view.btnBattlePass)
            view.btnBattlePass.Node.SetActive(isVisible);
    }

    private void OnPromptClicked()
    {
        // Stop leaves currentType alone, so the event below still names the message that was
        // clicked.
        Stop();
        GetEventComp().Send(OnPromptTextClicked.Create(currentType));
    }

    [Layout("Common_Prompt_Layer")]
    private sealed class PromptView : View
    {
        public required Button btnPrompt;
        public required Text promptLabel;
        public required Button btnBattlePass;
        public required Text txtBattlePass;
        public required Node effect;
        public required Node resBar;
    }
}
