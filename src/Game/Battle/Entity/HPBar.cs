using System.Numerics;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Battle.Entity;

/// <summary>The health over a figure: the hero always shows his, with its number, others only once they are hurt.</summary>
public sealed class HPBar : Component
{
    /// <summary>Share of his health below which the hero is in danger.</summary>
    public const float Danger = 0.25f;

    private const float Warning = 0.5f;

    private static readonly Colour Ours = new(0x6C, 0xC0, 0x4A);
    private static readonly Colour Weary = new(0xFF, 0xA6, 0x2B);
    private static readonly Colour Enemy = new(0xE2, 0x44, 0x5C);
    private static readonly Colour Master = new(0xC2, 0x5B, 0xFF);

    private static readonly (DebuffType Type, BarSign Sign)[] DebuffKits =
    [
        (DebuffType.CORROSION, new BarSign(new Colour(0x8A, 0xCB, 0x3A), 0.7f, 0.3f)),
        (DebuffType.FIRE, new BarSign(new Colour(0xFF, 0x7A, 0x2E), 1.4f)),
        (DebuffType.FREEZE, new BarSign(new Colour(0x8F, 0xE0, 0xFF), 1, 0.1f, 45)),
        (DebuffType.BLEED, new BarSign(new Colour(0xE2, 0x44, 0x5C))),
        (DebuffType.DIZZY, new BarSign(new Colour(0xFF, 0xE2, 0x7A), 1, 0.1f)),
    ];

    /// <summary>The hero's is read, the others are only glanced at.</summary>
    private static readonly Vector2 HeroSize = new(1.5f, 0.36f);
    private static readonly Vector2 OtherSize = new(0.72f, 0.11f);

    private BarView view = null!;
    private bool isPlayer;
    private bool isVisible = true;

    /// <summary>The picture of the handicap that a task lays on the hero; the screen shows it beside the bar.</summary>
    public string TaskDebuff { get; private set; } = "";

    private Vector2 BaseSize => isPlayer ? HeroSize : OtherSize;

    /// <summary>Belongs to another figure from now on.</summary>
    public void Bind(BattleObject owner)
    {
        isPlayer = owner.IsPlayer;
        (isVisible, TaskDebuff) = (true, "");
        view.Colour = owner.Camp == Camp.PLAYER ? Ours
            : owner.Property?.CreatureType == KTableUtil.CREATUR_TYPE_MASTER_MONSTER ? Master : Enemy;
        view.Height = owner.GetIdleHeadHeight();
        view.Thickness = BaseSize.Y;
        view.LossSpeed = BattleDefines.HP_LESS_SPEED;
        (view.Number, view.Shield, view.Reload, view.Beats) = (-1, 0, -1, false);
        view.Signs.Clear();
        UpdateScale(1);
    }

    /// <summary>Shows how much health and jacket there is.</summary>
    public void SetValue(int hp, int jacket, int maxHp, bool noAnimation)
    {
        var share = Math.Min((float)hp / maxHp, (float)hp / Math.Max(1, hp + jacket));
        if (noAnimation)
            view.Value = share;
        else
            view.Change(share);
        view.Shield = jacket > 0 ? Math.Min(1, (float)(hp + jacket) / maxHp) : 0;
        if (isPlayer)
            ShowHero(hp, (float)hp / maxHp);
        Show();
    }

    /// <summary>Lets the hero's bar grow with his health.</summary>
    public void UpdateScale(float scale)
    {
        var config = KTableUtil.GameConfig;
        view.Width = BaseSize.X * Math.Min(Math.Max(scale, config.HpDisplayMin), config.HpDisplayMax);
    }

    public void UpdateDebuff(DebuffType type)
    {
        view.Signs.Clear();
        foreach (var (kind, sign) in DebuffKits)
        {
            if ((type & kind) != 0)
                view.Signs.Add(sign);
        }
    }

    public void UpdateTaskDebuff(string buffIcon) => TaskDebuff = buffIcon;

    /// <summary>How far the magazine is filled; below 0 there is nothing to see of it.</summary>
    public void UpdateCartridgeProgress(float share) => view.Reload = share;

    public void SetVisible(bool visible)
    {
        isVisible = visible;
        Show();
    }

    protected override void OnCreate()
    {
        view = Node.Add<BarView>();
        view.Enabled = false;
    }

    private void ShowHero(int hp, float health)
    {
        view.Number = hp;
        view.Colour = health < Danger ? Enemy : health < Warning ? Weary : Ours;
        view.Beats = health < Danger;
    }

    private void Show() => view.Enabled = isVisible && (isPlayer || view.Value < 1);
}
