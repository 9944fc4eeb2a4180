/*
 * Lists the GUILD entries of the head portrait table and, once the selection changes, closes and
 * hands the new badge to the callback, which alone decides what becomes of it.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;

namespace Varrowmede.Meta.Guild;

/// <summary>Lets the player choose a badge for a guild: a touch on one is the answer.</summary>
public sealed class GuildPortraitDialog(int badgeId, Action<int>? callback) : KGameDialogBase<GuildPortraitView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        view.badges.Show(KTableManager.GetHeadPortrait().GetEntryByType(KTableHeadPortrait.GUILD), badgeId);
        // Added after Show, so a change raised while the list is being filled would not count as
        // an answer.
        view.badges.OnSelectChanged.Add(badge =>
        {
            CloseDialog();
            // Without a callback the choice only closes the dialog.
            callback?.Invoke(badge);
        });
    }
}

[Layout("Main_Guild_Portrait_Dialog")]
public sealed class GuildPortraitView : DialogViewBase
{
    public required Button btnClose;
    public required PortraitAdapter badges;
}
