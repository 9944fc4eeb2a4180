using System.Numerics;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>A wheel of prizes. What it stops at is decided before it turns.</summary>
public abstract class NpcTalkTurntableList : NpcTalkContent
{
    private const string Turning = "npctalk_turntable_list_normal";
    private const string Closing = "npctalk_turntable_list_close";
    private const float SpinSeconds = 3;
    private const int Rounds = 8;

    /// <summary>It never stops so near to a border that one could argue.</summary>
    private const float FromBorder = 2;

    /// <summary>How far from the hub the prizes lie, by the wheel's radius.</summary>
    private const float PrizeRadius = 0.58f;

    public required Node WheelRoot;
    public required WheelPrize slot;
    public required Purse purse;
    public required PriceButton tryBtn;
    public required Text txtRule;

    /// <summary>Degrees; less is clockwise.</summary>
    private float angle;

    public override bool TellsName => true;

    public override Button? ConfirmButton => tryBtn.Node.IsActive ? tryBtn.button : null;

    protected BattleSceneRL? Rooms => Battle as BattleSceneRL;

    /// <summary>All prizes, from the top counterclockwise.</summary>
    private List<WheelPrize> Slots => WheelRoot.FindAll<WheelPrize>();

    private ClipPlayer Clips => Node.Get<ClipPlayer>()!;

    protected override void OnShow()
    {
        KAudio.Instance.PlaySound("spin_out");
        GameUtils.AddListener(tryBtn.button, Spin);
        Refresh();
    }

    /// <summary>Shows what can be won, and what a turn costs.</summary>
    protected abstract void Refresh();

    protected abstract void Spin();

    protected void Show<T>(IReadOnlyCollection<T> prizes, Action<T, WheelPrize> show)
    {
        WheelRoot.Get<Image>()!.Address = prizes.Count == 6 ? "ui/wheel-6" : "ui/wheel";
        var radius = WheelRoot.Rect!.Size.X / 2 * PrizeRadius;
        GameUtils.CreateWithTemplate(prizes, slot, WheelRoot, (prize, place, i) =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / prizes.Count);
            place.Node.Rect!.AnchoredPosition = new Vector2(-sin, cos) * radius;
            show(prize, place);
        });
        Turn(angle);
    }

    protected void ShowFree()
    {
        purse.Node.SetActive(false);
        tryBtn.ShowFree();
    }

    /// <summary>Turns the wheel until a prize lies under the pointer.</summary>
    /// <param name="stopped">Runs a moment after that.</param>
    protected void StartWheelRolate(int target, Action stopped)
    {
        Dialog.LetLeave(false);
        tryBtn.Node.SetActive(false);
        KAudio.Instance.PlaySound("spin_roll");
        Clips.Play(Turning);

        var sector = 360f / Slots.Count;
        var stop = GameUtils.NextFloatRange(
            GameUtils.Rng, (target - 0.5f) * sector + FromBorder, (target + 0.5f) * sector - FromBorder);
        var start = angle % 360;
        Tween.Of(start, -stop - (360 * Rounds), SpinSeconds, Turn, EaseType.CubicOut).Run(this)
            .Then(() =>
            {
                for (var i = 0; i < Slots.Count; i++)
                    Slots[i].Mark(isWon: i == target);
                this.Delay(1, stopped);
            });
    }

    /// <summary>
    /// For wheels of one turn: the talk is over, and what was won flies to the hero. It is his before the talk ends, since
    /// that may end the battle.
    /// </summary>
    protected void Finish(GameItem? prize)
    {
        if (prize != null)
            Battle.OnCollectNPCRewards([prize]);
        if (prize?.ItemId == Currency.COIN && KUIManager.Instance.FindDialog<GameDialog>() is { } screen)
            screen.PlayCollectCoin([prize], _ => screen.SyncBattleRewards());
        Clips.Play(Closing, () => Dialog.CloseDialog());
    }

    private void Turn(float degrees)
    {
        angle = degrees;
        WheelRoot.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));
        foreach (var place in Slots)
            place.Node.Rotation = Quaternion.Conjugate(WheelRoot.Rotation);
    }
}

/// <summary>One prize on a wheel. It always stands upright.</summary>
public sealed class WheelPrize : View
{
    private const string Won = "npctalk_turntable_list_option_fd";
    private const string Lost = "npctalk_turntable_list_option_close";

    public required Image icon;
    public required Text txtNum;

    public void Show(GameItem thing, bool isBig = false)
    {
        icon.Address = KTableManager.GetItemByID(thing.ItemId)?.Icon ?? "";
        txtNum.Value = thing.Count > 1 ? GameUtils.ToLocalizedString(thing.Count, "N0") : "";
        txtNum.FontSize = isBig ? 48 : 36;
        Unmark();
    }

    public void Show(KTableSkill.Entry skill)
    {
        (icon.Address, txtNum.Value) = (skill.Icon, "");
        Unmark();
    }

    public void Mark(bool isWon) => Node.Get<ClipPlayer>()!.Play(isWon ? Won : Lost);

    private void Unmark()
    {
        foreach (var mark in (string[])[Won, Lost])
            Node.Get<ClipPlayer>()!.Sample(mark, 0);
    }
}
