using System.Numerics;
using Varrowmede.Ability.Controllers;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>How far the hero's weapon is charged. It is seen only while there is something to see.</summary>
public sealed class EnergyBar : View
{
    private const float FadeTime = 0.1f;

    public required Slider slider;
    public required Image bar;

    /// <summary>Marks the end of a bar that is neither empty nor full.</summary>
    public required Rect headPoint;

    private SoulPlayer? player;

    private Group canvasGroup => Node.GetOrAdd<Group>();

    public void Init(SoulPlayer owner)
    {
        player = owner;
        canvasGroup.Alpha = 0;
    }

    public void SetValue(float value)
    {
        slider.Value = value;
        headPoint.Node.SetActive(value is > 0 and < 1);
    }

    protected override void OnCreate()
    {
        (slider.Fill, slider.Knob) = (bar, headPoint);
        canvasGroup.Alpha = 0;
    }

    protected override void OnUpdate()
    {
        if (player == null)
            return;

        var energy = player.GetWeaponEnergy();
        SetValue(energy);
        canvasGroup.Alpha = Math.Clamp(canvasGroup.Alpha + ((energy > 0 ? 1 : -1) * Clock.Step / FadeTime), 0, 1);
    }
}

/// <summary>The hero's level, and how near the next one is, where a battle has levels.</summary>
public sealed class PlayerExpBar : View
{
    public required Image imgProgress;
    public required Text txtLv;
    public required Text txtMax;

    /// <summary>The part of the level that is done, 0 to 1.</summary>
    public float CurrentProgress
    {
        get => imgProgress.Fill;
        set => imgProgress.Fill = value;
    }

    public void SetLv(int lv, int max)
    {
        txtLv.Value = GameUtils.ToLocalizedString(lv);
        txtMax.Node.SetActive(lv >= max);
    }
}

/// <summary>What the player must know at once of his hero, beside his health and over it.</summary>
public sealed class HeroSigns : View
{
    /// <summary>The handicap of a task.</summary>
    public required Image limit;

    /// <summary>A blow is about to fall that the ground can't announce.</summary>
    public required Node hiddenBlow;

    public void Show(SoulPlayer mind)
    {
        limit.Address = mind.Owner.Life?.Bar?.TaskDebuff ?? "";
        limit.Node.SetActive(limit.Address != "");
        hiddenBlow.SetActive(mind.IsHiddenBlowComing);
    }
}

/// <summary>Points at the enemy whom the hero aims at.</summary>
public sealed class TargetMark : View
{
    private const float Gap = 0.75f;
    private const float PaleAlpha = 0.45f;

    /// <summary>From the middle of his ring to the line below it.</summary>
    private const float BelowRing = 0.6f;

    /// <summary>Over somebody so near it would lie on the hero or his health. Then the ring on the ground is enough.</summary>
    private const float Beside = 1.2f;
    private const float Behind = 0.9f;
    private const float Before = 1.8f;

    /// <summary>Tells whoever stands and shoots in vain that he has to walk.</summary>
    public required Text txtSafe;

    private BattleObject? target;

    /// <param name="isShot">The hero stands and shoots.</param>
    public void Show(SoulPlayer mind, bool isShot)
    {
        var (outOfReach, hero) = (mind.OutOfReach, mind.Owner.Position);
        var aimedAt = mind.MarkedTarget ?? outOfReach;
        var way = (aimedAt?.Position ?? hero) - hero;
        var isOverHero = way is { X: > -Beside and < Beside, Z: > -Before and < Behind };
        Node.GetOrAdd<Group>().Alpha = isOverHero ? 0 : 1;
        GameUtils.SetAlpha(Node.Get<Image>()!, outOfReach != null ? 0 : mind.IsTargetSafe ? PaleAlpha : 1);
        // crates that nobody has to hit are left in peace
        txtSafe.Node.SetActive((outOfReach != null || mind.IsTargetSafe) && isShot && !mind.Owner.Battle.IsDoorOpen);
        if (txtSafe.Node.ActiveSelf)
            KLocalizeLabel.SetText(txtSafe, mind.IsTargetBehindStone ? "TID_UI_BEHIND_COVER" : "TID_UI_OUT_OF_REACH");
        if (aimedAt == target)
            return;

        target = aimedAt;
        Node.SetActive(aimedAt != null);
        if (aimedAt == null)
            return;

        var scale = (aimedAt.Property as MonsterProperty)?.ConfigEntry.SelectCursorZoomScale ?? 0;
        Node.Scale = new Vector3(scale > 0 ? scale : 1);
        this.HangOver(aimedAt.Node, aimedAt.GetIdleHeadHeight() + Gap);
        txtSafe.Node.GetOrAdd<Follow>().Target = aimedAt.Node;
        txtSafe.Node.GetOrAdd<Follow>().Offset = new Vector3(0, 0, -aimedAt.GetRadius(BattleObject.RadiusType.TRIGGER) - BelowRing);
    }
}
