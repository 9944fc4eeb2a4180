/*
 * Fills one card with its day number and reward, and marks whether the gift is taken or is
 * today's. The caller works out both states.
 */
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Gifts;

/// <summary>The card of a day.</summary>
public sealed class LoginRewardDay : View
{
    public required Text txtDay;
    public required ItemIcon itemIcon;
    public required Node taken;

    /// <summary>Marks the day whose gift can be had now.</summary>
    public required Node today;

    public void Show(KTableBeginnerLoginReward.Entry row, bool isTaken, bool isToday)
    {
        txtDay.Value = GameUtils.Localization("TID_CODE_DAY_NUM", row.Id);
        if (KTableManager.GetItemByID(row.RewardItemId) is { } item)
            itemIcon.UpdateIcon(ItemIconCom.STANDARD_NO_FRAME, item, new GameItem(item.Id, row.RewardNum));
        // Comes after UpdateIcon, so that the row's own picture wins over the item's. An empty one
        // leaves the item's picture in place.
        if (row.RewardIcon != "")
            itemIcon.icon.Address = row.RewardIcon;
        itemIcon.Node.GetOrAdd<Group>().Alpha = isTaken ? 0.45f : 1;
        taken.SetActive(isTaken);
        today.SetActive(isToday);
    }
}
