using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ui.Widgets;

/// <summary>Buttons at the edge of a page. They slide out of the picture while a dialog stands over it.</summary>
public sealed class SideBtns : View
{
    private const float SlideTime = 0.3f;

    /// <summary>How far the middle is from the edge of the page. As far outside it is hidden, beyond the sides of a wide window.</summary>
    private float home;

    private Rect Rect => Node.Rect!;

    public void BtnAnim(bool isShow)
    {
        var hidden = -home - (MathF.Sign(home) * Host.Current.Display.Side);
        var place = Rect.AnchoredPosition with { X = isShow ? home : hidden };
        Tween.Kill(Rect);
        Tween.Of(Rect.AnchoredPosition, place, SlideTime, at => Rect.AnchoredPosition = at, EaseType.CubicOut).Run(Rect);
    }

    protected override void OnCreate()
    {
        home = Rect.AnchoredPosition.X;
        var events = KGameEventComponent.Create(Node);
        events.Listen<GameEvents.ShowSideBtnsAnim>(wish => BtnAnim(wish.isShow));
        events.Listen<KUIEvents.DialogPopFinish>(_ =>
        {
            if (KUIManager.Instance.GetTop() is MenuDialog)
                BtnAnim(isShow: true);
        });
    }
}
