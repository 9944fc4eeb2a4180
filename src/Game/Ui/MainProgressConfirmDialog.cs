using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Ui;

/// <summary>
/// The player's other account has a valley of its own: shows both, and asks with which he goes on. Whatever closes it leaves
/// everything as it is.
/// </summary>
/// <param name="answered">Hears once whether he takes the other one.</param>
public sealed class MainProgressConfirmDialog(PBUserData? other, Action<bool> answered) : KGameDialogBase<KMainDataConfirmView>
{
    public override ResBar ResBarMask => ResBar.ResNone;

    protected override void OnCreate()
    {
        base.OnCreate();
        view.here.Show(UserData.Current.Copy());
        view.there.Show(other ?? new PBUserData());
        GameUtils.AddListener(view.btnStay, OnClose);
        GameUtils.AddListener(view.btnConfirm, () => Answer(isTaken: true));
    }

    protected override void OnClose() => Answer(isTaken: false);

    private void Answer(bool isTaken)
    {
        if (IsClosing)
            return;

        CloseDialog();
        answered(isTaken);
    }
}

[Layout("Main_Progress_Confirm_Dialog")]
public sealed class KMainDataConfirmView : DialogViewBase
{
    public required ValleyCard here;
    public required ValleyCard there;
    public required Button btnStay;
    public required Button btnConfirm;
    public required Button btnClose;
}

/// <summary>How far a player has come: layout <c>settings/valley</c>.</summary>
public sealed class ValleyCard : View
{
    public required Image imgChapter;
    public required Text txtName;
    public required Text txtProgress;
    public required Text txtGem;

    public static string ProgressOf(PBUserData record) => GameUtils.Localization(
        "TID_CODE_PROGRESS_CHAPTER",
        GameUtils.Localization(ChapterOf(record).ChapterName),
        KTableManager.GetMapTerrainByID(record.Summary?.ChapterLv ?? 0)?.Floor ?? 1);

    public void Show(PBUserData record)
    {
        imgChapter.Address = ChapterOf(record).Icon;
        txtName.Value = record.UserName;
        txtProgress.Value = ProgressOf(record);
        txtGem.Value = GameUtils.ToLocalizedString(record.GetGem(), "N0");
    }

    private static KTableChapter.Entry ChapterOf(PBUserData record) =>
        KTableManager.GetChapterByID(record.Summary?.Chapter ?? 0)
        ?? KTableManager.GetChapter().GetFirstChapter(GameMode.Roguelike)!;
}
