/*
 * Lets the player fight one level with a weapon from a store offer, found by the event's SubId.
 * The data class turns that offer into a level and a weapon. The scene equips the weapon during
 * Init and then listens for damage to keep the hero unhurt. Once the fight is over the gate opens,
 * and walking through it ends the battle as a success.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>A short battle in which nothing hurts, with a weapon that the shop lends.</summary>
public sealed class BattleGameDataTryEquipment : BattleGameDataEvent
{
    public override GameMode GameMode => GameMode.TryEquipment;

    public override string RewardReason => "";

    public override MainPageType ReturnPage => MainPageType.SHOP;

    public override bool OffersFirstSkill => false;

    public override bool ShowsLevelNumbers => false;

    protected override float LevelDropCoinTotalCount => 0;

    /// <summary>
    /// A missing offer is looked up as id 0; if no level row is found, level 1 is played.
    /// </summary>
    protected override int FirstLevel => KTableManager.GetChapterLevelByID(Offer?.TrailLevel ?? 0)?.LevelProgress ?? 1;

    protected override int LastLevel => FirstLevel;

    private KTableIapStore.Entry? Offer => KTableManager.GetIapStoreByID(EventData.SubId);

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneTryEquipment>();

    public override bool VerifyRestore(object occasion) => false;

    /// <summary>The weapon of the offer, which may hold only its blueprint.</summary>
    public GameItem? GetTryingEquipment()
    {
        // Only the first key of the group counts. If the item or the blueprint's recipe can't be
        // found, the result is null, and Init passes that on.
        var offered = KTableManager.GetItemByID(Offer?.ItemGroupDic.Keys.FirstOrDefault() ?? 0);
        var weapon = offered?.Type == ItemType.BLUEPRINT ? KTableManager.GetForgingWorkshop().WeaponOf(offered)?.WeaponId : offered?.Id;
        return weapon is { } id ? new GameItem(id, 1) : null;
    }

    protected override int GetChapterId() => KTableManager.GetChapter().GetFirstChapter(GameMode)?.Id
        ?? throw new InvalidOperationException("there is no chapter for trying weapons.");
}

public sealed class BattleSceneTryEquipment : BattleSceneChapter
{
    public override void Init(BattleGameData data, IBattleScreen? ui)
    {
        var trial = (BattleGameDataTryEquipment)data;
        // Must come before base.Init, so that whatever is set up there from the data already finds
        // the lent weapon.
        trial.OverrideEquipment(EquipmentPos.WEAPON, trial.GetTryingEquipment());
        base.Init(data, ui);
        GetEventComp().Listen<BattleEvents.ProcessDamage>(Spare, DamageProcessPriority.INVINCIBILITY);
    }

    /// <summary>Behind the last gate is the shop.</summary>
    public override void PlayerEnterGate(BattleMap.GateOrientation gate)
    {
        // Outside the preparation level a closed door means that nothing happens.
        if (BattleGameDataChapter.IsPrepareLevel)
            base.PlayerEnterGate(gate);
        else if (IsDoorOpen)
            ToMenu(new GameClearInfo(success: true, BattleGameData, BattleGameData.ReturnPage));
    }

    /// <summary>Nobody sums up a trial: the hero walks out.</summary>
    protected override void OnBattleFinished(bool succ)
    {
        // Lifts the FLOW reason only; any other pause still holds. How the fight ended isn't
        // looked at.
        Pause(PauseType.FLOW, false);
        OpenGate();
    }

    protected override void ToMenuTracking(GameClearInfo info) { }

    private void Spare(BattleEvents.ProcessDamage blow)
    {
        // Blows against anybody else keep their processes, so monsters can still be beaten.
        if (blow.victim != Player)
            return;

        // The order matters: the mask is the complement of NONE and would take INVINCIBILITY away
        // again if that were added first.
        blow.processes.Remove(~DamageProcess.NONE);
        blow.processes.Add(DamageProcess.INVINCIBILITY);
    }
}
