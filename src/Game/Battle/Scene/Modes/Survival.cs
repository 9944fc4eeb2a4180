using Varrowmede.Engine;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>An event that is played by the rules of the old road, whenever it was begun. No row of the table offers it yet.</summary>
public sealed class BattleGameDataSurvival : BattleGameDataEvent
{
    public override GameMode GameMode => GameMode.ChapterNormal;

    public override string RewardReason => "survival";

    protected override float LevelDropCoinTotalCount => LevelConfig.CoinNum;

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneSurvival>();

    public override bool VerifyRestore(object occasion) => true;
}

public sealed class BattleSceneSurvival : BattleSceneChapter;
