/*
 * Edits the player's name and portrait together. The portrait adapter holds the choice while the
 * dialog is open, and Refresh previews it. Confirming runs CheckName, whose last test is a word
 * search that answers through OnSearched; only Save writes the chosen name and portrait to the
 * record, then announces them and closes.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Input;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Ui.Settings;

/// <summary>Lets the player choose how he is called and what he looks like to others.</summary>
public sealed class MainNamedDialog : KGameDialogBase<MainNamedView>
{
    /// <summary>The player's number stands in the field. It goes when he touches it.</summary>
    private bool isPrefilled;

    public override ResBar ResBarMask => ResBar.ResNone;

    private static UserData Player => UserData.Current;

    private static object[] Lengths => [KTableUtil.GameConfig.MinNameLength, KTableUtil.GameConfig.MaxNameLength];

    public static bool IsContainIllegalChar(string name) => !Wording.IsName(name);

    protected override void OnCreate()
    {
        base.OnCreate();
        // True when the record yields the number in place of a name; OnUpdate then empties the
        // field once, at the first focus.
        isPrefilled = Player.UserNameOrUserId == Player.UserId;
        view.iptName.Value = Player.UserNameOrUserId;
        // Runs when typing ends and writes the text back without emoji, so CheckName reads the
        // cleaned name.
        view.iptName.Ended.Add(typed => view.iptName.Value = GameUtils.EmojiFormat(typed, isHideAll: true));
        KLocalizeLabel.SetText(view.txtHint, "TID_CODE_NAMED_HINT", Lengths);
        // Raised in the record itself before the adapter reads it, so it stays at 1 even if the
        // player confirms nothing.
        if (Player.UserPortrait < 1)
            Player.UserPortrait = 1;
        view.adapter.Show(KTableManager.GetHeadPortrait().Entries, Player.UserPortrait);
        view.adapter.OnSelectChanged.Add(_ => Redraw());
        GameUtils.AddListener(view.btnConfirm, CheckName);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Host.Display.Refresh();
        // The chosen portrait is found by its visible mark; if none is marked, the list stays
        // where it is.
        if (view.adapter.Node.FindAll<PortraitItem>().Find(portrait => portrait.selected.ActiveSelf) is { } chosen)
            view.portraits.ScrollTo(chosen.Node);
    }

    /// <summary>
    /// Takes the picture from the adapter and not from the record, which still holds the old one
    /// until Save.
    /// </summary>
    protected override void Refresh() => Res.LoadPortrait(view.imgPortrait, view.adapter.SelectedId);

    protected override void OnUpdate()
    {
        if (!isPrefilled || !view.iptName.HasFocus)
            return;

        isPrefilled = false;
        view.iptName.Value = "";
    }

    /// <summary>Who types before he has touched the field must not save by a letter.</summary>
    public override void OnConfirmKey()
    {
        if (!view.iptName.HasFocus && Host.Input.WentDown(Key.Enter))
            CheckName();
    }

    /// <summary>The player's own number is always a good name, whatever it consists of.</summary>
    private void CheckName()
    {
        var (name, config) = (view.iptName.Value, KTableUtil.GameConfig);
        // The order matters: the player's number must pass before the length and character tests,
        // and the search is asked only for a name that has passed them.
        if (name == "")
            GameUtils.Prompt("TID_CODE_NAMED_INPUT_TIPS");
        else if (name == Player.UserId)
            Save(name);
        else if (name.Length < config.MinNameLength || name.Length > config.MaxNameLength)
            GameUtils.Prompt("TID_CODE_NAMED_LENGTH_TIPS", Lengths);
        else if (IsContainIllegalChar(name))
            GameUtils.Prompt("TID_CODE_NAMED_BAD_WORDS_TIPS", Lengths);
        else
            GetEventComp().Send(GameEvents.SearchSensitiveWord.Create(name, found => OnSearched(name, found.Count == 0)));
    }

    /// <summary>
    /// Gets the name that was searched, not what the field holds by now, so later typing can't be
    /// saved unchecked.
    /// </summary>
    private void OnSearched(string name, bool isClean)
    {
        if (isClean)
            Save(name);
        else
            GameUtils.Prompt("TID_CODE_NAMED_BAD_WORDS_TIPS", Lengths);
    }

    private void Save(string name)
    {
        (Player.UserName, Player.UserPortrait) = (name, view.adapter.SelectedId);
        // Sent after the record has changed, so that listeners find the new name and portrait
        // there.
        GetEventComp().Send(GameEvents.UpdateUserInfo.Create());
        CloseDialog();
    }
}

[Layout("Main_Named_Dialog")]
public sealed class MainNamedView : DialogViewBase
{
    public required Image imgPortrait;
    public required TextField iptName;
    public required Text txtHint;
    public required Button btnClose;
    public required Button btnConfirm;
    public required ScrollView portraits;
    public required PortraitAdapter adapter;
}
