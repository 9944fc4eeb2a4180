/*
 * Decides what the bar shows and what a tap does, from its lock, its level, a running upgrade and
 * the films left. Taps on the building and on its bubble take the same path: explain the lock,
 * offer the rebuilding at level 0, or offer a film from level 1 on.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Meta.Popups;
using Varrowmede.Meta.Story;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

/// <summary>
/// The bar: a ruin until the post house is high enough and somebody repairs it, then a few films a day for a drink.
/// </summary>
public sealed class BuildingBar(int id) : Building(id)
{
    public override string Picture => Level < 1 ? Row.LockModel : Row.Model;

    public override bool CanLvUpNow => false;

    /// <summary>
    /// With rest 30 and BarAdCd 120 the clock stands at 1 - 0.25 = 0.75; the cast keeps the
    /// division from being cut to whole numbers. Below 1 there is no wait, and the icon shows.
    /// </summary>
    public override BuildingBubble? Bubble => !IsUnlocked || IsUpgrading ? null
        : Level < 1 ? new BuildingBubble("ui/icon-hammer")
        : !Player.IsBarRvAvailable(out var rest) ? null
        : new BuildingBubble("ui/icon-ad") { Waited = rest < 1 ? null : 1 - ((float)rest / KTableUtil.GameConfig.BarAdCd) };

    public override bool IsAsleep => Level > 0 && !Player.IsBarRvAvailable(out _);

    protected override bool ignoreCheckForUpgrade => true;

    /// <summary>
    /// Config counts level 0 as 1, so the ruin has a row too.
    /// </summary>
    private IBuildingSpecial Row => (IBuildingSpecial)Config;

    private bool IsUnlocked => Player.IsBuildingUnlocked(Kind, 1, out _);

    public override void OnBubbleClicked() => OnClicked();

    public override void OnClicked()
    {
        if (!IsUnlocked)
            GameUtils.Prompt(Row.Tips, KTableManager.GetSpecialBuilding().GetEntryByType(Kind)!.Grade);
        else if (Level > 0)
            OfferFilm();
        else if (!IsUpgrading)
            Rebuild();
    }

    private void Rebuild()
    {
        // An unfinished story plays first, and its callback opens the same dialog once it is gone.
        var story = KTableManager.GetStoryByID(KTableUtil.GameConfig.BarStoryId);
        if (Player.IsStoryFinished(story))
            new SpecialBuildingUnlockDialog(Id).Open();
        else
            new MainStoryDialog(story!, scene: null, () => new SpecialBuildingUnlockDialog(Id).Open()).Open();
    }

    private static void OfferFilm()
    {
        if (!Player.IsBarRvAvailable(out var rest))
            GameUtils.Prompt("TID_CODE_BAR_AD_EXHAUSTED_CHANCE");
        else if (rest >= 1)
            GameUtils.Prompt("TID_CODE_BAR_AD_COUNTDOWN_TIPS", DateUtils.FormatFixedDuration(rest));
        else if (!KGameRuntime.Instance.GetEventComp().HasFilm(RvSlot.BAR))
            GameUtils.Prompt("TID_CODE_AD_UNPREPARED_TIPS");
        else
            BarDialog.Show();
    }
}
