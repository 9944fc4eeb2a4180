using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Util;

namespace Varrowmede.Ability;

/// <content>What the player sees of it: the bar over the figure and the numbers that leave it.</content>
public partial class Life
{
    private HPBar? bar;

    /// <summary>The bar over the figure; null for bosses, whose bar is part of the screen.</summary>
    public HPBar? Bar => bar;

    public void SetHpBarVisibility(bool visible) => bar?.SetVisible(visible);

    public void UpdateHpBar(bool noAnimation = false)
    {
        bar?.SetValue(CurrentHp, CurrentJacket, MaxHp, noAnimation);
        if (!Owner.IsPlayer)
            return;

        KAudio.Instance.SetPlayerHpValue(CurrentHpPercentage * 100);
        KAudio.Instance.SetPlayerState(CurrentHp < 1 ? KAudio.PlayerStateEnum.Dead : KAudio.PlayerStateEnum.Alive);
    }

    private void CreateBar()
    {
        if (Owner.IsBoss || Owner.View is not CreatureView view)
            return;

        bar = view.Bar;
        bar.Bind(Owner);
        GrowBar();
        UpdateHpBar(noAnimation: true);
        if (!Owner.IsPlayer)
            return;

        ListenOwn<BattleEvents.OnDebuffChanged>(change => bar.UpdateDebuff(change.current));
        Listen<BattleEvents.OnTaskDebuffChanged>(change => bar.UpdateTaskDebuff(change.buffIcon));
    }

    private void GrowBar()
    {
        if (Owner.IsPlayer)
            bar?.UpdateScale((float)MaxHp / Math.Max(1, Battle.BattleGameData.BaseMaxHp));
    }

    private void ShowDamageText()
    {
        if (ShowDamageTexts)
            HpChangeText.Show(Owner, LastHPChange);
    }
}
