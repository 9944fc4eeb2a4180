/*
 * Holds what the cards of open events have in common: texts, time left, rewards and the best
 * result. Show keeps the row in Entry before it calls ShowTries, because subclasses read Entry
 * there, and the button wired in OnCreate leads to their Enter. Entry is null until the first
 * Show, so a card must be shown before it can be pressed.
 */
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Events;

/// <summary>The card of an open event.</summary>
public abstract class MainEventItemViewBase : View
{
    public required Text title;
    public required Text desc;

    /// <summary>For how long it stays open.</summary>
    public required Text time;
    public required Node rewardItemParent;
    public required BagItemIcon rewardItem;

    /// <summary>How many tries are left, or how far the player has come.</summary>
    public required Text tries;

    /// <summary>The furthest that he has ever come.</summary>
    public required Text best;
    public required ComplexButtonBinder challengeButton;

    protected static UserData Player => UserData.Current;

    protected KTableEvent.Entry Entry { get; private set; } = null!;

    /// <summary>
    /// The event page calls this again at each refresh while the event is open, so it has to redraw
    /// the card without adding anything to it.
    /// </summary>
    public void Show(KTableEvent.Entry row, BattleRecordEx record)
    {
        Entry = row;
        KLocalizeLabel.SetText(title, row.Tilte);
        KLocalizeLabel.SetText(desc, row.Desc);
        KLocalizeLabel.SetText(time, "TID_CODE_LEFT_TIME", DateUtils.FormatFixedDuration(record.RemainSeconds(UserData.ServerTs)));
        ItemIcon.ShowAll(row.RewardItem, rewardItem, rewardItemParent);
        ShowTries(record);

        // An event without a chapter counts as 0, and 0 leaves the line empty.
        var furthest = row.GetRelatedChapterEntry() is { } chapter ? Player.BestLevelOf(chapter.Id) : 0;
        best.Value = furthest == 0 ? "" : GameUtils.Localization("TID_UI_BEST_SO_FAR", furthest);
    }

    protected abstract void ShowTries(BattleRecordEx record);

    protected abstract void Enter();

    protected override void OnCreate() => GameUtils.AddListener(challengeButton.button, Enter);
}
