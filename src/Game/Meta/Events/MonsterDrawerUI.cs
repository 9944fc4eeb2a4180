/*
 * Renders up to three monster models into a picture of the UI, in full colour or inked as
 * silhouettes. LoadModel picks the models, replaces the old stage with a new one and lets Place
 * set up each figure. OnUpdate keeps the resolution of the stage in step with the size of the
 * picture on the display.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Meta.Events;

/// <summary>Living monsters side by side in a picture, or only their silhouettes.</summary>
public sealed class MonsterDrawerUI : View
{
    private const int MostFigures = 3;
    private const float TallestFigure = 1.9f;
    private const float Between = 1.75f;
    private const float Width = 5.4f;

    /// <summary>The camera looks down on heads, so figures lean back until one sees their faces.</summary>
    private const float Lean = 32;
    private const float Turn = 180;

    public required Picture rawImage;

    private Stage? stage;
    /// <summary>
    /// Models is null until the first load, so that load builds a stage even for an empty list.
    /// </summary>
    private (bool IsSilhouette, string Models) shown;

    /// <summary>Shows each model once, and no second boss.</summary>
    public void LoadModel(bool isSilhouette, IEnumerable<int> ids)
    {
        var monsters = ids.Select(KTableManager.GetMonsterByID).OfType<KTableMonster.Entry>().ToList();
        // The first monster stays even if it is a boss, and later bosses are dropped. Two bosses
        // and a common monster thus give the first boss and the common one.
        var models = monsters.Where((monster, i) => i == 0 || !monster.IsBoss)
            .Select(monster => monster.Model).Distinct().Take(MostFigures).ToList();
        // Rebuilding would start the figures afresh, so the same request is ignored.
        if (shown == (isSilhouette, string.Join(' ', models)))
            return;

        shown = (isSilhouette, string.Join(' ', models));
        stage?.Node.Destroy();
        stage = new Node("scene", Node).Add<Stage>();
        (stage.Camera.Width, stage.Camera.Centre) = (Width, new Vector2(0, (Width / 2) - 0.4f));
        rawImage.Source = stage;
        rawImage.Colour = isSilhouette ? Colour.Ink : Colour.White;
        // The row is centred on 0: three figures stand at -1.75, 0 and 1.75, two at -0.875 and
        // 0.875.
        for (var i = 0; i < models.Count; i++)
            Place(models[i], (i - ((models.Count - 1) / 2f)) * Between);
    }

    protected override void OnUpdate() =>
        stage?.PictureSize = (int)MathF.Ceiling(rawImage.Rect.Size.Y * Host.Display.PixelsPerUnit);

    private void Place(string model, float x)
    {
        var figure = new Node(model, stage!.Node)
        {
            Position = new Vector3(x, 0, 0),
            Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(Lean))
                * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(Turn)),
        }.Add<ModelView>();
        figure.Show("models/" + model);
        // Tall models shrink to TallestFigure, so a height of 3.8 is halved. Small ones grow by
        // 1.3 at most, so a height of 1 doesn't reach 1.9.
        figure.Node.Scale = new Vector3(MathF.Min(1.3f, TallestFigure / figure.Model.Height));
        figure.Play("Idle");
    }
}
