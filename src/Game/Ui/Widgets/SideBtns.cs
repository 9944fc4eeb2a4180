using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Ui.Widgets;

/// <summary>A column of buttons at the edge of a page that slides out of the picture while a dialog stands over it.</summary>
public sealed class SideBtns : View
{
    /// <summary>How far its middle is from the edge, inside or outside.</summary>
    private const float Place = 90;
    private const float SlideTime = 0.3f;

    private Rect Rect => Node.Rect!;

    public void BtnAnim(bool isShow)
    {
        var isRight = Rect.AnchorMin.X > 0.5f;
        var place = Rect.AnchoredPosition with { X = isShow == isRight ? -Place : Place };
        Tween.Kill(Rect);
        Tween.Of(Rect.AnchoredPosition, place, SlideTime, at => Rect.AnchoredPosition = at, EaseType.CubicOut).Run(Rect);
    }

    protected override void OnCreate()
    {
        var events = KGameEventComponent.Create(Node);
        events.Listen<GameEvents.ShowSideBtnsAnim>(wish => BtnAnim(wish.isShow));
        events.Listen<KUIEvents.DialogPopFinish>(_ =>
        {
            if (KUIManager.Instance.GetTop() is MenuDialog)
                BtnAnim(isShow: true);
        });
    }
}
