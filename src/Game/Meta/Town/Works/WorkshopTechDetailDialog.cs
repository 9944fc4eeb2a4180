/*
 * Shows one technology in detail and lets the player start or speed up its study. Fixed texts are
 * set on creation; the rest is worked out again from the player's data at each Refresh, which
 * chooses between price, progress and the mark for the highest level. Next, the table row after
 * the current level, decides whether there is anything left to learn, and Obstacle decides which
 * of the two action buttons appears. Starting and speeding up are left to StudyWork.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Player.Town;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town.Works;

/// <summary>What a technology does now and at its next level, and what that costs.</summary>
public sealed class WorkshopTechDetailDialog(int study, KTableTechnology.Entry tech) : KGameDialogBase<WorkshopTechDetailView>
{
    private const string Ratio = "TID_CODE_TECH_RATIO";

    public override ResBar ResBarMask => ResBar.ResBarGem | ResBar.ResBarPart;

    protected override float RefreshInterval => 1;

    private static UserData Player => UserData.Current;

    /// <summary>
    /// Read from the player at each use, so when a study ends while the dialog is open, the next
    /// refresh moves on to the new level by itself.
    /// </summary>
    private int Level => Player.GetTechLevel(tech.Id);

    /// <summary>
    /// At level 0 this is the row of level 1. Null means that no further level exists, which hides
    /// the price and both action buttons.
    /// </summary>
    private KTableTechnologyLevel.Entry? Next => KTableTechnologyLevel.GetTechByTypeLevel(tech.Id, Level + 1);

    protected override void OnCreate()
    {
        base.OnCreate();
        view.title.Value = GameUtils.Localization(tech.Title);
        view.icon.Address = tech.Icon;
        // The ratio becomes a percentage: 0.25 is shown as 25.
        view.desc.Value = GameUtils.Localization(tech.Desc, KTableUtil.BattleConfig.SuperTimeHpRatio * 100);
        view.upgradeTitle.Value = GameUtils.Localization(tech.UpDesc);
        GameUtils.AddListener(view.actionButton, Study);
        // The reason is worked out at the tap, not kept from the last refresh. Text is taken as
        // present because Refresh shows this button only while something stands in the way.
        GameUtils.AddListener(view.actionButtonDisabled, () => GameUtils.Prompt(Obstacle().Text!, Obstacle().Argument));
        GameUtils.AddListener(view.btnAccelerate.button, () => StudyWork.SpeedUp(study));
        GetEventComp().Listen<GameEvents.OnProduceStartOrComplete>(sent =>
        {
            if (sent.syncId == study && !sent.start)
                Node.Get<ClipPlayer>()!.Play("tech_detail_learned");
        });
    }

    protected override void Refresh()
    {
        var order = Player.GetProduceInfo(study);
        var isStudied = order.State == ProducerState.Producing && order.productId == (int)tech.Id;
        var isKnown = Level > 0;
        view.levelIcon.SetActive(isKnown);
        view.levelNumber.Value = GameUtils.ToLocalizedString(Level);
        ShowValues(isKnown);

        view.nodeCost.SetActive(Next != null && !isStudied);
        view.nodeProgress.SetActive(isStudied);
        view.btnAccelerate.Node.SetActive(isStudied);
        view.maxLevelImage.SetActive(Next == null);
        if (isStudied)
            ShowProgress(order, isKnown);
        else if (Next is { } next)
            ShowPrice(next, isKnown);

        // While this technology is studied, Obstacle reports a busy study as well, so both buttons
        // also need the test for isStudied; otherwise the disabled one would appear beside the
        // progress.
        var isBlocked = Obstacle().Text != null;
        view.actionButton.Node.SetActive(Next != null && !isStudied && !isBlocked);
        view.actionButtonDisabled.Node.SetActive(Next != null && !isStudied && isBlocked);
        foreach (var button in (Button[])[view.actionButton, view.actionButtonDisabled])
            button.Label!.Value = GameUtils.Localization(isKnown ? "TID_CODE_UPGRADE" : "TID_CODE_LEARN");
    }

    /// <summary>What stands in the way of the next level, besides its price.</summary>
    private (string? Text, int Argument) Obstacle()
    {
        var building = KTableManager.GetBuildingWorkshopByID(Player.GetBuilding(study)?.Level ?? 0);
        // The negated comparison matters: without a table row for the building, TechMaxLevel is
        // null, the comparison is false and the level counts as barred, where a plain "less than"
        // would let it through. With a TechMaxLevel of 3 and a next id of 4, the prompt names the
        // study level to reach. This comes before a busy study, as waiting wouldn't help. The
        // default has a null text: nothing is in the way.
        return Next is { } next && !(building?.TechMaxLevel >= next.Id)
                ? ("TID_CODE_TECH_UNLOCK", KTableManager.GetBuildingWorkshop().GetUnlockTechLevel(next.Id))
            : Player.GetProduceInfo(study).State == ProducerState.Producing ? ("TID_CODE_TECH_ANOTHER", 0)
            : default;
    }

    private void ShowValues(bool isKnown)
    {
        view.level.Value = isKnown ? Level >= tech.MaxLevel
                ? GameUtils.Localization("TID_UI_TECH_LV_MAX")
                : GameUtils.Localization("TID_CODE_TECH_LEVEL", Level, tech.MaxLevel)
            : GameUtils.Localization("TID_CODE_TECH_LEARN_DESC");
        // An unknown technology has no value of its own yet, so the first number is that of level
        // 1 and stands alone. At level 2 it is the value of level 2, with that of level 3 beside
        // it.
        view.upgradeUnit1.Value = ValueOf(isKnown ? KTableManager.GetTechnologyLevelByID(Level) : Next);
        view.upgrade.SetActive(isKnown && Next != null);
        view.upgradeUnit2.Value = ValueOf(Next);
    }

    private string ValueOf(KTableTechnologyLevel.Entry? row)
    {
        // A missing row counts as 0; that happens to the second value at the highest level, where
        // its node is hidden. Ratios are shown as percentages with at most two decimals: 0.125
        // becomes 12.5. UpUnit also serves as the key of the text that takes the number.
        var value = row?.GetParamByTechType(tech.Id) ?? 0;
        var text = GameUtils.ToLocalizedString(tech.UpUnit == Ratio ? value * 100 : value, "0.##");
        return tech.UpUnit == "" ? text : GameUtils.Localization(tech.UpUnit, text);
    }

    private void ShowPrice(KTableTechnologyLevel.Entry next, bool isKnown)
    {
        view.upgradeTime.Value = GameUtils.Localization(
            isKnown ? "TID_CODE_TECH_UP_TIME" : "TID_CODE_TECH_LEARN_TIME",
            DateUtils.FormatRoundDuration(next.GetCostTimeByTechType(tech.Id)));
        view.cost.Show(new Protocol.GameItem(Currency.PART, next.GetCostPartByTechType(tech.Id)));
    }

    /// <summary>
    /// Called only while the order is for this technology, so its times can be shown unchecked. The
    /// gem price follows from the time left and is worked out again at each refresh.
    /// </summary>
    private void ShowProgress(ProduceInfo order, bool isKnown)
    {
        view.upgradingText.Value = GameUtils.Localization(isKnown ? "TID_CODE_TECH_UPGRADING" : "TID_CODE_TECH_LEARNING");
        view.progress.Value = order.PercentageToNextRelease;
        view.time.Value = DateUtils.FormatChangingDuration(order.SecToNextRelease);
        view.btnAccelerate.ShowSpeedUp(Player.CalcSpeedUpCost(order.SecToNextRelease));
    }

    /// <summary>
    /// The dialog closes only once the study has really begun. If parts are missing, it stays open
    /// while gems are offered, and the same callback goes along with the second try.
    /// </summary>
    private void Study() => StudyWork.StartProduceTech(study, tech.Id, () => CloseDialog());
}

[Layout("Main_Workshop_Tech_Dialog")]
public sealed class WorkshopTechDetailView : DialogViewBase
{
    public required Text title;
    public required Button btnClose;
    public required Image icon;
    public required Node levelIcon;
    public required Text levelNumber;
    public required Text desc;
    public required Text upgradeTitle;
    public required Text level;
    public required Text upgradeUnit1;

    /// <summary>The next value and the arrow to it.</summary>
    public required Node upgrade;
    public required Text upgradeUnit2;
    public required Node nodeCost;
    public required Text upgradeTime;
    public required CostView cost;
    public required Node nodeProgress;
    public required Text upgradingText;
    public required Slider progress;
    public required Text time;
    public required Node maxLevelImage;
    public required Button actionButton;
    public required Button actionButtonDisabled;
    public required ComplexButtonBinder btnAccelerate;
}
