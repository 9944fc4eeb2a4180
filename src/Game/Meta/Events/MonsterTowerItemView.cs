using System.Globalization;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;

namespace Varrowmede.Meta.Events;

/// <summary>A floor of the tower: cleared, lit for the next battle, dark above that, or shut.</summary>
public sealed class MonsterTowerItemView : View
{
    private const float BadgeToSide = 314;

    public required Text title;
    public required Node badge;

    /// <summary>The player's own, on the floor that he has reached.</summary>
    public required Image hero;
    public required Image towerBg;
    public required MonsterDrawerUI monsterUI;
    public required Node nodeStatus;
    public required Node nodeLocked;

    /// <summary>In place of the lock where a boss lives.</summary>
    public required Node nodeLevelLocked;
    public required Node ladderLeft;
    public required Node ladderRight;

    /// <param name="progress">The floor that the player has reached.</param>
    public void Show(KTableChapterLevel.Entry floor, int progress)
    {
        var above = floor.LevelProgress - progress;
        title.Value = floor.LevelProgress.ToString(CultureInfo.InvariantCulture);
        towerBg.Address = above switch
        {
            0 => "ui/tower-floor-lit",
            > 1 => "ui/tower-floor-shut",
            _ => "ui/tower-floor",
        };
        hero.Node.SetActive(above == 0);
        hero.Address = KTableManager.GetHeroByID(UserData.Current.HeroId)?.PictureCard ?? "";
        nodeStatus.SetActive(above < 0);
        nodeLocked.SetActive(above > 1 && !floor.IsNodeLevel);
        nodeLevelLocked.SetActive(above > 1 && floor.IsNodeLevel);
        monsterUI.Node.SetActive(above is 0 or 1);
        if (above is 0 or 1)
            monsterUI.LoadModel(isSilhouette: above == 1, BattleMap.GetPresentMonsters(floor.GetMaps()[0], floor, convertVirtual: true));

        // the way up changes sides
        var isLadderLeft = floor.LevelProgress % 2 == 1;
        ladderLeft.SetActive(isLadderLeft);
        ladderRight.SetActive(!isLadderLeft);
        var place = badge.Rect!;
        place.AnchoredPosition = place.AnchoredPosition with { X = isLadderLeft ? BadgeToSide : -BadgeToSide };
    }
}
