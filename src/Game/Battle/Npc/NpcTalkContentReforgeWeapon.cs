using System.Globalization;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Items;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Npc;

/// <summary>Swaps the weapon in the hero's hand for one by chance. Each time in a room costs more than the one before.</summary>
[Layout("npc/scales")]
public sealed class NpcTalkContentReforgeWeapon : NpcTalkContent
{
    /// <summary>Nobody pays for what he has; but where there is nothing else, he sees that.</summary>
    private const int MostDraws = 10;

    public required Purse purse;
    public required WeaponSheet oldWeapon, newWeapon;
    public required PriceButton btnReforge;
    public required Text txtNext;

    public override Button? ConfirmButton => btnReforge.button;

    private BattleSceneRL Scene => (BattleSceneRL)Battle;

    private BattleRoomRecord Room => Scene.BattleGameDataRoguelike.GetCurrentRoomRecord();

    private int Pool => Npc.GetOptionParams(1)[0];

    private KTableItem.Entry? Candidate => KTableManager.GetItemByID(Room.SavedValues.FirstOrDefault()?.ItemId ?? 0);

    /// <summary>The price after so many swaps in this room.</summary>
    public static int PriceAfter(int times) => (int)MathF.Ceiling(
        MathF.Pow(KTableUtil.GameConfigRl.WeaponRandomSalePriceUp, times) * KTableUtil.GameConfigRl.WeaponRandomSalePrice);

    protected override void OnShow()
    {
        if (Candidate == null)
            Draw();
        GameUtils.AddListener(btnReforge.button, Reforge);
        Refresh();
    }

    /// <summary>What lies on the scales stays there until it is taken: coming back for another one would cost nothing.</summary>
    private void Draw()
    {
        List<GameItem> drawn = [];
        var inHand = Run.GetEquipments()[EquipmentPos.WEAPON].ItemId;
        for (var i = 0; i < MostDraws && (drawn.Count == 0 || drawn[0].ItemId == inHand); i++)
        {
            drawn.Clear();
            Run.CreateNpcItemDrop(Pool, drawn);
        }

        Room.Keep(drawn.Take(1));
        Scene.KeepDeal();
    }

    private void Refresh()
    {
        purse.Show(Run);
        var hand = oldWeapon.Show(Run, KTableManager.GetItemByID(Run.GetEquipments()[EquipmentPos.WEAPON].ItemId)!, null);
        if (Candidate is { } weapon)
            newWeapon.Show(Run, weapon, hand);
        btnReforge.Show(Run, PriceAfter(Room.CompleteState));
        KLocalizeLabel.SetText(txtNext, "TID_UI_NPC_NEXT_SWAP", PriceAfter(Room.CompleteState + 1));
    }

    private void Reforge()
    {
        var price = PriceAfter(Room.CompleteState);
        if (Dialog.IsClosing || Candidate is not { Type: ItemType.WEAPON } weapon || !Scene.Pay(price))
            return;

        Room.CompleteState++;
        Dialog.GetEventComp().Send(BattleEvents.ReplaceWeapon.Create(weapon));
        Draw();
        Dialog.TrackDeal(price);
        Refresh();
        Dialog.ShowPrize(new GameItem(weapon.Id, 1), () => Dialog.CloseDialog());
    }
}

/// <summary>What a weapon can do in the hero's hands, and how much more that is than another one.</summary>
public sealed class WeaponSheet : View
{
    private static readonly Colour More = new(0x2F, 0x8A, 0x4C);
    private static readonly Colour Less = new(0xA3, 0x24, 0x5A);

    public required ItemIcon item;
    public required Text txtName;
    public required List<Text> txtNumber;
    public List<Text> txtChange = [];

    /// <summary>Answers the numbers.</summary>
    public float[] Show(BattleGameData run, KTableItem.Entry weapon, float[]? other)
    {
        item.UpdateIcon(ItemIconCom.STANDARD, weapon, new GameItem(weapon.Id, 1));
        KLocalizeLabel.SetText(txtName, weapon.Title);
        var numbers = NumbersOf(run, weapon);
        for (var i = 0; i < txtNumber.Count; i++)
        {
            txtNumber[i].Value = Write(numbers[i], "0.#");
            if (other == null)
                continue;

            var change = numbers[i] - other[i];
            txtChange[i].Value = Write(change, "+0.#;-0.#;\u2013");
            txtChange[i].Colour = change < 0 ? Less : More;
        }

        return numbers;
    }

    private static string Write(float number, string format) => number.ToString(format, CultureInfo.CurrentCulture);

    /// <summary>Damage of an attack, attacks a second, and how far it reaches, as they are written.</summary>
    private static float[] NumbersOf(BattleGameData run, KTableItem.Entry weapon)
    {
        if (KTableManager.GetWeaponTypeByID(weapon.SubId) is not { } type)
            return [0, 0, 0];

        return
        [
            MathF.Round(run.GetFloat(PName.Damage) * WeaponStrength.HitOf(type)),
            MathF.Round(type.AttackSpeed * (1 + run.GetFloat(PName.AttackSpeedPct)), 1),
            MathF.Round(WeaponStrength.AttackOf(type)?.Reach ?? 0, 1),
        ];
    }
}
