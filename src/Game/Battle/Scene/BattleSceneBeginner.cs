using System.Collections;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Meta.Intro;
using Varrowmede.Platform;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;

namespace Varrowmede.Battle.Scene;

/// <summary>
/// The first lesson as it is played: one gate after the other, a helping hand, and at the end the run that it has been
/// all along. What is said meanwhile stands in the lesson's file.
/// </summary>
public sealed class BattleSceneBeginner : BattleSceneRL
{
    private const int HenYard = 20010102;
    private const int Cellar = 20010104;
    private const int Lift = 20010105;
    private const int FirstRoom = 20010101;

    private const int HelpingHand = 999;
    private const double HealthInNeed = 0.3;
    private const int SecondsToLateTalk = 5;

    private bool invincible;
    private bool finished;

    public BattleGameDataBeginner BattleGameDataBeginner => (BattleGameDataBeginner)BattleGameData;

    /// <summary>In the cellar the blade has to be taken in the middle of the fight.</summary>
    public override bool AlwaysShowPickWeaponBtn => true;

    private string? TipOfRoom => MapRoom.Id switch
    {
        FirstRoom => "TID_UI_GUIDE_ROOM_1",
        HenYard => "TID_UI_GUIDE_ROOM_2",
        Lift => "TID_UI_GUIDE_ROOM_5",
        _ => null,
    };

    /// <summary>What was said about the fight has been done by then.</summary>
    private string? TipOfOpenRoom => MapRoom.Id switch
    {
        FirstRoom => "TID_UI_GUIDE_GATE",
        Lift => TipOfRoom,
        _ => null,
    };

    public override void Init(BattleGameData data, IBattleScreen? ui)
    {
        base.Init(data, ui);
        GetEventComp().Listen<BattleEvents.CreateWeapon>(wish =>
        {
            DropLoot(Map.PositionOfCoordinate(wish.coordinate), KTableManager.GetItem().GetAnyItemWithSubId(wish.weaponId), 1, 0, 0);
            Ui?.ShowRoomTip("TID_UI_GUIDE_BLADE");
        });

        // the blade is taken
        GetEventComp().Listen<BattleEvents.OnWeaponChanged>(_ => Ui?.ShowRoomTip(TipOfRoom));
    }

    public override void OnReadyToPlay(bool restore)
    {
        Map.GateTypes = BattleMap.GateOrientation.NONE;
        base.OnReadyToPlay(restore);
        Ui?.ShowRoomTip(TipOfRoom);
        Tracking.TutorialEnterRoom(MapRoom.Id);
    }

    /// <summary>Crates have to go too: the first shots of a newcomer are for them.</summary>
    public override void OnAllMonsterDied()
    {
        if (Monsters.Count == 0)
            base.OnAllMonsterDied();
    }

    public override void PlayerEnterGate(BattleMap.GateOrientation gate)
    {
        if (finished)
            return;

        if (!BattleGameData.IsLastMap)
        {
            base.PlayerEnterGate(gate);
            return;
        }

        Tracking.Tutorial(Tracking.TutorialType.room20010105Guide1);
        OnBattleFinished(succ: true);
    }

    /// <summary>What the hero has is worked out anew with his body: the dust still stops his shots.</summary>
    public override void RestoreSkills()
    {
        base.RestoreSkills();
        SetDust();
    }

    protected override void CollectStartFlow(bool restore, BattleStartMode mode)
    {
        base.CollectStartFlow(restore, mode);
        AddFlow(SendIntroEnterGameEvent());
    }

    protected override void OnReadyToNextLevel()
    {
        OpenGate(BattleMap.GateOrientation.UP);
        Ui?.ShowRoomTip(TipOfOpenRoom);
        BattleGameData.SetFloat(PropertyAdjType.DAMAGE_SCALE_RANGED, 1);
    }

    /// <summary>Won or lost, the road goes on.</summary>
    protected override void OnBattleFinished(bool succ)
    {
        finished = true;
        if (succ)
            BattleGameData.SaveHp(this);
        KLocalStorage.SetBool(LSKey.BEGINNER_PLAY_FIXED_SKILL, true);
        KLocalStorage.SetBool(LSKey.BEGINNER_PLAY_FIXED_REWARD, true);
        KLocalStorage.SetBool(LSKey.BEGINNER_PLAY_FIXED_NPC, true);
        GetEventComp().Send(GameEvents.StartBattle.Create(BattleGameDataRL.ConvertFromBeginnerData(BattleGameDataBeginner)));
        IntroManager.Instance.OnOpengingIntroFinished();
    }

    protected override void OnHpLoss(BattleEvents.OnHpLoss loss)
    {
        base.OnHpLoss(loss);
        var life = loss.target;
        if (invincible || !life.Owner.IsPlayer || life.CurrentHp < 1 || (float)life.CurrentHp / BattleGameData.GetInt(PName.MaxHp) > HealthInNeed)
            return;

        invincible = true;
        AddSkill(HelpingHand, recordHistroy: true, isRestore: false);
    }

    private IEnumerator SendIntroEnterGameEvent()
    {
        GetEventComp().Send(BattleEvents.OnEnterBeginnerBattleLevel.Create(this, 0));
        DelayInvoke(
            SecondsToLateTalk,
            () => GetEventComp().Send(BattleEvents.OnEnterBeginnerBattleLevel.Create(this, SecondsToLateTalk)),
            owner: 0);
        SetDust();
        yield break;
    }

    /// <summary>
    /// In the cellar shots do nothing until it is cleared. Should there be no blade, they have to.
    /// </summary>
    private void SetDust()
    {
        var isDusty = MapRoom.Id == Cellar && !AllMonsterDied && HasBlade();
        BattleGameData.SetFloat(PropertyAdjType.DAMAGE_SCALE_RANGED, isDusty ? 0 : 1);
    }

    private bool HasBlade() => BattleGameDataBeginner.GetWeapons().Select(weapon => weapon.ItemId)
        .Concat(BattleGameDataBeginner.GetCurrentRoomRecord().Loots.Select(loot => loot.ItemId))
        .Any(item => KTableUtil.GetWeaponByItemId(item)?.Type == WeaponType.MELEE);
}
