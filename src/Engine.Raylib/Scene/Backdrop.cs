using System.Numerics;
using Raylib_cs;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>
/// The still part of a room: floor, walls, stones and scenery, drawn once into a picture with a depth beside it. Its
/// smooth edges follow strip by strip, so that nobody has to wait for a room where the processor draws.
/// </summary>
internal sealed unsafe class Backdrop(ModelRenderer models, FlatRenderer flats) : IDisposable
{
    /// <summary>As many pictures furnish a new room.</summary>
    private const int Parts = 4;

    private const double SettleSeconds = 0.2;

    /// <summary>Units of the land outside that are drawn at least: as far as a camera looks that follows the hero.</summary>
    private static readonly Vector2 Margin = new(3, 14);

    /// <summary>
    /// As many pictures take part in smoothing. The darkness between two rooms covers half of them; a processor that draws has the
    /// gate to open meanwhile, and takes twice as many.
    /// </summary>
    private readonly int strips = SceneQuality.IsDrawnByProcessor() ? 64 : 32;

    private readonly Dictionary<Paving, ShaderProgram> floorShaders = [];
    private readonly ShaderProgram landShader = new("quad.vs", "floor.fs", "LAND");
    private readonly ShaderProgram copyShader = new("quad.vs", "copy.fs");
    private readonly ShaderProgram backdropShader = new("quad.vs", "backdrop.fs");
    private readonly BareTriangles quad = new(2);
    private readonly DrawList list = new();
    private Target? baked;
    private Target? fine;
    private RoomFloor? latest;
    private RoomFloor? begun;
    private int version;
    private float density;
    private bool isAligned;
    private Vector4 area;
    private double bakedAt;
    private int furnished;
    private int refined;
    private float lastWanted;
    private double resizedAt;

    /// <summary>
    /// Draws the room again when something still has changed, or the window's size and then no more for a moment.
    /// </summary>
    /// <param name="wanted">Pixels a unit.</param>
    /// <returns>False in the first pictures of a room: something covers them, and each takes one step of the work.</returns>
    public bool Prepare(Stage stage, float wanted)
    {
        if (wanted != lastWanted)
            (lastWanted, resizedAt) = (wanted, GetTime());

        if (stage.Floor is not { } floor)
            return true;

        // the tick that built the room was the first step
        if (floor != latest)
        {
            latest = floor;
            return false;
        }

        if (floor != begun)
            Begin(stage, floor, wanted);
        if (furnished < Parts)
        {
            Furnish(stage, floor, baked!);
            return false;
        }

        if (version != stage.StillVersion || wanted != density && GetTime() - resizedAt >= SettleSeconds)
        {
            Begin(stage, floor, wanted);
            while (furnished < Parts)
                Furnish(stage, floor, baked!);
        }
        else if (refined < strips)
        {
            Refine(stage, floor, baked!);
        }

        return true;
    }

    /// <summary>Moves a view by less than a pixel, so that the picture's pixels fall on those of the window.</summary>
    public View Align(in View view, Vector2 pixels)
    {
        isAligned = baked != null && MathF.Abs(pixels.X / view.Size.X - density) <= 0.01f;
        if (!isAligned)
            return view;

        var unit = new Vector2(1, SceneCamera.DepthFactor) * density;
        var corner = (new Vector2(area.X, area.Y) - view.Centre) * unit + pixels / 2;
        return view with { Centre = view.Centre + (corner - Vector2.Round(corner)) / unit };
    }

    public void Draw(in View view)
    {
        if (baked == null)
            return;

        if (isAligned)
            GlState.Sharpen(baked.Colour);
        else
            GlState.Smooth(baked.Colour);

        var size = new Vector2(area.Z, area.W * SceneCamera.DepthFactor);
        var corner = new Vector2(area.X - view.Centre.X, (area.Y - view.Centre.Y) * SceneCamera.DepthFactor);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend();
        backdropShader.Use();
        var share = size * 2 / view.Size;
        backdropShader.Set("rect", new Vector4(corner * 2 / view.Size, share.X, share.Y));
        backdropShader.Set("area", area);
        backdropShader.Set("centre", new Vector2(area.Y + area.W / 2, view.Centre.Y));
        backdropShader.Set("part", baked.Part);
        backdropShader.SetTexture("picture", baked.Colour, 0);
        backdropShader.SetTexture("depths", baked.Depth, 1);
        quad.Draw();
    }

    public void Dispose()
    {
        baked?.Dispose();
        fine?.Dispose();
        foreach (var shader in floorShaders.Values)
            shader.Dispose();
        landShader.Dispose();
        copyShader.Dispose();
        backdropShader.Dispose();
        quad.Dispose();
    }

    /// <summary>Begins an empty picture.</summary>
    private void Begin(Stage stage, RoomFloor floor, float wanted)
    {
        // a small room lies in more land than a large one, and its camera may stand a little off the middle
        var room = new Vector2(floor.Columns, floor.Rows * RoomFloor.CellDepth);
        var seen = new Vector2(stage.Camera.Spread, stage.Camera.Aspect / SceneCamera.DepthFactor) * stage.Camera.Width;
        var margin = Vector2.Max(Margin, (seen - room) / 2 + new Vector2(1, 3));
        area = new Vector4(-room.X / 2 - margin.X, -margin.Y, room.X + 2 * margin.X, room.Y + 2 * margin.Y);
        (begun, density, furnished, refined) = (floor, wanted, 0, 0);

        baked = Target.FitOrShare(baked, (int)(area.Z * density), (int)(area.W * SceneCamera.DepthFactor * density));
        baked.Begin();
        Target.End();
    }

    /// <summary>Draws the next part of the ground with what stands there, plainly.</summary>
    private void Furnish(Stage stage, RoomFloor floor, Target picture)
    {
        if (furnished == 0)
            (version, bakedAt) = (stage.StillVersion, stage.Time);
        var (from, rows, part) = StripOf(picture, furnished++, Parts);
        picture.Continue(from, rows);
        DrawFloor(floor, part);
        picture.Continue(0, picture.Height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, from, picture.Width, rows);
        DrawThings(stage, part, ViewOf(area));
        Rlgl.DisableScissorTest();
        Target.End();
    }

    /// <summary>Draws the next strip of the picture again, with smooth edges.</summary>
    private void Refine(Stage stage, RoomFloor floor, Target picture)
    {
        var (from, rows, strip) = StripOf(picture, refined++, strips);
        fine = Target.FitOrShare(fine, picture.Width * 2, rows * 2);
        fine.Begin();
        DrawFloor(floor, strip);
        DrawThings(stage, strip, ViewOf(strip));

        picture.Continue(from, rows);
        Rlgl.DisableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableColorBlend();
        copyShader.Use();
        copyShader.Set("rect", new Vector4(-1, -1, 2, 2));
        copyShader.Set("part", fine.Part);
        copyShader.SetTexture("picture", fine.Colour, 0);
        quad.Draw();
        Rlgl.EnableDepthMask();
        Target.End();
    }

    /// <summary>One of several strips of the picture: its rows, and the ground that they show.</summary>
    private (int From, int Rows, Vector4 Ground) StripOf(Target picture, int index, int count)
    {
        var rows = (picture.Height + count - 1) / count;
        var from = rows * index;
        var row = area.W / picture.Height;
        return (from, rows, area with { Y = area.Y + from * row, W = rows * row });
    }

    /// <param name="ground">Its left and near edge, width and depth.</param>
    private static View ViewOf(Vector4 ground) => new(
        new Vector2(ground.X + ground.Z / 2, ground.Y + ground.W / 2), new Vector2(ground.Z, ground.W * SceneCamera.DepthFactor));

    /// <param name="part">The ground whose things are drawn.</param>
    /// <param name="view">What the picture shows.</param>
    private void DrawThings(Stage stage, Vector4 part, in View view)
    {
        var seen = ViewOf(part);
        stage.DrawStill(list, new Vector3(seen.Centre, seen.Size.X), seen.Size.Y / seen.Size.X, bakedAt);
        flats.Draw(list.Ground, view, onGround: false);
        models.Draw(list.Models, view, stage.Light);
    }

    private void DrawFloor(RoomFloor floor, Vector4 part)
    {
        var kinds = new Colour[floor.Columns * floor.Rows];
        for (var i = 0; i < kinds.Length; i++)
        {
            kinds[i] = floor[i % floor.Columns, i / floor.Columns] switch
            {
                FloorKind.Covered => new Colour(255, 0, 0),
                FloorKind.Water => new Colour(0, 255, 0),
                _ => Colour.Black,
            };
        }

        uint cells;
        fixed (Colour* first = kinds)
            cells = Rlgl.LoadTexture(first, floor.Columns, floor.Rows, PixelFormat.UncompressedR8G8B8A8, 1);

        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        var room = new Vector4(-floor.Columns / 2f, 0, floor.Columns, floor.Rows * RoomFloor.CellDepth);
        DrawGround(landShader, part);
        DrawGround(FloorShader(floor.Theme.Paving), room);
        Rlgl.UnloadTexture(cells);

        void DrawGround(ShaderProgram shader, Vector4 ground)
        {
            var unit = new Vector2(2 / part.Z, 2 / part.W);
            var corner = new Vector2(ground.X - part.X, ground.Y - part.Y) * unit - Vector2.One;
            shader.Use();
            shader.Set("rect", new Vector4(corner, ground.Z * unit.X, ground.W * unit.Y));
            shader.Set("area", ground);
            shader.Set("room", new Vector4(floor.Columns, floor.Rows, room.X, room.Y));
            var colours = floor.Theme;
            shader.Set("sand", colours.Sand.Rgb);
            shader.Set("slab", colours.Slab.Rgb);
            shader.Set("deep", colours.Deep.Rgb);
            shader.Set("paint", colours.Paint.Rgb);
            shader.Set("fog", colours.Fog.Rgb);
            shader.SetTexture("cellKinds", cells, 0);
            quad.Draw();
        }
    }

    /// <summary>One a paving, made when its region is first seen.</summary>
    private ShaderProgram FloorShader(Paving paving)
    {
        if (!floorShaders.TryGetValue(paving, out var shader))
            floorShaders[paving] = shader = new ShaderProgram("quad.vs", "floor.fs", $"{paving}".ToUpperInvariant());
        return shader;
    }
}
