/*
 * Offers two heroes and starts the beginner battle with the one confirmed. Entries and figures
 * belong together by position, and curEntry holds the choice. Choose changes it and redraws,
 * Refresh lights the chosen figure and dims the other, and Confirm gives the hero to the player
 * and closes the dialog before the battle begins.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Heroes;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gear;

/// <summary>Lets a new player choose between two heroes, and leads the chosen one into the first lesson.</summary>
public sealed class KMainCharacterDialog : KGameDialogBase<MainCharacterDialogView>
{
    private const int Girl = 2;
    private const int Boy = 1;
    private const float OtherAlpha = 0.55f;

    /// <summary>
    /// Girl comes first, which makes her the first figure and the first choice. An id without a
    /// table row is left out, so the list can be shorter than two.
    /// </summary>
    private readonly List<KTableHero.Entry> entries =
        [.. new[] { Girl, Boy }.Select(KTableManager.GetHeroByID).OfType<KTableHero.Entry>()];

    /// <summary>
    /// Set in OnCreate, and null after that only if no hero was found.
    /// </summary>
    private KTableHero.Entry? curEntry;

    private static UserData Player => UserData.Current;

    public bool isGirl => curEntry?.Id == Girl;

    public static void Show() => new KMainCharacterDialog().Open(overlay: true);

    public static void Pop() => KUIManager.Instance.FindDialog<KMainCharacterDialog>()?.CloseDialog();

    /// <summary>Nobody leaves without a hero.</summary>
    public override void OnBackKey() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Zip stops at the shorter list, so a figure without an entry gets no listener.
        foreach (var (entry, figure) in entries.Zip(view.characterSelectUIs))
            GameUtils.SetListener(figure.Button, () => Choose(entry));
        // With two entries this finds the other one; with a single one Find gives null, which
        // Choose ignores.
        GameUtils.AddListener(view.changeButton, () => Choose(entries.Find(entry => entry != curEntry)));
        GameUtils.AddListener(view.startButton, Confirm);
        curEntry = entries.FirstOrDefault();
    }

    protected override void Refresh()
    {
        foreach (var (entry, figure) in entries.Zip(view.characterSelectUIs))
        {
            figure.LoadModel(entry, entry == curEntry ? HeroModelDisplayMode.UI_BRIGHT : HeroModelDisplayMode.UI_DARK);
            figure.Node.GetOrAdd<Group>().Alpha = entry == curEntry ? 1 : OtherAlpha;
        }

        view.curCharacterName.Value = GameUtils.Localization(curEntry?.HeroName ?? "");
        view.curCharacterDec.Value = GameUtils.Localization(isGirl ? "TID_UI_HERO_INTRODUCE_2" : "TID_UI_HERO_INTRODUCE_1");
    }

    private void Choose(KTableHero.Entry? entry)
    {
        if (entry == null || entry == curEntry)
            return;

        curEntry = entry;
        Redraw();
        // The index in entries is also that of the figure, as both lists keep the same order.
        view.characterSelectUIs[entries.IndexOf(entry)].Greet();
        view.infoAni.Play("Main_Character_dialog_appear");
    }

    private void Confirm()
    {
        // Checked before the player is touched, so without a beginner chapter no hero is unlocked.
        if (curEntry == null || KTableManager.GetChapter().GetFirstChapter(GameMode.Beginner) is not { } lesson)
            return;

        Player.UnlockHero(curEntry.Id);
        Player.SetHeroId(curEntry.Id, init: true);
        // Sent once the dialog has closed, and therefore through the runtime's events and not the
        // dialog's own.
        CloseDialog(() => KGameRuntime.Instance.GetEventComp().Send(GameEvents.StartBattle.Create(GameMode.Beginner, lesson.Id)));
    }
}

[Layout("Main_Character_Dialog")]
public sealed class MainCharacterDialogView : DialogViewBase
{
    public required List<HeroDrawerUI> characterSelectUIs;
    public required Text curCharacterName;
    public required Text curCharacterDec;
    public required ClipPlayer infoAni;
    public required Button changeButton;
    public required Button startButton;
}
