using System.Globalization;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;

namespace Varrowmede.Tools.Editor;

/// <summary>As whom and where the editor's rooms are tried out.</summary>
public sealed class PlayTest
{
    public int Hero { get; set; } = 1;

    /// <summary>The item that he carries.</summary>
    public int Weapon { get; set; } = 5101;

    public IReadOnlyList<int> Skills { get; set; } = [];

    public string Terrain { get; set; } = "terrain/rl_dust";

    /// <summary>The chest that the brush puts.</summary>
    public int Chest { get; set; } = 3;

    /// <summary>A battle in the room as its file would bring it.</summary>
    public BattleGameData Prepare(MapEditing editing)
    {
        var room = editing.ReadAgain();
        var rows = KTableManager.GetMapRoom().Entries.Where(row => row.Monsters.Count > 0).ToList();
        var row = rows.Find(row => row.GetAllMaps().Contains(room.Id)) ?? rows[0];
        return new PlayTestData(room, this) { Monsters = row.Monsters };
    }

    public static List<KTableItem.Entry> Weapons => KTableManager.GetItem().Entries
        .Where(item => item.Type == ItemType.WEAPON && KTableUtil.GetWeaponByItemId(item.Id) != null).ToList();

    /// <summary>Skills by their numbers. What is none is left out.</summary>
    public static List<int> ReadSkills(string text) =>
    [
        .. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(word => int.TryParse(word, CultureInfo.InvariantCulture, out var id) ? id : 0)
            .Where(id => KTableManager.GetSkillByID(id) != null),
    ];
}
