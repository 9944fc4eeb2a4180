using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Items;

/// <summary>A list of rewards in a scroll view, filled at once or one by one.</summary>
public sealed class RewardList : View
{
    private const float FirstIcon = 0.6f;
    private const float BetweenIcons = 0.15f;

    /// <summary>So few rewards are shown larger.</summary>
    private const int Few = 3;

    public required Node content;
    public required BagItemIcon itemTemplate;

    /// <summary>Only where technologies can be rewards.</summary>
    public TechIcon? techTemplate;

    /// <summary>Shows all rewards. The first ones are marked.</summary>
    public void Init(IReadOnlyList<GameItem> rewards, ItemIconCom flags, int firstMarkCount = 0)
    {
        GameUtils.CreateWithTemplate(rewards, itemTemplate, content, (reward, icon, index) =>
        {
            if (KTableManager.GetItemByID(reward.ItemId) is { } row)
                icon.UpdateIcon(flags, row, reward, ItemIconAction.SHOW_DETAIL);
            icon.leftTopMark?.Node.SetActive(index < firstMarkCount);
        });
        content.Scale = new Vector3(
            rewards.Count <= Few ? BagItemIcon.ICON_SIZE_BIG / (BagItemIcon.ICON_SIZE_SMALL * itemTemplate.Node.Scale.X) : 1);
        SettleScroll();
    }

    /// <summary>Shows a technology and how far the player has learned it.</summary>
    public void Init(TechType type)
    {
        if (techTemplate == null || KTableManager.GetTechnologyByID(type) is not { } tech)
            return;

        var level = UserData.Current.GetTechLevel(type);
        techTemplate.Node.SetActive(true);
        techTemplate.icon.Address = tech.Icon;
        techTemplate.level.Value = level >= tech.MaxLevel
            ? GameUtils.Localization("TID_UI_TECH_LV_MAX")
            : GameUtils.Localization("TID_CODE_TECH_LEVEL", level, tech.MaxLevel);
    }

    /// <summary>Lets the rewards appear one after the other, each with a sound.</summary>
    public void InitItemClaim(IReadOnlyList<GameItem> rewards, ItemIconCom flags)
    {
        Init(rewards, flags);
        var icons = content.FindAll<BagItemIcon>();
        for (var i = 0; i < icons.Count; i++)
        {
            var icon = icons[i].Node;
            icon.Scale = Vector3.Zero;
            this.Delay(FirstIcon + BetweenIcons * i, () =>
            {
                icon.Scale = Vector3.One;
                icon.Get<ClipPlayer>()?.Play("item_content_appear");
                KAudio.Instance.PlaySound("item_claim_02");
            });
        }
    }

    /// <summary>What fits stands in the middle. It can't be scrolled, so taps beside the icons go through.</summary>
    private void SettleScroll()
    {
        var scrolls = Node.Get<Image>()!.TakesTouches = Node.GetOrAdd<OnlyScrollWhenNeed>().Check();
        if (scrolls)
            Node.Get<ScrollView>()!.NormalisedPosition = Vector2.One;
    }
}

/// <summary>A technology as a reward.</summary>
public sealed class TechIcon : View
{
    public required Image icon;
    public required Text level;
}
