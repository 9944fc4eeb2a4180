using System.Collections;
using System.Globalization;
using System.Numerics;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Story;

/// <summary>
/// A short scene: somebody speaks before a picture, page after page. A tap completes the line, and the next one turns the
/// page. The player sees each story once.
/// </summary>
/// <param name="scene">The battle that it belongs to, if any.</param>
/// <param name="callback">Runs when the story is gone, however it ended.</param>
public sealed class MainStoryDialog(KTableStory.Entry story, BattleScene? scene, Action? callback)
    : KGameDialogBase<MainStoryView>
{
    private const float StartDelay = 0.4f;
    private const float LeastBars = 160;

    private readonly List<KTableStoryline.Entry> storyLines = KTableManager.GetStoryline().GetStoryLinesByStoryId(story.Id);
    private int page;
    private bool isChanging;
    private StoryContent? current;

    public override ResBar ResBarMask => ResBar.ResNone;

    public override void OnBackKey() { }

    public override void OnConfirmKey() => Continue();

    public override void OnDisappearFinished() => callback?.Invoke();

    protected override void OnCreate()
    {
        base.OnCreate();
        view.storyContents.ForEach(slot => slot.Node.SetActive(false));
        GameUtils.AddListener(view.continueButton, Continue, playDefaultSound: false);
        GameUtils.AddListener(view.skipButton, () => FinishStory(isSkip: true));
        view.skipButton.Node.SetActive(story.Skip == 0);
    }

    public override void OnAppearFinished()
    {
        if (storyLines.Count == 0)
            CloseDialog();
        else
            StartRoutine(TurnPage(StartDelay));
    }

    /// <summary>The window may get another size while somebody reads.</summary>
    protected override void OnUpdate() => SetBackgroundSize(view.bgImage.Picture);

    private void Continue()
    {
        if (isChanging || storyLines.Count == 0 || IsClosing)
            return;

        if (current is { typewriter.IsTyping: true })
            current.typewriter.Skip();
        else if (++page < storyLines.Count)
            StartRoutine(TurnPage(delay: 0));
        else
            FinishStory(isSkip: false);
    }

    private IEnumerator TurnPage(float delay)
    {
        isChanging = true;
        yield return Wait.Seconds(delay);
        var line = storyLines[page];
        var isNewSpeaker = current?.CurrentRole != line.RoleModel;
        if (isNewSpeaker && current != null)
        {
            yield return Wait.Seconds(current.Hide());
            current.Node.SetActive(false);
            current = null;
        }

        yield return ShowScene(line);
        current = view.storyContents.ElementAtOrDefault(line.RolePos);
        if (current != null)
            yield return Wait.Seconds(current.Show(line, isNewSpeaker));
        isChanging = false;
    }

    /// <summary>Lets another picture come over the one before.</summary>
    private IEnumerator ShowScene(KTableStoryline.Entry line)
    {
        if (view.bgImage.Picture.Address == line.Scene)
            yield break;

        view.bgImageNext.Show(line.Scene);
        SetBackgroundSize(view.bgImageNext.Picture);
        yield return Wait.Seconds(PlayAnimation(line.SceneChangeEffect));
        view.bgImage.Show(line.Scene);
        view.bgImageNext.Node.SetActive(false);
    }

    /// <summary>The picture is as wide as the screen; bars cover what it leaves.</summary>
    private void SetBackgroundSize(Image image)
    {
        if (image.Sprite is not { } sprite)
            return;

        var screen = Host.Display.Size;
        var height = screen.X * sprite.Size.Y / sprite.Size.X;
        image.Rect.SizeDelta = new Vector2(screen.X, height);
        var bar = new Vector2(0, MathF.Max(screen.Y - height, LeastBars) / 2);
        view.upMaskTran.SizeDelta = view.downMaskTran.SizeDelta = bar;
    }

    private void FinishStory(bool isSkip)
    {
        current?.typewriter.Skip();
        UserData.Current.FinishStory(story);
        if (scene != null)
            Tracking.Story(Tracking.StoryReason.BEGIN, story.Id.ToString(CultureInfo.InvariantCulture), isSkip);
        CloseDialog();
    }
}

[Layout("Main_Story_Dialog")]
public sealed class MainStoryView : DialogViewBase
{
    /// <summary>The picture, and the one that comes over it.</summary>
    public required StoryScene bgImage, bgImageNext;
    public required Rect upMaskTran, downMaskTran;
    public required Button continueButton, skipButton;

    /// <summary>The places for speakers.</summary>
    public required List<StoryContent> storyContents;
}

/// <summary>A picture with its soft ends in a wide window.</summary>
public sealed class StoryScene : View
{
    public required Image left, right;

    public Image Picture => Node.Get<Image>()!;

    /// <summary>Hides it where there is none.</summary>
    public void Show(string address)
    {
        Picture.Address = left.Address = right.Address = address;
        Node.SetActive(address != "");
    }
}
