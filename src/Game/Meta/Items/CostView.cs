using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>A thing that something costs, in red while the player has less.</summary>
public sealed class CostView : View
{
    public required Image icon;
    public required Text count;

    /// <summary>Tells how many the player has. Without it, the count does so of what is no currency.</summary>
    public Text? have;

    /// <summary>From here on only thousands are told of what the player has.</summary>
    private const int Many = 10_000;

    public static void ShowAll(IEnumerable<GameItem> costs, CostView template, Node parent) => GameUtils.CreateWithTemplate(
        costs.Where(cost => cost.ItemId > 0 && cost.Count > 0), template, parent, (cost, view, _) => view.Show(cost));

    /// <summary>A number, in red while the player has less than something costs.</summary>
    public static string Coloured(GameItem cost, int number)
    {
        var text = GameUtils.ToLocalizedString(number, "N0");
        return UserData.Current.IsCostEnough(cost) ? text : GameUtils.Localization("TID_CODE_RED_TEXT", text);
    }

    public void Show(GameItem cost)
    {
        var row = KTableManager.GetItemByID(cost.ItemId);
        var owned = UserData.Current.GetItemCountByItemId(cost.ItemId);
        icon.Address = row?.Type == ItemType.FRAGMENT ? row.IconSmall : row?.Icon ?? "";
        have?.Value = GameUtils.Localization(
            "TID_UI_YOU_HAVE", owned < Many ? GameUtils.ToLocalizedString(owned, "N0") : $"{owned / 1000}k");
        count.Value = have != null || Currency.CurrencyIdToName.ContainsKey(cost.ItemId)
            ? Coloured(cost, cost.Count)
            : $"{Coloured(cost, owned)}/{cost.Count}";
    }
}
