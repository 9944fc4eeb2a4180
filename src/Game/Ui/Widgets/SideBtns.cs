using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ui.Widgets;

/// <summary>Buttons at the edge of a page that slides out of the picture while a dialog stands over it.</summary>
public sealed class SideBtns : View
{
    private const float SlideTime = 0.3f;

    /// <summary>How far the middle is from the edge: inside, and as far outside.</summary>
    private float home;

    private Rect Rect => Node.Rect!;

    public void BtnAnim(bool isShow)
    {
        var place = Rect.AnchoredPosition with { X = isShow ? home : -home };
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
