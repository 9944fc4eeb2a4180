/*
 * Draws the walls and the fog over closed areas, and remembers which empty plots the player has
 * tapped. CheckAreaAndPlayUnlockAnim works through the areas waiting for their animation, and
 * IsClearing lets DrawAreas keep a fog visible while its clip still plays. The touched plots are
 * read from local storage on first use, and TouchSpace writes them back after each change.
 */
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Meta.Town;

// Parts of the map that open with the level of the post house, and the plots that nobody has touched yet.
public sealed partial class CitadelDialog
{
    private IndexBoolStatus? localSpaceStatus;

    /// <summary>One flag for each place: its plot was touched before.</summary>
    private IndexBoolStatus TouchedSpaces
    {
        get
        {
            localSpaceStatus ??= IndexBoolStatus.ParseFromBase64(KLocalStorage.GetString(LSKey.SPACES_STATUS));
            // Positions serve as indexes, so the highest one decides the size: 12 needs 13 flags.
            // A shorter stored status is enlarged.
            var needed = (int)places.Max(place => place.Position) + 1;
            if (localSpaceStatus.Capacity < needed)
                localSpaceStatus.Resize(needed);
            return localSpaceStatus;
        }
    }

    public bool IsNewSpace(CitadelBuildingPosition place) => place.IsOpen && !TouchedSpaces.Get((int)place.Position);

    private void TouchSpace(CitadelBuildingPosition place)
    {
        if (!IsNewSpace(place))
            return;

        TouchedSpaces.Set((int)place.Position, true);
        KLocalStorage.SetString(LSKey.SPACES_STATUS, TouchedSpaces.ToBase64());
        place.Show();
    }

    private void DrawAreas()
    {
        view.walls.ForEach(wall => wall.Node.SetActive(wall == Wall));
        for (var i = 0; i < view.fogs.Count; i++)
        {
            // Areas count from 1 and the lists from 0, so area 1 belongs to fogs[0].
            var area = i + 1;
            view.fogs[i].SetActive(!Player.IsAreaOpened(area) || IsClearing(view.fogs[i]));
            // Takes the first row that reaches this area: if levels 1 to 3 unlock areas 1, 1 and
            // 2, area 2 names level 3. This relies on rows in rising order of level.
            var opener = KTableManager.GetBuildingBase().Entries.FirstOrDefault(row => row.UnlockArea >= area);
            view.fogTexts[i].Value = opener == null
                ? GameUtils.Localization("TID_CODE_AREA_LOCKED")
                : GameUtils.Localization("TID_CODE_AREA_UNLOCK_LEVEL", opener.Id);
        }
    }

    /// <summary>An area opens once the player has seen its dust go.</summary>
    private void CheckAreaAndPlayUnlockAnim()
    {
        // ToList takes a copy, because each area is marked as finished inside the loop.
        foreach (var area in UserData.PendingAreaUnlockAnims().Distinct().ToList())
        {
            UserData.UnlockAreaAnimFinished(area);
            if (view.fogs.ElementAtOrDefault(area - 1) is { } fog)
                fog.Get<ClipPlayer>()!.Play("clear", Redraw);
        }

        GetEventComp().Send(new GameEvents.UpdatePedestrianArea());
        Redraw();
    }

    private static bool IsClearing(Engine.Node fog) => fog.Get<ClipPlayer>() is { IsPlaying: true };
}
