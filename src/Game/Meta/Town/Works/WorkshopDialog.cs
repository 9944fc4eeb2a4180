/*
 * Lists the technologies of one study as cards and animates those that are new or just learned. On
 * creation it collects a finished study and learns what is free; Refresh fills the cards from the
 * player's data. News of a learned technology travels through the id that StudyWork keeps in local
 * storage: once the dialog has appeared, and again when this study ends, ShowWhatWasLearned reads
 * that id, clears it and animates the card. A tap on an open card leads to
 * WorkshopTechDetailDialog.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>Everything that can be studied, and how far the player has come with it.</summary>
public sealed class WorkshopDialog(int study) : KGameDialogBase<WorkshopView>
{
    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarPart;

    protected override float RefreshInterval => 1;

    public override void OnAppearFinished()
    {
        foreach (var card in Cards.Where(card => card.IsNew))
            card.Play("main_workshop_unlock");
        ShowWhatWasLearned();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Goes before the rest, so that a study that ended unnoticed is collected before the state
        // is read below. The id it stores is picked up in OnAppearFinished.
        StudyWork.TryCompleteTech(study);
        StudyWork.LearnWhatIsFree(study);
        if (UserData.Current.GetProduceInfo(study).State == ProducerState.Producing)
            KAudio.Instance.PlaySound("tech");
        // The event is sent for forges and other studies too, and for starts as well as ends,
        // hence both tests. TownWork collects the study before it sends the end, so the learned id
        // is already stored here.
        GetEventComp().Listen<GameEvents.OnProduceStartOrComplete>(sent =>
        {
            if (sent.syncId == study && !sent.start)
                ShowWhatWasLearned();
        });
    }

    protected override void Refresh() => GameUtils.CreateWithTemplate(
        KTableManager.GetTechnology().SortedEntries, view.itemTemplate, view.technologies, (tech, card, _) => card.Show(study, tech));

    /// <summary>
    /// Looked up anew at each use, so that nobody holds on to cards from before a redraw.
    /// </summary>
    private List<WorkshopTechItemView> Cards => view.technologies.FindAll<WorkshopTechItemView>();

    private void ShowWhatWasLearned()
    {
        if (StudyWork.LastProducedTech is not { } learned)
            return;

        // The id is cleared once it is read, so the same news isn't played again by the next event
        // or opening.
        StudyWork.RemoveLastProducedTech();
        KAudio.Instance.PlaySound("item_upgrade");
        // The card has to show the new level before its clip plays, and must not wait for the next
        // regular refresh.
        Redraw();
        Cards.Find(card => card.Tech == learned.Id)?.Play("tech_learned");
    }
}

[Layout("Main_Workshop_Dialog")]
public sealed class WorkshopView : DialogViewBase
{
    public required Button btnClose;
    public required Node technologies;
    public required WorkshopTechItemView itemTemplate;
}

/// <summary>A technology: shut, new, known, or studied at this moment. A tap tells more.</summary>
public sealed class WorkshopTechItemView : View
{
    private const float PaleAlpha = 0.6f;

    public required Node open;
    public required Image field;
    public required Image icon;
    public required Node lockedImage;
    public required Node levelIcon;
    public required Text level;

    /// <summary>The next level could be begun now.</summary>
    public required Node upgradable;
    public required Node unlearnedIcon;
    public required Text title;
    public required Text status;
    public required Node nodeTime;
    public required Slider progress;
    public required Text time;

    public TechType Tech { get; private set; }

    /// <summary>It can be learned, but is not yet.</summary>
    public bool IsNew { get; private set; }

    /// <summary>
    /// Without a building the level is null and the comparison false, so the card counts as shut.
    /// With a study of level 2, a technology that needs 3 is shut too.
    /// </summary>
    public void Show(int study, KTableTechnology.Entry tech)
    {
        var player = UserData.Current;
        var order = player.GetProduceInfo(study);
        var known = player.GetTechLevel(tech.Id);
        var isOpen = player.GetBuilding(study)?.Level >= tech.UnlockWorkshopLv;
        // One study has one order, but all cards read it: only the card whose id matches the
        // product counts as studied.
        var isStudied = order.State == ProducerState.Producing && order.productId == (int)tech.Id;
        Tech = tech.Id;
        IsNew = isOpen && known == 0 && !isStudied;

        open.SetActive(isOpen);
        field.Address = !isOpen ? "ui/field-1" : IsNew ? "ui/field-2" : "ui/field-3";
        icon.Address = tech.Icon;
        icon.IsGrey = !isOpen;
        GameUtils.SetAlpha(icon, isOpen ? 1 : 0.5f);
        lockedImage.SetActive(!isOpen);
        levelIcon.SetActive(known > 0);
        level.Value = GameUtils.ToLocalizedString(known);
        upgradable.SetActive(known > 0 && player.Technologies.IsTechUpgradable(study, tech.Id));
        unlearnedIcon.SetActive(IsNew);
        title.Value = GameUtils.Localization(tech.Title);
        GameUtils.SetAlpha(title, isOpen ? 1 : PaleAlpha);
        title.Node.SetActive(!isStudied);
        // The first case that fits wins. An open technology at level 0 is "learning" while studied
        // and "new" otherwise; at 3 of 5 it shows both numbers, at 5 of 5 the text for the
        // maximum.
        status.Value = !isOpen ? GameUtils.Localization("TID_CODE_TECH_LOCKED_TITLE", tech.UnlockWorkshopLv)
            : isStudied ? GameUtils.Localization(known > 0 ? "TID_CODE_TECH_UPGRADING" : "TID_CODE_TECH_LEARNING")
            : known == 0 ? GameUtils.Localization("TID_UI_TECH_NEW")
            : known >= tech.MaxLevel ? GameUtils.Localization("TID_CODE_MAX")
            : GameUtils.Localization("TID_CODE_TECH_LEVEL", known, tech.MaxLevel);
        nodeTime.SetActive(isStudied);
        progress.Value = order.PercentageToNextRelease;
        time.Value = DateUtils.FormatChangingDuration(order.SecToNextRelease);
        GameUtils.SetListener(Node.Get<Button>()!, () =>
        {
            if (isOpen)
                new WorkshopTechDetailDialog(study, tech).Open();
            else
                GameUtils.Prompt("TID_CODE_TECH_UNLOCK_CLICK", tech.UnlockWorkshopLv);
        });
    }

    public void Play(string clip) => Node.Get<ClipPlayer>()!.Play(clip);
}
