using Varrowmede.Data.Meta;
using Varrowmede.Meta.Gear;
using Varrowmede.Ui;

namespace Varrowmede.Meta.Intro;

/// <summary>Points at a piece in the bag of the hero's page: the first one from the forge. Without it the step ends.</summary>
public sealed class DoHighlightEquipmentInBag : DoTalk
{
    public override bool Start()
    {
        if (Find() != null)
            return base.Start();

        Lessons.EndStep(Step, endGroup: GearPlaces.Worn(EquipmentPos.ARMOR) == null);
        return false;
    }

    public override List<IntroTargetObject> GetHighlights() => Find() is { } found ? [found] : [];

    private static IntroTargetObject? Find() =>
        PresentedItems.Find(SaveValues.FIRST_FORGE_EQUIPMENT_BAG_ID) is { } piece
        && MenuDialog.GetCurrentPage<HeroPage>()?.GetEquipmentIconByBagId(piece.BagId) is { } icon
            ? new IntroTargetObject(icon.Node, IsTarget: true)
            : null;
}

/// <summary>Points at what the hero wears at a place.</summary>
public sealed class DoHighlightEquipmentSlot : DoTalk
{
    public required EquipmentPos Slot { get; init; }

    public override bool Start()
    {
        if (GearPlaces.Worn(Slot) != null)
            return base.Start();

        Lessons.EndStep(Step, endGroup: false);
        return false;
    }

    public override List<IntroTargetObject> GetHighlights() =>
        GearPlaces.Worn(Slot) is { } worn ? [new IntroTargetObject(worn.Node, IsTarget: true)] : [];
}

/// <summary>Nobody is told to put on what he wears already.</summary>
public sealed class DoSkipEquip : StepAction
{
    public required EquipmentPos Slot { get; init; }

    public override bool Start()
    {
        if (GearPlaces.Worn(Slot) == null)
            return true;

        Lessons.EndStep(Step, endGroup: false);
        return false;
    }
}

internal static class GearPlaces
{
    /// <summary>What the hero's page shows as worn; null also on other pages.</summary>
    public static Items.BagItemIcon? Worn(EquipmentPos slot) => MenuDialog.GetCurrentPage<HeroPage>()?.GetEquipmentSlotIcon(slot);
}
