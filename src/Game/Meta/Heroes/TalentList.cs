/*
 * Makes a row for each talent of the chosen hero and marks the one paid for last, which OnCreate
 * learns from the upgrade event and Refresh hands to the row.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>The talents of the chosen hero, one of which he takes along.</summary>
[Layout("pages/talents")]
public sealed class TalentList : PartBase
{
    public required TalentItemView talentTemplate;

    /// <summary>The one that was paid for last.</summary>
    private int newest;

    protected override void OnCreate()
    {
        base.OnCreate();
        GetEventComp().Listen<UserDataEvents.OnTalentUpgradedEvent>(sent =>
            newest = KTableManager.GetTalentByID(sent.talentId)?.TalentGroup ?? 0);
    }

    protected override void Refresh()
    {
        if (KTableManager.GetHeroByID(UserData.Current.HeroId) is not { } hero)
            return;

        // Talents and costs are paired by place, and Zip stops at the shorter list, so a talent
        // without a cost gets no row.
        GameUtils.CreateWithTemplate(
            hero.Talent.Zip(hero.UnlockCost), talentTemplate, Node,
            (talent, row, _) => row.Show(talent.First, talent.Second, isNew: talent.First == newest));
    }
}
