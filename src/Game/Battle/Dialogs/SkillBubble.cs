using System.Numerics;
using Varrowmede.Battle.Scene;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>What a skill does, in a bubble that points at its picture: layout <c>battle/bubble</c>.</summary>
public sealed class SkillBubble : View
{
    private const float Margin = 24;
    private const float LongPress = 0.5f;
    private const float Stays = 2;

    public required Text bubbleTitle, bubbleDesc;
    public required Rect arrow;

    private Routine? hides;

    private Group Group => Node.GetOrAdd<Group>();

    /// <summary>Tells about a skill whenever its button is held. Let go over the button, that is a press all the same.</summary>
    /// <param name="run">The one in which it is offered: a skill may do something else when it is learned once more.</param>
    public void TellOn(Button button, Func<KTableSkill.Entry> skill, BattleGameData? run = null) => EventTriggerListener
        .AddEventTrigger(button.Node)
        .AddLongPressListener(
            _ => Show(skill(), button.Rect, run),
            LongPress,
            (_, isInside) => hides = this.Delay(isInside ? 0 : Stays, Hide));

    public void Hide() => Group.Alpha = 0;

    /// <summary>Shows a skill above its picture, but never beyond the sides of the screen.</summary>
    public void Show(KTableSkill.Entry skill, Rect picture, BattleGameData? run = null)
    {
        hides?.Stop();
        bubbleTitle.Value = GameUtils.Localization(skill.SkillName);
        bubbleDesc.Value = GameUtils.Localization(run?.GetSkillDesc(skill) ?? skill.SkillDesc);
        Host.Display.Refresh();

        var rect = Node.Rect!;
        var room = (Host.Display.Size.X - rect.Size.X) / 2 - Margin;
        var head = Vector2.Transform(picture.Local.At(new Vector2(0.5f, 1)), picture.ToCanvas);
        var place = Node.Parent!.Rect!.ToLocal(head);
        var x = Math.Clamp(place.X, -room, room);
        rect.AnchoredPosition = new Vector2(x, place.Y);
        arrow.AnchoredPosition = arrow.AnchoredPosition with { X = place.X - x };
        Group.Alpha = 1;
    }
}
