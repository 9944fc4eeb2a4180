using System.Numerics;
using Varrowmede.Data.Battle;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>What a skill does, in a bubble that points at its picture: layout <c>battle/bubble</c>.</summary>
public sealed class SkillBubble : View
{
    private const float Margin = 24;

    public required Text bubbleTitle, bubbleDesc;
    public required Rect arrow;

    private Group Group => Node.GetOrAdd<Group>();

    public void Hide() => Group.Alpha = 0;

    /// <summary>Shows a skill above its picture, but never beyond the sides of the screen.</summary>
    public void Show(KTableSkill.Entry skill, Rect picture)
    {
        bubbleTitle.Value = GameUtils.Localization(skill.SkillName);
        bubbleDesc.Value = GameUtils.Localization(skill.SkillDesc);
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
