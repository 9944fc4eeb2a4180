using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Guild;

/// <summary>The cellars side by side. The one in the middle is where the next battle takes place.</summary>
public sealed class DungeonListAdapter : Carousel
{
    private const float AsideScale = 460f / 540;
    private const float AsideY = -72;

    private readonly List<DungeonListItemView> items = [];

    public required DungeonListItemView dungeonItem;

    /// <summary>Runs when another one has come to the middle.</summary>
    public Action? Chosen { get; set; }

    public KTableChapter.Entry? SelectedChapter => Chapters.ElementAtOrDefault(Selected);

    public bool IsFilled => items.Count > 0;

    protected override int Count => items.Count;

    protected override float Step => dungeonItem.Node.Rect!.SizeDelta.X;

    private static IReadOnlyList<KTableChapter.Entry> Chapters => KTableManager.GetChapter().GetChaptersByMode(GameMode.Dungeon);

    /// <summary>Shows all cellars, with one of them in the middle.</summary>
    public void UpdateChapterInfo(int index)
    {
        items.Clear();
        GameUtils.CreateWithTemplate(Chapters, dungeonItem, content, (chapter, item, _) =>
        {
            item.Show(chapter);
            items.Add(item);
        });
        StandAt(index);
        Chosen?.Invoke();
    }

    /// <param name="by">1 for the next one, -1 for the one before.</param>
    public void Turn(int by) => MoveTo(Selected + by);

    protected override void OnSnappingFinished() => Chosen?.Invoke();

    protected override void Place(int index, float way)
    {
        var (item, away) = (items[index], MathF.Abs(way));
        item.title.Node.GetOrAdd<Group>().Alpha = 1 - MathF.Min(1, 2 * away);
        item.dungeonIcon.IsGrey = away > 0.5f;
        item.island.Scale = new Vector3(1 + (AsideScale - 1) * away);
        item.island.Rect!.AnchoredPosition = item.island.Rect.AnchoredPosition with { Y = AsideY * away };
    }
}

/// <summary>One of the cellars: layout <c>guild/cellar</c>.</summary>
public sealed class DungeonListItemView : View
{
    public required Node island;
    public required Image dungeonIcon;
    public required Text title;

    public void Show(KTableChapter.Entry chapter)
    {
        dungeonIcon.Address = chapter.Icon;
        title.Value = GameUtils.Localization("TID_CODE_CHAPTER", chapter.Index + 1, GameUtils.Localization(chapter.ChapterName));
    }
}
