/*
 * Builds a battle on a single level of the first normal chapter, with a map chosen by name. New is
 * the way in: it creates the data, initialises it for the current user and loads the map, so the
 * result is ready to be given a scene. The scene adds nothing to the chapter's own.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Player;
using Varrowmede.Protocol;
using static Varrowmede.Protocol.BasicBattleSerializedData.Types;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>One map with the player's own hero, for whoever draws maps. It is never saved and gives nothing.</summary>
public sealed class BattleGameDataTester : BattleGameDataChapterlike
{
    private readonly BattleSerializedDataSimple state = new();

    public override GameMode GameMode => GameMode.ChapterNormal;

    public override BattleSerializedDataChapter SerializedDataChapter => state.ChapterData;

    public override bool ShowPauseBtn => false;

    public string MapName { get; private init; } = "";

    /// <summary>
    /// Starting at the last level leaves just one to play.
    /// </summary>
    protected override int FirstLevel => LastLevel;

    /// <param name="map">Without a name the last level chooses one of its own.</param>
    public static BattleGameDataTester New(string map)
    {
        // MapName has to be set before LoadMap, since ChooseMap reads it.
        var data = new BattleGameDataTester { MapName = map };
        data.Init(KTableManager.GetChapter().GetFirstChapter(GameMode.ChapterNormal)!.Id, UserData.Current);
        // Cleared after Init and before LoadMap, so that loading no longer sees a battle in
        // preparation.
        data.SerializedDataChapter.Preparing = false;
        data.BasicSerializedData.SavePoint = SavePoint.TestOnly;
        data.LoadMap(restore: false);
        return data;
    }

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneTester>();

    public override string Serialize() => "";

    protected override void DeserializeData(string text) { }

    protected override string ChooseMap(IReadOnlyCollection<string> appeared) => MapName == "" ? base.ChooseMap(appeared) : MapName;
}

public sealed class BattleSceneTester : BattleSceneChapter;
