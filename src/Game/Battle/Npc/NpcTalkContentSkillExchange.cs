/*
 * Trades a skill for some of the hero's health or for one of his own skills, in two steps. OnShow
 * has PriceOf turn the character's option into a Price, which holds both what the panel displays
 * and the Pay action, so that the rest runs alike for either kind. Choose opens the second step
 * for one skill, StepBack returns to the first, and nothing is paid before the confirm button is
 * pressed. The deal, a refusal and a missing price all close the dialog.
 */
using Varrowmede.Ability.Effects;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>One of three skills for some health, or for a skill that the hero has. He is asked twice.</summary>
[Layout("npc/exchange")]
public sealed class NpcTalkContentSkillExchange : NpcTalkContent
{
    private const string Heart = "ui/icon-heart";

    /// <summary>The first step: what he wants, and what for.</summary>
    public required Node selectRoot;
    public required List<SkillIcon> btnsSkill;
    public required SkillPrice lost;
    public required Button btnCancel;

    /// <summary>The second step: the deal as it would be.</summary>
    public required Node confirmRoot;
    public required SkillPrice exchange;
    public required SkillPrice target;
    public required Text txtGain;
    public required Button backBtn;
    public required Button confirmBtn;

    /// <summary>
    /// Set once in OnShow, before the buttons get their listeners; Choose and its confirm handler
    /// rely on that.
    /// </summary>
    private Price price = null!;

    /// <summary>Its own buttons lead out.</summary>
    public override bool CanLeave => false;

    public override Button? ConfirmButton => confirmBtn;

    protected override void OnShow()
    {
        if (PriceOf(Npc.GetOption(1), Npc.GetOptionParams(1)) is not { } wanted)
        {
            // CanLeave is false and no button listens yet, so without a price the dialog has to
            // close itself.
            Dialog.CloseDialog();
            return;
        }

        price = wanted;
        lost.Show(price.Icon, price.Name);
        exchange.Show(price.Icon, price.Name);
        List<KTableSkill.Entry> skills = [];
        // price.Without keeps the skill that would be given away out of the draw. Each button
        // takes the skill at its own index, so the draw must yield at least as many skills as
        // there are buttons.
        Run.DropSkill(skills, DropSkillTiming.NPC, price.Pool, BattleGameData.SKILL_COUNT, price.Without);
        for (var i = 0; i < btnsSkill.Count; i++)
        {
            var skill = skills[i];
            btnsSkill[i].SetContent(skill.Id);
            btnsSkill[i].State = SkillIconState.Normal;
            Dialog.AddSkillButton(btnsSkill[i].ClickButton, skill, () => Choose(skill));
        }

        CardKeys.Give(Node, btnsSkill.Select(card => card.ClickButton));
        GameUtils.AddListener(btnCancel, Refuse);
        GameUtils.AddListener(backBtn, StepBack);
        StepBack();
    }

    /// <summary>Null when the hero has nothing to give.</summary>
    private Price? PriceOf(NPCOptionReadable option, int[] wish)
    {
        // The parameters differ by option: here wish[0] is the config of the health loss and
        // wish[1] the skill pool, while for a skill exchange wish[0] is the pool.
        if (option == NPCOptionReadable.LIFE_EXCHANGE_SKILL && Res.LoadConfig(wish[0]) is CfgAdjustProperty weakness)
        {
            var share = weakness.Properties.FirstOrDefault(change => change.Type == PropertyAdjType.BUFF_MAX_HP)?.Value ?? 0;
            // Only for display, without its sign: -120 is shown as 120. Pay passes on wish[0], not
            // this number.
            var health = Math.Abs(Run.GetPercentOfMaxHp(share));
            return new Price(
                wish[1], Heart, GameUtils.Localization("TID_CODE_NPCTALK_LOSE_LIFE", health), $"{health}", [],
                skill => Battle.OnLifeExchangeSkill(wish[0], skill));
        }

        // Asked for once and captured by Pay, so the skill that the panel names is the one given
        // away.
        if (option == NPCOptionReadable.SKILL_EXCHANGE_SKILL && Run.GetReplaceableSkill() is { } given)
        {
            var name = GameUtils.Localization(given.SkillName);
            return new Price(wish[0], given.Icon, name, name, [given.Id], skill => Battle.OnSkillExchangeSkill(given.Id, skill));
        }

        return null;
    }

    private void Choose(KTableSkill.Entry skill)
    {
        var name = GameUtils.Localization(skill.SkillName);
        target.Show(skill.Icon, name);
        txtGain.Value = GameUtils.Localization(Run.GetSkillDesc(skill));
        ShowStep(isConfirming: true);
        Dialog.Say(Npc.Npctalk[1], price.Spoken, name);
        // The handler captures the chosen skill, and Choose runs again after each step back. It
        // must therefore replace the handler of the earlier choice, which would pay for the wrong
        // skill.
        GameUtils.SetListener(confirmBtn, () =>
        {
            // The dialog may still be closing when a second click comes; that one must not pay
            // again.
            if (Dialog.IsClosing)
                return;

            Dialog.TrackDeal(0);
            price.Pay(skill);
            Dialog.CloseDialog();
        });
    }

    private void StepBack()
    {
        ShowStep(isConfirming: false);
        Dialog.Say(Npc.Npctalk[0]);
    }

    private void ShowStep(bool isConfirming)
    {
        selectRoot.SetActive(!isConfirming);
        confirmRoot.SetActive(isConfirming);
    }

    private void Refuse()
    {
        // A refusal is noted as well, with 0 coins like the deal itself, since neither costs any.
        Dialog.TrackDeal(0);
        Dialog.CloseDialog();
    }

    /// <param name="Pool">Where the skills come from that it buys.</param>
    /// <param name="Spoken">What the character calls it.</param>
    private sealed record Price(int Pool, string Icon, string Name, string Spoken, int[] Without, Action<KTableSkill.Entry> Pay);
}

/// <summary>One side of an exchange.</summary>
public sealed class SkillPrice : View
{
    public required Image icon;
    public required Text txtName;

    public void Show(string picture, string name) => (icon.Address, txtName.Value) = (picture, name);
}
