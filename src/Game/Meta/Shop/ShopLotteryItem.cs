using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Meta.Shop;

/// <summary>A ball of the lottery, in the colour of what it hides, and then that.</summary>
public sealed class ShopLotteryItem : View
{
    public required BagItemIcon itemIcon;
    public required Text text;
    public required Image lid;

    private string openAni = "";

    public bool IsHighQuality { get; private set; }

    private ClipPlayer Clips => Node.Get<ClipPlayer>()!;

    /// <summary>Lets the ball fall into its place.</summary>
    public void Drop(GameItem item, int basicQuality, float delay)
    {
        var row = KTableManager.GetItemByID(item.ItemId)!;
        var quality = KTableManager.GetEquipmentQualityUpByID(row.Quality);
        IsHighQuality = row.Quality >= basicQuality;
        openAni = IsHighQuality ? "open_special" : "open";
        Colour.TryParse(quality?.LotteryColor[1], out var colour);
        lid.Colour = colour;
        quality?.SetupQualityText(text);
        text.Value = GameUtils.Localization(row.Title);
        itemIcon.UpdateIcon(ItemIconCom.STANDARD, row, item, ItemIconAction.SHOW_DETAIL);
        Clips.Sample("drop", 0);
        this.Delay(delay, () => Clips.Play("drop"));
    }

    /// <summary>Opens the lid, and answers how long that holds the player's breath.</summary>
    public float Open()
    {
        Clips.Play(openAni);
        return Clips.LengthOf(openAni);
    }

    public void ShowOpen() => GameUtils.ToLastFrame(Clips, openAni);
}
