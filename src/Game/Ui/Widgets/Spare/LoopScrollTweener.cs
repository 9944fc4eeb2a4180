using System.Numerics;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui.Widgets.Spare;

/// <summary>Moves the content of a list to a place and comes gently to rest there, unless the player takes over.</summary>
public sealed class LoopScrollTweener : Engine.Component, IDragHandler
{
    /// <summary>A shorter way is not worth a movement.</summary>
    private const float ShortestMove = 0.05f;

    private Tween? move;

    /// <summary>Canvas units a second, where no duration is given.</summary>
    public float moveSpeed { get; set; } = 5000;

    bool IDragHandler.TakesDrags => false;

    private Rect Content => Node.Get<ScrollView>()!.Content;

    public void Scroll(Vector2 position) =>
        Scroll(position, Vector2.Distance(position, Content.AnchoredPosition) / moveSpeed);

    public void Scroll(Vector2 position, float duration)
    {
        StopScroll();
        if (duration >= ShortestMove)
            move = Tween.Of(Content.AnchoredPosition, position, duration, Place, EaseType.SineOut).Run(this);
    }

    public void StopScroll() => move?.Kill();

    void IDragHandler.OnDrag(PointerEvent touch) => StopScroll();

    private void Place(Vector2 place) => Content.AnchoredPosition = place;
}
