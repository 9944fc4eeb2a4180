using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Util;

namespace Varrowmede.Tools;

/// <summary>One floor of a run: what the hero had when its first fight began, and whether he came through.</summary>
/// <param name="Skills">Each once, however often he took it.</param>
public sealed record FloorTry(int Chapter, int Floor, string Hero, string Weapon, IReadOnlyList<string> Skills)
{
    public bool IsPassed { get; set; }

    /// <summary>The floor on which a hero fights now.</summary>
    public static FloorTry Of(BattleGameDataRL run) => new(
        run.RoomEntry.ChapterId,
        run.CurrentLayerIndex,
        GameUtils.Localization(KTableManager.GetHeroByID(run.HeroId)!.HeroName),
        GameUtils.Localization(KTableManager.GetItemByID(run.GetWeapons()[^1].ItemId)!.Title),
        [.. run.GetAddedSkillList().Distinct().Select(id => GameUtils.Localization(KTableManager.GetSkillByID(id)!.SkillName))]);
}
