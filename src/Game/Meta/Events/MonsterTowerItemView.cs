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
    public required Node gate;
    public required Node nodeLocked;

    /// <summary>In place of the lock where a boss lives.</summary>
    public required Node nodeLevelLocked;

    /// <summary>What the tower stands on, below the first floor.</summary>
    public required Node nodeGearBottom;
    public required Node firstLeftGear;
    public required Node firstRightGear;
    public required Node ladderLeft;
    public required Node ladderRight;

    /// <param name="progress">The floor that the player has reached.</param>
    public void Show(KTableChapterLevel.Entry floor, int progress)
    {
        var above = floor.LevelProgress - progress;
        title.Value = floor.LevelProgress.ToString(CultureInfo.InvariantCulture);
        towerBg.Address = above == 0 ? "ui/tower-floor-lit" : "ui/tower-floor";
        hero.Node.SetActive(above == 0);
        hero.Address = KTableManager.GetHeroByID(UserData.Current.HeroId)?.PictureCard ?? "";
        nodeStatus.SetActive(above < 0);
        gate.SetActive(above > 1);
        nodeLocked.SetActive(!floor.IsNodeLevel);
        nodeLevelLocked.SetActive(floor.IsNodeLevel);
        nodeGearBottom.SetActive(floor.LevelProgress == 1);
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

    /// <summary>Opens the gate as if it had been shut until now.</summary>
    public void UnlockLevel()
    {
        gate.SetActive(true);
        Node.Get<ClipPlayer>()!.Play("tower_dialog_unlock", () => gate.SetActive(false));
    }
}
