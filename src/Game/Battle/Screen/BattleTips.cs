using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Scene;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>Tells over the hero how much of a currency he has just found.</summary>
public sealed class CurrencyCollectTips : View
{
    private const string Clip = "rise";
    private const float Turn = 0.2f;

    public required ClipPlayer tipsNode;
    public required Text txtCoinNum;
    public required Text txtGemNum;

    private int currentNum;
    private int currencyType;
    private bool isShowing;

    protected override void OnCreate()
    {
        tipsNode.Node.SetActive(false);
        KGameEventComponent.Create(Node).Listen<GameEvents.ShowCurrencyCollectTips>(found => Tell(found.itemType, found.addNum));
    }

    /// <summary>Finds of one currency add up while their tip is seen; another currency soon takes its place.</summary>
    private void Tell(int itemType, int addNum, bool hasWaited = false)
    {
        if (isShowing && itemType == currencyType)
            Write(currentNum + addNum);
        else if (!isShowing || hasWaited)
            Begin(itemType, addNum);
        else
            this.Delay(Turn, () => Tell(itemType, addNum, hasWaited: true));
    }

    private void Begin(int itemType, int addNum)
    {
        (currencyType, isShowing) = (itemType, true);
        txtGemNum.Node.SetActive(itemType == Currency.GEM);
        txtCoinNum.Node.SetActive(itemType != Currency.GEM);
        Write(addNum);
        tipsNode.Node.SetActive(true);
        tipsNode.Play(Clip, () =>
        {
            isShowing = false;
            tipsNode.Node.SetActive(false);
        });
    }

    private void Write(int number)
    {
        currentNum = number;
        (currencyType == Currency.GEM ? txtGemNum : txtCoinNum).Value = $"+ {number}";
    }
}

/// <summary>A card that shows for a moment what was picked up.</summary>
public sealed class DropCollectHint : View
{
    private const float ShowTime = 1.5f;

    public required Text txtName;
    public required Image imgIcon;
    public required Image imgBg;

    private KTableItem.Entry? shown;
    private int count;
    private Action close = null!;

    /// <summary>Shows an item, and then waits in the queue to be used again.</summary>
    public void Init(KTableItem.Entry item, Queue<DropCollectHint> pool)
    {
        var clips = Node.Get<ClipPlayer>()!;
        clips.Play("01_scale");
        var quality = KTableManager.GetEquipmentQualityUpByID(item.Quality);
        quality?.SetupQualityText(txtName);
        imgIcon.Address = item.Icon;
        imgBg.Address = quality?.DropHintBg ?? "";
        (shown, count) = (item, 0);
        close = () =>
        {
            shown = null;
            clips.Play("01_scale_close", () =>
            {
                Node.SetActive(false);
                pool.Enqueue(this);
            });
        };
        Counts(item);
    }

    /// <summary>Counts another one of what it shows, and stays for that one too. False for anything else.</summary>
    public bool Counts(KTableItem.Entry item)
    {
        if (item != shown)
            return false;

        count++;
        var name = GameUtils.Localization(item.Title);
        txtName.Value = count > 1 ? $"{name} ×{count}" : name;
        Tween.Kill(this);
        new Sequence().Wait(ShowTime).Then(close).Run(this, target: this);
        return true;
    }
}

/// <summary>The moment of a rare weapon that has just come to light.</summary>
public sealed class RareFind : View
{
    private const float ShowTime = 3;

    public required WeaponIcon picture;
    public required Text txtName;

    public void Show(KTableItem.Entry weapon)
    {
        picture.Show(weapon);
        KTableManager.GetEquipmentQualityUpByID(weapon.Quality)?.SetupQualityText(txtName);
        txtName.Value = GameUtils.Localization(weapon.Title);
        Node.SetActive(true);
        KAudio.Instance.PlaySound("reward_claim");
        this.Delay(ShowTime, () => Node.SetActive(false));
    }
}

/// <summary>Names the hero's new weapon over his head.</summary>
public sealed class ExchangeWeaponTips : View
{
    private const float ShowTime = 2;

    /// <summary>Room for the health over his head.</summary>
    private const float Gap = 0.9f;

    public required Text txtTitle;

    private BattleObject? hero;
    private float seconds;

    public void RefreshWeaponTips(BattleObject follow, KTableItem.Entry item)
    {
        (hero, seconds) = (follow, ShowTime);
        Node.SetActive(true);
        KTableManager.GetEquipmentQualityUpByID(item.Quality)?.SetupQualityText(txtTitle);
        txtTitle.Value = GameUtils.Localization(item.Title);
        this.HangOver(follow.Node, follow.GetIdleHeadHeight() + Gap);
    }

    /// <summary>A weapon that was won in a talk is named once the talk no longer hides it.</summary>
    protected override void OnUpdate()
    {
        if (hero?.Battle.Ui is { IsOnTop: true })
            seconds -= Clock.Step;
        Node.SetActive(seconds > 0);
    }
}

/// <summary>Tells about the weapon that lies at the hero's feet.</summary>
public sealed class WeaponInfo : View
{
    /// <summary>Farther away than any weapon that is told about.</summary>
    private const float DEFAULT_DISTANCE = 100;

    private const float DELTA_Y = 2.2f;

    /// <summary>Room for the health over the hero's head.</summary>
    private const float Gap = 0.5f;

    public required Text txtName;
    public required Text txtDesc;

    /// <summary>Whether it is better than the one in his hand.</summary>
    public required Text txtCompare;

    /// <summary>What becomes of the one in his hand.</summary>
    public required Text txtPlace;

    /// <summary>How far away the weapon lies that is shown.</summary>
    public float Distance { get; set; } = DEFAULT_DISTANCE;

    /// <summary>Hangs over the weapon, and over the hero if he stands behind it.</summary>
    /// <param name="next">Whom he could take after it; null: he has no pocket for it, and the one in his hand falls.</param>
    public void RefreshWeaponInfo(Node follow, BattleObject? hero, KTableItem.Entry item, KTableItem.Entry? held, KTableItem.Entry? next)
    {
        Node.SetActive(true);
        KTableManager.GetEquipmentQualityUpByID(item.Quality)?.SetupQualityText(txtName);
        txtName.Value = GameUtils.Localization(item.Title);
        txtDesc.Value = GameUtils.Localization(item.Desc);
        txtCompare.Value = WeaponStrength.Compare(item, held);
        KLocalizeLabel.SetText(
            txtPlace, next != null ? "TID_UI_WEAPON_SWAP" : "TID_UI_WEAPON_FALLS", GameUtils.Localization((next ?? held)?.Title ?? ""));
        this.HangOver(follow, DELTA_Y + MathF.Max(0, (hero?.Position.Z ?? 0) - follow.WorldPosition.Z + Gap));
    }

    public void ClearInfo() => Node.SetActive(false);

    public void ResetDistance() => Distance = DEFAULT_DISTANCE;
}

/// <summary>A line about a room of the first lesson. It stands below the room, where nobody fights.</summary>
public sealed class RoomTip : View
{
    private const float BelowRoom = 2.1f;

    public required Text txtBeginnerTips;
    public required Rect tipsLine;

    public void Show(string? textId, BattleSceneRL scene)
    {
        Node.SetActive(textId != null);
        if (textId == null)
            return;

        KLocalizeLabel.SetText(txtBeginnerTips, textId);
        tipsLine.Size = tipsLine.Size with { X = txtBeginnerTips.PreferredSize.X };
        this.HangOver(new Node("tip", scene.ThisLvObjectRoot) { Position = new Vector3(0, 0, -BelowRoom) }, 0);
    }
}

/// <summary>A hint on the way to a battle. It stays hidden until somebody has a use for it.</summary>
public sealed class ToBattleHint : View
{
    public required Node hint;

    public enum Type
    {
        PAGE_BTN = 0,
        BATTLE_BTN = 1,
    }

    public Type type { get; set; }

    protected override void OnCreate() => hint.SetActive(false);
}
