using System.Collections;
using System.Drawing;
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Intro;

/// <summary>
/// Darkens the screen except for what a lesson points at, and lets somebody speak. A touch reaches only the target, if there
/// is one. It follows whatever moves, and what is gone ends the step.
/// </summary>
public sealed class MainIntroDialog(DoTalk config) : KGameDialogBase<IntroView>, IPressHandler
{
    /// <summary>The light reaches so far beyond what it falls on, without cutting what stands beside it.</summary>
    private const float Rim = 12;

    private const float Margin = 40;

    /// <summary>Room that the hand needs below its fingertip.</summary>
    private const float Hand = 200;

    /// <summary>So long a line stays, or a key that is held for the fight would sweep it away unread.</summary>
    private const float LeastSeconds = 0.5f;

    private const float FirstLook = 0.5f;
    private const float NextLook = 0.1f;

    /// <summary>Where the fingertip is: shares of the target from its middle.</summary>
    private static readonly Vector2 Fingertip = new(0.3f, -0.35f);

    private readonly List<RectangleF> rects = [];

    /// <summary>The size of the picture that the dark covers, and how far it reaches beyond that.</summary>
    private (Vector2 Size, float Side) covered;
    private IntroTalkContent? bubble;
    private bool isRead;

    /// <summary>What has to be touched; null: anything.</summary>
    public IntroTargetObject? Target { get; private set; }

    public override void OnBackKey() { }

    /// <summary>Does what the player is asked for; where that is only to read on, in a corner that no light falls on.</summary>
    public override void OnConfirmKey()
    {
        if (!isRead)
            return;

        var place = Target?.Rect.GetCentre() ?? Vector2.One;
        Host.Input.Press(place);
        Host.Input.Release();
    }

    /// <summary>Swept away by something else, it must not leave the lesson waiting.</summary>
    public override void DestroyDialog()
    {
        base.DestroyDialog();
        IntroManager.Instance.EndStep(config.Step, endGroup: false);
    }

    void IPressHandler.OnPress(PointerEvent touch) => Pass(touch, (moved, receiver) => moved.Press(receiver));

    void IPressHandler.OnRelease(PointerEvent touch)
    {
        if (Pass(touch, (moved, receiver) => moved.Release(receiver)))
            GetEventComp().Send(GameEvents.OnPointerUpIntroTarget.Create());
    }

    void IPressHandler.OnClick(PointerEvent touch)
    {
        if (!Pass(touch, (moved, receiver) => moved.Click(receiver)))
            return;

        if (Target != null)
        {
            GetEventComp().Send(GameEvents.OnClickIntroTarget.Create());
            return;
        }

        var lit = config.GetHighlights().SelectMany(highlight => highlight.Node.FindAll<Button>())
            .LastOrDefault(button => button.CanInteract && button.Node.Rect!.Contains(touch.Position));
        GetEventComp().Send(GameEvents.OnClickIntroMask.Create());
        if (lit != null && !HasPrice(lit))
            lit.Click();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        StartRoutine(Speak());
        StartRoutine(Watch());
    }

    private IEnumerator Speak()
    {
        yield return Wait.Seconds(config.TalkDelay);
        view.blocker.SetActive(false);
        bubble = Layouts.Build<IntroTalkContent>(config.Talk, view.talkRoot);
        KLocalizeLabel.SetText(bubble.content, config.Content);
        PlaceBubble();
        UpdateHighlightAndMask();
        yield return Wait.Seconds(LeastSeconds);
        isRead = true;
        UpdateHighlightAndMask();
    }

    private IEnumerator Watch()
    {
        yield return Wait.Seconds(FirstLook);
        while (true)
        {
            UpdateHighlightAndMask();
            yield return Wait.Seconds(NextLook);
        }
    }

    /// <summary>Hands a touch on to the middle of the target. False beside it, and before anything was said.</summary>
    private bool Pass(PointerEvent touch, Action<PointerEvent, Node> hand)
    {
        if (bubble == null || (Target == null ? !isRead : !Target.Rect.Contains(touch.Position)))
            return false;

        if (Target?.Receiver is { } receiver)
            hand(touch with { Position = Target.Rect.GetCentre() }, receiver);
        return true;
    }

    private void UpdateHighlightAndMask()
    {
        var highlights = config.GetHighlights();
        var first = highlights.FirstOrDefault();
        Target = first is { IsTarget: true } ? first : null;
        if (Target == null && config.Step.NeedsTarget)
        {
            IntroManager.Instance.EndStep(config.Step, config.NeedHighlightTarget);
            return;
        }

        bubble?.next.SetActive(Target == null && isRead);
        PointAt(first);
        var before = rects.ToArray();
        rects.Clear();
        rects.AddRange(highlights.Select(highlight => LightOn(highlight.Rect)));
        if (!rects.SequenceEqual(before) || covered != (Host.Display.Size, Host.Display.Side))
            LayOut();
    }

    private void PointAt(IntroTargetObject? target)
    {
        view.arrowRotator.SetActive(target is { IsTarget: true } && bubble != null);
        if (target == null)
            return;

        // at the foot of the screen it comes from above, and at its right side it is a left hand
        var light = GameUtils.GetBounds(target.Rect);
        var isLow = light.Top < Hand;
        var isLeft = isLow != light.Right > Host.Display.Size.X - (Hand / 2);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (config.ArrowRotation + (isLow ? 180 : 0)) * MathF.PI / 180);
        var side = new Vector2(isLeft ? -1 : 1, 1);
        var tip = Vector2.Transform(Fingertip * side, turn) * target.Rect.Size + new Vector2(config.ArrowPos);
        (view.arrowRotator.Rotation, view.arrowRotator.Scale) = (turn, new Vector3(side, 1));
        view.arrowRotator.WorldPosition = new Vector3(target.Rect.GetCentre() + tip, 0);
        if (bubble != null && config.Anchor == Anchor.HIGHLIGHT)
            PlaceBeside(light, target.IsTarget ? isLow ? 1 : -1 : 0);
    }

    private void PlaceBubble()
    {
        var height = config.Anchor switch
        {
            Anchor.UPPER_CENTER => 1,
            Anchor.LOWER_CENTER => 0,
            _ => 0.5f,
        };
        var rect = bubble!.Node.Rect!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0.5f, height);
        rect.AnchoredPosition = new Vector2(config.Pos);
    }

    /// <summary>Above the light, or below it where there is more room.</summary>
    /// <param name="hand">Where the hand is that the bubble must not lie under: 1 above the light, -1 below it.</param>
    private void PlaceBeside(RectangleF light, int hand)
    {
        var rect = bubble!.Node.Rect!;
        var isBelow = light.Y + (light.Height / 2) > Host.Display.Size.Y / 2;
        rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f, 0);
        rect.Pivot = new Vector2(0.5f, isBelow ? 1 : 0);
        var y = isBelow ? light.Top - (hand < 0 ? Hand : Margin) : light.Bottom + (hand > 0 ? Hand : Margin);
        rect.AnchoredPosition = new Vector2(0, y) + new Vector2(config.Pos);
    }

    /// <summary>Ends between pixels: else a bright line would stay beside the dark.</summary>
    private RectangleF LightOn(Rect target)
    {
        var display = Host.Display;
        var light = RectangleF.Inflate(GameUtils.GetBounds(target), Rim, Rim);
        return RectangleF.FromLTRB(
            Snap(light.Left, display.Side), Snap(light.Top, 0), Snap(light.Right, display.Side), Snap(light.Bottom, 0));

        float Snap(float place, float start) =>
            (MathF.Round((place + start) * display.PixelsPerUnit) / display.PixelsPerUnit) - start;
    }

    /// <summary>Lays the dark over all cells between the edges of the lights that no light falls on.</summary>
    private void LayOut()
    {
        covered = (Host.Display.Size, Host.Display.Side);
        var (size, side) = covered;
        float[] xs = [-side, size.X + side, .. rects.SelectMany(rect => new[] { rect.Left, rect.Right })];
        float[] ys = [0, size.Y, .. rects.SelectMany(rect => new[] { rect.Top, rect.Bottom })];
        Array.Sort(xs);
        Array.Sort(ys);
        var dark = from x in xs.Zip(xs.Skip(1))
                   from y in ys.Zip(ys.Skip(1))
                   let cell = RectangleF.FromLTRB(x.First, y.First, x.Second, y.Second)
                   where cell is { Width: > 0, Height: > 0 } && !rects.Exists(rect => rect.IntersectsWith(cell))
                   select cell;
        GameUtils.CreateWithTemplate(dark, view.maskTemplate, view.maskTemplate.Node.Parent!, (cell, piece, _) =>
        {
            Cover(piece, cell);
            if (config.IsTransparentMask)
                GameUtils.SetAlpha(piece, 0);
        });
        GameUtils.CreateWithTemplate(rects, view.edgeTemplate, view.edgeTemplate.Node.Parent!, (rect, edge, _) =>
        {
            Cover(edge, rect);
            edge.Address = config.IsTransparentMask ? "ui/card-selected" : "ui/veil-hole";
        });
    }

    /// <summary>The pieces hold on to a corner of the window, which may be wider than the picture.</summary>
    private void Cover(Image piece, RectangleF area)
    {
        var rect = piece.Rect;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(area.X + Host.Display.Side, area.Y), new Vector2(area.Width, area.Height));
        rect.Jump();     // half way between two pixels it would leave a bright line
    }
}

[Layout("Common_Guide_Dialog")]
public sealed class IntroView : DialogViewBase
{
    /// <summary>Keeps all touches off until somebody speaks.</summary>
    public required Node blocker;
    public required Image maskTemplate;

    /// <summary>Lies over each light.</summary>
    public required Image edgeTemplate;

    /// <summary>The hand, for what has to be touched. It turns about its fingertip.</summary>
    public required Node arrowRotator;
    public required Node talkRoot;
}

/// <summary>Somebody who speaks: his layout lies in <c>layouts/guide</c>.</summary>
public sealed class IntroTalkContent : View
{
    public required Text content;

    /// <summary>Tells that any touch goes on.</summary>
    public required Node next;
}
