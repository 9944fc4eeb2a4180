using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>One floor of the tower: the one that the player has reached. Only who clears it gets its reward.</summary>
public sealed class BattleGameDataTower : BattleGameDataEvent
{
    public override GameMode GameMode => GameMode.Tower;

    public override string RewardReason => "monster_tower";

    public override string LevelCaption => "TID_UI_LAYER";

    public override bool OffersFirstSkill => false;

    /// <summary>The view from the floor. The room before the first one has none.</summary>
    public override string Picture => LevelConfig.BgRes is { Length: > 0 } view ? view : base.Picture;

    protected override int FirstLevel => EventData.ProgressId;

    protected override int LastLevel => FirstLevel;

    /// <summary>Who comes back finds himself before the floor, however far he was.</summary>
    protected override bool RepeatsLevel => true;

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneTower>();

    public override string Describe(bool success) =>
        GameUtils.Localization(success ? "TID_UI_TOWER_WON" : "TID_UI_TOWER_LOST", MapLevelId);

    protected override List<GameItem> Gather(bool success) =>
        [.. base.Gather(success), .. success ? UserData.RewardOfFloor(LevelConfig, EventData.Season) : []];

    protected override GameClearInfo Record(bool success)
    {
        if (success)
            Player.OnTowerBattleSuccessed(EventData.Season, EventData.SubId, EventData.ProgressId);
        return base.Record(success);
    }

    protected override bool KeepsRewards(bool success) => success;
}

public sealed class BattleSceneTower : BattleSceneChapter
{
    /// <summary>Statistics know the tower by its floors.</summary>
    protected override void ToMenuTracking(GameClearInfo info) { }
}
