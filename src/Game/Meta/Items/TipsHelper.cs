using System.Globalization;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Runtime;

namespace Varrowmede.Meta.Items;

/// <summary>
/// Remembers which pieces of equipment are new to the player, and what the red dots of the hero's page are for.
/// </summary>
public sealed class TipsHelper
{
    /// <summary>The stored list begins with one of these: whether the player has looked at it yet.</summary>
    private const string Unseen = "a";
    private const string SeenMark = "b";

    private readonly HashSet<string> newItems = [];

    public static TipsHelper Instance => Host.Current.Service<TipsHelper>();

    public bool ShowTalentTip { get; set; }

    /// <summary>Some piece can rise by a quality now.</summary>
    public bool ShowEhanceTip => Player.Equipment.EquipmentsCanEnhance();

    /// <summary>A piece has come for a place where nothing is worn.</summary>
    public bool ShowMenuHeroBtnBtnTip { get; private set; }

    private static UserData Player => UserData.Current;

    private static string Stored
    {
        get => KLocalStorage.GetString(LSKey.BAG_ITEM_NEW);
        set => KLocalStorage.SetString(LSKey.BAG_ITEM_NEW, value);
    }

    public void Init() => ShowMenuHeroBtnBtnTip = KLocalStorage.GetBool(LSKey.NEW_WEARABLE_EQUIPMENT);

    public void ClearMenuHeroBtnTip()
    {
        if (!ShowMenuHeroBtnBtnTip)
            return;

        ShowMenuHeroBtnBtnTip = false;
        KLocalStorage.SetBool(LSKey.NEW_WEARABLE_EQUIPMENT, false);
    }

    public void OnItemChanged(ItemChangedInfo info)
    {
        if (info.entry.Type == ItemType.EQUIPMENT && info.change == ItemEntityChangedType.ADD)
            AddNew(info);
    }

    public bool IsNew(int bagId) => newItems.Contains(TextOf(bagId));

    /// <summary>The player has looked at a piece, or wears it already.</summary>
    public void OnHideNewMark(int bagId)
    {
        Stored = string.Join(' ', Stored.Split(' ').Where(word => word != TextOf(bagId)));
        newItems.Remove(TextOf(bagId));
    }

    /// <summary>The hero's page shows the bag.</summary>
    public void OnHeroPageActive()
    {
        if (Stored.StartsWith(Unseen, StringComparison.Ordinal))
            Stored = SeenMark + Stored;
    }

    /// <summary>The player has left the hero's page. What he saw there is no longer new.</summary>
    public void OnHeroPageDeactive()
    {
        if (!Stored.StartsWith(SeenMark, StringComparison.Ordinal))
            return;

        Stored = "";
        newItems.Clear();
    }

    private static string TextOf(int bagId) => bagId.ToString(CultureInfo.InvariantCulture);

    private void AddNew(ItemChangedInfo info)
    {
        var list = Stored == "" ? Unseen : Stored;
        Stored = $"{list} {TextOf(info.bagId)}";
        newItems.UnionWith(Stored.Split(' '));

        var pos = KTableManager.GetEquipmentByID(info.entry.SubId)?.Pos ?? EquipmentPos.NULL;
        if (!Player.Equipment.HasRoomFor(pos))
            return;

        ShowMenuHeroBtnBtnTip = true;
        KLocalStorage.SetBool(LSKey.NEW_WEARABLE_EQUIPMENT, true);
    }
}
