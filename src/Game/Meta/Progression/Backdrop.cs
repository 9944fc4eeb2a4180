using Varrowmede.Engine;

namespace Varrowmede.Meta.Progression;

/// <summary>
/// A landscape behind the chapters, read from <c>assets/backdrops</c>. Lengths are canvas units from the upper left of a
/// picture of 1080 x 1920.
/// </summary>
public sealed record Backdrop
{
    public const string Folder = "backdrops/";

    /// <summary>From the back to the front.</summary>
    public BgLevel[] Bgs { get; init; } = [];

    /// <summary>What is scattered in front of them.</summary>
    public BgDecoration[] Decorations { get; init; } = [];

    /// <summary>The light over each chapter, laid over all of it; the last one holds on.</summary>
    public Colour[] Moods { get; init; } = [];

    /// <summary>The sprites and layouts that it is made of.</summary>
    public IEnumerable<string> Names => Bgs.Select(level => level.Img).Concat(
        Decorations.SelectMany(layer => layer.Sprites.Concat(layer.Templates.Select(item => item.Template))));

    public static Backdrop Load(string name) => Host.Current.Assets.Open(Folder + name).Json<Backdrop>();
}

/// <param name="Img">A sprite, 1080 units wide and a little more, so that no seam shows.</param>
/// <param name="Y">Its upper side.</param>
/// <param name="SpeedPct">Its share of the chapters' movement.</param>
/// <param name="Repeat">False: it stands there once.</param>
public sealed record BgLevel(string Img, float Y, float SpeedPct, bool Repeat = true);

/// <summary>A layer of things at places that are the same in every run.</summary>
public sealed record BgDecoration
{
    public float SpeedPct { get; init; }

    /// <summary>The strip in which they stand: its upper side and how deep it is.</summary>
    public float Y { get; init; }

    public float Height { get; init; }

    /// <summary>The widest gap between two.</summary>
    public float OffsetX { get; init; }

    /// <summary>One of them is drawn for each place.</summary>
    public string[] Sprites { get; init; } = [];

    /// <summary>Without sprites: layouts, one after the other.</summary>
    public BgDecorationTemplate[] Templates { get; init; } = [];
}

public sealed record BgDecorationTemplate(string Template, float Width);
