/*
 * Draws one talent of the hero and carries out the taps on it. Show takes the state from the
 * player's data, fills the row and sets the listeners anew, so the same row can be shown again. A
 * tap on the row selects the talent, while both price buttons lead to TalentUpgrade, which pays
 * and answers with a clip or the gem shop. The row doesn't redraw itself after a purchase; that is
 * left to whoever calls Show.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Shop;
using Varrowmede.Platform;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>A talent of the hero: how far it is learned, what the next level costs, and whether he takes it along.</summary>
public sealed class TalentItemView : View
{
    private static readonly Colour Amber = new(0xFF, 0xB5, 0x2E);

    public required Image imgIcon;
    public required Text txtName;
    public required Text txtLevel;
    public required Text txtDesc;
    public required ComplexButtonBinder btnUnlock;
    public required ComplexButtonBinder btnLevelUp;
    public required Node nodeMax;
    public required Node selectedMark;
    public required Node lockedNode;

    private Button btnSelect => Node.Get<Button>()!;

    private static UserData Player => UserData.Current;

    /// <param name="isNew">The player has just paid for it, and may think that it works by that alone.</param>
    public void Show(int groupId, int unlockCost, bool isNew)
    {
        var state = Player.GetTalentStateByGroupId(groupId);
        // Without an entry in the table the row stays as it was.
        if (KTableManager.GetTalentByID(state.TalentId) is not { } talent)
            return;

        var isMax = talent.IsMaxLevel();
        var isSelected = Player.GetSelectedTalentGroupId() == groupId;
        (imgIcon.Address, imgIcon.IsGrey) = (talent.TalentIcon, !state.Unlocked);
        txtName.Value = GameUtils.Localization(talent.TalentName);
        // The first line is the talent's text, or the amber reminder while a newly bought talent
        // is not yet selected. The gains follow, and a talent not yet learnt shows them without a
        // next level.
        txtDesc.Value = string.Join('\n', TalentGains.Describe(talent, withNext: state.Unlocked).Prepend(isNew && !isSelected
            ? GameUtils.ColorText(GameUtils.Localization("TID_TALENT_TAKE_ALONG"), Amber)
            : GameUtils.Localization(talent.TalentText)));
        txtLevel.Value = GameUtils.Localization("TID_CODE_TALENT_LEVEL_TITLE", talent.TalentLevel);
        txtLevel.Node.SetActive(state.Unlocked);
        nodeMax.SetActive(isMax);
        lockedNode.SetActive(!state.Unlocked);
        selectedMark.SetActive(isSelected);
        // A tap counts only for a talent that is learnt and not already selected.
        btnSelect.Interactable = state.Unlocked && !isSelected;
        ShowPrice(btnUnlock, unlockCost, !state.Unlocked);
        ShowPrice(btnLevelUp, talent.UpgradeCost, state.Unlocked && !isMax);
        GameUtils.SetListener(btnSelect, () =>
        {
            Player.SelectTalentByGroupId(groupId);
            Node.Get<ClipPlayer>()?.Play("chosen");
        });

        // The price serves only for display. Both buttons hand on unlockCost, since the player's
        // data decides whether the tap learns the talent or raises it.
        void ShowPrice(ComplexButtonBinder button, int price, bool isOffered)
        {
            button.Node.SetActive(isOffered);
            button.ShowPrice(price, Player.GetGem() >= price);
            GameUtils.SetListener(button.button, () => TalentUpgrade(groupId, unlockCost));
        }
    }

    /// <summary>
    /// Results other than OK and COST_NOT_ENOUGH pass without any answer.
    /// </summary>
    private void TalentUpgrade(int groupId, int unlockCost)
    {
        var result = Player.TalentLearnOrUpgradeByGroupId(groupId, unlockCost);
        if (result.Is(CostOperation.Result.OK))
        {
            KAudio.Instance.PlaySound("talent_lvup");
            // The clip's length is also the length of the lock. The lock is made at once, and only
            // its Dispose waits.
            var clips = Node.Get<ClipPlayer>()!;
            clips.Play("upgrade");

            // who taps fast would pay for the next level before he has seen this one; the page may close meanwhile
            KUIManager.Instance.Delay(clips.LengthOf("upgrade"), new InputLock(this, btnLevelUp.Node).Dispose);
        }
        else if (result.Is(CostOperation.Result.COST_NOT_ENOUGH))
        {
            MainShopGemDialog.Show("", Tracking.IapSlot.UNKNOW, GemShopStyle.None);
        }
    }
}
