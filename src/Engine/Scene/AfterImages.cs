using System.Numerics;
using Varrowmede.Engine.Models;

namespace Varrowmede.Engine.Scene;

/// <summary>Frozen poses that fast figures leave behind for a moment.</summary>
internal sealed class AfterImages(Stage stage)
{
    /// <summary>Units that an image is drawn farther away, or it would cover the figure that leaves it.</summary>
    private const float Behind = 0.5f;

    private readonly List<Image> images = [];

    public void Add(ModelData model, ClipTime pose, Matrix4x4 place, Colour colour, float seconds)
    {
        // pictures take them off too, but nobody may be looking
        while (images.Count > 0 && stage.Time - images[0].Start > images[0].Seconds)
            images.RemoveAt(0);
        images.Add(new Image(model, pose, place, colour, stage.Time, seconds));
    }

    public void Draw(DrawList list, in Moment moment)
    {
        Span<Matrix4x4> buffer = stackalloc Matrix4x4[images.Count == 0 ? 0 : ModelData.MaxJoints];
        for (var i = images.Count - 1; i >= 0; i--)
        {
            var image = images[i];
            var left = 1 - (float)((moment.Time - image.Start) / image.Seconds);
            if (left <= 0)
            {
                images.RemoveAt(i);
                continue;
            }

            var joints = buffer[..image.Model.Joints.Count];
            image.Model.Pose(image.Pose, default, 1, image.Place, joints);
            list.Add(image.Model, joints, new ModelPaint
            {
                Wash = image.Colour with { A = 255 },
                Opacity = Math.Min(left, 1) * image.Colour.A / 255f,
                Nearer = -Behind,
            });
        }
    }

    private readonly record struct Image(
        ModelData Model, ClipTime Pose, Matrix4x4 Place, Colour Colour, double Start, float Seconds);
}
