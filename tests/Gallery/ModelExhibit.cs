/*
 * Sets up four figures of one model, each turned differently, above a list of its clips. All sizes
 * follow from the model, so small and large ones fill the picture alike. A tap on a clip plays it
 * on all four figures at once.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Gallery;

/// <summary>A model from four sides, with a row for each of its clips.</summary>
internal static class ModelExhibit
{
    private static readonly float[] Turns = [165, 75, -75, 0];

    public static void Show(Node parent, string address)
    {
        var stage = new Node("stage", parent).Add(new Stage { Background = new Colour(0xF0, 0xD4, 0xA4) });
        var model = parent.Host.Service<ModelLibrary>().Load(address);
        var weapon = model.Part("hand") == null ? null : "models/rifle";
        // A model 2 high with a radius of 0.5 gives a width of 10.8 and figures about 2.6 apart.
        // The centre lies below their feet, which lifts them above the middle.
        stage.Camera.Width = 5.4f * MathF.Max(model.Height, 2 * model.Radius);
        stage.Camera.Centre = new Vector2(0, -0.3f * stage.Camera.Width);

        var views = Turns.Select((turn, i) =>
        {
            var node = new Node("figure", stage.Node)
            {
                Position = new Vector3(i - 1.5f, 0, 0) * (stage.Camera.Width / 4.2f),
                Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180),
            };
            var view = node.Add<ModelView>();
            view.Show(address, weapon);
            // The list makes the figures at once and only once; a lazy sequence would build them
            // when it is walked.
            return view;
        }).ToList();
        var clips = model.ClipNames.Order(StringComparer.Ordinal);
        IndexExhibit.Show(parent, clips, clip => views.ForEach(view => view.Play(clip)), "layouts/kit/gallery_half");
    }
}
