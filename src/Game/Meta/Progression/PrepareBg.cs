/*
 * Builds the landscape once in Init from the data of a backdrop, then shifts it in UpdateBgPos as
 * the chapters move. Init makes the picture strips, lays out the decorations as plain data, and
 * adds a light when the backdrop has moods. UpdateBgPos moves a strip by its own share of the way,
 * blends the light between two moods, and has UpdateDecoration take nodes from the pool or give
 * them back. Init has to run first, since it sets the pool and fills the lists that UpdateBgPos
 * walks through.
 */
using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Sprites;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Util;

namespace Varrowmede.Meta.Progression;

/// <summary>The landscape behind the chapters: the nearer a part of it, the faster it moves with them.</summary>
public sealed class PrepareBg : KComponentBase
{
    /// <summary>
    /// Fixed, so that the same backdrop is laid out alike at each visit.
    /// </summary>
    private const int Seed = 210106;

    /// <summary>How far the land goes on at each side of the picture: enough for the widest windows.</summary>
    private const float Beyond = 4 * Display.Width;

    /// <summary>Way from one chapter to the next.</summary>
    private const float ChapterWidth = 540;

    private readonly List<(Rect Strip, BgLevel Level)> levels = [];
    private readonly List<(Rect Root, BgDecoration Layer, List<Decoration> Things)> models = [];
    private GameObjPool pool = null!;
    private Template decorationItem = null!;
    /// <summary>
    /// One colour per chapter, in order; stays empty when there is no light.
    /// </summary>
    private Colour[] moods = [];
    private Image? light;

    /// <param name="item">An image, made again for each decoration that is a sprite.</param>
    public void Init(string name, GameMode mode, GameObjPool things, Template item)
    {
        (pool, decorationItem) = (things, item);
        Node.Add<Rect>().Size = new Vector2(Display.Width, Display.MinHeight);
        var backdrop = Backdrop.Load(name);
        foreach (var level in backdrop.Bgs)
            AddLevel(level);

        // All layers draw from this one sequence, so a change to an earlier layer also moves what
        // stands in the later ones.
        var random = new SeededRandom(Seed);
        // A layer needs land only for the way it moves itself: at a speed of 0.5 it gets half of
        // this length, plus Beyond.
        var length = Display.Width * KTableManager.GetChapter().GetChaptersByMode(mode).Count;
        foreach (var layer in backdrop.Decorations)
            models.Add((AddStrip(layer.Y, layer.Height), layer, LayOut(layer, (length * layer.SpeedPct) + Beyond, random)));
        if (backdrop.Moods.Length > 0)
            AddLight(backdrop.Moods);
        // Gives nodes to the decorations near the start, before anything has moved.
        UpdateBgPos(0);
    }

    /// <param name="x">How far the chapters have moved to the left.</param>
    public void UpdateBgPos(float x)
    {
        if (light != null)
        {
            // The whole part picks the mood and the rest blends towards the next: x = 810 gives
            // 1.5, halfway between moods 1 and 2. At the last chapter both indices are the last
            // mood.
            var chapter = Math.Clamp(x / ChapterWidth, 0, moods.Length - 1);
            light.Colour = Colour.Lerp(moods[(int)chapter], moods[Math.Min((int)chapter + 1, moods.Length - 1)], chapter % 1);
        }

        foreach (var (strip, level) in levels)
        {
            // Copies of a repeating picture stand Display.Width apart, so going back by a full
            // width shows the same view and the strip never runs out.
            var way = x * level.SpeedPct;
            strip.AnchoredPosition = strip.AnchoredPosition with { X = -(level.Repeat ? way % Display.Width : way) };
        }

        foreach (var (root, layer, things) in models)
        {
            // The root moves first, because UpdateDecoration reads its new position.
            root.AnchoredPosition = root.AnchoredPosition with { X = -x * layer.SpeedPct };
            foreach (var thing in things)
                UpdateDecoration(thing, root);
        }
    }

    private static List<Decoration> LayOut(BgDecoration layer, float length, SeededRandom random)
    {
        var things = new List<Decoration>();
        // The lowest float lets the first round run; afterwards a round that has not moved x on
        // ends the loop.
        var (x, before) = (-Beyond, float.MinValue);

        // what takes no room would be laid out for ever
        while (x <= length && x > before)
        {
            before = x;
            if (layer.Sprites.Length > 0)
            {
                var sprite = layer.Sprites[random.Next(layer.Sprites.Length)];
                // A sprite that can't be loaded counts as 0 wide. The draws come in the order
                // sprite, height, gap; another order would change the whole land.
                Add(sprite, "", Host.Current.Assets.Load<Sprite>(sprite)?.Size.X ?? 0, (float)random.NextDouble() * layer.Height);
            }
            else
            {
                // Templates are laid in their given order, the full set in each round, so the last
                // set may reach past the length.
                foreach (var (template, width) in layer.Templates)
                    Add("", template, width, 0);
            }
        }

        return things;

        void Add(string sprite, string template, float width, float y)
        {
            // Heights count downwards from the top, hence the minus. Then x moves on by the width
            // and a random gap: 100 wide with an OffsetX of 40 puts the next one 100 to 140
            // further.
            things.Add(new Decoration(sprite, template, new Vector2(x, -y), width));
            x += width + (float)random.NextDouble() * layer.OffsetX;
        }
    }

    /// <summary>Above and below a picture that is taller, too.</summary>
    private void AddLight(Colour[] colours)
    {
        moods = colours;
        light = new Node("light", Node).Add(new Image { TakesTouches = false });
        light.Rect.Fill(-Beyond, -Display.MinHeight, -Beyond, -Display.MinHeight);
    }

    private void AddLevel(BgLevel level)
    {
        var strip = AddStrip(level.Y, 0);
        // A repeating picture gets nine copies, from four widths left to four widths right; any
        // other gets a single one at 0.
        var reach = level.Repeat ? Beyond : 0;
        for (var x = -reach; x <= reach; x += Display.Width)
        {
            var image = new Node(level.Img, strip.Node).Add(new Image { Address = level.Img, TakesTouches = false });
            image.Rect.AnchorMin = image.Rect.AnchorMax = image.Rect.Pivot = Vector2.UnitY;
            image.Rect.SizeDelta = image.PreferredSize;
            image.Rect.AnchoredPosition = new Vector2(x, 0);
        }

        levels.Add((strip, level));
    }

    private Rect AddStrip(float y, float height)
    {
        var strip = new Node("strip", Node).Add<Rect>();
        // Anchored at the top left, so that x runs from the left edge and y is negated to go down.
        strip.AnchorMin = strip.AnchorMax = strip.Pivot = Vector2.UnitY;
        strip.SizeDelta = new Vector2(Display.Width, height);
        strip.AnchoredPosition = new Vector2(0, -y);
        return strip;
    }

    /// <summary>Only what is near the screen has a node.</summary>
    private void UpdateDecoration(Decoration thing, Rect root)
    {
        // Where the thing stands on the picture now, after the root has moved. It is near while
        // any part of it lies within one more picture width beyond the sides of the window.
        var x = thing.Pos.X + root.AnchoredPosition.X;
        var reach = Host.Display.Side + Display.Width;
        var isNear = x + thing.Width > -reach && x < Display.Width + reach;
        // Nothing to do unless it has just come near or gone away, so the pool is not touched at
        // each step.
        if (isNear == (thing.Go != null))
            return;

        if (!isNear)
        {
            pool.Recycle(thing.Go);
            thing.Go = null;
            return;
        }

        // An empty Sprite marks a thing made from a named template; the others share the one item.
        var item = thing.Sprite == ""
            ? pool.Fetch<ReuseableGameObj>(thing.Template)
            : pool.Fetch<ReuseableGameObj>(decorationItem);
        thing.Go = item.Node;
        item.Node.SetParent(root.Node);
        // A node from the pool may still carry the sprite of another decoration, so picture and
        // size are set anew.
        if (thing.Sprite != "" && item.Node.Get<Image>() is { } image)
        {
            image.Address = thing.Sprite;
            image.Rect.SizeDelta = image.PreferredSize;
        }

        var rect = item.Node.Rect!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.UnitY;
        rect.AnchoredPosition = thing.Pos;
    }

    private sealed record Decoration(string Sprite, string Template, Vector2 Pos, float Width)
    {
        /// <summary>
        /// Null while the thing is far away; UpdateDecoration alone sets it.
        /// </summary>
        public Node? Go { get; set; }
    }
}
