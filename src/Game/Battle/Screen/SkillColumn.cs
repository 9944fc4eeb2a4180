/*
 * Keeps a column of skill icons in step with the list of gained skill ids. Show does nothing while
 * the list equals the copy from its last change; otherwise it groups equal ids, and the cache
 * draws one item for each group.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Battle.Screen;

/// <summary>The skills that the hero has, in the order in which he gained them, each with how often he did.</summary>
public sealed class SkillColumn : View
{
    public required Node tray;
    public required SkillColumnItem template;

    private readonly ComponentEasyCache<SkillColumnItem, IGrouping<int, int>> cache = new();
    private int[] shown = [];

    public void Show(IReadOnlyList<int> gained)
    {
        if (gained.SequenceEqual(shown))
            return;

        shown = [.. gained];
        cache.Template ??= template;
        // Groups come in the order of first appearance: 7, 3, 7 gives 7 with a badge of 2, then 3
        // without one.
        cache.Display(shown.Where(HasIcon).GroupBy(id => id), template.Node.Parent!, static (item, picks, _) =>
        {
            // HasIcon let only ids with a table row through.
            item.icon.Address = KTableManager.GetSkillByID(picks.Key)!.Icon;
            item.badge.SetActive(picks.Count() > 1);
            item.picks.Value = $"{picks.Count()}";
            return true;
        });
        tray.SetActive(shown.Any(HasIcon));
    }

    private static bool HasIcon(int id) => KTableManager.GetSkillByID(id)?.ShowSkill == 1;
}

public sealed class SkillColumnItem : View
{
    public required Image icon;
    public required Node badge;
    public required Text picks;
}
